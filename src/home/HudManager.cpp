#include "home/HudManager.h"

#include "common_ui/LarkmoorAudioController.h"
#include "economy/GameRewardManager.h"
#include "engine/core/Log.h"
#include "engine/widgets/Button.h"
#include "framework/App.h"
#include "framework/GameAudioManager.h"
#include "home/hud_manager/Hud.h"
#include "sdk/TAAnalytics.h"
#include "shell/GlobalVars.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

std::unique_ptr<Hud> HudManager::hud;

namespace {
bool RewardsFly()
{
    const auto* rewards = GameRewardManager::Instance();
    return rewards && rewards->Flow() == GameRewardManager::RewardFlow::PlayAnimation;
}
}

void HudManager::Create()
{
    Destroy();
    hud = std::make_unique<Hud>();
}

void HudManager::Destroy()
{
    hud = nullptr;
    isFtueLocked = false;
}

void HudManager::Update()
{
    if (hud)
        hud->Update();
}

void HudManager::Show(Action callBack)
{
    if (!hud)
        return callBack();
    hud->Show(std::move(callBack));
    RefreshStaticData();
}

void HudManager::Hide(Action callBack)
{
    hud ? hud->Hide(std::move(callBack)) : callBack();
}

bool HudManager::IsAcitve()
{
    return hud && hud->IsShown();
}

bool HudManager::IsShowOver()
{
    return IsAcitve() && hud->IsFree() && !RewardsFly();
}

void HudManager::PageTo(int page)
{
    if (hud)
        hud->PageTo(page);
}

bool HudManager::IsOnPage(int page)
{
    return IsAcitve() && hud->CurrentPage() == page;
}

// --- Touches ---

void HudManager::LockEvent()
{
    if (hud)
        hud->Lock();
}

void HudManager::UnLockEvent()
{
    if (hud)
        hud->Unlock();
}

void HudManager::SetFtueLock(bool isLock)
{
    isFtueLocked = isLock;
}

// Another room may be on its way.
bool HudManager::TakesClicks()
{
    return hud && hud->IsFree() && !RewardsFly() && !isFtueLocked
        && !UIWindowManager::Instance()->IsSecondTap() && App::Instance()->Flow() == App::AppFlow::Normal;
}

void HudManager::AddClickEvent(Button* button, Action action, bool playSound)
{
    if (!button)
        return Log::Error("HUD: bt is null!");
    button->clicked.Add([action = std::move(action), playSound] {
        if (!TakesClicks())
            return;
        if (playSound)
            GameAudioManager::PlaySound(LarkmoorAudioController::DefaultClickSound);
        UIWindowManager::CountClick();
        action();
    });
}

void HudManager::TraceClick(TraceBtnType type)
{
    TAAnalytics::TraceDictionary("T06", { { "U", "" }, { "UI", fmt::format("{}", static_cast<int>(type)) } });
}

// --- Its buttons ---

void HudManager::RefreshData()
{
    if (hud)
        hud->main.RefreshEvents();
}

void HudManager::RefreshStaticData()
{
    if (!hud)
        return;
    hud->shop.RefreshDot();
    RefreshBuildBtn();
    GlobalVars::TryLogPlayTimeEvent();
    hud->main.RefreshEvents();
}

void HudManager::RefreshBuildBtn()
{
    if (hud)
        hud->main.RefreshBuildBtn();
}

void HudManager::PlayBuildProgress(bool finishRoom, Action onComplete)
{
    hud ? hud->main.PlayBuildProgress(finishRoom, std::move(onComplete)) : onComplete();
}

void HudManager::RefreshBPBtn()
{
    RefreshData();
}
void HudManager::RefreshPiggyBtn()
{
    RefreshData();
}
void HudManager::RefreshRaceBtn()
{
    RefreshData();
}
void HudManager::RefreshNoviceGiftBtn()
{
    RefreshData();
}

void HudManager::RefreshSettings()
{
    if (hud)
        hud->settings.Refresh();
}

Node* HudManager::StartBtn()
{
    return hud ? hud->main.StartBtn() : nullptr;
}

Vec3 HudManager::ItemPos()
{
    const Node* button = StartBtn();
    return button ? button->Position() : Vec3 {};
}
