#include "event_boards/TimeMergeLogic.h"

#include "event_boards/TimeMergeSettingData.h"
#include "events/EventRewards.h"
#include "events/TimeMergeManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <utility>

static constexpr Vec3 AreaOffset { 0, -330, 0 };

TimeMergeLogic::TimeMergeLogic(
    bool isChallenge, int cost, std::unique_ptr<MergeView> view, std::unique_ptr<TimeMergeScreen> screen)
    : SingleInstance(RefuseSecond { "重复的单例：TimeMergeLogic" })
    , EventBoard(*view, *screen, AreaOffset)
    , challengeMode(isChallenge)
    , userMergeData(std::make_unique<TimeMergeData>(isChallenge))
    , mergeView(std::move(view))
    , mergeScreen(std::move(screen))
    , remainTime(TimeMergeSettingData::Instance->duration)
    , challengeCost(cost)
{
    const auto hole = std::make_shared<Item>();
    hole->lockLevel = -1;
    for (const int x : { 0, 1 })
        for (const int y : { 0, 1 })
            AreaItems()[{ ContainerPos.x + x, ContainerPos.y + y }] = hole;
    Build();
    InitGame();
    mergeScreen->PopStart();
    mergeScreen->LockResources(true);
    QuillvanePlugin::GA.LogEvent(challengeMode ? "JoinTimeMergeChallenge" : "JoinTimeMergeNormal");
}

void TimeMergeLogic::Update()
{
    // The windows of the end would cover what the player is being given, and with it what he gets at the end.
    if (IsLeaving() || mergeScreen->IsShowingRewards())
        return;
    if (std::exchange(hasLanded, false))
        OnCollectFlyEnd();
    // The last item may land when the time is up already.
    if (userMergeData->IsFinished() && !isRewarded
        && (flow == GameFlow::Playing || flow == GameFlow::WaittingAction))
        ChangeFlow(GameFlow::Win);

    switch (flow) {
    case GameFlow::Playing:
        return Play();
    case GameFlow::Win:
        flow = GameFlow::WaittingAction;
        AcceptReward();
        return mergeScreen->PopWin();
    case GameFlow::Fail:
        AcceptReward();
        flow = GameFlow::GetReward;
        return;
    case GameFlow::GetReward:
        flow = GameFlow::WaittingAction;
        return mergeScreen->ShowRewards([] {
            if (Instance())
                Instance()->ChangeFlow(GameFlow::WaittingUnload);
        });
    case GameFlow::WaittingUnload:
        return UnloadGame();
    default:
        return;
    }
}

void TimeMergeLogic::Play()
{
    EventBoard::Update();
    feverManager.OnUpdate();
    mergeView->UpdateBlockCd(Position::UnAvailablePos, 0, 0);
    if (Clock::RealTime() >= containerTime)
        produceIndex = 0;
    if (const int stars = userMergeData->GetLevel(); std::exchange(keptStars, stars) != stars)
        KeepEarned();
    if (Clock::RealTime() >= endTime)
        OnGameFail();
}

void TimeMergeLogic::ChangeFlow(GameFlow newFlow)
{
    if (newFlow == GameFlow::Win || newFlow == GameFlow::Fail) {
        EndTouch();
        remainTime = RemainTime();
        AnalyticsFinish();
    }
    flow = newFlow;
}

// --- The clock ---

void TimeMergeLogic::StartGame()
{
    if (flow != GameFlow::WaittingStart)
        return;
    AnalyticsStart();
    OnAddTimeResume(TimeMergeSettingData::Instance->duration);
}

void TimeMergeLogic::PauseGame()
{
    if (flow != GameFlow::Playing)
        return;
    EndTouch();
    remainTime = RemainTime();
    feverManager.OnGamePause();
    flow = GameFlow::Pause;
}

void TimeMergeLogic::ResumeGame()
{
    if (flow != GameFlow::Pause)
        return;
    endTime = Clock::RealTime() + remainTime;
    feverManager.OnGameResume();
    flow = GameFlow::Playing;
}

