/*
 * Draws what surrounds the board of the timed game from Game().userMergeData and the settings.
 * OnCreate looks up the nodes once, and OnPreShow puts the score, bar and stars back to empty for
 * a new showing. After that OnCollectFlyEnd is the way in for changes: it counts the score and bar
 * up to the stored points and redraws the wanted items. The reward board runs on its own clock,
 * showTime, which OnUpdate watches.
 */
#include "event_boards/time_merge_windows/UITimeMerge.h"

#include "common_ui/NumberEffect.h"
#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/text/Text.h"
#include "event_boards/time_merge_windows/UITimeMergePause.h"
#include "events/EventRewards.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "merging/MergeDataManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/AgileManager.h"

#include <cmath>
#include <fmt/format.h>

namespace {
// How long the score and the bar take to reach a new value.
constexpr float SecondsToCount = 0.3f;
constexpr double SecondsOfRewards = 4;
}

void UITimeMerge::OnCreate()
{
    // The nodes are found by index, so the layout needs TaskItem_0 and onwards, one for each of
    // TaskSlots.
    for (std::size_t i = 0; i < taskItems.size(); ++i) {
        TaskItem& item = taskItems[i];
        item.trans = Find<Node>(fmt::format("TaskItem_{}", i));
        item.icon = item.trans->FindDeep("Icon")->Get<Image>();
        item.finish = item.trans->FindDeep("FinishIcon");
        item.anim = item.trans->Get<ClipPlayer>();
    }
    starProgress = Find<Image>("StarProgress");
    scoreText = Find<Text>("Score");
    newTag = Find<Node>("NewTag");
    rewardBoard = Find<Node>("RewardBoard");
    maskBtn = Find<Node>("MaskBtn");
    PlaceStars();
    ShowEventRewards(*rewardBoard, Settings().GetFinalRewards().mergeRewards);
    rewardBoard->SetActive(false);
    maskBtn->SetActive(false);

    // PauseGame may leave the flow as it was, so the pause window opens only when the flow has
    // really become Pause.
    AddClickEvent("QuitBtn", [] {
        Game().PauseGame();
        if (Game().CurrentFlow() == TimeMergeLogic::GameFlow::Pause)
            CurrentUI().Pop<UITimeMergePause>();
    });
    AddClickEvent("GiftBox", [this] { ShowRewardBoard(); });
    AddClickEvent("MaskBtn", [this] { HideRewardBoard(); });
}

// Puts each star at its score's share of the bar, measured from the bar's middle. With a width of
// 400 and scores of 50 and 200, star 0 lands at 400 * (0.25 - 0.5) = -100 and star 1 at 200, the
// right end.
void UITimeMerge::PlaceStars()
{
    const float width = Find<Node>("StarProgressBg")->SizeDelta().x;
    const std::vector<int>& scores = Settings().starScore;
    for (std::size_t i = 0; i < stars.size(); ++i) {
        const Ref<Node> group = Find<Node>(fmt::format("Star{}", i));
        // Group i has i + 1 lights: one for the first reward, two for the second.
        for (std::size_t light = 0; light <= i; ++light)
            stars[i].stars.push_back(group->FindDeep(fmt::format("StarLight{}", light)));
        // A star without a score keeps its place from the layout; this also keeps back() off an
        // empty list.
        if (i < scores.size())
            AppExtensions::LocalPositionX(
                group, width * (static_cast<float>(scores[i]) / static_cast<float>(scores.back()) - 0.5f));
    }
}

void UITimeMerge::OnPreShow()
{
    const bool isChallenge = Game().challengeMode;
    ShowMode("GiftBox", "Cup");
    for (std::size_t i = 0; i < stars.size(); ++i) {
        // Clears isActive as well, so the star effect can play again in the next game.
        stars[i].SetStarActive(false);
        Find<Node>(fmt::format("Star{}", i))->SetActive(!isChallenge);
    }
    AppExtensions::SetSprite(Find<Image>("Npc"), isChallenge ? "c_subtask_npc1" : "c_subtask_npc2");
    newTag->SetActive(false);
    starProgress->SetFillAmount(0);
    // Also resets shownScore, from which the next count starts.
    ShowScore(0);
    RefreshCollect();
}

void UITimeMerge::OnUpdate()
{
    // HideRewardBoard sets showTime to 0, so this fires once for each showing.
    if (showTime > 0 && Clock::RealTime() - showTime >= SecondsOfRewards)
        HideRewardBoard();
}

// --- Task and points ---

