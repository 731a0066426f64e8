#include "shell/StartState.h"

#include "cloud/CloudLoginManager.h"
#include "common_ui/LarkmoorAudioController.h"
#include "common_ui/notices/UIPreGameTips.h"
#include "economy/SpContainerTaskManager.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/LocalizationManager.h"
#include "framework/bundles/BundleStructure.h"
#include "framework/tools/EnumName.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "sdk/AdsUnlockManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GameManagers.h"
#include "shell/GlobalVars.h"
#include "shell/LarkmooreApp.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "shell/UILogin.h"
#include "shell/UIMainLoading.h"
#include "shell/local_user/UserKeys.h"
#include "shop/DiscountSettingData.h"
#include "shop/purchases/PurchaseManager.h"
#include "ui/AgileDB.h"
#include "ui/AgileManager.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>
#include <stdexcept>

namespace {
constexpr float MinLoadTime = 0.2f;
constexpr float LoadTimeReportDelay = 3;
constexpr int LastBuildWithOldEventOrders = 40000;
constexpr std::string_view GameData = "datas/gamedatas";
constexpr std::string_view LoginBundle = "ui/ui_login";

constexpr std::string_view BaseBundles[] { "effect/shader", "effect/effects", "effect/game_animation",
    GameData, "ui/ui_common", "audio/game_sound", "audio/game_music", "language/lang_number",
    "language/lang_emoji", "language/lang_en", "ui/ui_loading", "ui/ui_prefab", "ui/ui_chapter",
    LoginBundle };

std::string_view CurrentLanguageBundle()
{
    return LocalizationManager::GetLanguageBundle(LocalizationManager::CurLanguage());
}

void FindWorlds()
{
    GlobalVars::sceneRoot = Scene::Find("Scene");
    GlobalVars::mergeRoot = Scene::Find("Merge");
    GlobalVars::cameraGame = Scene::Find("MergeCamera")->Get<Camera>();
    GlobalVars::cameraMap = Scene::Find("SceneCamera")->Get<Camera>();
    GlobalVars::cameraUI = Scene::Find("UICamera")->Get<Camera>();
}

void LogLoadTime(int seconds)
{
    const std::string key = fmt::format("VersionFirstLoadStartState{}", App::Instance()->BuildVersionNum());
    const bool isFirst = !DB::HasKey(key);
    if (isFirst)
        DB::SetInt(key, 1);
    QuillvanePlugin::GA.LogEvent(
        fmt::format("{}:StartState:{}", isFirst ? "FirstLoadTime" : "LoadTime", seconds));
}

// --- Once a launch: what the player is to be offered, and what is to be known of him ---

bool IsDiscountUser()
{
    const DiscountSettingData& settings = *DiscountSettingData::Instance;
    const PurchaseManager& purchases = QuillvanePlugin::purchase;
    const Ticks last = purchases.LastPurchaseTime();
    const int daysSince
        = last == 0 ? App::LT() : static_cast<int>((GlobalVars::TimeNow() - last) / TicksPerDay);
    const bool buysOften = purchases.PurchaseCount() >= settings.purchaseCountLimit;
    return daysSince >= (buysOften ? settings.noPurchaseDay : settings.unpaidUserDay);
}

void CheckDiscount()
{
    if (!IsDiscountUser())
        return;
    GlobalVars::isDiscountUser = true;
    if (DB::GetInt(UserKeys::LogedStartDiscount) == 0) {
        DB::SetInt(UserKeys::LogedStartDiscount, 1);
        QuillvanePlugin::GA.LogEvent("StartDiscount");
    }
    if (App::StartPerDayLogic("RefreshPopDiscountUI"))
        GlobalVars::popedDiscount = false;
}

void LogSwitch(std::string_view name, bool isOpen)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("{}:Login:{}", name, isOpen ? "Open" : "Close"));
}

void CheckInstallation()
{
    if (App::GetInstallState() == App::InstallState::Install) {
        QuillvanePlugin::Firebase.LogEvent("FirstLogin");
        GlobalVars::PurchaseCheck();
        GlobalVars::SetIsLowerPriceBagUser();
        // This day has nothing to say about the energy that is left.
        App::StartPerDayLogic("PerDayAnalyticsStartState");
    }
    if (App::GetInstallState() == App::InstallState::Upgrade) {
        GlobalVars::PurchaseCheck();
        if (App::LastVersionNum() <= LastBuildWithOldEventOrders)
            DB::DeleteKey(SpContainerTaskManager::KEY_DATA);
    }
}

