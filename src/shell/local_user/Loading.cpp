// What a start, or a save from the cloud, reads of the player.

#include "economy/HeartManager.h"
#include "economy/MainTaskManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "home/RoomOrderManager.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"

namespace {
constexpr std::string_view NoLessonsKey = "UpgradeNoFtue";
constexpr int LastBuildOfOldHeartRule = 30899;
// Beyond all play. A broken save with more would keep the game counting levels for ever.
constexpr int HighestLevel = 10'000;
constexpr int MostExp = 100'000;

int LoadAmount(std::string_view key)
{
    return std::max(DB::GetInt(key), 0);
}
}

void LocalUser::LoadUserDatas()
{
    headUrl = DB::GetString(UserKeys::HeadUrl);
    headFrame = DB::GetString(UserKeys::HeadFrame);
    nickName = DB::GetString(UserKeys::DisplayName);
    mergeLevel = std::clamp(DB::GetInt(UserKeys::MergeLevel, 1), 1, HighestLevel);
    mergeExp = std::clamp(DB::GetInt(UserKeys::MergeExp), 0, MostExp);
    currentTasks = DB::GetString(MainTaskManager::KEY_CURRENT_TASKS);
    LoadPurse();
    LoadRooms();
    if (!App::IsVersionNewUser())
        TakeUpgrade();
    closeFTUE = DB::GetInt(NoLessonsKey) == 1;
    timeMergeScore = DB::GetInt(UserKeys::TimeMergeScore);
    loginReward = DB::GetInt(UserKeys::LoginReward);
    LoadPurchases();
    inviteData = DB::GetString("InviteData");
    usedInfiniteHeart = DB::GetInt(UserKeys::UsedInfiniteHeart) == 1;
    const std::string music = DB::GetString(UserKeys::CurrentMapMusic);
    mapMusic = AppExtensions::IsNullOrWhiteSpace(music) ? UsualMapMusic : music;
    freeCDChance = DB::GetInt(UserKeys::FreeCDChance, MergeBaseSettingData::Instance->FreeCdChance);
    finishAllRoom = DB::GetInt(UserKeys::FinishAllArea) == 1;
    finishMainChapter = DB::GetInt(UserKeys::FinishMainChapter) == 1;
    perDayUseDiamond = DB::GetInt(UserKeys::PerDayUseDiamond);
    lastLogExpStep = DB::GetInt(UserKeys::TempLastLogExpStep);
}

// A new player's first money is granted like any other.
void LocalUser::LoadPurse()
{
    const MergeBaseSettingData& settings = *MergeBaseSettingData::Instance;
    coins = LoadAmount(UserKeys::UserCoin);
    if (!DB::HasKey(UserKeys::UserCoin))
        AddCoin(settings.DefaultCoin, "Default", true);
    diamond = LoadAmount(UserKeys::UserDiamond);
    if (!DB::HasKey(UserKeys::UserDiamond))
        AddMoney(settings.DefaultMoney, "Default");
    star = LoadAmount(UserKeys::UserStar);
    if (!DB::HasKey(UserKeys::UserStar))
        AddStar(settings.DefaultStar, "Default", false);
}

void LocalUser::LoadRooms()
{
    const int lastRoom = std::max(MergeBaseSettingData::Instance->maxRoomCount - 1, 0);
    availableRoomIndex
        = std::clamp(RoomOrderManager::IndexOfPlace(DB::GetInt(UserKeys::AvailableRoomIndex)), 0, lastRoom);
    fixedViewRoomIndex
        = std::min(RoomOrderManager::IndexOfPlace(DB::GetInt(UserKeys::FixedViewRoomIndex, -1)), lastRoom);
    currentViewRoomIndex = fixedViewRoomIndex >= 0 ? fixedViewRoomIndex : availableRoomIndex;
}

// Players who knew an older build keep its rules.
void LocalUser::TakeUpgrade()
{
    DB::SetInt(NoLessonsKey, 1);
    SetFreeCDChance(0);
    if (App::LastVersionNum() <= LastBuildOfOldHeartRule)
        HeartManager::SetIsNewHeartRuleUser(false);
}

// The store counts on the device, the save may come from another one.
void LocalUser::LoadPurchases()
{
    lastPurchaseTime = Preferences::GetString(UserKeys::LastPurchaseTime);
    const int onDevice = Preferences::GetInt(UserKeys::PurchaseCount);
    purchaseCount = std::max(onDevice, DB::GetInt(UserKeys::PurchaseCount));
    if (purchaseCount > onDevice)
        Preferences::SetInt(UserKeys::PurchaseCount, purchaseCount);
    DB::SetInt(UserKeys::PurchaseCount, purchaseCount);
}
