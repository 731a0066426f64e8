#include "shell/LarkmooreApp.h"

#include "board/MergeLogic.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/SocialLoginManager.h"
#include "cloud/client/CloudInitializing.h"
#include "common_ui/GamePopManager.h"
#include "common_ui/LarkmoorAudioController.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/UIMask.h"
#include "economy/HeartManager.h"
#include "engine/Engine.h"
#include "engine/animation/Clip.h"
#include "engine/core/JsonRecords.h"
#include "engine/device/Device.h"
#include "engine/draw/CalmScreen.h"
#include "engine/files/Preferences.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "framework/AppLoader.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/ScreenAdaption.h"
#include "framework/VariantAtlasUtils.h"
#include "framework/tools/EnumName.h"
#include "home/FocusBuildingCamera.h"
#include "home/HudManager.h"
#include "sdk/ABTestManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/QuillvanePluginSetting.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GameManagers.h"
#include "shell/GameSettingLoader.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/MergeProjectSetting.h"
#include "shell/StartState.h"
#include "shell/Timer.h"
#include "shell/UIMainLoading.h"
#include "shell/local_user/UserKeys.h"
#include "shop/FlashSalesManager.h"
#include "shop/ShopManager.h"
#include "shop/purchases/PurchaseManager.h"
#include "tutorial/FtueManager.h"
#include "ui/AgileDB.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"
#include "ui/UIWindowAnimation.h"

namespace {
constexpr int DesignWidth = 1080, DesignHeight = 2400;
constexpr int FramesPerSecond = 60;

// Who waits for his order gets it at once. One that was paid before is given when the player is free to look at it,
// or back where the game waits for him: he may have bought it for that.
bool CanSupplement(bool isBuyerWaiting)
{
    const auto* map = dynamic_cast<MapState*>(App::Instance()->CurentState());
    if (!map || !map->IsComplete() || FtueManager::IsRunning())
        return false;
    const UIWindow* pop = CurrentUI().CurrentPop();
    return isBuyerWaiting || MapPopManager::IsFree() || (pop && pop->IsAwaited());
}

// A copy of remote prices that older builds left behind, forgotten once for each save.
void ForgetOldFlashSales()
{
    constexpr std::string_view Done = "ClearedFlashSaleRemoteConfig";
    if (DB::GetInt(Done) != 0)
        return;
    Preferences::Delete("FirebaseFlagFlashSalesSettingData");
    DB::SetInt(Done, 1);
}

bool NeedsUpgrade(GameBundleManager::UpgradeResult result)
{
    using enum GameBundleManager::UpgradeResult;
    return result == HotUpgrade || result == ForceUpgrade || result == ForceAndHotUpgrade;
}

void LogUpgrade(GameBundleManager::UpgradeResult result)
{
    if (!NeedsUpgrade(result))
        return;
    QuillvanePlugin::GA.LogEvent("Bundle_NeedUpgrade");
    QuillvanePlugin::Firebase.LogEvent("Bundle:NeedUpgrade");
    QuillvanePlugin::Firebase.SetUserProperty(
        "BundleVersion", std::to_string(GameBundleManager::LocalBundleVersionNum()));
}

void ShowUpgradeProgress(const BundleRequest& request, float progress)
{
    auto* bar = UIMainLoading::Instance();
    if (!bar)
        return;
    bar->ShowUpgradeTip(GameBundleManager::IsRemoteLoading());
    if (request.GetState() == BundleRequest::State::ForceUpgrade)
        bar->SetProcess(progress);
}

// Dust and lamps at home, sparkles and hints on the board; no film, story, window or event's game, no banner or
// balloon.
bool OnlyDecorationMoves()
{
    const HotAirBalloonManager* balloons = HotAirBalloonManager::Instance();
    return (HudManager::IsShowOver() || MergeLogic::IsPlayed()) && MapPopManager::IsQuiet()
        && !ClipPlayer::IsAnyEnding(Layer::UI) && !(balloons && balloons->IsFlying());
}

void EnterStartState()
{
    App::Instance()->ChangeState(std::make_unique<StartState>());
}
}

LarkmooreApp::LarkmooreApp()
    : App(MainUpdate::Update)
    , managers(std::make_unique<GameManagers>())
{
}

LarkmooreApp::~LarkmooreApp()
{
    CalmScreen::OnlyDecorationMoves = nullptr;
    Timer::ClearDelayTask();
    HudManager::Destroy();
    MapPopManager::Clear();
    GamePopManager::ClearWindow();
    UIMask::NeedActive(false);
    FocusBuildingCamera::HasInit = false;
    FlashSalesManager::Forget();
    HeartManager::LoadedHeart = false; // the next game must not save this one's energy before it has its own
    // Their callbacks still find everybody.
    AgileManager::StopAll();
    GameAudioManager::Init(nullptr);
    managers = nullptr;
    QuillvanePlugin::Shutdown();
    MergeProjectSetting::Forget();
}

void LarkmooreApp::ExecUpExceptFlow()
{
    if (unexpectedFlows.empty())
        return;
    const Action flow = std::move(unexpectedFlows.back());
    unexpectedFlows.pop_back();
    flow();
}

