// The game's frame, and what happens at a pause, at the end and on a new day.

#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/sync/AccountOrders.h"
#include "common_ui/NumberEffect.h"
#include "common_ui/UIMask.h"
#include "common_ui/notices/UIPreGameTips.h"
#include "economy/HeartManager.h"
#include "engine/Engine.h"
#include "events/EventList.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/State.h"
#include "framework/tools/EnumName.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GlobalVars.h"
#include "shell/LarkmooreApp.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/StartState.h"
#include "shell/Timer.h"
#include "shell/UILoading.h"
#include "tutorial/FtueManager.h"
#include "ui/AgileManager.h"
#include "ui/UIWindowManager.h"

namespace {
template <class Manager> void UpdateIfThere()
{
    if (Manager* manager = Manager::Instance())
        manager->Update();
}

// The home is built behind the loading screen, for a moment.
bool IsOpening()
{
    constexpr float LongestOpening = 3; // seconds
    const auto* windows = UIWindowManager::Instance();
    const UIWindow* screen
        = windows ? windows->TryGetWindow(UIWindowManager::GetWindowName<UILoading>()) : nullptr;
    return screen && screen->Activite() && screen->ActiveDuration() < LongestOpening;
}
}

// Whoever closes the game while it loads has nothing against newer content, unless he may have waited in vain: for
// long, or when all has loaded and the game still doesn't open.
void LarkmooreApp::LeaveTrial() const
{
    constexpr int LongestLoad = 15; // seconds
    if (hasLoadFailed)
        return;
    const State* loading = App::Instance()->GetState<MapState>();
    if (!loading)
        loading = App::Instance()->GetState<StartState>();
    if (loading && (IsOpening() || !loading->IsLoadingComplete()) && loading->TotalLoadTime() <= LongestLoad)
        GameBundleManager::EndTrial();
}

void LarkmooreApp::OnUpdate()
{
    if (!isReady)
        return;
    LocalUser::Current().Update();
    if (HeartManager::LoadedHeart)
        HeartManager::Update(); // before the windows that show its count-down
    UpdateIfThere<UIWindowManager>();
    GameAudioManager::Update();
    Timer::Update(Clock::DeltaTime());
    NumberEffect::OnUpdate();
    AgileManager::Update();
    UpdateIfThere<EffectManager>();
    UpdateIfThere<CloudLoginManager>();
    UpdateIfThere<MergeSyncAdapter>();
    UpdateIfThere<AccountOrders>();
    UpdateIfThere<FtueManager>();
    UpdateIfThere<MergeRaceManager>();
    HudManager::Update();
    UIMask::Update();
    QuillvanePlugin::Update();
    ZazazEderidezIduvarive::Update();
}

void LarkmooreApp::OnPause(int)
{
    LeaveTrial(); // the phone may end the game now
    if (!isReady)
        return;
    GlobalVars::RefreshPlayTime();
    LocalUser::Current().SaveUserData();
    CountDownManager::Instance()->Save(); // otherwise it takes its time
    GameDebug::Log("MergeApp", "OnPause");
}

void LarkmooreApp::OnResume(int)
{
    GlobalVars::RefreshCheckPlayTime();
    if (!isReady)
        return;
    GameAudioManager::UnPause();
    GameDebug::Log("MergeApp", "OnResume");
}

void LarkmooreApp::OnQuit()
{
    AgileManager::Quit();
    LeaveTrial();
    if (!Application::IsPaused())
        GlobalVars::RefreshPlayTime();
    ZazazEderidezIduvarive::Track_logout(GlobalVars::PlayTime);
    if (isReady)
        LocalUser::Current().SaveUserData();
}

void LarkmooreApp::OnLoadFailed()
{
    hasLoadFailed = true;
    UIPreGameTips::TellOfDamage();
}

void LarkmooreApp::OnLoginDayChange(int daysSince)
{
    if (daysSince <= 0)
        return;
    GlobalVars::ForgetPlayTime();
    HeartManager::PerDayLogic();
    GlobalVars::PurchaseCheck();
    TellEvents(&EventEntry::onNewDay);
    GlobalVars::SetResetContainerBagPerDay(false);
}

void LarkmooreApp::OnConnectNet(NetState net, bool isFirst)
{
    const std::string link = EnumName(net), quality = EnumName(GetNetQuality());
    GameDebug::Log("LarkmoorApp", "NetQuality:{}", quality);
    if (isFirst) {
        GameDebug::Log("LarkmooreApp", "Connect Net! {}", link);
        QuillvanePlugin::GA.LogEvent("Net:" + link);
    }
    QuillvanePlugin::GA.LogEvent(fmt::format("Net:Quality:{}:{}", link, quality));
}

void LarkmooreApp::OnPing(NetState net, std::string_view pingTag, float pingDuration)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("Ping:{}:{}", EnumName(net), pingTag), pingDuration);
}
