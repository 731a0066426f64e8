#include "home/RoomDownloadWindow.h"

#include "common_ui/UIGameTips.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "sdk/QuillvanePlugin.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr float SecondsBetweenLooks = 1;
}

void RoomDownloadWindow::OnCreate()
{
    roomImg = Find<Image>("RoomImg");
    btnNext = Find<Node>("NextBtn");
    btnPing = Find<Button>("PingBtn");
    progressBg = Find<Node>("ProgressBg");
    progress = Find<Image>("Progress");
    tip = Find<Node>("Tip");
    tip_1 = Find<Node>("Tip_1");
    AddClickEvent("NextBtn", [this] { EnterRoom(); });
    AddClickEvent(btnPing, [this] { Ping(); });
}

void RoomDownloadWindow::OnPreShow()
{
    const int roomId = RoomOrderManager::GetRoomId(TargetRoom());
    AppExtensions::SetSprite(roomImg, UserRoomManager::GetPicture(TargetRoom()));
    if (const RoomData* room = RoomManager::GetRoomByIndex(TargetRoom()))
        Find<Text>("RoomName")->SetValue(LocalizationManager::GetLocalizationStr(room->roomName));
    bundles = RoomManager::BundlesOf(roomId);
    hasFailed = false;
    progress->SetFillAmount(0);
    Listen(true);
    Download();
    RefreshButtons();
}

void RoomDownloadWindow::OnHideOver()
{
    Listen(false);
}

void RoomDownloadWindow::OnDestroy()
{
    Listen(false);
}

void RoomDownloadWindow::Listen(bool listens)
{
    const Callback<const BundleRequest&, float> onProgress(this, &RoomDownloadWindow::OnProgress);
    const Callback<const BundleRequest&> onError(this, &RoomDownloadWindow::OnError);
    GameBundleManager::OnBundleProgressChange.Remove(onProgress);
    GameBundleManager::OnBundleErrorHappen.Remove(onError);
    if (!listens)
        return;
    GameBundleManager::OnBundleProgressChange.Add(onProgress);
    GameBundleManager::OnBundleErrorHappen.Add(onError);
}

// What is on its way already, for whatever reason, is only waited for.
void RoomDownloadWindow::Download() const
{
    for (const std::string& bundle : bundles)
        if (!GameBundleManager::ExistInLocal(bundle))
            GameBundleManager::DownloadBundle(bundle).SetGroup("NextRoom").Start();
}

void RoomDownloadWindow::OnUpdate()
{
    if (Clock::GameTime() >= nextLook)
        RefreshButtons();
}

void RoomDownloadWindow::RefreshButtons()
{
    nextLook = Clock::GameTime() + SecondsBetweenLooks;
    const bool isThere = std::ranges::all_of(bundles, GameBundleManager::ExistInLocal);
    btnNext->SetActive(isThere);
    btnPing->GetNode().SetActive(!isThere && hasFailed);
    for (const Ref<Node>& part : { progressBg, tip, tip_1 })
        part->SetActive(!isThere && !hasFailed);
}

// --- Downloads ---

bool RoomDownloadWindow::IsOurs(const BundleRequest& request) const
{
    return request.GetState() == BundleRequest::State::Download
        && std::ranges::count(bundles, request.GetBundleName());
}

void RoomDownloadWindow::OnProgress(const BundleRequest& request, float share)
{
    if (IsOurs(request))
        progress->SetFillAmount(share);
}

void RoomDownloadWindow::OnError(const BundleRequest& request)
{
    if (!IsOurs(request) || hasFailed)
        return;
    hasFailed = true;
    btnPing->SetInteractable(true);
    RefreshButtons();
}

void RoomDownloadWindow::Ping()
{
    btnPing->SetInteractable(false);
    GameBundleManager::Ping([this, window = shared_from_this()](int server, HttpRequest::Result result,
                                float seconds) { OnReply(server, result, seconds); });
}

// The first one answers the player's question.
void RoomDownloadWindow::OnReply(int server, HttpRequest::Result result, float seconds)
{
    UIGameTips::ShowLocalizationTips(
        result == HttpRequest::Result::Success ? "UI_PingSuccess" : "UI_PingFail");
    if (CurrentUI().CurrentPop() == this)
        CurrentUI().ClosePop();
    QuillvanePlugin::GA.LogEvent(fmt::format("PingCDN:CDN_{}:{}", server, EnumName(result)), seconds);
}
