#pragma once

#include "framework/QVSetting.h"

#include <string_view>
#include <vector>

// The home's story: for each room a group of short dialogues and what starts each.
struct DialogSettingData : QVSetting {
    static inline LoadedSetting<DialogSettingData> Instance;
    static void Load();

    enum class DialogType : int { Dialog, Task, Picture };
    enum class HeadAnchor : int { Left, Right };
    enum class TriggerType : int {
        Ftue, // the tutorial
        EnterRoom,
        BuildFurniture,
        FinishRoom
    };

    // The picture behind a character's head.
    struct HeadBg {
        std::string name; // of the head
        int id = 0;
        static const std::vector<std::string>& GetHeadList(); // the names that there are
        JSON_FIELDS(HeadBg, name, id)
    };
    // One line.
    struct DialogItem {
        DialogType type = DialogType::Dialog;
        std::string head; // who speaks
        HeadAnchor anchor = HeadAnchor::Left;
        std::string content; // key of the text
        int taskId = 0; // not read
        std::string picture;
        static const std::vector<std::string>& GetHeadList() { return HeadBg::GetHeadList(); }
        JSON_FIELDS(DialogItem, type, head, anchor, content, taskId, picture)
    };
    struct TriggerItem {
        TriggerType type = TriggerType::EnterRoom;
        int furnitureId = 0; // for BuildFurniture
        JSON_FIELDS(TriggerItem, type, furnitureId)
    };
    // One dialogue.
    struct DialogData {
        std::string title; // not read
        TriggerItem trigger;
        std::vector<DialogItem> contents;
        JSON_FIELDS(DialogData, title, trigger, contents)
    };
    // The dialogues of a room, in the order in which they can be seen.
    struct DialogGroup {
        struct DialogBeginData {
            std::string image1, image2, image3;
            JSON_FIELDS(DialogBeginData, image1, image2, image3)
        };
        struct DialogFinishData {
            std::string finishImg;
            std::vector<std::string> finishTexts;
            JSON_FIELDS(DialogFinishData, finishImg, finishTexts)
        };

        int groupId = 0; // the room's place in the order, from 1
        std::string describe, title; // not read
        std::vector<DialogData> datas;
        DialogBeginData beginData; // pictures before the first dialogue
        DialogFinishData finishData; // the picture after the last one, with its texts

        // Null, with a logged line, outside the list.
        const DialogData* FindDataByIndex(int index) const;
        // The first dialogue that this starts; -1 for none.
        int FindIndexByTrigger(TriggerType type, int furnitureId = 0) const;

        JSON_FIELDS(DialogGroup, groupId, describe, title, datas, beginData, finishData)
    };

    std::vector<std::string> heads; // the characters
    std::vector<HeadBg> headsBgs;
    std::vector<DialogGroup> groups;

    int GetHeadBgID(std::string_view head) const;
    const DialogGroup* FindGroupById(int groupId) const; // null for none

    JSON_FIELDS_DERIVED(DialogSettingData, QVSetting, heads, headsBgs, groups)
};
