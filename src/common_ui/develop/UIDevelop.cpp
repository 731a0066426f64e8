#include "common_ui/develop/UIDevelop.h"

#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "cloud/CloudLoginManager.h"
#include "common_ui/UIGameTips.h"
#include "common_ui/notices/NotificationTool.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "engine/core/JsonRecords.h"
#include "engine/text/Text.h"
#include "engine/widgets/InputField.h"
#include "events/TimeMergeManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/tools/FPSLogger.h"
#include "home/UserRoomManager.h"
#include "sdk/DebugSwitch.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr const char* Source = "Dev";
constexpr int MostAtOnce = 100000;

// What the player owns, and how it is changed.
struct Resource {
    const char *button, *input, *clearButton, *key;
    int LocalUser::*balance;
    void (*add)(LocalUser& user, int count);
    bool (*use)(LocalUser& user, int count);
    void (LocalUser::*refreshAdd)(int) const;
    void (LocalUser::*refreshUse)(int) const;
};
const Resource Resources[] {
    { "ButtonAddMoney", "InputMoneyNum", "ButtonClearMoney", UserKeys::UserDiamond, &LocalUser::diamond,
        [](LocalUser& user, int count) { user.AddMoney(count, Source); },
        [](LocalUser& user, int count) { return user.UseDiamond(count, Source); },
        &LocalUser::RefreshAddDiamond, &LocalUser::RefreshUseDiamond },
    { "ButtonAddCoin", "InputCoinNum", "ButtonClearGold", UserKeys::UserCoin, &LocalUser::coins,
        [](LocalUser& user, int count) { user.AddCoin(count, Source, true); },
        [](LocalUser& user, int count) { return user.UseCoin(count, Source); }, &LocalUser::RefreshAddCoin,
        &LocalUser::RefreshUseCoin },
    { "ButtonAddStar", "InputStarNum", "ButtonClearStar", UserKeys::UserStar, &LocalUser::star,
        [](LocalUser& user, int count) { user.AddStar(count, Source, true); },
        [](LocalUser& user, int count) { return user.UseStar(count, Source); }, &LocalUser::RefreshAddStar,
        &LocalUser::RefreshUseStar },
};

// A number below 1 is spent.
void Change(const Resource& resource, int count)
{
    LocalUser& user = LocalUser::Current();
    if (count < 1) {
        resource.use(user, -count);
        (user.*resource.refreshUse)(0);
    } else {
        resource.add(user, user.*resource.balance > MostAtOnce ? 1 : std::min(count, MostAtOnce));
        (user.*resource.refreshAdd)(0);
    }
    CloudLoginManager::Instance()->UploadUserData();
}

void Clear(const Resource& resource)
{
    LocalUser& user = LocalUser::Current();
    user.*resource.balance = 0;
    DB::SetInt(resource.key, 0);
    (user.*resource.refreshAdd)(0);
}
}

void UIDevelop::OnCreate()
{
    BindWallet();
    BindBoard();
    BindRooms();
    BindPlayer();
    BindServer();
    BindTools();
    RefreshBubble();
}

void UIDevelop::OnPreShow()
{
    RefreshPlayer();
}

int UIDevelop::Number(std::string_view input) const
{
    return AppExtensions::ToInt(Find<InputField>(input)->Value());
}

void UIDevelop::AddNumberEvent(std::string_view button, std::string input, Callback<int> change)
{
    AddClickEvent(
        button, [this, input = std::move(input), change = std::move(change)] { change(Number(input)); });
}

void UIDevelop::AddClosingEvent(std::string_view button, Action change)
{
    AddClickEvent(button, [change = std::move(change)] {
        change();
        Close();
    });
}

void UIDevelop::Close()
{
    CurrentUI().ClosePop();
}

void UIDevelop::BindWallet()
{
    for (const Resource& resource : Resources) {
        AddNumberEvent(resource.button, resource.input, [&resource](int count) {
            Change(resource, count);
            Close();
        });
        AddClosingEvent(resource.clearButton, [&resource] { Clear(resource); });
    }
    AddNumberEvent(
        "ButtonAddExp", "InputAddExp", [](int exp) { LocalUser::Current().AddMergeExp(exp, Source, true); });
    AddClosingEvent("ButtonFullHeart", [] { HeartManager::AddHeart(HeartManager::MaxCount, "", true); });
}