void PingServers()
{
    QuillvanePlugin::GA.LogEvent("FirstPingCDN:StartPingUser");
    GameBundleManager::Ping([](int server, HttpRequest::Result result, float seconds) {
        QuillvanePlugin::GA.LogEvent(
            fmt::format("FirstPingCDN:CDN_{}:{}", server, EnumName(result)), seconds);
    });
}

void LogLogin()
{
    if (App::StartPerDayLogic("GameSound")) {
        LogSwitch("Sound", App::OpenSFX());
        LogSwitch("Music", App::OpenMusic());
        LogSwitch("Vibration", App::OpenVibration());
    }
    if (App::StartPerDayLogic("FirebaseLogin"))
        QuillvanePlugin::Firebase.LogEvent(FireBaseDimension::Login);
    CheckInstallation();
    if (App::StartPerDayLogic("PerDayAnalyticsStartStateAllUser")) {
        const std::string room = fmt::format("{:04}", LocalUser::Current().availableRoomIndex);
        QuillvanePlugin::GA.LogEvent("CurRoom:" + room);
        QuillvanePlugin::Firebase.LogEvent("CurRoom_" + room);
    }
    if (App::StartPerDayLogic("PingCDNServer"))
        PingServers();
    ZazazEderidezIduvarive::OnLogin();
}
}

// --- Loading ---

void StartState::OnFirstLoadStart()
{
    GameBundleManager::OnBundleErrorHappen.Add(TellOfDamage);
    FindWorlds();
    for (const std::string_view bundle : BaseBundles)
        SubscribeBundle(bundle, true);
    SubscribeBundle(CurrentLanguageBundle(), true);
    LoadSubscribeBundles();
    SetMinLoadTime(MinLoadTime);
    SetLoadingFinishedCondition(AgileDB::IsReady);
    SetLoadingFinishedCondition(LocalizationManager::IsReady);
}

void StartState::OnLoadingUpdate()
{
    if (auto* bar = UIMainLoading::Instance())
        bar->SetProcess(GameBundleManager::GetProgress(BundleRequest::State::Local));
}

void StartState::OnSubscribeBundleLoadComplete(std::string_view bundle, int, int)
{
    if (bundle == GameData)
        LarkmooreApp::RealInstance()->InitApp();
    else if (bundle == CurrentLanguageBundle())
        LocalizationManager::ReadAhead();
}

void StartState::TellOfDamage(const BundleRequest& request)
{
    const BundleStructure::Bundle* bundle = BundleStructure::Instance().Find(request.GetBundleName());
    if (bundle && bundle->local && BundleRequest::IsLoad(request.GetState()))
        UIPreGameTips::TellOfDamage();
}

// One step a frame, so that the picture goes on moving.
Routine StartState::OnLoadComplete()
{
    RoomManager::LoadRoomSettingData();
    RoomOrderManager::LoadData();
    co_await NextFrame();
    StartServices();
    co_await NextFrame();
    GameManagers::Instance()->MakePlayer();
    GameManagers::Instance()->MakeFeatures();
    AdsUnlockManager::Init();
    co_await NextFrame();
    ShowLogin();
}

void StartState::StartServices()
{
    Timer::AddDelayFunc(LoadTimeReportDelay, [this] { LogLoadTime(TotalLoadTime()); });
    if (!LocalizationManager::Load()) {
        LocalizationManager::LoadLocal(); // they tell the player
        throw std::runtime_error("There are no texts");
    }
    AgileManager::Init();
    GameAudioManager::Init(std::make_shared<LarkmoorAudioController>());
}

void StartState::ShowLogin()
{
    UIPreGameTips::Unload(); // a server has brought what was missing
    CloudLoginManager::Instance()->AutoLogin();
    App::Instance()->RefreshAppLanuchInfo();
    CheckDiscount();
    if (auto* bar = UIMainLoading::Instance()) {
        bar->SetProcess(1);
        bar->OnLoadComplete();
    }
    UIWindowManager::Instance()->Show<UILogin>();
    LogLogin();
}

void StartState::OnAfterComplete()
{
    GameAudioManager::AutoPlayMusic();
}

void StartState::OnUnLoad()
{
    UIWindowManager::Instance()->Destory<UILogin>();
    GameBundleManager::UnLoad(std::string(LoginBundle));
}
