/*
 * Keeps a queue of windows that want to open by themselves and opens one when nothing is in the
 * way. Add puts an item into waiting, CheckPopWindow copies waiting into sorted and orders it, and
 * NeedPopWindow looks through sorted for the first item whose condition holds. So an added item is
 * not looked at before the next CheckPopWindow. Reasons are texts, and an empty one means that
 * nothing stands in the way.
 */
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
#include "framework/GameDebug.h"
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

// --- What they wait for; empty for nothing ---

namespace {
// Also while the loading screen fades.
bool IsHomeComing()
{
    const UIWindow* screen
        = UIWindowManager::Instance()->TryGetWindow(UIWindowManager::GetWindowName<UILoading>());
    return UIMainLoading::Instance() || (screen && screen->State() != UIWindowState::Hide);
}

std::string_view WhatIsShown()
{
    const UIWindowManager* windows = UIWindowManager::Instance();
    if (windows->CurrentPop())
        return windows->CurrentPop()->Name();
    // The first case that holds gives the name for the log. For the callers it only matters
    // whether the answer is empty.
    return UINewItem::IsPresenting()         ? "a present"
        : WindowSurroundings::AwaitsAnswer() ? "an answer"
        : FtueManager::IsRunning()           ? "a lesson"
        : TimeMergeLogic::Instance()         ? "rush hour"
        : IsHomeComing()                     ? "the home"
                                             : "";
}

std::string_view WhatIsShownOrComing()
{
    if (const std::string_view shown = WhatIsShown(); !shown.empty())
        return shown;
    return LocalUser::Current().waittingShowLevelUp        ? "a new level"
        : App::Instance()->GlobalFlowManager().IsRunning() ? "a sequence"
                                                           : "";
}

// Why did this window not open? In develop mode the log names the reason whenever it changes.
void TellWhy(std::string_view who, std::string_view reason, std::string& lastReason)
{
    if (reason == lastReason)
        return;
    GameDebug::Log("MapPopManager", "{} waits for {}", who, reason.empty() ? "nothing" : reason);
    lastReason = reason;
}
}

// --- The queue ---

MapPopManager::Items::iterator MapPopManager::Find(Items& among, std::string_view name)
{
    return std::find_if(
        among.begin(), among.end(), [name](const auto& item) { return item->Name() == name; });
}

MapPopManager::PopItem& MapPopManager::Add(std::string_view name)
{
    // Takes the settings of a name that already waits. It stands in no list, so what the caller
    // chains on to it never shows, and the caller needs no check of its own.
    static PopItem unheard("Null");
    if (Find(waiting, name) != waiting.end())
        return unheard;
    // The lists hold pointers, so the reference stays good when the vector grows, and setters
    // called after CheckPopWindow still reach the item in sorted. A new priority or order counts
    // only after sorting again.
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
    return WhatIsShown().empty();
}

bool MapPopManager::IsQuiet()
{
    return WhatIsShownOrComing().empty();
}

bool MapPopManager::NeedPopWindow(std::string_view comesFirst)
{
    static std::string lastReason;
    const std::string_view reason = comesFirst.empty() ? WhatIsShownOrComing() : comesFirst;
    TellWhy("Every window", reason, lastReason);
    if (!reason.empty() || nextTime > Clock::GameTime())
        return false;
    // Set even when no window turns out to be ready: the conditions are asked at most once a
    // second of game time. Asked at 10.0, they are asked again from 11.0 on.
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
    // This copy keeps the item alive: once both lists have dropped it, its action still has to
    // run. The action may also add and sort, which changes both lists, so no iterator is used
    // after it.
    const std::shared_ptr<PopItem> item = *ready;
    sorted.erase(ready);
    std::erase(waiting, item);
    item->Pop();
    return true;
}

