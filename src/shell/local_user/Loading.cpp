// What a start, or a save from the cloud, reads of the player.

#include "economy/HeartManager.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "shell/LocalUser.h"
#include "shell/settings/MergeBaseSettingData.h"

namespace {
constexpr int LastBuildOfOldHeartRule = 30899;
}

void LocalUser::LoadUserDatas()
{
    headUrl = DB::GetString("HeadUrl");
    headFrame = DB::GetString("HeadFrame");
    nickName = DB::GetString("DisplayName");
    mergeLevel = DB::GetInt("MergeLevel", 1);
    mergeExp = DB::GetInt("MergeExp");
    currentTasks = DB::GetString("CurrentTasks");
    LoadPurse();
    LoadRooms();
    if (!App::IsVersionNewUser())
        TakeUpgrade();
    closeFTUE = DB::GetInt("UpgradeNoFtue") == 1;
    timeMergeScore = DB::GetInt("TimeMergeScore");
    loginReward = DB::GetInt("LoginReward");
    LoadPurchases();
    inviteData = DB::GetString("InviteData");
    usedInfiniteHeart = DB::GetInt("UsedInfiniteHeart") == 1;
    const std::string music = DB::GetString("CurrentMapMusic");
    mapMusic = AppExtensions::IsNullOrWhiteSpace(music) ? UsualMapMusic : music;
    freeCDChance = DB::GetInt("FreeCDChance", MergeBaseSettingData::Instance->FreeCdChance);
    finishAllRoom = DB::GetInt("FinishAllArea") == 1;
    finishMainChapter = DB::GetInt("FinishMainChapter") == 1;
    perDayUseDiamond = DB::GetInt("PerDayUseDiamond");
    lastLogExpStep = DB::GetInt("TempLastLogExpStep");
}

// A new player's first money is granted like any other.
void LocalUser::LoadPurse()
{
    const MergeBaseSettingData& settings = *MergeBaseSettingData::Instance;
    coins = DB::GetInt("UserCoin");
    if (!DB::HasKey("UserCoin"))
        AddCoin(settings.DefaultCoin, "Default", true);
    diamond = DB::GetInt("UserDiamond");
    if (!DB::HasKey("UserDiamond"))
        AddMoney(settings.DefaultMoney, "Default");
    star = DB::GetInt("UserStar");
    if (!DB::HasKey("UserStar"))
        AddStar(settings.DefaultStar, "Default", false);
}

void LocalUser::LoadRooms()
{
    availableRoomIndex = DB::GetInt("AvailableRoomIndex");
    const int lastRoom = MergeBaseSettingData::Instance->maxRoomCount - 1;
    if (availableRoomIndex > lastRoom)
        SetAvailableRoomIndex(lastRoom);
    fixedViewRoomIndex = DB::GetInt("FixedViewRoomIndex", -1);
    currentViewRoomIndex = fixedViewRoomIndex >= 0 ? fixedViewRoomIndex : availableRoomIndex;
}

// Players who knew an older build keep its rules.
void LocalUser::TakeUpgrade()
{
    DB::SetInt("UpgradeNoFtue", 1);
    SetFreeCDChance(0);
    if (App::LastVersionNum() <= LastBuildOfOldHeartRule)
        HeartManager::SetIsNewHeartRuleUser(false);
}

// The store counts on the device, the save may come from another one.
void LocalUser::LoadPurchases()
{
    lastPurchaseTime = Preferences::GetString("LastPurchaseTime");
    const int onDevice = Preferences::GetInt("PurchaseCount");
    purchaseCount = std::max(onDevice, DB::GetInt("PurchaseCount"));
    if (purchaseCount > onDevice)
        Preferences::SetInt("PurchaseCount", purchaseCount);
    DB::SetInt("PurchaseCount", purchaseCount);
}
