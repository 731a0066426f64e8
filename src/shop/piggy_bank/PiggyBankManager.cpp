#include "shop/piggy_bank/PiggyBankManager.h"

#include "board/MergeLogic.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/WindowSurroundings.h"
#include "economy/GameRewardManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "home/HudManager.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/StringHelper.h"
#include "shop/ShopManager.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "shop/piggy_bank/UIPiggyBankBuy.h"
#include "shop/piggy_bank/UIPiggyBankUpgrade.h"
#include "shop/purchases/PurchaseOrder.h"
#include "shop/purchases/PurchasePlace.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr const char *PopTipKey = "PiggyBank_PopTip", *PopFullKey = "PiggyBank_PopFull";
constexpr float Half = 0.5f;

const PiggyBankSettingData& Settings()
{
    return *PiggyBankSettingData::Instance;
}

int DiamondsIn(const PurchaseOrder& order)
{
    int diamonds = 0;
    for (const MergeReward& reward : order.gives)
        diamonds += reward.type == MergeReward::RewardType::Diamond ? reward.count : 0;
    return diamonds;
}
}

PiggyBankManager::PiggyBankManager()
    : SingleInstance(KeepFirst {})
{
    LoadData();
}

bool PiggyBankManager::IsOpenAble()
{
    const auto* calendar = ActivityManager::Instance();
    return LocalUser::Current().mergeLevel >= Settings().OpenLevel
        && (!calendar || calendar->IsActive(ActivityIdentifier::PiggyBank));
}

bool PiggyBankManager::HasWindows()
{
    return GameBundleManager::HasLoaded(Bundle);
}

void PiggyBankManager::LoadData()
{
    record.Load();
    if (!record.Present() && IsOpenAble())
        ResetData();
}

void PiggyBankManager::ReloadOnSyncToClient()
{
    isLastChance = false;
    LoadData();
}

void PiggyBankManager::ResetData()
{
    isLastChance = isBuyingMaxLevel = false;
    record.Reset();
}

// --- What it holds ---

const PiggyBankManager::Level& PiggyBankManager::CurrentConfig() const
{
    static const Level none;
    return record.Present() ? Settings().LevelAt(record.Present()->currentLevel) : none;
}

int PiggyBankManager::CurrentLevel() const
{
    return record.Present() ? std::clamp(record.Present()->currentLevel, 0, Settings().TopLevel()) : 0;
}

bool PiggyBankManager::IsMaxLevel() const
{
    return CurrentLevel() == Settings().TopLevel();
}

int PiggyBankManager::CurDiamond() const
{
    return record.Present() ? std::clamp(record.Present()->currentDiamond, 0, CurMaxDiamond()) : 0;
}

int PiggyBankManager::CurMinDiamond() const
{
    return static_cast<int>(std::ceil(static_cast<float>(CurMaxDiamond()) * Half));
}

int PiggyBankManager::CurMaxDiamond() const
{
    return CurrentConfig().maxLimit;
}

int PiggyBankManager::NextMaxDiamond() const
{
    return record.Present() ? Settings().LevelAt(CurrentLevel() + 1).maxLimit : 0;
}

float PiggyBankManager::CurProgress() const
{
    const int most = CurMaxDiamond();
    return most > 0 ? static_cast<float>(CurDiamond()) / static_cast<float>(most) : 0;
}

int PiggyBankManager::CurPurchaseId() const
{
    return CurrentConfig().purchaseCode;
}

float PiggyBankManager::CurDiscount() const
{
    return CurrentConfig().showDiscount;
}

std::string PiggyBankManager::GetTimeString() const
{
    if (!record.Present())
        return {};
    if (isLastChance)
        return LocalizationManager::GetLocalizationStr("TimeUp");
    return StringHelper::GetTimeCountDownString(record.TimeLeft());
}

std::string PiggyBankManager::PigSprite() const
{
    return PigSprite(CurrentLevel(), CurProgress() >= 1);
}

std::string PiggyBankManager::PigSprite(int level, bool isFull)
{
    return fmt::format("a_pig_pig_{}{}", isFull ? "full_" : "", level);
}

// --- Filling it ---

void PiggyBankManager::PutIn(int diamonds)
{
    if (!record.Present())
        ResetData();
    record.PutIn(diamonds);
    diamondChanged = true;
}

void PiggyBankManager::OnGetStar(int stars)
{
    const auto& rates = Settings().starToDiamondTime;
    if (rates.empty())
        return;
    const std::size_t rate = std::min(static_cast<std::size_t>(CurrentLevel()), rates.size() - 1);
    PutIn(static_cast<int>(rates[rate] * static_cast<float>(stars)));
}

void PiggyBankManager::OnDev(int diamonds)
{
    PutIn(diamonds);
}

// --- The end of a period ---

