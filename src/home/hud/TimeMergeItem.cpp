#include "home/hud/TimeMergeItem.h"

#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "event_boards/MergeViewTime.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeScreenNormal.h"
#include "event_boards/TimeMergeSettingData.h"
#include "events/TimeMergeManager.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "home/HudManager.h"
#include "shell/GameManagers.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"

using enum TimeMergeManager::GameType;

namespace {
// `diamonds` is what the play has cost.
void Open(TimeMergeManager::GameType type, int diamonds)
{
    const bool isOpen = GameManagers::Instance()->OpenEventBoard([type, diamonds] {
        return std::make_unique<TimeMergeLogic>(type == TimeMergeChallenge, diamonds,
            std::make_unique<MergeViewTime>(), std::make_unique<TimeMergeScreenNormal>());
    });
    if (isOpen)
        TimeMergeManager::AddPlayTime(type);
}
}

// --- One free play now and then ---

TimeMergeItem::TimeMergeItem(Node* itsBoard)
    : board(itsBoard)
    , btnFree(board->FindDeep("PlayButton"))
    , btnDisable(board->FindDeep("CDButton"))
    , unlockTip(board->FindDeep("NotUnlockTip"))
    , timeBoard(board->FindDeep("TimeBoard"))
    , freeTip(board->FindDeep("TimeText")->Get<Text>())
{
    HudManager::AddClickEvent(btnFree->Get<Button>(), [this] {
        Open(TimeMerge, 0);
        Refresh();
    });
    HudManager::AddClickEvent(btnDisable->Get<Button>(), [] {
        UIGameTips::ShowTextTips(FilledText("UI_FreePlayCountdown", TimeMergeManager::GetTimeStr(TimeMerge)));
    });
}

void TimeMergeItem::Refresh()
{
    second.StartAnew();
    TimeMergeManager::InitCountDown(TimeMerge);
    const bool isOpen = TimeMergeManager::IsActive(TimeMerge);
    const bool isFree = TimeMergeManager::GetPlayTime(TimeMerge) == 0;
    btnFree->SetActive(isOpen && isFree);
    btnDisable->SetActive(isOpen && !isFree);
    timeBoard->SetActive(isOpen);
    unlockTip->SetActive(!isOpen);
    const TimeMergeSettingData& settings = *TimeMergeSettingData::Instance;
    unlockTip->FindDeep("TipText")->Get<Text>()->SetValue(settings.IsActive()
            ? LocalizationManager::GetLocalizationStr("UITimeMerge_NotToday")
            : FilledText("UI_UnlockAtLevel", settings.openLevel));
}

void TimeMergeItem::OnUpdate()
{
    if (!board->IsActive() || !timeBoard->IsActive() || !second.IsDue())
        return;
    freeTip->SetValue(TimeMergeManager::GetPlayTime(TimeMerge) == 0
            ? LocalizationManager::GetLocalizationStr("UI_FreePlayAvailable")
            : FilledText("UI_FreePlayCountdown", TimeMergeManager::GetTimeStr(TimeMerge)));
}

// --- Its challenge ---

TimeMergeChallengeItem::TimeMergeChallengeItem(Node* itsBoard)
    : board(itsBoard)
    , btnPay(board->FindDeep("PlayButton"))
    , btnFree(board->FindDeep("FreeBtn"))
    , unlockTip(board->FindDeep("NotUnlockTip"))
    , score(board->FindDeep("Score")->Get<Text>())
    , cost(board->FindDeep("Cost")->Get<Text>())
    , icon(board->FindDeep("Icon")->Get<Image>())
{
    HudManager::AddClickEvent(btnPay->Get<Button>(), [this] { Pay(); });
    HudManager::AddClickEvent(btnFree->Get<Button>(), [this] { Play(0); });
}

void TimeMergeChallengeItem::Refresh()
{
    TimeMergeManager::InitCountDown(TimeMergeChallenge);
    board->SetActive(TimeMergeManager::InDay(TimeMerge) && TimeMergeManager::InDay(TimeMergeChallenge));
    const TimeMergeSettingData& settings = *TimeMergeSettingData::Instance;
    const int plays = TimeMergeManager::GetPlayTime(TimeMergeChallenge);
    const int price = settings.GetChallengePlayCost(plays);
    const bool isOpen = TimeMergeManager::IsActive(TimeMergeChallenge);
    btnPay->SetActive(isOpen && price > 0);
    btnFree->SetActive(isOpen && price == 0);
    cost->SetValue(NumberEffect::ToText(price));
    AppExtensions::SetSprite(icon, settings.IsMoneyRound(plays) ? "c_diamond_1" : "c_coin_1");
    score->SetValue(
        FilledText("UITimeMerge_Best", NumberEffect::ToText(LocalUser::Current().timeMergeScore)));
    score->GetNode().Parent()->SetActive(isOpen);
    unlockTip->SetActive(!isOpen);
    unlockTip->FindDeep("TipText")->Get<Text>()->SetValue(
        FilledText("UI_UnlockAfterPlay", LocalizationManager::GetLocalizationStr("SubGame_Title1")));
}

void TimeMergeChallengeItem::Pay()
{
    constexpr const char* Source = "TimeMergeChallenge";
    const TimeMergeSettingData& settings = *TimeMergeSettingData::Instance;
    const int plays = TimeMergeManager::GetPlayTime(TimeMergeChallenge);
    const int price = settings.GetChallengePlayCost(plays);
    const bool inDiamonds = settings.IsMoneyRound(plays);
    LocalUser& user = LocalUser::Current();
    if (!(inDiamonds ? user.UseDiamond(price, Source) : user.UseCoin(price, Source))) {
        GlobalVars::PurchaseSource = Source;
        HudManager::PageTo(HudManager::ShopPage);
        return;
    }
    inDiamonds ? user.RefreshUseDiamond(price) : user.RefreshUseCoin(price);
    Play(inDiamonds ? price : 0);
}

void TimeMergeChallengeItem::Play(int diamonds)
{
    Open(TimeMergeChallenge, diamonds);
    Refresh();
}
