// Experience and levels.

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "cloud/MergeSyncAdapter.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/NewChainManager.h"
#include "economy/SubTaskManager.h"
#include "engine/core/CappedSum.h"
#include "engine/core/JsonRecords.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/MessageCenter.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/GameManagers.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/MessageName.h"
#include "shell/local_user/UserKeys.h"
#include "shop/FlashSalesManager.h"
#include "shop/gifts/StartGiftManager.h"

#include <fmt/format.h>

namespace {
constexpr int CloudSaveLevel = 6; // from here on, each new level is worth a copy in the cloud
constexpr int StepsLevel = 8; // from here on, levels take so long that their tenths are reported
constexpr int LastStep = 9;

void TellChains()
{
    if (ChainSettingData::Instance->isNewRule) {
        if (auto* chains = NewChainManager::Instance())
            chains->OnLevelUp(false);
    } else if (auto* chains = ChainManager::Instance())
        chains->OnLevelUp();
}

// What advertisers are told of new players.
void LogMilestone(int level, const std::string& name, const Json& parameters)
{
    OutsideServices::Current().socialNetwork->LogEvent(name, parameters);
    QuillvanePlugin::Firebase.LogEvent(fmt::format("Level_{}", level));
    QuillvanePlugin::Firebase.LogEvent(name);
    QuillvanePlugin::AF.LogEvent(name);
}

void LogDesignLevel(int level)
{
    if (level > 100)
        QuillvanePlugin::GA.LogEvent("LevelUp:101");
    else if (level <= 50 || level % 5 == 0)
        QuillvanePlugin::GA.LogEvent(fmt::format("LevelUp:{}", level));
}
}

void LocalUser::AddMergeExp(int exp, std::string_view source, bool refresh)
{
    const MergeLevelManager& levels = *MergeLevelManager::Instance();
    DB::SetInt(UserKeys::MergeExp, mergeExp = CappedSum(mergeExp, exp));
    if (exp > 0)
        ZazazEderidezIduvarive::Track_resource_change("Exp", source, "Add", exp, GetCurrentLevelTotalExp());

    int needed = levels.GetLevelExp(mergeLevel);
    while (needed > 0 && mergeExp >= needed) {
        LevelUp();
        DB::SetInt(UserKeys::MergeExp, mergeExp -= needed);
        needed = levels.GetLevelExp(mergeLevel);
    }
    MergeLogic::Instance()->SendLevelReward();
    TryLogLevelEvent(needed);
    if (refresh)
        MessageCenter::SendMessage(MessageName::ON_EXP_CHANGE);
}

int LocalUser::GetCurrentLevelTotalExp() const
{
    int total = mergeExp;
    for (int level = 1; level < mergeLevel; ++level)
        total += MergeLevelManager::Instance()->GetLevelExp(level);
    return total;
}

void LocalUser::LevelUp()
{
    TellChains();
    const std::vector<MergeReward> rewards = MergeLevelManager::Instance()->GetLevelReward(mergeLevel, false);
    DB::SetInt(UserKeys::MergeLevel, ++mergeLevel);
    OnLevelUp();
    ZazazEderidezIduvarive::SetUser_curr_level(mergeLevel);
    ZazazEderidezIduvarive::Track_LevelUp(mergeLevel);
    MergeLogic::Instance()->SaveLevelReward(rewards);
    MessageCenter::SendMessage(MessageName::ON_LEVEL_CHANGE);
}

void LocalUser::OnLevelUp()
{
    LogLevelUp();
    if (auto* copies = MergeSyncAdapter::Instance(); copies && mergeLevel >= CloudSaveLevel)
        copies->ForceUploadToCloud();
    if (GameManagers* managers = GameManagers::Instance())
        managers->StartSideOrders();
    if (StartGiftManager::IsActive())
        StartGiftManager::StartCountDown();
    FlashSalesManager::Init();
    waittingShowLevelUp = true;
    GlobalVars::DetectPopRateUs();
    if (App::Instance()) // the rules also run without any content
        MapState::TryLoadBundle();
}

void LocalUser::LogLevelUp()
{
    if (mergeLevel == 3)
        LogMilestone(3, "fb_mobile_tutorial_completion", Json::object());
    if (mergeLevel == 6)
        LogMilestone(6, "fb_mobile_level_achieved", { { "fb_level", 7 } }); // the level he is on his way to
    if (mergeLevel <= 20)
        QuillvanePlugin::LogMarketEvent(fmt::format("level{}", mergeLevel), QuillvanePlugin::PlatformAdjust);
    SetLastLogExpStep(0);
    QuillvanePlugin::Firebase.LogEvent(FireBaseDimension::Level_Up,
        { { std::string(FireBaseDimension::Level), mergeLevel }, { "LT", App::LT() } });
    QuillvanePlugin::AF.LogEvent(fmt::format("level_{}", mergeLevel));
    LogDesignLevel(mergeLevel);
}

// Each tenth of the level's experience is reported once.
void LocalUser::TryLogLevelEvent(int levelExp)
{
    if (mergeLevel < StepsLevel || lastLogExpStep == LastStep || levelExp <= 0)
        return;
    const int step = static_cast<int>(static_cast<float>(mergeExp) / static_cast<float>(levelExp) * 10);
    if (step == lastLogExpStep)
        return;
    for (int reached = step; reached > lastLogExpStep; --reached) {
        QuillvanePlugin::Firebase.LogEvent("level_exp",
            { { std::string(FireBaseDimension::Level), mergeLevel }, { "LT", App::LT() },
                { "expStep", reached } });
        GameDebug::Log("Firebase", "level_expStep{}", reached);
    }
    SetLastLogExpStep(step);
}

void LocalUser::SetLastLogExpStep(int step)
{
    DB::SetInt(UserKeys::TempLastLogExpStep, lastLogExpStep = step);
}
