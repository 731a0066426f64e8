#include "board_panels/merge_item_bar/UIWeeklyItem.h"

#include "common_ui/NumberEffect.h"
#include "economy_windows/UIResPanel.h"
#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/week_challenge/UIWeekChallenge.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "shell/Timer.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

using RewardType = MergeReward::RewardType;

namespace {
constexpr float TurnsGreen = 0.9f, CardStays = 0.75f;
constexpr float CountSeconds = 0.8f, FillSeconds = 1, WeekStays = 0.5f;

WeekChallengeManager& Week()
{
    return *WeekChallengeManager::Instance();
}

void SetText(const Node* below, std::string_view name, std::string_view value)
{
    AppExtensions::FindComponent<Text>(below, name)->SetValue(value);
}

void ShowRewards(const Node* icon, const Node* below, const MergeRewards& rewards)
{
    AppExtensions::SetSprite(icon->Get<Image>(), rewards.GetIconStr());
    SetText(below, "RewardCount", rewards.GetCountStr());
}

// What has a counter flies there; boxes and items show that they were won.
void FlyRewards(const Node& icon, const MergeRewards& rewards)
{
    if (rewards.mergeRewards.empty())
        return;
    const MergeReward& first = rewards.mergeRewards.front();
    if (rewards.mergeRewards.size() == 1 && first.type != RewardType::MergeItem)
        return UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
            &icon, first.type, first.count);
    const Ref<Node> copy = icon.CopyTo(icon.Parent());
    AgileManager::Mode2("UIBattlePass_ClaimReward", copy)
        .OnAllComplete([copy] {
            if (copy)
                copy->Destroy();
        })
        .Play();
}
}

// --- The banner ---

UIMergeItemBar::UIWeeklyItem::UIWeeklyItem(Node* banner, UIMergeItemBar& bar)
    : taskBoard(banner->FindDeep("FinishTaskBoard"))
    , weekBoard(banner->FindDeep("WeekTaskBoard"))
    , transform(banner)
    , box(banner->FindDeep("BoxImg"))
    , openBtn(banner->FindDeep("OpenButton"))
    , rewardImg(openBtn->FindDeep("Reward"))
    , collectBtn(banner->FindDeep("CollectButton"))
    , timeText(AppExtensions::FindComponent<Text>(banner, "TimeText"))
{
    bar.AddClickEvent(openBtn->Get<Button>(), [] { CurrentUI().Pop<UIWeekChallenge>(); });
    bar.AddClickEvent(collectBtn->Get<Button>(), [&bar] { bar.TakeRewardOfDay(); });
}

void UIMergeItemBar::UIWeeklyItem::Refresh()
{
    taskBoard.SetActive(false);
    weekBoard.SetActive(false);
    shownDay = Week().dayData.endTick;
    if (!Week().IsActive())
        return;
    const auto& day = Week().dayData;
    const int total = static_cast<int>(Week().GetTodayConfig().ladder1.size());
    const auto open = Week().GetPlayingTask();
    const bool hasNext = day.collecedReward && !open.empty();
    box->SetActive(!day.collecedReward);
    collectBtn->SetActive(Week().CanGetDailyReward());
    rewardImg->SetActive(hasNext);
    if (hasNext)
        ShowRewards(rewardImg, rewardImg, open.front().rewards);
    if (day.isFirstLadder)
        ShowProgress(static_cast<int>(Week().GetFinishedTask().size()), total);
    else if (day.collecedReward)
        ShowProgress(hasNext ? 0 : 1, 1);
    else
        ShowProgress(total, total);
}

void UIMergeItemBar::UIWeeklyItem::ShowProgress(int count, int total)
{
    AppExtensions::FindComponent<Image>(transform, "Progress")
        ->SetFillAmount(static_cast<float>(count) / static_cast<float>(std::max(total, 1)));
    SetText(transform, "ProgressText", fmt::format("{}/{}", count, total));
}

void UIMergeItemBar::UIWeeklyItem::Update()
{
    if (transform->IsActive() && second.IsDue())
        timeText->SetValue(Week().GetDayTimeStr());
}

bool UIMergeItemBar::UIWeeklyItem::IsOfToday() const
{
    return shownDay == Week().dayData.endTick;
}

// --- The card of a finished task ---

UIMergeItemBar::UIWeeklyItem::FinishTaskBoard::FinishTaskBoard(Ref<Node> board)
    : trans(std::move(board))
    , green(trans->FindDeep("Green"))
    , rewardIcon(trans->FindDeep("Reward"))
    , scoreIcon(trans->FindDeep("WeekIcon"))
{
}

void UIMergeItemBar::UIWeeklyItem::FinishTaskBoard::Refresh(const ChallengeItem& challenge)
{
    challengeItem = challenge;
    ShowRewards(rewardIcon, trans, challenge.rewards);
    const int need = Week().GetNeedCount(challenge);
    for (const char* tip : { "FinishTaskTip_0", "FinishTaskTip_1" })
        SetText(trans, tip, Week().GetTaskStr(challenge));
    SetText(trans, "FinishProgressText", fmt::format("{}/{}", need, need));
    SetText(trans, "ScoreCount", fmt::format("+{}", challenge.weekCoinCount));
    scoreIcon->SetActive(!Week().CollectedAllWeekGift() || Week().waittingPlayWeekGiftEffect);
}

