#include "common_ui/MapPopManager.h"

#include "board_panels/UILineChangeNotice.h"
#include "cloud/MergeSyncAdapter.h"
#include "common_ui/UIMessageBox.h"
#include "common_ui/WindowSurroundings.h"
#include "economy_windows/UINewItem.h"
#include "economy_windows/UIUpgradeGift.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "event_boards/TimeMergeLogic.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/UIHatLotteryEntry.h"
#include "events/star_exchange/StarExchangeManager.h"
#include "events/star_exchange/UIStarExchange.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/Edition.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/UILoading.h"
#include "shell/UIMainLoading.h"
#include "shop/UIDiscountTip.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIStarterGift.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/purchases/SubscribeManager.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

#include <algorithm>

static constexpr int LastBuildWithoutInvitation = 31300;

MapPopManager::Items MapPopManager::waiting, MapPopManager::sorted;
float MapPopManager::nextTime = 0;

// --- The queue ---

MapPopManager::Items::iterator MapPopManager::Find(Items& among, std::string_view name)
{
    return std::find_if(
        among.begin(), among.end(), [name](const auto& item) { return item->Name() == name; });
}

MapPopManager::PopItem& MapPopManager::Add(std::string_view name)
{
    static PopItem unheard("Null");
    if (Find(waiting, name) != waiting.end())
        return unheard;
    return *waiting.emplace_back(std::make_shared<PopItem>(name));
}

void MapPopManager::CheckPopWindow()
{
    sorted = waiting;
    std::stable_sort(
        sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a->ComesBefore(*b); });
}

bool MapPopManager::IsFree()
{
    const UIWindowManager* windows = UIWindowManager::Instance();
    return !windows->CurrentPop() && !UINewItem::IsPresenting() && !WindowSurroundings::AwaitsAnswer()
        && !FtueManager::IsRunning() && !TimeMergeLogic::Instance() && !UIMainLoading::Instance()
        && !windows->IsActive<UILoading>();
}

bool MapPopManager::IsQuiet()
{
    return IsFree() && !LocalUser::Current().waittingShowLevelUp
        && !App::Instance()->GlobalFlowManager().IsRunning();
}

bool MapPopManager::NeedPopWindow()
{
    if (!IsQuiet() || nextTime > Clock::GameTime())
        return false;
    nextTime = Clock::GameTime() + 1;
    return PopWindow();
}

// It is forgotten before it shows, so that it may ask to come again.
bool MapPopManager::PopWindow()
{
    const auto ready
        = std::find_if(sorted.begin(), sorted.end(), [](const auto& item) { return item->Condition(); });
    if (ready == sorted.end())
        return false;
    const std::shared_ptr<PopItem> item = *ready;
    sorted.erase(ready);
    std::erase(waiting, item);
    item->Pop();
    return true;
}

bool MapPopManager::LogEventToday(std::string_view window)
{
    const std::string key = std::string(window) + "LogEventToday";
    const int today = DateTime::FromTicks(GlobalVars::TimeNow()).dayOfYear;
    if (DB::GetInt(key) == today)
        return true;
    DB::SetInt(key, today);
    return false;
}

void MapPopManager::Clear()
{
    waiting.clear();
    sorted.clear();
    nextTime = 0;
}

// --- One window ---

