#include "shop/piggy_bank/PiggyBankManager.h"

#include "board/MergeLogic.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/WindowSurroundings.h"
#include "economy/GameRewardManager.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/SavedRecord.h"
#include "framework/tools/QVJson.h"
#include "home/HudManager.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/StringHelper.h"
#include "shop/ShopManager.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "shop/piggy_bank/UIPiggyBankBuy.h"
#include "shop/piggy_bank/UIPiggyBankUpgrade.h"
#include "shop/purchases/PurchasePlace.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr const char *SaveKey = "UserPiggyBankData", *OtherKey = "PiggyBank_Other",
                     *PopTipKey = "PiggyBank_PopTip", *PopFullKey = "PiggyBank_PopFull";
constexpr float Half = 0.5f;

Ticks PeriodOf(const PiggyBankSettingData::PiggyBankLevel& level)
{
    return level.CdHour * 3600 * TicksPerSecond;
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
    return LocalUser::Current().mergeLevel >= PiggyBankSettingData::Instance->OpenLevel
        && (!calendar || calendar->IsActive(ActivityIdentifier::PiggyBank));
}

bool PiggyBankManager::HasWindows()
{
    return GameBundleManager::HasLoaded(Bundle);
}

// --- The record ---

void PiggyBankManager::LoadData()
{
    PiggyBankUserData known;
    other = ReadSaved(OtherKey, known) ? std::optional(known) : std::nullopt;
    try {
        userData = QVJson::FromEngineJson<PiggyBankUserData>(DB::GetString(SaveKey));
    } catch (const std::exception& e) {
        GameDebug::LogError(SaveKey, "{}", e.what());
        return ResetData();
    }
    if (!userData && IsOpenAble())
        ResetData();
}

void PiggyBankManager::ReloadOnSyncToClient()
{
    isLastChance = false;
    LoadData();
}

void PiggyBankManager::SaveData() const
{
    DB::SetString(SaveKey, QVJson::ToEngineJson(*userData));
    DB::SetString(OtherKey, other ? RecordText(*other) : "");
}

void PiggyBankManager::ResetData()
{
    isBuyingMaxLevel = false;
    other.reset();
    Empty(0);
}

void PiggyBankManager::Empty(int newLevel, int diamonds)
{
    isLastChance = false;
    userData.emplace().currentLevel = newLevel;
    userData->currentDiamond = diamonds;
    userData->endTick = GlobalVars::TimeNow() + PeriodOf(CurrentConfig());
    SaveData();
}

// --- What it holds ---

int PiggyBankManager::TopLevel()
{
    return std::max(static_cast<int>(PiggyBankSettingData::Instance->levelConfig.size()) - 1, 0);
}

const PiggyBankManager::Level& PiggyBankManager::CurrentConfig() const
{
    static const Level none;
    const auto& levels = PiggyBankSettingData::Instance->levelConfig;
    return userData && !levels.empty() ? levels[static_cast<std::size_t>(CurrentLevel())] : none;
}

bool PiggyBankManager::IsUnknown() const
{
    return userData && userData->currentLevel > TopLevel();
}

int PiggyBankManager::CurrentLevel() const
{
    return userData ? std::clamp(userData->currentLevel, 0, TopLevel()) : 0;
}

bool PiggyBankManager::IsMaxLevel() const
{
    return CurrentLevel() == TopLevel();
}

int PiggyBankManager::CurDiamond() const
{
    return userData ? std::clamp(userData->currentDiamond, 0, CurMaxDiamond()) : 0;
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
    const auto next = static_cast<std::size_t>(std::min(CurrentLevel() + 1, TopLevel()));
    return userData && TopLevel() > 0 ? PiggyBankSettingData::Instance->levelConfig[next].maxLimit
                                      : CurMaxDiamond();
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
    if (!userData)
        return {};
    if (isLastChance)
        return LocalizationManager::GetLocalizationStr("TimeUp");
    return StringHelper::GetTimeCountDownString(
        std::clamp<Ticks>(userData->endTick - GlobalVars::TimeNow(), 0, PeriodOf(CurrentConfig())));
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
    if (!userData)
        ResetData();
    const int now = CurDiamond() + std::clamp(diamonds, 0, CurMaxDiamond() - CurDiamond());
    userData->currentDiamond = IsUnknown() ? std::max(userData->currentDiamond, now) : now;
    diamondChanged = true;
    SaveData();
}

