#include "shell/DialogManager.h"

#include "common_ui/UIDialog.h"
#include "framework/App.h"
#include "framework/SavedRecord.h"
#include "framework/tools/QVJson.h"
#include "home/UserRoomManager.h"
#include "shell/MapState.h"
#include "shell/ModuleSwitch.h"

#include <fmt/format.h>

using TriggerType = DialogSettingData::TriggerType;

namespace {
constexpr std::string_view FinishedGroupsKey = "Key_DialogGroup";

int GroupOf(int roomIndex)
{
    return roomIndex + 1;
}

bool HasPictures(int roomIndex)
{
    return ModuleSwitch::Instance->Dialog.IsActive() && DialogManager::GetGroup(GroupOf(roomIndex));
}

std::string PicturesOf(int roomIndex)
{
    return fmt::format("dialogroom/room{}", GroupOf(roomIndex));
}
}

DialogManager::DialogManager()
    : SingleInstance(RefuseSecond { "重复的单例：DialogManager" })
{
    Init();
}

void DialogManager::Init()
{
    finishedGroups = {};
    ReadSaved(FinishedGroupsKey, finishedGroups);
}

void DialogManager::SaveUserData()
{
    DB::SetString(FinishedGroupsKey, QVJson::ToEngineJson(finishedGroups));
}

int DialogManager::GetGroupFinishIndex(int groupId) const
{
    const int* index = finishedGroups.Find(groupId);
    return index ? *index : -1;
}

const DialogSettingData::DialogGroup* DialogManager::GetGroup(int groupId)
{
    return DialogSettingData::Instance->FindGroupById(groupId);
}

// --- Asked for ---

bool DialogManager::HasRoomDialog(int roomIndex) const
{
    return GetGroupFinishIndex(GroupOf(roomIndex)) >= 0 && GetGroup(GroupOf(roomIndex));
}

void DialogManager::ShowRoomDialog(int roomIndex)
{
    if (HasRoomDialog(roomIndex))
        UIDialog::ShowWholeDialog(*GetGroup(GroupOf(roomIndex)), GetGroupFinishIndex(GroupOf(roomIndex)));
}

void DialogManager::ShowFtueDialog(int groupId, int index, Action onComplete)
{
    Show(groupId, index, std::move(onComplete));
}

// --- Once each ---

// How a finished room's story ends is told now when the game was left in the middle of it.
void DialogManager::TriggerOnEnterRoom(int roomIndex)
{
    const bool isFinished = UserRoomManager::Instance()->IsFinishedRoom(roomIndex);
    Trigger(roomIndex, isFinished ? TriggerType::FinishRoom : TriggerType::EnterRoom, 0, nullptr);
}

void DialogManager::TriggerOnBuildFurniture(int roomIndex, int furnitureId)
{
    Trigger(roomIndex, TriggerType::BuildFurniture, furnitureId, nullptr);
}

void DialogManager::TriggerOnFinishRoom(int roomIndex, Action onComplete)
{
    Trigger(roomIndex, TriggerType::FinishRoom, 0, std::move(onComplete));
}

void DialogManager::Trigger(int roomIndex, TriggerType type, int furnitureId, Action onComplete)
{
    const int groupId = GroupOf(roomIndex);
    const auto* group = GetGroup(groupId);
    const int index = group ? group->FindIndexByTrigger(type, furnitureId) : -1;
    if (index == -1 || GetGroupFinishIndex(groupId) >= index)
        return onComplete();
    Show(groupId, index, std::move(onComplete));
}

// Only what has been read to its end counts as seen.
void DialogManager::Show(int groupId, int index, Action onComplete)
{
    const bool isShown = UIDialog::ShowDialog(GetGroup(groupId), index, [groupId, index, onComplete] {
        onComplete();
        if (DialogManager* manager = Instance())
            manager->SetFinishGroup(groupId, index);
    });
    if (!isShown) // a lesson waits for it
        onComplete();
}

// --- Pictures ---

void DialogManager::PrepareLoadRoom(int roomIndex)
{
    if (HasPictures(roomIndex))
        App::Instance()->GetState<MapState>()->SubscribeBundle(PicturesOf(roomIndex), true);
}

void DialogManager::PrepareUnLoadRoom(int roomIndex)
{
    if (HasPictures(roomIndex))
        App::Instance()->GetState<MapState>()->UnLoadSubscribeBundle(PicturesOf(roomIndex), true);
}
