#include "board_panels/merge_item_bar/UIMergeRaceItem.h"

#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/MergeRaceSettingData.h"
#include "events/merge_race/UIMergeRace.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr float ScoreSeconds = 0.8f;

MergeRaceManager& Race()
{
    return *MergeRaceManager::Instance();
}
}

UIMergeItemBar::UIMergeRaceItem::UIMergeRaceItem(Node* banner, UIMergeItemBar& ofBar)
    : bar(ofBar)
    , transform(banner)
    , rankTip(banner->FindDeep("Mask_1"))
    , progress(banner->FindDeep("Progress")->Get<Image>())
    , progressText(banner->FindDeep("ProgressText")->Get<Text>())
    , timeText(banner->FindDeep("TimeText")->Get<Text>())
    , rankText(banner->FindDeep("TextRank")->Get<Text>())
    , rankImage(banner->FindDeep("ImageRank")->Get<Image>())
    , animation(banner->Get<ClipPlayer>())
{
    bar.AddClickEvent(banner->FindDeep("Button")->Get<Button>(), [] { CurrentUI().Pop<UIMergeRace>(); });
}

void UIMergeItemBar::UIMergeRaceItem::Refresh()
{
    if (!Race().isActive)
        return Race().TryPopFinish(); // the round ended before the server knew who had won
    if (isRefreshing) {
        isDue = true;
        return;
    }
    isRefreshing = true;
    ShowRank(Race().GetPlayerRank(0));
    change = Detect();
    if (change != Change::Score)
        ShowScore(static_cast<float>(Race().GetPlayerScore(0)));
    if (change == Change::None)
        EndRefresh();
    else
        bar.StartRaceFlow();
}

UIMergeItemBar::UIMergeRaceItem::Change UIMergeItemBar::UIMergeRaceItem::Detect()
{
    if (Race().IsProcessing()) {
        lastScore = lastRank = 0;
        return Change::Over;
    }
    const int rank = Race().GetPlayerRank(0), score = Race().GetPlayerScore(0);
    const int rankBefore = std::exchange(lastRank, rank);
    if (rankBefore > 0 && rankBefore != rank) {
        if (CurrentUI().CurrentPop())
            return Change::None;
        return rank > rankBefore ? Change::Down : Change::Up;
    }
    const int scoreBefore = std::exchange(lastScore, score);
    return rankBefore > 0 && scoreBefore != score ? Change::Score : Change::None;
}

// Three have a medal.
void UIMergeItemBar::UIMergeRaceItem::ShowRank(int rank) const
{
    constexpr int WithoutMedal = 4;
    rankText->SetValue(std::to_string(rank));
    AppExtensions::SetSprite(rankImage, fmt::format("paiming_{}", std::clamp(rank, 1, WithoutMedal)));
}

void UIMergeItemBar::UIMergeRaceItem::ShowScore(float score)
{
    shownScore = score;
    progress->SetFillAmount(score / static_cast<float>(MergeRaceSettingData::Instance->totalScore));
    progressText->SetValue(std::to_string(std::lround(score)) + Race().GetTotalProgressStr());
}

void UIMergeItemBar::UIMergeRaceItem::Update()
{
    if (transform->IsActiveInHierarchy() && second.IsDue())
        timeText->SetValue(Race().GetCountdownStr());
}

// The race window waits until all changes have been seen.
void UIMergeItemBar::UIMergeRaceItem::EndRefresh()
{
    isRefreshing = false;
    if (std::exchange(isDue, false))
        Refresh();
    else
        Race().TryPopFinish();
}

void UIMergeItemBar::UIMergeRaceItem::PlayEffect(Action onComplete)
{
    const Action end = [this, self = bar.shared_from_this(), onComplete] {
        EndRefresh();
        onComplete();
    };
    const Change played = std::exchange(change, Change::None);
    if (played == Change::Score)
        PlayScore(end);
    else if (played == Change::Up || played == Change::Down)
        PlayRank(played == Change::Up, end);
    else
        end();
}

void UIMergeItemBar::UIMergeRaceItem::PlayScore(Action onComplete)
{
    animation->Play("Ani_RaceTaskItem_Star");
    Tweens::Value(
        progress, [this] { return shownScore; }, [this](float score) { ShowScore(score); },
        static_cast<float>(Race().GetPlayerScore(0)), ScoreSeconds)
        .OnComplete(std::move(onComplete));
}

void UIMergeItemBar::UIMergeRaceItem::PlayRank(bool isBetter, Action onComplete)
{
    rankTip->SetActive(true);
    rankTip->FindDeep("TextRankTip")
        ->Get<Text>()
        ->SetValue(LocalizationManager::GetLocalizationStr(
            isBetter ? "UI_MergeRace_RankUp" : "UI_MergeRace_RankDown"));
    AppExtensions::SetSprite(
        rankTip->FindDeep("EmojiIcon")->Get<Image>(), isBetter ? "emoji_deyi" : "emoji_angry");
    GameAudioManager::PlaySound("sound_mergerace_rank");
    AnimationExtensions::CustomPlay(
        animation, isBetter ? "Ani_RaceTaskItem_RankTip_Win" : "Ani_RaceTaskItem_RankTip_Lose")
        .OnComplete([this, onComplete] {
            rankTip->SetActive(false);
            onComplete();
        })
        .Start();
}