void UIMergeItemBar::UIWeeklyItem::FinishTaskBoard::ShowTaskBoard(Action onBgTrunGreen, Action onComplete)
{
    green->SetActive(false);
    Timer::AddDelayFunc(TurnsGreen, [this, card = trans, onBgTrunGreen] {
        if (card) {
            green->SetActive(true);
            FlyRewards(*rewardIcon, challengeItem.rewards);
        }
        onBgTrunGreen();
    });
    AgileManager::Mode2("FinishTaskBoard_Open", trans)
        .OnAllComplete([this, card = trans, onComplete] {
            if (card)
                Hide();
            onComplete();
        })
        .Play();
}

void UIMergeItemBar::UIWeeklyItem::FinishTaskBoard::ShowWithWeekBoard(Vec3 scorePos, Action onComplete)
{
    ShowTaskBoard(
        [this, card = trans, scorePos, onComplete] {
            if (!card)
                return onComplete();
            AgileManager::Mode1("CoinFlyEffect")
                .Image("a_weekchallenge_score")
                .MoveFromTo(scoreIcon->Position(), scorePos)
                .OnAllComplete(onComplete)
                .Play();
        },
        nullptr);
}

void UIMergeItemBar::UIWeeklyItem::FinishTaskBoard::Hide()
{
    Timer::AddDelayFunc(CardStays, [card = trans] {
        if (card)
            AgileManager::Mode2("FinishTaskBoard_Hide", card)
                .OnAllComplete([card] {
                    if (card)
                        card->SetActive(false);
                })
                .Play();
    });
}

// --- The week ---

UIMergeItemBar::UIWeeklyItem::WeekBoard::WeekBoard(Ref<Node> board)
    : trans(std::move(board))
    , scoreIcon(trans->FindDeep("Icon"))
    , rewardIcon(trans->FindDeep("RewardIcon"))
    , progress(AppExtensions::FindComponent<Image>(trans, "WeekProgress"))
    , progressText(AppExtensions::FindComponent<Text>(trans, "weekProgressTextFront"))
{
}

// To the gift that was just reached, as long as that is still to be shown; then to the next one.
UIMergeItemBar::UIWeeklyItem::WeekBoard::Way UIMergeItemBar::UIWeeklyItem::WeekBoard::FindWay()
{
    const auto& gifts = WeekChallengeSettingData::Instance->weekConfig.weekRewards;
    const auto reached = std::ranges::find_if(gifts,
        [](const auto& gift) { return !std::ranges::count(Week().weekData.collectedReward, gift.id); });
    auto next = static_cast<int>(reached - gifts.begin());
    if (Week().waittingPlayWeekGiftEffect)
        --next;
    next = std::clamp(next, 0, static_cast<int>(gifts.size()) - 1);
    Way way { .gift = &gifts[next] };
    if (next > 0)
        way.base = gifts[next - 1].needCount;
    way.span = std::max(way.gift->needCount - way.base, 1);
    return way;
}

void UIMergeItemBar::UIWeeklyItem::WeekBoard::Refresh(const Way& way, int score)
{
    const int shown = std::clamp(score - way.base, 0, way.span);
    ShowRewards(rewardIcon, trans, way.gift->rewards);
    progressText->SetValue(std::to_string(shown));
    SetText(trans, "weekProgressTextBack", fmt::format("/{}", way.span));
    progress->SetFillAmount(static_cast<float>(shown) / static_cast<float>(way.span));
}

void UIMergeItemBar::UIWeeklyItem::WeekBoard::ShowWeekBoard(const ChallengeItem& challenge)
{
    const bool isNeeded = !Week().CollectedAllWeekGift() || Week().waittingPlayWeekGiftEffect;
    trans->SetActive(isNeeded);
    if (!isNeeded)
        return;
    Refresh(FindWay(), Week().weekData.weekCoin - challenge.weekCoinCount);
    AnimationExtensions::CustomPlay(trans->Get<ClipPlayer>(), "Ani_UIChallengeTask_Show").Start();
}

void UIMergeItemBar::UIWeeklyItem::WeekBoard::PlayEffect(Action onComplete)
{
    if (!trans || !trans->IsActive())
        return onComplete();
    const Way way = FindWay();
    const bool isReached = std::exchange(Week().waittingPlayWeekGiftEffect, false);
    const int shown = std::clamp(Week().weekData.weekCoin - way.base, 0, way.span);
    const float share = static_cast<float>(shown) / static_cast<float>(way.span);
    if (progress->FillAmount() == share)
        return HideWeekBoard(std::move(onComplete));
    NumberEffect::DONumber(progressText, shown, CountSeconds);
    Tweens::Value(
        progress, [bar = progress] { return bar->FillAmount(); },
        [bar = progress](float amount) { bar->SetFillAmount(amount); }, share, FillSeconds)
        .OnComplete([this, way, isReached, onComplete] {
            if (isReached)
                FlyRewards(*rewardIcon, way.gift->rewards);
            HideWeekBoard(onComplete);
        });
}

void UIMergeItemBar::UIWeeklyItem::WeekBoard::HideWeekBoard(Action onComplete)
{
    AnimationExtensions::CustomPlay(trans->Get<ClipPlayer>(), "Ani_UIChallengeTask_Hide")
        .SetDelay(WeekStays)
        .OnComplete([board = trans, onComplete = std::move(onComplete)] {
            if (board)
                board->SetActive(false);
            onComplete();
        })
        .Start();
}