void UIDevelop::BindBoard()
{
    AddNumberEvent("ButtonAddReward", "InputAddRewardId", [](int id) {
        MergeReward::Item(id).Accept(Source);
        GameRewardManager::Instance()->Finished();
    });
    AddNumberEvent("ButtonAddTask", "InputAddTask", [](int id) {
        MergeTaskManager::Instance()->AddCurrentTasks(id,
            LocalUser::Current().FinishMainChapter() ? MergeTask::TaskType::Infinite
                                                     : MergeTask::TaskType::Main);
    });
    AddClosingEvent("ButtonClearItem", [] { MergeLogic::Instance()->GetRewardItems().clear(); });
    AddNumberEvent("ButtonAddPiggy", "InputAddPiggy", [](int diamonds) {
        PiggyBankManager::Instance()->OnDev(diamonds);
        Close();
    });
    AddNumberEvent("ButtonAddBPExp", "InputAddBPExp",
        [](int points) { BattlePassManager::Instance()->OnGetExp(points); });
    AddClosingEvent("ButtonResetPiggy", [] { PiggyBankManager::Instance()->ResetData(); });
    AddClosingEvent("ButtonTestWeekChallenge", [] { WeekChallengeManager::Instance()->OnDev(); });
    AddClosingEvent("ButtonResetWeekChallenge", [] { WeekChallengeManager::Instance()->DevReset(); });
    AddClickEvent("ButtonResetTimeMerge",
        [] { TimeMergeManager::SetPlayTime(TimeMergeManager::GameType::TimeMerge, 0); });
    AddClickEvent("ButtonPassMainTask", [] { LocalUser::Current().SetFinishMainChapter(true); });
    AddClickEvent("ButtonOpenTestBubble", [this] {
        DebugSwitch::Instance->OpenBubbleTest = !DebugSwitch::Instance->OpenBubbleTest;
        RefreshBubble();
    });
}

void UIDevelop::RefreshBubble() const
{
    Find<Text>("BubbleTestText")
        ->SetValue(DebugSwitch::Instance->OpenBubbleTest ? "已开启泡泡测试" : "已关闭泡泡测试");
}

void UIDevelop::BindRooms()
{
    AddNumberEvent("ButtonChangeRoom", "InputRoomNum", [](int room) {
        if (!UserRoomManager::Instance()->JumpToNewRoom(room))
            return UIGameTips::ShowTextTips("Error Room Index !");
        Close();
        UserRoomManager::Instance()->OnRoomChange(room);
    });
}

void UIDevelop::BindTools()
{
    AddNumberEvent("ButtonAddRaceScore", "InputAddRaceScore", [](int points) {
        MergeRaceManager::Instance()->AddPlayerScoreByDev(points);
        Close();
    });
    AddClosingEvent("ButtonFinishRobot", [] { MergeRaceManager::Instance()->FinishRobotScoreByDev(); });
    AddClickEvent("ButtonVibrationSuccess", NotificationTool::SendTestNotification);
    AddClickEvent("ButtonClearData", GameUtils::ClearUserData);
    AddClickEvent("ButtonClearLocal", GameUtils::ClearLocalData);
    AddClosingEvent("ButtonShowFPS", [] { FPSLogger::ShowFPS = !FPSLogger::ShowFPS; });
    AddClickEvent("ButtonAdsVideo", [] { QuillvanePlugin::Ads.ShowAds("VideoTest"); });
    AddClickEvent("ButtonAdsInsert", [] { QuillvanePlugin::Ads.ShowAds("InsertTest"); });
    AddClickEvent("ButtonAdsLog", [] {
        AdsPlaySetting& setting = *AdsPlaySetting::Instance;
        for (const AdLogicUnit& unit : setting.logicUnits)
            GameDebug::Log("UIDevelop", "{}", RecordText(*setting.GetUnit(unit.logicPoint)));
    });
}