void PiggyBankManager::CheckData()
{
    if (WindowSurroundings::AwaitsAnswer() || Settings().levelConfig.empty())
        return;
    if (!record.Present())
        return ResetData();
    // A last chance ends when the player takes it, because its time waits then, or when the clock was only ahead.
    const bool isBeingBought = IsBeingBought();
    if ((isBeingBought || !record.IsOver()) && std::exchange(isLastChance, false))
        RefreshView();
    if (isBeingBought || isLastChance)
        return;
    if (record.FollowClock())
        RefreshView();
    if (!record.IsOver())
        return;
    if (CurProgress() > Half)
        OfferLastChance();
    else
        LevelDown();
    RefreshView();
}

bool PiggyBankManager::IsBeingBought() const
{
    return ShopManager::IsOnTheWay(CurPurchaseId());
}

void PiggyBankManager::OfferLastChance()
{
    isLastChance = true;
    DB::SetInt(PopTipKey, 1);
    MapPopManager::Add("PopPiggyBankLastChance")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(100)
        .SetCondition([this] { return isLastChance && HasWindows(); })
        .SetPop([this] { PopWindow(false); });
    MapPopManager::CheckPopWindow();
}

void PiggyBankManager::LevelDown()
{
    isLastChance = isBuyingMaxLevel = false;
    record.LevelDown();
}

// --- Buying ---

void PiggyBankManager::OnBuy()
{
    if (CurDiamond() < CurMinDiamond()) // its time has just run out
        return;
    GlobalVars::PurchaseSource = WithBoardOrHud("PiggyBank");
    ShopManager::Buy({ .purchaseCode = CurPurchaseId(),
                         .gives = { { .type = MergeReward::RewardType::Diamond, .count = CurDiamond() } },
                         .rewardSource = "PiggyBank",
                         .isLimited = true,
                         .end = record.Present()->endTick },
        [this] { ShowPurchase(); });
}

void PiggyBankManager::ShowPurchase()
{
    GameRewardManager::Instance()->Finished();
    CurrentUI().ClearWindowStack();
    CurrentUI().Pop<UIPiggyBankUpgrade>();
}

int PiggyBankManager::DiamondsOf(int purchaseCode) const
{
    return EndOf(purchaseCode) != 0 ? CurDiamond()
                                    : Settings().LevelAt(Settings().LevelOf(purchaseCode)).maxLimit;
}

Ticks PiggyBankManager::EndOf(int purchaseCode) const
{
    return CurDiamond() > 0 && purchaseCode == CurPurchaseId() ? record.Present()->endTick : 0;
}

void PiggyBankManager::OnSold(int purchaseCode, const PurchaseOrder& order)
{
    const int before = CurrentLevel();
    lastBuyCount = DiamondsIn(order);
    if (record.OnSold(order, Settings().LevelOf(purchaseCode), lastBuyCount)) {
        isLastChance = false;
        DB::SetInt(PopTipKey, 0);
    }
    isBuyingMaxLevel = CurrentLevel() == before;
    RefreshButtons(); // the payment may come late, while the board is open
}

// --- Its windows ---

void PiggyBankManager::RefreshButtons()
{
    HudManager::RefreshPiggyBtn();
    if (MergeLogic::IsPlayed())
        CurrentUI().Get<UIMergeTask>().RefreshPiggyBankBoard();
}

void PiggyBankManager::RefreshView()
{
    RefreshButtons();
    if (dynamic_cast<PiggyBankOffer*>(CurrentUI().CurrentPop()))
        CurrentUI().ClosePop();
}

bool PiggyBankManager::IsWorthOffering() const
{
    return IsShown() && CurProgress() >= Half && !IsBeingBought();
}

UIWindow& PiggyBankManager::OfferWindow() const
{
    if (IsMaxLevel())
        return CurrentUI().Get<UIPiggyBank>();
    return CurrentUI().Get<UIPiggyBankBuy>();
}

void PiggyBankManager::PopWindow(bool asSubWindow) const
{
    asSubWindow ? CurrentUI().PopSub(OfferWindow()) : CurrentUI().Pop(OfferWindow());
}

bool PiggyBankManager::IsFull() const
{
    return IsShown() && CurProgress() >= 1 && !IsBeingBought();
}

void PiggyBankManager::OnPopTipWindow()
{
    DB::SetInt(PopTipKey, 1);
    diamondChanged = false;
}

bool PiggyBankManager::NeedPopTipWindow() const
{
    return IsFull() && DB::GetInt(PopTipKey) != 1;
}

void PiggyBankManager::OnPopFullWindow()
{
    DB::SetInt(PopFullKey, 1);
}

bool PiggyBankManager::NeedPopFullWindow() const
{
    return IsFull() && DB::GetInt(PopFullKey) != 1;
}

void PiggyBankManager::ResetPopFull()
{
    DB::DeleteKey(PopFullKey);
}

void PiggyBankManager::PerDayLogic()
{
    DB::DeleteKey(PopTipKey);
    DB::DeleteKey(PopFullKey);
}
