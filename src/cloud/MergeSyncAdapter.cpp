/*
 * Ties the cloud copy of the save to the events that concern it. A purchase asks for an upload, a
 * successful login asks for a look at the cloud's copy, and a new level may bring an invitation to
 * sign in. The first two only set flags, which Update works off frame by frame.
 */
#include "cloud/MergeSyncAdapter.h"

#include "cloud/SocialLoginManager.h"
#include "cloud/sync/FirebaseSyncAdapter.h"
#include "cloud/sync/QVCloudSyncAdapter.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/settings/UISaveProgress.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/MessageCenter.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/Edition.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/purchases/PurchaseManager.h"
#include "ui/StateUI.h"

using LoginListener = Callback<CloudLoginState>;
using PurchaseListener = Callback<const PurchaseManager::PurchaseOrder&>;

// Chosen once, when the adapter is made, and kept for its whole life.
static std::unique_ptr<ICloudSyncAdapter> MakeTransport()
{
    if (Edition::KeepsSavesAsFiles())
        return std::make_unique<FirebaseSyncAdapter>();
    return std::make_unique<QVCloudSyncAdapter>();
}

MergeSyncAdapter::MergeSyncAdapter()
    : SingleInstance(RefuseSecond { "重复的单例：MergeSyncAdapter" })
    , transport(MakeTransport())
{
    QuillvanePlugin::purchase.OnAfterBuySuccess.Add(PurchaseListener(this, &MergeSyncAdapter::OnPurchase));
    CloudLoginManager::Instance()->OnLoginStateChange.Add(
        LoginListener(this, &MergeSyncAdapter::OnLoginStateChange));
    MessageCenter::AddListener(MessageName::ON_LEVEL_CHANGE, Action(this, &MergeSyncAdapter::TryAddLoginPop));
}

// The listeners are bound to this object, so each one that the constructor added has to go, named
// by the same object and method; one left behind would be called on an object that is gone.
MergeSyncAdapter::~MergeSyncAdapter()
{
    comparison.Stop();
    QuillvanePlugin::purchase.OnAfterBuySuccess.Remove(PurchaseListener(this, &MergeSyncAdapter::OnPurchase));
    CloudLoginManager::Instance()->OnLoginStateChange.Remove(
        LoginListener(this, &MergeSyncAdapter::OnLoginStateChange));
    MessageCenter::RemoveListener(
        MessageName::ON_LEVEL_CHANGE, Action(this, &MergeSyncAdapter::TryAddLoginPop));
}

void MergeSyncAdapter::OnPurchase(const PurchaseManager::PurchaseOrder&)
{
    ForceUploadToCloud();
}

void MergeSyncAdapter::OnLoginStateChange(CloudLoginState state)
{
    if (state != CloudLoginState::LoginSuccess)
        return;
    // With the pause reset, the look need not wait out a delay from before this login.
    needCheck = true;
    pause.Reset();
}

void MergeSyncAdapter::SetNeedSyncToClient(bool value, Callback<bool> onCheckSyncToClientFinish)
{
    // A later call replaces the callback of an earlier one, and a call without one clears it.
    needCheck = value;
    onCheckFinish = std::move(onCheckSyncToClientFinish);
}

void MergeSyncAdapter::Update()
{
    // Looking comes before sending, so that a login is dealt with first within the same frame.
    CheckSyncToClient();
    CheckUploadToCloud();
    CheckPopSyncWindow();
}

bool MergeSyncAdapter::IsSignedIn() const
{
    return transport->IsActive() && SocialLoginManager::Instance()->HasLogined();
}

// Without a network, nothing is tried that could fail.
bool MergeSyncAdapter::CanSync() const
{
    // The network comes last, so the phone is not asked while nobody is signed in.
    return IsSignedIn() && Device::Network() != Reachability::None;
}

void MergeSyncAdapter::DeleteCloudData(const std::string& account)
{
    transport->DeleteCloudData(account);
}

// --- The invitation to sign in ---

void MergeSyncAdapter::TryAddLoginPop()
{
    constexpr int FirstLevelAfterUpgrade = 5, Levels = 10, LevelOfTen = 5;
    const auto isMissing = [] { return !SocialLoginManager::Instance()->HasLogined(); };
    const int level = LocalUser::Current().mergeLevel;
    const bool isAfterUpgrade
        = App::GetInstallState() == App::InstallState::Upgrade && level >= FirstLevelAfterUpgrade;
    // Usually only levels ending in 5 invite: 15 does, 17 does not. After an upgrade, each level
    // from 5 on does, so 17 would too.
    if (!isMissing() || (!isAfterUpgrade && level % Levels != LevelOfTen))
        return;
    // The test goes along as the condition, since the player may sign in before the window's turn
    // comes.
    MapPopManager::Add("UISaveProgress").SetCondition(isMissing).SetPop([] {
        CurrentUI().Pop<UISaveProgress>();
    });
    MapPopManager::CheckPopWindow();
}