void UITimeMerge::OnCollectFlyEnd()
{
    RefreshScore();
    RefreshCollect();
}

// Goes through screen coordinates, because the task items are seen by the UI camera and the board
// by the game camera. A slot out of range throws, through at().
Vec3 UITimeMerge::GetCollectPos(int slot) const
{
    const Vec3 onScreen = GlobalVars::cameraUI->WorldToScreen(taskItems.at(slot).trans->Position());
    return GlobalVars::cameraGame->ScreenToWorld(onScreen);
}

void UITimeMerge::OnCollected(int slot) const
{
    PlayArrival(*taskItems.at(slot).trans);
}

void UITimeMerge::RefreshCollect()
{
    const TimeMergeData& data = *Game().userMergeData;
    for (int i = 0; i < TimeMergeData::TaskSlots; ++i) {
        const TaskItem& item = taskItems[i];
        item.trans->SetActive(data.HasCollectItem(i));
        if (!data.HasCollectItem(i))
            continue;
        item.SetFinish(data.IsFinishedCollect(i));
        AppExtensions::SetSprite(
            item.icon, MergeDataManager::Instance()->GetItemIcon(data.GetCollectItemId(i)));
    }
}

// The clip plays just on the change from unfinished to finished, so repeated refreshes don't
// restart it.
void UITimeMerge::TaskItem::SetFinish(bool active) const
{
    if (active && !finish->IsActive())
        anim->Play("AniUI_Time_wupin_enter");
    finish->SetActive(active);
}

// Counts from what is on screen, not from the previous target. If 40 is shown on the way to 100
// and the score becomes 160, the count runs on from 40 to 160.
void UITimeMerge::RefreshScore()
{
    const TimeMergeData& data = *Game().userMergeData;
    // Ends the count still running, or two would write the same text.
    Tweens::KillAllOf(scoreText);
    Tweens::Value(
        scoreText, [this] { return shownScore; },
        [this](float score) { ShowScore(static_cast<int>(std::lround(score))); },
        static_cast<float>(data.Score()), SecondsToCount);
    Tweens::KillAllOf(starProgress);
    Tweens::Value(
        starProgress, [this] { return starProgress->FillAmount(); },
        [this](float share) { starProgress->SetFillAmount(share); }, GetScoreFillAmount(), SecondsToCount);
    if (Game().challengeMode)
        newTag->SetActive(Game().IsNewRecord());
    else
        for (int i = 0; i < static_cast<int>(stars.size()); ++i)
            stars[i].SetStarActive(i < data.GetLevel());
}

// The whole is the saved score in a challenge, else the final score of the settings: 50 points of
// 200 fill 0.25. With no score to beat the bar is full, which also avoids a division by zero.
float UITimeMerge::GetScoreFillAmount() const
{
    const int whole = Game().challengeMode ? LocalUser::Current().timeMergeScore : Settings().GetFinalScore();
    return whole > 0 ? static_cast<float>(Game().userMergeData->Score()) / static_cast<float>(whole) : 1;
}

void UITimeMerge::ShowScore(int score)
{
    shownScore = static_cast<float>(score);
    scoreText->SetValue(NumberEffect::ToText(score));
}

// Lights or darkens the whole group, with an effect on each light when the group was dark before.
void UITimeMerge::StarGroup::SetStarActive(bool active)
{
    for (const Ref<Node>& star : stars) {
        star->SetActive(active);
        if (!active || isActive)
            continue;
        const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>("UIEffect_Time_star");
        if (effect->EffectObj())
            effect->SetTarget(star).SetScale({ 100, 100, 1 }).Play();
    }
    // Set after the loop, as the loop needs the old state: set inside, the second light would get
    // no effect.
    isActive = active;
}

// --- What can be won ---

void UITimeMerge::ShowRewardBoard()
{
    // Asking again while the board is open starts the four seconds anew.
    showTime = Clock::RealTime();
    maskBtn->SetActive(true);
    if (!rewardBoard->IsActive())
        AgileManager::Mode2("SubWindow_Show_Common", rewardBoard).EnableRepeat().Play();
}

void UITimeMerge::HideRewardBoard()
{
    showTime = 0;
    maskBtn->SetActive(false);
    // The board stays active until its hiding animation is over. The callback holds its own
    // reference and tests it, as the board may be gone by then.
    if (rewardBoard->IsActive())
        AgileManager::Mode2("SubWindow_Hide_Common", rewardBoard)
            .EnableRepeat()
            .OnAllComplete([board = rewardBoard] {
                if (board)
                    board->SetActive(false);
            })
            .Play();
}
