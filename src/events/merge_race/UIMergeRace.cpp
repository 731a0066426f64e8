#include "events/merge_race/UIMergeRace.h"

#include "board_panels/UIMergeItemBar.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/RaceLane.h"
#include "events/merge_race/RaceName.h"
#include "events/merge_race/UIMergeRaceHelp.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
// Of the first race of a round, the second and all others.
constexpr const char* Titles[] { "UI_MergeRaceTitle_1", "UI_MergeRaceTitle_2", "UI_MergeRaceTitle_3" };
constexpr int Players = 5, Prizes = 3;
constexpr int PrizeBox = 100; // the box of place 1 is 101
constexpr float RewardTipSeconds = 2, RewardTipHeight = 150;

MergeRaceManager& Race()
{
    return *MergeRaceManager::Instance();
}

std::string Numbered(const char* name, int number)
{
    return name + std::to_string(number);
}
}

UIMergeRace::UIMergeRace() = default;
UIMergeRace::~UIMergeRace() = default;

void UIMergeRace::OnCreate()
{
    time = Find<Text>("TimeText");
    rewardTip = Find<Node>("RewardTip");
    boxes = Find<ClipPlayer>("BoxesAnim");
    name = std::make_unique<RaceName>(*Find<Node>("UIChangeName"), [this] { RefreshView(); });
    for (int i = 0; i < Players; ++i) {
        lanes.push_back(std::make_unique<RaceLane>(*Find<Node>(Numbered("Player_", i + 1)), i));
        AddClickEvent(lanes.back()->RewardButton(), [this, &lane = *lanes.back(), i] {
            ShowRewards(Race().GetRewards(Race().GetPlayerRank(i)), lane.RewardButton()->GetNode());
        });
    }
    for (int place = 1; place <= Prizes; ++place) {
        const std::string box = Numbered("ButtonBox_", place);
        AddClickEvent(box, [this, place, box] { ShowRewards(Race().GetRewards(place), *Find<Node>(box)); });
    }
    AddClickEvent("ButtonCloseTip", [this] { HideRewards(); });
    AddClickEvent("ButtonHelp", [] { CurrentUI().PopSub<UIMergeRaceHelp>(); });
    for (const char* button : { "ButtonClose", "ButtonClaim", "ButtonExit" })
        AddClickEvent(button, [this] { OnClickToContinue(); });
    ResetView();
}

// --- Showing it ---

void UIMergeRace::OnPreShow()
{
    Race().CheckRefreshByUI();
    if (!boxClip.empty())
        AnimationExtensions::ResetAnimation(boxes, std::exchange(boxClip, ""));
    if (!hasShowed)
        RefreshView();
}

// From the second time on, the cars move before the player's eyes.
void UIMergeRace::OnShowOver()
{
    if (std::exchange(hasShowed, true))
        RefreshView();
}

void UIMergeRace::OnPreHide()
{
    CurrentUI().Get<UIResPanel>().SetLockEvent(false);
    HideRewards();
    name->Hide();
    if (CurrentUI().IsActive<UIMergeItemBar>())
        CurrentUI().Get<UIMergeItemBar>().RefreshRaceTab();
}

void UIMergeRace::OnHideOver()
{
    if (needResetView)
        ResetView();
}

void UIMergeRace::OnUpdate()
{
    if (second.IsDue()) {
        time->SetValue(Race().GetCountdownStr());
        const bool hasEnded = Race().GetState() == MergeRaceManager::RaceState::Racing && !Race().isActive;
        if (hasEnded && CurrentUI().CurrentPop() == this)
            CurrentUI().ClosePop();
    }
    if (rewardTipSeconds > 0 && (rewardTipSeconds -= Clock::DeltaTime()) <= 0)
        HideRewards();
}

void UIMergeRace::RefreshView()
{
    const bool hasName = !Race().IsEmptyNameOrHead();
    for (const char* button : { "ButtonHelp", "ButtonClose" })
        Find<Node>(button)->SetActive(hasName);
    if (!hasName)
        return name->Show();
    Find<Node>("DoubleFlag")->SetActive(Race().IsShowDoubleFlag());
    const std::size_t level = Race().UseRewardLevel() ? std::min(Race().GetRaceTimes(), 2) : 0;
    Find<Text>("TextTitle")->SetValue(LocalizationManager::GetLocalizationStr(Titles[level]));
    Find<Text>("TextWinTimes")->SetValue(Race().GetWinTimesStr());
    Find<Text>("TextTotalScore")->SetValue(std::to_string(MergeRaceSettingData::Instance->totalScore));
    ShowState();
    RefreshLanes();
}

void UIMergeRace::ShowState()
{
    const bool isOver = Race().IsProcessing(), canClaim = isOver && Race().NeedClaimReward();
    if (!isOver && Race().GetState() != MergeRaceManager::RaceState::Racing)
        return; // it stays as it was at the end
    Find<Text>("TextTip")->SetValue(Tip());
    Find<Node>("ButtonClaim")->SetActive(canClaim);
    Find<Node>("ButtonExit")->SetActive(isOver && !canClaim);
    if (canClaim)
        PlayBoxesAnim("Idle", nullptr);
}