bool MapPopManager::LogEventToday(std::string_view window)
{
    const std::string key = std::string(window) + "LogEventToday";
    // Asking also records: the first call of a day writes the day's number in the year under a key
    // such as PopPiggyBankLogEventToday.
    const int today = DateTime::FromTicks(GlobalVars::TimeNow()).dayOfYear;
    if (DB::GetInt(key) == today)
        return true;
    DB::SetInt(key, today);
    return false;
}

void MapPopManager::ForgetSave()
{
    std::erase_if(waiting, [](const auto& item) { return !item->IsForAnySave(); });
    // sorted has to be built again, as it would otherwise still offer what has been dropped from
    // waiting.
    CheckPopWindow();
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

MapPopManager::PopItem& MapPopManager::PopItem::SetForAnySave()
{
    isForAnySave = true;
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetPop(Action newPop)
{
    pop = std::move(newPop);
    return *this;
}

bool MapPopManager::PopItem::ComesBefore(const PopItem& other) const
{
    // PopNotSaved with High and 2000 comes before PopUIDiscountTip with High and 200, and that
    // before PopUIStarExchange, whose 1000 counts only among Normal.
    return priority != other.priority ? priority > other.priority : order > other.order;
}

bool MapPopManager::PopItem::Condition()
{
    const std::string_view reason = WhatItNeeds();
    TellWhy(name, reason, lastReason);
    return reason.empty();
}

// One that fails must not keep those behind it from showing.
std::string_view MapPopManager::PopItem::WhatItNeeds() const
{
    if (place == PopPlace::OnlyMap && !HudManager::IsAcitve())
        return "the home screen";
    // It starts as a refusal: if the condition throws, the assignment below is never reached and
    // the item counts as not ready.
    std::string_view reason = "its condition";
    Guarded("The condition of " + name, [&] {
        if (condition())
            reason = !TimeUp() ? "its time" : !AdsReady() ? "an advert" : "";
    });
    return reason;
}

// For developers, a minute has 3 seconds.
bool MapPopManager::PopItem::TimeUp() const
{
    // SetTimeUp(5) means 300 seconds of real time, or 15 in develop mode. With the default of 0
    // there is no wait.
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
    // savesThen is the save count at the time the player was last told. Told at 7, the new item
    // keeps quiet while the count is 7, and shows once it has changed and DB reports a failure.
    MapPopManager::Add("PopNotSaved")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(2000)
        .SetPlace(MapPopManager::PopPlace::AnyWhere)
        .SetCondition([savesThen] { return DB::HasFailed() && DB::SaveCount() != savesThen; })
        .SetPop([] {
            UIMessageBox::Tell("UIMessageBox_NotSavedTitle", "UIMessageBox_NotSavedTip");
            TellOfFailedSave(DB::SaveCount());
        });
    // The item adds itself again from its own action, when no caller is about to sort, so it sorts
    // here.
    MapPopManager::CheckPopWindow();
}
}

void MapPopManager::AddPopInMapState()
{
    // Normal priority, order 0 and only over the home screen, unless the chained setters say
    // otherwise. Names that still wait from an earlier call stay as they are.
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
    // -1 stands for no message so far. The call sorts only what has been added up to here, not
    // what follows.
    TellOfFailedSave(-1);
    add("PopSubscribeReward", SubscribeManager::NeedSendDailyReward, SubscribeManager::ShowDailyReward);
    add(
        "PopUIDiscountTip", [] { return GlobalVars::isDiscountUser && !GlobalVars::popedDiscount; },
        [] { CurrentUI().Pop<UIDiscountTip>(); })
        .SetPriority(PopPriority::High)
        .SetOrder(200);
    // The flag is asked twice: here whether the item is worth adding, and in its condition whether
    // it still holds when its turn comes.
    if (GlobalVars::WaittingPopUpgradeRewardWindow)
        add(
            "PopUIUpgradeGift", [] { return GlobalVars::WaittingPopUpgradeRewardWindow; },
            [] {
                // Cleared before the window opens, so a later AddPopInMapState does not offer the
                // gift again.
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
    // Only after an upgrade from build 31300 or an earlier one; coming from 31301 adds nothing.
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
