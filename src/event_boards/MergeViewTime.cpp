#include "event_boards/MergeViewTime.h"

#include "engine/animation/Clip.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"
#include "event_boards/TimeMergeLogic.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/ParticleEffect.h"
#include "merging/view/BlockView.h"
#include "shell/FingerManager.h"

#include <algorithm>
#include <fmt/format.h>

using AppExtensions::FindComponent;
using AppExtensions::FindTransform;

namespace {
const TimeMergeLogic& Game()
{
    return *TimeMergeLogic::Instance();
}

void PlayParticles(const char* effect, Node* on)
{
    const auto made = EffectManager::Instance()->CreateEffect<ParticleEffect>(effect);
    if (made->EffectObj())
        made->SetTarget(on).SetScale(MergeBoard::BLOCK_SCALE).Play();
}
}

MergeViewTime::MergeViewTime()
    : MergeBoardView("TimeMergeArea")
{
}

MergeViewTime::~MergeViewTime()
{
    EndLife();
}

void MergeViewTime::OnInit()
{
    MergeBoardView::OnInit();
    container = FindComponent<ClipPlayer>(Area(), "TimeMergeContainerPrefab");
    coolBag = FindTransform(&container->GetNode(), "Effect_Idle");
    feverBag = FindTransform(&container->GetNode(), "Effect_Fever");
    feverBars = { FindComponent<Image>(FindTransform(Area(), "FeverBarLeft"), "Mask"),
        FindComponent<Image>(FindTransform(Area(), "FeverBarRight"), "Mask") };
    clock = FindComponent<ClipPlayer>(Area(), "Clock");
    clockHand = FindTransform(&clock->GetNode(), "Hand");
    timeText = FindComponent<Text>(Area(), "TimeText");
    feverTip = FindTransform(Area(), "FeverTip");
    feverGlow = FindTransform(Area(), "FeverGlobalEffect");
    feverMask = FindTransform(Area(), "FeverMask");
    coolMusic = FindTransform(Area(), "MusicNormal");
    feverMusic = FindTransform(Area(), "MusicFever");
    feverTip->SetActive(false);
    for (const Ref<Image>& bar : feverBars)
        bar->SetFillAmount(0);
    ShowTime();
    ShowFever();
}

std::string MergeViewTime::FloorSprite(Position cell) const
{
    return (cell.x + cell.y) % 2 == 0 ? "" : "a_timegameboard_grid0";
}

void MergeViewTime::ShowView(Action onComplete)
{
    MergeBoardView::ShowView(std::move(onComplete));
    GameAudioManager::PlayMusic("sound_subgametime");
}

void MergeViewTime::HideView(bool showHud, Action onComplete)
{
    MergeBoardView::HideView(showHud, std::move(onComplete));
    GameAudioManager::AutoPlayMusic();
}

// --- The bag ---

bool MergeViewTime::ShakeBag(const char* clip)
{
    if (Clock::RealTime() - lastShakeTime <= 0.01)
        return false;
    lastShakeTime = Clock::RealTime();
    container->Sample(clip, 0);
    container->Play(clip);
    return true;
}

// The board is empty at first, and everything comes from there.
void MergeViewTime::PointAtBag()
{
    if (isBagKnown || isPointing)
        return;
    if (auto* fingers = FingerManager::Instance()) {
        isPointing = true;
        fingers->PlayClickFinger(Board().GameAreaOffset(), WhileAlive([this] { isPointing = false; }));
    }
}

void MergeViewTime::RefreshProduce(Position, Position to, Action onFlyComplete)
{
    if (!std::exchange(isBagKnown, true))
        if (auto* fingers = FingerManager::Instance())
            fingers->HideAllFinger();
    constexpr std::array Shakes { "AniUI_Time_bao1", "AniUI_Time_bao2", "AniUI_Time_bao3" };
    const int strength = Game().Fever().IsFeverMode() ? 3 : std::clamp(Game().ProduceIndex(), 1, 3);
    if (ShakeBag(Shakes[strength - 1])) {
        PlayParticles("UIEffect_Time_dianji", &container->GetNode());
        GameAudioManager::PlaySound("sound_create");
        Haptics::LightImpact();
    }
    RefreshItem(to);
    if (BlockView* made = GetBoardBlock(to))
        made->MoveFromTo(Board().GameAreaOffset(), GetFloorPos(to), WhileAlive(std::move(onFlyComplete)));
}

void MergeViewTime::OnAreaFull()
{
    ShakeBag("AniUI_Time_bao_full");
}

Vec3 MergeViewTime::GetGridPos(Position cell)
{
    return cell == TimeMergeLogic::ContainerPos ? Board().GameAreaOffset() : MergeBoardView::GetGridPos(cell);
}

void MergeViewTime::PlayCollect(Position from, Vec3 to, Action onComplete)
{
    MergeBoardView::PlayCollect(from, to, std::move(onComplete));
    GameAudioManager::PlaySound("sound_timeautocollect");
}

// --- Clock and fever ---

void MergeViewTime::UpdateBlockCd(Position, Ticks, Ticks)
{
    ShowTime();
    ShowFever();
    PointAtBag();
}

void MergeViewTime::ShowTime()
{
    constexpr int Hurry = 5;
    const int seconds = static_cast<int>(Game().RemainTime());
    if (std::exchange(shownSeconds, seconds) == seconds)
        return;
    timeText->SetValue(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
    clockHand->SetRotation(static_cast<float>(seconds) * 360 / 60);
    const bool isLate = seconds < Hurry;
    timeText->SetColor(isLate ? Color { 0.85f, 0.2f, 0.15f, 1 } : Color { 0.42f, 0.25f, 0.11f, 1 });
    if (isLate && !clock->IsPlaying())
        clock->Play("AniUI_Time_hurry");
    else if (!isLate && clock->IsPlaying()) {
        clock->Stop();
        clock->Sample("AniUI_Time_hurry", 0);
    }
}

// The thermometers rise with quick merges and stay full while the fever is there. The strip below tells how long it
// lasts, or for how long the next merge counts as a quick one.
void MergeViewTime::ShowFever()
{
    constexpr double SecondsOfTip = 2;
    constexpr float Bulb = 0.13f, Tube = 0.78f; // of the whole picture
    constexpr float FullWaysPerSecond = 5;
    const FeverManager& fever = Game().Fever();
    const bool isFever = fever.IsFeverMode();
    const float step = FullWaysPerSecond * Clock::DeltaTime();
    for (const Ref<Image>& bar : feverBars) {
        const float aim = Bulb + Tube * std::min(fever.GetFeverProgress(), 1.f);
        bar->SetFillAmount(std::clamp(aim, bar->FillAmount() - step, bar->FillAmount() + step));
    }

    if (std::exchange(showFever, isFever) != isFever && isFever) {
        hideFeverTipTime = Clock::RealTime() + SecondsOfTip;
        for (const Ref<Image>& bar : feverBars)
            PlayParticles("UIEffect_Timejindu_Shine", &bar->GetNode());
    }
    feverTip->SetActive(isFever && Clock::RealTime() < hideFeverTipTime);
    feverGlow->SetActive(isFever);
    const float passed = isFever ? fever.GetFeverEndProgress() : fever.GetFeverColdProgress();
    feverMask->SetLocalPosition({ -feverMask->SizeDelta().x * passed, 0, 0 });
    coolMusic->SetActive(!isFever);
    feverMusic->SetActive(isFever);
    feverBag->SetActive(isFever);
    coolBag->SetActive(!isFever);
}