void PiggyBankManager::OnGetStar(int stars)
{
    const auto& rates = PiggyBankSettingData::Instance->starToDiamondTime;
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

// While somebody is buying it, it stays as it is.
void PiggyBankManager::CheckData()
{
    if (isLastChance || WindowSurroundings::AwaitsAnswer())
        return;
    if (!userData)
        return ResetData();
    if (other && IsTimeOf(*other) && !IsTimeOf(*userData)) { // the clock is wrong, or was until now
        std::swap(*userData, *other);
        SaveData();
        RefreshView();
    }
    if (GlobalVars::TimeNow() < userData->endTick)
        return;
    if (CurProgress() > Half)
        OfferLastChance();
    else
        LevelDown();
    RefreshView();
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

bool PiggyBankManager::IsTimeOf(const PiggyBankUserData& bank)
{
    const auto& levels = PiggyBankSettingData::Instance->levelConfig;
    const Ticks left = bank.endTick - GlobalVars::TimeNow();
    return left > 0 && !levels.empty()
        && left <= PeriodOf(levels[static_cast<std::size_t>(std::clamp(bank.currentLevel, 0, TopLevel()))]);
}

// From the top level there is no way down.
void PiggyBankManager::LevelDown()
{
    isBuyingMaxLevel = false;
    other = userData;
    if (IsUnknown())
        Empty(userData->currentLevel);
    else
        Empty(IsMaxLevel() ? CurrentLevel() : std::max(CurrentLevel() - 1, 0));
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
                         .end = userData->endTick },
        [this] { ShowPurchase(); });
}

void PiggyBankManager::ShowPurchase()
{
    GameRewardManager::Instance()->Finished();
    RefreshButtons();
    CurrentUI().ClearWindowStack();
    CurrentUI().Pop<UIPiggyBankUpgrade>();
}

int PiggyBankManager::DiamondsOf(int purchaseCode) const
{
    constexpr int Discounted = 1000;
    const int code = purchaseCode % Discounted;
    if (CurDiamond() > 0 && code == CurPurchaseId())
        return CurDiamond();
    const auto& levels = PiggyBankSettingData::Instance->levelConfig;
    const auto level = std::ranges::find(levels, code, &Level::purchaseCode);
    return level != levels.end() ? level->maxLimit : 0;
}

// Its end tells one bank from all others. Of an order that only the store remembers, it is not known.
bool PiggyBankManager::IsFromHere(const PurchaseOrder& order) const
{
    return order.offerEnd == 0 ? !order.wasGiven : userData && order.offerEnd == userData->endTick;
}

// When another bank, or one that holds less, has taken the place of the one that was sold, it stays.
void PiggyBankManager::OnSold(int purchaseCode, int diamonds, bool isFromHere)
{
    const bool isThere = isFromHere && purchaseCode == CurPurchaseId() && diamonds <= CurDiamond();
    lastBuyCount = diamonds;
    isBuyingMaxLevel = !isThere || IsMaxLevel();
    if (!isThere)
        return;
    DB::SetInt(PopTipKey, 0);
    other.reset();
    if (IsUnknown()) // a part of it was sold
        Empty(userData->currentLevel, userData->currentDiamond - diamonds);
    else
        Empty(std::min(CurrentLevel() + 1, TopLevel()), CurDiamond() - diamonds);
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
    return IsShown() && CurProgress() >= Half;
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
    return IsShown() && userData && CurProgress() >= 1;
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