void LarkmooreApp::OnInit(AppLoader& loader)
{
    VariantAtlasUtils::EnableVariant();
    ScreenAdaption::Instance().Init(DesignWidth, DesignHeight);
    ScreenAdaption::Instance().RefreshScreen();
    Haptics::SetEnabled(OpenVibration());
    Application::SetTargetFrameRate(FramesPerSecond);
    GameDebug::CloseLog(!DevelopMode());
    StartSdk(loader);
    StartProject();
    LocalizationManager::Init();
    UIWindowAnimation::DefaultAnimation = "20211130022507960UIStage";
    DB::InitCoreResourcesSyncField({ UserKeys::UserCoin, UserKeys::UserDiamond });
    StartCoroutineWork(StartGame);
    QuillvanePlugin::Firebase.LogEvent("session_start");
}

void LarkmooreApp::StartSdk(AppLoader& loader)
{
    QuillvanePlugin::DevelopMode = DevelopMode();
    QuillvanePlugin::Prepare();
    ForgetOldFlashSales();
    QuillvanePlugin::SetHost(&loader);
    QuillvanePlugin::purchase.OnRefillOrder = ShopManager::OnRefillOrder;
    QuillvanePlugin::purchase.OnGive = ShopManager::Give;
    QuillvanePlugin::purchase.OnSupplement = ShopManager::OnSupplement;
    QuillvanePlugin::purchase.m_supplementCondition = CanSupplement;
    QuillvanePlugin::purchase.m_showCondition = MapPopManager::IsFree;
    QuillvanePlugin::purchase.Account = [] {
        const auto* accounts = SocialLoginManager::Instance();
        return accounts ? accounts->PlayerId() : "";
    };
    QuillvanePlugin::Ip.GetUserIpInformation();
}

void LarkmooreApp::StartProject()
{
    MergeProjectSetting::Instance = QVSetting::RuntimeLoad<MergeProjectSetting>();
    QVProject& project = *MergeProjectSetting::GetCurrent();
    name = project.GetName();
    packageName = QuillvanePluginSetting::GetPackageName();
    CloudInitializing::Init(&Instance()->GetAppLoader(), project.GetServerAppId(), "us");
    if (const std::string& server = Application::Server(); !server.empty()) {
        project.serviceUrl = server;
        project.bundleCdnServers = { { .bundleUrls = { { QVProject::Continent::EU, server } } } };
        CloudInitializing::SetUrl(server);
    }
}

// The content first, then the first state; newer content that the game can't do without comes between them.
Routine LarkmooreApp::StartGame()
{
    co_await InitGameBundleManager();
    if (!GameBundleManager::DetectForceUpgrade() || Device::Network() == Reachability::None) {
        EnterStartState();
        co_return;
    }
    GameBundleManager::StartForceUpgrade(
        EnterStartState, [](const GameBundleManager::FailedRequests&) { EnterStartState(); });
    QuillvanePlugin::GA.LogEvent("Bundle:Upgrade_NoTips");
    QuillvanePlugin::Firebase.LogEvent("Bundle_Upgrade_NoTips");
}

Routine LarkmooreApp::InitGameBundleManager()
{
    const QVProject::CDNResult servers
        = MergeProjectSetting::GetCurrent()->GetBestCDN(QuillvanePlugin::Ip.GetCountryCode());
    co_await GameBundleManager::Init(BundleServerType(), servers.bestCdnUrl, servers.backupCdnUrls);
    GameBundleManager::OnBeforeDownload.Add([](const BundleRequest&, const Action& goOn) { goOn(); });
    GameBundleManager::OnGetUpgradeResult.Add(LogUpgrade);
    GameBundleManager::OnBundleProgressChange.Add(ShowUpgradeProgress);
    GameBundleManager::OnHotUpgradeComplete.Add(
        [] { GameDebug::Log("GameBundleManager", "HotUpgradeComplete"); });
    GameBundleManager::OnForceUpgradeComplete.Add(
        [] { GameDebug::Log("GameBundleManager", "ForceUpgradeComplete"); });
}

void LarkmooreApp::InitApp()
{
    GameSettingLoader::LoadSettingData();
    AgileDB::ReadAhead();
    managers->MakeWindows();
    InitWindows();
    LarkmoorAudioController::DefaultClickSound = "sound_button1";
    managers->MakeCloud();
    GlobalVars::RefreshCheckPlayTime();
    ABTestManager::Init();
    ZazazEderidezIduvarive::InitSDK();
    CloudLoginManager::Instance()->OnLoginStateChange.Add(
        [](CloudLoginState state) { GameDebug::Log("TA Trace Login", "state ={}", EnumName(state)); });
    // What somebody has waited for, or watched an advert for, is not to be lost in a kill.
    CountDownManager::Instance()->onSomeCompleted = [] { LocalUser::Current().SaveUserData(); };
    QuillvanePlugin::Ads.OnCompleteShowAds.Add(
        [](AdType, const std::string&, double, const std::string&) { LocalUser::Current().SaveUserData(); });
    CalmScreen::OnlyDecorationMoves = OnlyDecorationMoves;
    isReady = true;
}
