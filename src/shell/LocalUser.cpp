#include "shell/LocalUser.h"

#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ContainerStoreManager.h"
#include "economy/HeartManager.h"
#include "economy/MainTaskManager.h"
#include "economy/NewChainManager.h"
#include "engine/core/Clock.h"
#include "event_boards/SubGameLogic.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/DB.h"
#include "framework/MessageCenter.h"
#include "home/RoomOrderManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/DialogManager.h"
#include "shell/GlobalVars.h"
#include "shell/MessageName.h"
#include "shell/local_user/UserKeys.h"
#include "tutorial/FtueManager.h"

#include <fmt/format.h>

namespace {
constexpr float SaveInterval = 60; // seconds

template <class Manager> void SaveDataOf()
{
    if (Manager* manager = Manager::Instance())
        manager->SaveUserData();
}
}

LocalUser& LocalUser::Current()
{
    static LocalUser current;
    return current;
}

bool LocalUser::SaveUserData()
{
    HeartManager::Save();
    if (FtueManager::IsRunning() || GlobalVars::IsClearingData)
        return false;
    SaveDataOf<MergeLogic>();
    SaveDataOf<SubGameLogic>();
    SaveDataOf<MergeRaceManager>();
    SaveDataOf<DialogManager>();
    SaveDataOf<ContainerStoreManager>();
    SaveDataOf<ChainManager>();
    SaveDataOf<NewChainManager>();
    DB::Save();
    saveTime = 0;
    return true;
}

void LocalUser::Update()
{
    saveTime += Clock::DeltaTime();
    if (saveTime < SaveInterval)
        return;
    saveTime = 0; // also when the save is refused
    SaveUserData();
}

// --- Rooms ---

void LocalUser::SetAvailableRoomIndex(int roomIndex)
{
    currentViewRoomIndex = availableRoomIndex = roomIndex;
    DB::SetInt(UserKeys::AvailableRoomIndex, RoomOrderManager::PlaceInSave(roomIndex));
}

void LocalUser::SetFixedViewRoomIndex(int roomIndex)
{
    fixedViewRoomIndex = roomIndex;
    DB::SetInt(UserKeys::FixedViewRoomIndex, RoomOrderManager::PlaceInSave(roomIndex));
}

void LocalUser::SetFinishAllRoom(bool isDone)
{
    DB::SetInt(UserKeys::FinishAllArea, finishAllRoom = isDone);
}

void LocalUser::LogCompleteRoom(int roomIndex) const
{
    QuillvanePlugin::GA.LogEvent(fmt::format("RoomComplete:{:04}", roomIndex));
    QuillvanePlugin::Firebase.LogEvent(fmt::format("RoomComplete_{:04}", roomIndex));
}

void LocalUser::CompleteAllRoom() const
{
    QuillvanePlugin::Firebase.LogEvent("CompleteAllChapter");
}

// --- Profile and marks ---

void LocalUser::SetNickName(std::string_view name)
{
    DB::SetString(UserKeys::DisplayName, nickName = name);
    ZazazEderidezIduvarive::SetUser_player_name(name);
}

void LocalUser::SetHeadUrl(std::string_view url)
{
    DB::SetString(UserKeys::HeadUrl, headUrl = url);
}

void LocalUser::SetHeadFrame(std::string_view frame)
{
    DB::SetString(UserKeys::HeadFrame, headFrame = frame);
}

void LocalUser::SetLoginReward(int state)
{
    DB::SetInt(UserKeys::LoginReward, loginReward = state);
}

void LocalUser::SetTimeMergeScore(int score)
{
    StoreTimeMergeScore(timeMergeScore = score);
    MessageCenter::SendMessage(MessageName::ON_SUBGAMEBOARD_REFRESH);
}

void LocalUser::StoreTimeMergeScore(int score)
{
    DB::SetInt(UserKeys::TimeMergeScore, score);
}

void LocalUser::SetFreeCDChance(int chances)
{
    DB::SetInt(UserKeys::FreeCDChance, freeCDChance = chances);
}

void LocalUser::SetUsedInfiniteHeart(bool isUsed)
{
    DB::SetInt(UserKeys::UsedInfiniteHeart, usedInfiniteHeart = isUsed);
}

bool LocalUser::FinishMainChapter() const
{
    return finishMainChapter || MainTaskManager::IsWaiting();
}
void LocalUser::SetFinishMainChapter(bool isDone)
{
    DB::SetInt(UserKeys::FinishMainChapter, finishMainChapter = isDone);
}

void LocalUser::SetMapMusic(std::string_view music)
{
    DB::SetString(UserKeys::CurrentMapMusic, mapMusic = music.empty() ? UsualMapMusic : music);
}

void LocalUser::SetPerDayUseDiamond(int count)
{
    DB::SetInt(UserKeys::PerDayUseDiamond, perDayUseDiamond = count);
}