std::string UIMergeRace::Tip()
{
    if (Race().IsProcessing())
        return "";
    const std::string text = LocalizationManager::GetLocalizationStr(
        Race().IsOffline() ? "UI_MergeRace_Offline" : "UI_MergeRace_Tip");
    return fmt::format(fmt::runtime(text), MergeRaceSettingData::Instance->totalScore);
}

// --- The cars ---

void UIMergeRace::RefreshLanes()
{
    passRank = 0;
    for (int i = 0; i < Players; ++i) {
        const int rank = Race().GetPlayerRank(i);
        if (rank >= 1 && rank <= Prizes && Race().IsPlayerFinished(i))
            rewardRank = std::max(rewardRank, rank);
        if (rank >= 1 && rank < Players && lanes[static_cast<std::size_t>(i)]->LastRank() > rank)
            passRank = std::max(passRank, rank);
    }
    for (const auto& lane : lanes)
        lane->Refresh(Race().IsRoomWaiting() ? "" : FaceOf(Race().GetPlayerRank(lane->Index())));
}

std::string_view UIMergeRace::FaceOf(int rank)
{
    if (rank == Players)
        return "emoji_sad";
    if (rewardRank >= 1 && rank == rewardRank + 1) {
        if (rewardRank == Prizes)
            rewardRank = Players; // there is nothing left: once is enough
        return "emoji_bang";
    }
    if (passRank >= 1 && rank == passRank)
        return "emoji_deyi";
    return passRank >= 1 && rank == passRank + 1 ? "emoji_angry" : "";
}

// --- How it went ---

void UIMergeRace::OnClickToContinue()
{
    if (!Race().IsProcessing())
        return CurrentUI().ClosePop();
    needResetView = true;
    Race().SetFinishRace();
    if (!Race().NeedClaimReward())
        return CurrentUI().ClosePop();
    Race().ClaimReward();
    // The box would open over what the player opens meanwhile.
    LockEvent();
    CurrentUI().Get<UIResPanel>().SetLockEvent(true);
    const int box = PrizeBox + Race().GetPlayerRank(0);
    PlayBoxesAnim(
        "Open", [box] { GameRewardManager::Instance()->BoxType(0).BoxId(box).Show(WindowMode::Pop); });
    GameAudioManager::PlaySound("sound_mergerace_claimreward");
}

// The box of the player's place: while it waits, and when it opens.
void UIMergeRace::PlayBoxesAnim(const char* kind, Action onComplete)
{
    const int own = Race().GetPlayerRank(0);
    for (int place = 1; place <= Prizes; ++place) {
        Find<Node>(Numbered("ButtonBox_", place))->SetActive(place != own);
        Find<Node>(Numbered("Box", place))->SetActive(place == own);
    }
    boxes->GetNode().SetActive(true);
    boxClip = fmt::format("AniUIMergeRace_box_{}_{}", kind, own);
    AnimationExtensions::CustomPlay(boxes, boxClip).OnComplete(std::move(onComplete)).Start();
}

void UIMergeRace::ResetView()
{
    HideRewards();
    name->Hide();
    for (const char* part : { "ButtonClaim", "ButtonExit", "BoxesAnim" })
        Find<Node>(part)->SetActive(false);
    for (int place = 1; place <= Prizes; ++place)
        Find<Node>(Numbered("ButtonBox_", place))->SetActive(true);
    for (const auto& lane : lanes)
        lane->ShowWaiting();
    needResetView = hasShowed = false;
    rewardRank = passRank = 0;
}

// --- What there is to win ---

void UIMergeRace::ShowRewards(const MergeRewards* rewards, const Node& at)
{
    if (!rewards)
        return HideRewards();
    rewardTipSeconds = RewardTipSeconds;
    rewardTip->SetActive(true);
    rewardTip->SetPosition(at.Position());
    const Vec3 place = rewardTip->LocalPosition();
    const float room = (rewardTip->Parent()->LocalRect().width - rewardTip->LocalRect().width) / 2;
    rewardTip->SetLocalPosition({ std::clamp(place.x, -room, room), place.y + RewardTipHeight, place.z });
    for (std::size_t i = 0; i < Prizes; ++i) {
        const Ref<Node> reward = rewardTip->FindDeep(Numbered("Reward_", static_cast<int>(i) + 1));
        reward->SetActive(i < rewards->mergeRewards.size());
        if (i >= rewards->mergeRewards.size())
            continue;
        AppExtensions::SetSprite(Find<Image>("RewardIcon", reward), rewards->mergeRewards[i].GetRewardIcon());
        Find<Text>("RewardCount", reward)->SetValue(rewards->mergeRewards[i].GetCountStr());
    }
}

void UIMergeRace::HideRewards()
{
    rewardTipSeconds = 0;
    rewardTip->SetActive(false);
}