MapPopManager::PopItem& MapPopManager::PopItem::SetPriority(PopPriority newPriority)
{
    priority = newPriority;
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetOrder(int newOrder)
{
    order = newOrder;
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetCondition(std::function<bool()> newCondition)
{
    condition = std::move(newCondition);
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetTimeUp(float newMinutes)
{
    minutes = newMinutes;
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetAdsPoint(std::string_view newPoint)
{
    adsPoint = newPoint;
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetPlace(PopPlace newPlace)
{
    place = newPlace;
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetPop(Action newPop)
{
    pop = std::move(newPop);
    return *this;
}

bool MapPopManager::PopItem::ComesBefore(const PopItem& other) const
{
    return priority != other.priority ? priority > other.priority : order > other.order;
}

// One that fails must not keep those behind it from showing.
bool MapPopManager::PopItem::Condition() const
{
    if (!condition)
        return Log::ErrorOnce(fmt::format("MapPopManager: {} has no condition", name)), false;
    if (place == PopPlace::OnlyMap && !HudManager::IsAcitve())
        return false;
    bool isReady = false;
    Guarded("The condition of " + name, [&] { isReady = condition() && TimeUp() && AdsReady(); });
    return isReady;
}

// For developers, a minute has 3 seconds.
bool MapPopManager::PopItem::TimeUp() const
{
    return Clock::RealTime() >= minutes * (App::DevelopMode() ? 3 : 60);
}

bool MapPopManager::PopItem::AdsReady() const
{
    return adsPoint.empty() || QuillvanePlugin::Ads.IsActive(adsPoint);
}

void MapPopManager::PopItem::Pop() const
{
    if (pop)
        pop();
    else
        Log::Error("MapPopManager: {} has nothing to show", name);
}

// --- The usual ones ---

namespace {
// Once, and again only after another save has succeeded.
void TellOfFailedSave(int savesThen)
{
    MapPopManager::Add("PopNotSaved")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(2000)
        .SetPlace(MapPopManager::PopPlace::AnyWhere)
        .SetCondition([savesThen] { return DB::HasFailed() && DB::SaveCount() != savesThen; })
        .SetPop([] {
            UIMessageBox::Tell("UIMessageBox_NotSavedTitle", "UIMessageBox_NotSavedTip");
            TellOfFailedSave(DB::SaveCount());
        });
    MapPopManager::CheckPopWindow();
}
}

void MapPopManager::AddPopInMapState()
{
    const auto add = [](std::string_view name, std::function<bool()> condition, Action pop) -> PopItem& {
        return Add(name).SetCondition(std::move(condition)).SetPop(std::move(pop));
    };
    add(
        "PopUIHatLottery", [] { return HatLotteryManager::IsActive() && !HatLotteryManager::PopedToday(); },
        [] { CurrentUI().Pop<UIHatLotteryEntry>(); })
        .SetTimeUp(5)
        .SetAdsPoint("HatLottery");
    add(
        "PopStarterGift", [] { return StartGiftManager::CanBuy() && !StartGiftManager::PopedToday(); },
        [] { CurrentUI().Pop<UIStarterGift>(); });
    add(
        "PopWeeklyGift", [] { return WeeklyGiftManager::Instance()->NeedPopWindow(); },
        [] { WeeklyGiftManager::Instance()->PopWindow(false); });
    add(
        "PopPiggyBank", [] { return PiggyBankManager::Instance()->NeedPopTipWindow(); },
        [] { PiggyBankManager::Instance()->PopWindow(false); });
    TellOfFailedSave(-1);
    add("PopSubscribeReward", SubscribeManager::NeedSendDailyReward, SubscribeManager::ShowDailyReward);
    add(
        "PopUIDiscountTip", [] { return GlobalVars::isDiscountUser && !GlobalVars::popedDiscount; },
        [] { CurrentUI().Pop<UIDiscountTip>(); })
        .SetPriority(PopPriority::High)
        .SetOrder(200);
    if (GlobalVars::WaittingPopUpgradeRewardWindow)
        add(
            "PopUIUpgradeGift", [] { return GlobalVars::WaittingPopUpgradeRewardWindow; },
            [] {
                GlobalVars::WaittingPopUpgradeRewardWindow = false;
                CurrentUI().Pop<UIUpgradeGift>();
            })
            .SetPriority(PopPriority::High)
            .SetOrder(1000);
    if (GlobalVars::WaittingLineChangeNotice())
        add("PopUILineChangeNotice", GlobalVars::WaittingLineChangeNotice,
            [] { CurrentUI().Pop<UILineChangeNotice>(); })
            .SetPriority(PopPriority::High)
            .SetOrder(1000);
    if (Edition::InvitesToSignIn() && App::GetInstallState() == App::InstallState::Upgrade
        && App::LastVersionNum() <= LastBuildWithoutInvitation)
        MergeSyncAdapter::Instance()->TryAddLoginPop();
    add(
        "PopUIStarExchange",
        [] { return StarExchangeManager::IsActive() && !StarExchangeManager::PopedToday(); },
        [] { CurrentUI().Pop<UIStarExchange>(); })
        .SetOrder(1000);
    WeekChallengeManager::OfferLateReward();
}
