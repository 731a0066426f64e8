/*
 * Brings up the services around the game, drives them each frame and resets them at the end.
 * Prepare loads the settings first and starts the adverts last; InitPlugins then starts the
 * remaining services. The store has a second way in, a time limit in Update, so that it does not
 * depend on the adverts. File-level state such as the countdowns, the waiting routines and the
 * stage is shared by these steps and reset by Shutdown.
 */
#include "sdk/QuillvanePlugin.h"

#include "engine/core/Guard.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Component.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/GameDebug.h"
#include "sdk/FireBaseFlag.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePluginSetting.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "sdk/outside/OutsideServices.h"
#include "shop/CurrencyPriceConfig.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/PurchaseSetting.h"

namespace {
constexpr std::string_view Tag = "QuillvanePlugin";
constexpr int FlagUpdateSource = 999;
// Who has paid gets what he bought, even when a blocker keeps adverts away.
constexpr float LongestWaitOfStore = 10;

std::unique_ptr<CountDownManager> countDowns;
Ref<Component> host;
std::vector<std::function<Routine()>> waitingRoutines;
float prepareTime = 0;
int stage = 0;

// The draw happens once and is kept in Preferences, so later launches stay in the same group.
int DrawABUser()
{
    constexpr std::string_view Key = "ABUser";
    if (!Preferences::Has(Key))
        Preferences::SetInt(Key, Random::Range(0, 2));
    return Preferences::GetInt(Key);
}
}

// --- Start ---

PurchaseManager QuillvanePlugin::purchase;

void QuillvanePlugin::Prepare()
{
    CountDays();
    LoadSettings();
    countDowns = std::make_unique<CountDownManager>();
    countDowns->Load();
    ABUser = DrawABUser();
    CloudFlag::Load<FireBaseFlag>();
    if (App::GetInstallState() == App::InstallState::Upgrade)
        CloudFlag::ClearCache();
    purchase.Prepare();
    // Update measures the store's time limit from here.
    prepareTime = Clock::GameTime();
    PrepareAds(); // the last: when they are ready at once, everything else starts here
}

void QuillvanePlugin::LoadSettings()
{
    QuillvanePluginSetting::Load();
    AdsPlaySetting::Load();
    PurchaseSetting::Instance = QVSetting::RuntimeLoad<PurchaseSetting>();
    CurrencyPriceConfig::Instance = QVSetting::RuntimeLoad<CurrencyPriceConfig>();
}

void QuillvanePlugin::PrepareAds()
{
    // LoadSettings must have run, because both settings are dereferenced here.
    const auto& ids = QuillvanePluginSetting::Android();
    AdsPlaySetting& setting = *AdsPlaySetting::Instance;
    setting.RefreshPlayDatas();
    setting.AdsPlatform = { .appKey = ids.AppLovinKey };
    setting.adInsertId = ids.adUnitInsertId;
    setting.adVideoId = ids.adUnitVideoId;
    Ads.Init();
}

// One service that fails keeps none of the others from starting.
void QuillvanePlugin::InitPlugins()
{
    PluginDebug::Log(Tag, "Start InitSDK");
    Guarded("The reporter of crashes", [] {
        OutsideServices::Current().crashReporter->Start(
            QuillvanePluginSetting::Android().BuglyId, Device::UniqueId(), DevelopMode);
    });
    Guarded("The social network", StartSocialNetwork);
    // Active is set after Init inside the same guard. If Init throws, it stays false and
    // LogMarketEvent passes this service by.
    Guarded("Attribution of installs", [] {
        AF.Init();
        AF.Active = true;
    });
    Guarded("Attribution of events", [] {
        Adjust.Init();
        Adjust.Active = true;
    });
    Guarded("App analytics", [] { Firebase.Init(); });
    StartStore();
}

void QuillvanePlugin::StartSocialNetwork()
{
    // A network that is already started is activated at once, otherwise when its start reports
    // back. The callback asks for the service again instead of holding a reference from this call.
    SocialNetwork& network = *OutsideServices::Current().socialNetwork;
    if (network.IsStarted())
        network.ActivateApp();
    else
        network.Start([] { OutsideServices::Current().socialNetwork->ActivateApp(); });
}

void QuillvanePlugin::StartStore()
{
    // InitPlugins and the time limit in Update both lead here; once the store has started, the
    // later call does nothing.
    if (!purchase.IsStarted())
        purchase.Load();
}

// --- Every frame ---

void QuillvanePlugin::Update()
{
    // Null before Prepare and after Shutdown, when the whole frame is skipped.
    if (!countDowns)
        return;
    countDowns->Update();
    CloudFlag::Update(FlagUpdateSource);
    GA.Update();
    Firebase.Update();
    AF.Update();
    Adjust.Update();
    Ip.Update();
    // Prepared at game time 2, the store starts by itself in the first frame after 12, unless
    // InitPlugins got there before.
    if (!purchase.IsStarted() && Clock::GameTime() - prepareTime > LongestWaitOfStore)
        StartStore();
    purchase.Update();
    Ads.Update();
    RunRoutines();
}

void QuillvanePlugin::SetHost(Component* component)
{
    host = component;
}

void QuillvanePlugin::StartCoroutineWork(std::function<Routine()> work)
{
    waitingRoutines.push_back(std::move(work));
}

void QuillvanePlugin::RunRoutines()
{
    // Work handed over before there is a host is kept until one is set.
    if (waitingRoutines.empty() || !host)
        return;
    // The list is emptied before the work begins, so a routine that asks for another one does not
    // disturb the loop; that one starts with the next update.
    for (const auto& work : std::exchange(waitingRoutines, {}))
        work().StopWith(host);
}

int QuillvanePlugin::GetLevel()
{
    return stage;
}

void QuillvanePlugin::SetLevel(int level)
{
    // The new stage is stored even when the advert settings are not loaded yet. Setting the same
    // stage again refreshes nothing.
    if (std::exchange(stage, level) != level && AdsPlaySetting::Instance)
        AdsPlaySetting::Instance->RefreshPerStage();
}

// --- End ---

void QuillvanePlugin::Shutdown()
{
    // Countdowns are saved before they are dropped. They are null if Prepare never ran.
    if (countDowns)
        countDowns->Save();
    countDowns = nullptr;
    waitingRoutines.clear();
    stage = 0;
    ZazazEderidezIduvarive::Forget();
    OutsideServices::Forget();
    CloudFlag::Unload();
    OnLoadAFInstallData.Clear();
    // These objects are static and would carry their state into another Prepare in the same
    // process, so each is replaced by a fresh one.
    GA = {};
    Firebase = {};
    AF = {};
    Adjust = {};
    Ads = {};
    Ip = {};
    purchase = {};
}

// --- Events for advertisers ---

void QuillvanePlugin::LogMarketEvent(std::string_view name, int platforms)
{
    // The platforms are bits: 20 is Firebase (4) plus AF (16), and leaves out Adjust (8).
    if ((platforms & PlatformFirebase) != 0 && Firebase.Active())
        Firebase.LogEvent(name);
    if ((platforms & PlatformAF) != 0 && AF.Active)
        AF.LogEvent(name);
    // The token is looked up first because Adjust.LogEvent throws for an event without one; here
    // such an event is passed over.
    if ((platforms & PlatformAdjust) != 0 && Adjust.Active)
        if (const std::string* token = Adjust.GetValidateToken(name))
            Adjust.LogEvent(name, { .token = *token });
}