void TimeMergeLogic::OnGameFail()
{
    EndTouch();
    remainTime = 0;
    flow = GameFlow::WaittingAction;
    KeepEarned();
    mergeScreen->PopTimeUp();
}

void TimeMergeLogic::OnAddTime(float seconds, int cost)
{
    if (!CanAddTime()) // he quit before the advert came
        return;
    challengeCost += cost;
    remainTime = seconds;
    flow = GameFlow::WaittingStart;
    mergeView->UpdateBlockCd(Position::UnAvailablePos, 0, 0); // the clock shows it
    mergeScreen->PopAddTime(seconds);
}

void TimeMergeLogic::OnAddTimeResume(float seconds)
{
    if (flow != GameFlow::WaittingStart)
        return;
    endTime = Clock::RealTime() + seconds;
    flow = GameFlow::Playing;
}

float TimeMergeLogic::RemainTime() const
{
    return flow == GameFlow::Playing ? std::max(static_cast<float>(endTime - Clock::RealTime()), 0.f)
                                     : remainTime;
}

// --- The end ---

bool TimeMergeLogic::IsNewRecord() const
{
    return userMergeData->Score() > LocalUser::Current().timeMergeScore;
}

// The game was paid for long ago: who is thrown out now must not lose what it brought.
void TimeMergeLogic::AcceptReward()
{
    if (std::exchange(isRewarded, true))
        return;
    userMergeData->GetReward();
    Keep({});
}

// The phone may end the game at any time, above all when the player leaves it or thinks about more time.
void TimeMergeLogic::KeepEarned() const
{
    const MergeRewards* reward = userMergeData->EarnedReward();
    Keep(reward ? reward->mergeRewards : std::vector<MergeReward> {});
}

// The best score, and rewards that are still to be given, outlive the game from here on.
void TimeMergeLogic::Keep(const std::vector<MergeReward>& rewards) const
{
    if (IsNewRecord())
        LocalUser::Current().StoreTimeMergeScore(userMergeData->Score());
    KeepForLater(TimeMergeManager::TAG, rewards); // which saves it all
}

void TimeMergeLogic::UnloadGame()
{
    const int score = userMergeData->Score();
    if (IsNewRecord())
        LocalUser::Current().SetTimeMergeScore(score);
    const int step = score > 5000 ? std::min((score - 5001) / 2000 + 1, challengeMode ? 6 : 4) : 0;
    QuillvanePlugin::GA.LogEvent(
        (challengeMode ? "TimeMergeChallengeScore" : "TimeMergeScore") + std::to_string(step));
    mergeScreen->LockResources(false);
    Leave();
}

// --- Analytics ---

void TimeMergeLogic::AnalyticsStart()
{
    using enum TimeMergeManager::GameType;
    startTicks = GlobalVars::TimeNow();
    TAAnalytics::TrackActicityStart(challengeMode ? TAAnalytics::Activity { .type = "TimeMergeChallenge",
                                        .id = TimeMergeManager::GetPlayTime(TimeMergeChallenge),
                                        .isPayer = challengeCost > 0 }
                                                  : TAAnalytics::Activity { .type = "TimeMerge" });
}

void TimeMergeLogic::AnalyticsFinish() const
{
    using enum TimeMergeManager::GameType;
    TAAnalytics::Activity activity {
        .type = "TimeMerge", .finish = collected, .score = userMergeData->Score()
    };
    if (challengeMode) {
        activity.type = "TimeMergeChallenge";
        activity.id = TimeMergeManager::GetPlayTime(TimeMergeChallenge);
        activity.cost = challengeCost;
        activity.isPayer = challengeCost > 0;
    }
    TAAnalytics::TrackActicityFinish(activity, challengeMode ? IsNewRecord() : userMergeData->GetLevel() > 0,
        startTicks == 0 ? 0 : TAAnalytics::GetAnalyticsTime(GlobalVars::TimeNow() - startTicks));
}
