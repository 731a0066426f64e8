#pragma once

#include "framework/SingleInstance.h"
#include "framework/tools/SerializableDictionary.h"
#include "shell/DialogSettingData.h"

// Decides when the home's story goes on, and remembers how far each room's has been seen.
class DialogManager : public SingleInstance<DialogManager> {
public:
    DialogManager();

    void Init(); // from the save; again after a save from the cloud
    void SaveUserData();

    // A room's group has the number of the room's place in the order + 1.
    void SetFinishGroup(int groupId, int index) { finishedGroups[groupId] = index; }
    int GetGroupFinishIndex(int groupId) const; // the dialogue seen last; -1 for none
    static const DialogSettingData::DialogGroup* GetGroup(int groupId); // null for none

    // --- Asked for by the player or the tutorial ---
    bool HasRoomDialog(int roomIndex) const; // something of the room's story has been seen
    void ShowRoomDialog(int roomIndex); // that, once more
    void ShowFtueDialog(int groupId, int index, Action onComplete);

    // --- Shown once each, when it is their turn ---
    void TriggerOnEnterRoom(int roomIndex);
    void TriggerOnBuildFurniture(int roomIndex, int furnitureId);
    void TriggerOnFinishRoom(int roomIndex, Action onComplete); // also called when there is nothing to show

    // The pictures of a room's story, loaded with the home.
    static void PrepareLoadRoom(int roomIndex);
    static void PrepareUnLoadRoom(int roomIndex);

private:
    void Trigger(int roomIndex, DialogSettingData::TriggerType type, int furnitureId, Action onComplete);
    void Show(int groupId, int index, Action onComplete);

    SerializableDictionary<int, int> finishedGroups; // by group, the dialogue seen last
};
