#include "shell/UILoading.h"

#include "common_ui/UIGameTips.h"
#include "common_ui/UIMessageBox.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/draw/Texture.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "framework/SafeCall.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace {
constexpr float StuckSeconds = 15;
constexpr Color UsedButton { 0.5f, 0.5f, 0.5f, 1 };

float Now()
{
    return static_cast<float>(Clock::RealTime());
}

using ProgressListener = Callback<const BundleRequest&, float>;

// The newest one, or -1.
int FindRoomOnDevice()
{
    int room = LocalUser::Current().availableRoomIndex;
    while (room >= 0 && !RoomManager::IsOnDevice(room))
        --room;
    return room;
}
}

void UILoading::OnCreate()
{
    loadingTip = Find<Text>("LoadingText");
    helpBtn = Find<Button>("HelpBtn");
    skipDownloadBtn = Find<Button>("SkipDownloadBtn");
    AddClickEvent(helpBtn, [this] { AskForHelp(); });
    AddClickEvent(skipDownloadBtn, [this] { AskToSkip(); });
}

// --- Showing and hiding ---

UILoading& UILoading::SetDuration(float seconds)
{
    duration = std::max(seconds, 1.f);
    return *this;
}

UILoading& UILoading::OnLoadingShown(Action callback)
{
    if (EndShow())
        callback();
    else
        onLoadingShown = std::move(callback);
    return *this;
}

UILoading& UILoading::AutoHideCondition(std::function<bool()> condition)
{
    autoHideCondition = std::move(condition);
    return *this;
}

bool UILoading::EndShow() const
{
    return State() == UIWindowState::Show && (duration <= 0 || Now() - showTime > duration);
}

void UILoading::ShowLoading()
{
    needHide = false;
    UIWindowManager::Instance()->Show(*this);
}

void UILoading::HideLoading()
{
    if (EndShow())
        UIWindowManager::Instance()->Hide(this);
    else
        needHide = true;
}

void UILoading::OnPreShow()
{
    ShowPhotos();
    showTime = Now();
    loadingTip->SetValue(LocalizationManager::GetLocalizationStr("UILoading_Loading"));
    helpBtn->SetInteractable(true);
    helpBtn->GetNode().Get<Image>()->SetColor({ 1, 1, 1, 1 });
    helpBtn->GetNode().SetActive(false);
    skipDownloadBtn->GetNode().SetActive(false);
    GameBundleManager::OnBundleProgressChange.Add(ProgressListener(this, &UILoading::ShowDownload));
}

void UILoading::OnShowOver()
{
    SafeCall::Call(onLoadingShown);
}

// Nothing is left to skip.
void UILoading::OnPreHide()
{
    if (std::exchange(asksToSkip, false))
        CurrentUI().Hide<UIMessageBox>();
}

void UILoading::OnHideOver()
{
    showTime = duration = 0;
    needHide = showsProgress = false;
    StopListening();
    // Makes room for the pictures of what comes next.
    Timer::AddDelayFunc(1, Texture::SendAwayUnseen);
}

void UILoading::OnDestroy()
{
    StopListening();
}

void UILoading::StopListening()
{
    GameBundleManager::OnBundleProgressChange.Remove(ProgressListener(this, &UILoading::ShowDownload));
}

// --- While it is shown ---

void UILoading::OnUpdate()
{
    RefreshTip();
    if (showTime > 0 && Now() - showTime > StuckSeconds) {
        helpBtn->GetNode().SetActive(true);
        skipDownloadBtn->GetNode().SetActive(FindRoomOnDevice() >= 0);
    }
    if (!EndShow())
        return;
    const bool isDone = autoHideCondition && autoHideCondition();
    if (!needHide && !isDone)
        return;
    if (isDone)
        autoHideCondition = nullptr;
    needHide = false;
    UIWindowManager::Instance()->Hide(this);
}

void UILoading::RefreshTip()
{
    const bool isDownloading = GameBundleManager::IsRemoteLoading();
    if (isDownloading == showsProgress)
        return;
    showsProgress = isDownloading;
    loadingTip->SetValue(isDownloading ? "" : "Loading...");
}

void UILoading::ShowDownload(const BundleRequest& request, float total)
{
    using enum BundleRequest::State;
    if (request.GetState() == Download || request.GetState() == HotUpgrade)
        return;
    if (showsProgress && total != totalProgress) {
        showTime = Now();
        loadingTip->SetValue(fmt::format("Loading...[{}-{:.2f} %] {:.2f} %", request.GetBundleName(),
            request.GetProgress() * 100, total * 100));
    }
    totalProgress = total;
}

// The newest finished rooms, up to three; a player without any sees another picture.
void UILoading::ShowPhotos() const
{
    static constexpr std::array<std::string_view, 4> Groups { "BaseTrans", "OnePhotoTrans", "TwoPhotoTrans",
        "ThreePhotoTrans" };
    const int newestRoom = LocalUser::Current().availableRoomIndex;
    const int count = std::min(newestRoom, 3);
    for (int i = 0; i <= 3; ++i)
        Find<Node>(Groups[static_cast<std::size_t>(i)])->SetActive(i == count);

    const Ref<Node> group = Find<Node>(Groups[static_cast<std::size_t>(count)]);
    for (int i = 1; i <= count; ++i) {
        const int room = count < 3 ? i - 1 : newestRoom - i;
        const std::string name = count == 1 ? "RoomImg" : fmt::format("RoomImg{}", i);
        AppExtensions::SetSprite(Find<Image>(name, group), UserRoomManager::GetPicture(room));
    }
}

// --- When a download is stuck ---

void UILoading::AskForHelp()
{
    QuillvanePlugin::Firebase.ReportException(
        GameBundleManager::DumpInfo("Country Code:" + QuillvanePlugin::Ip.GetCountryCode()));
    CurrentUI().Get<UIGameTips>().ShowLocalizationTips("UILoading_DownloadRoomIssue", 20);
    helpBtn->SetInteractable(false);
    helpBtn->GetNode().Get<Image>()->SetColor(UsedButton);
}

void UILoading::AskToSkip()
{
    asksToSkip = true;
    const auto text = LocalizationManager::GetLocalizationStr;
    CurrentUI()
        .Get<UIMessageBox>()
        .SetTitle(text("UI_Btn_SkipDownload"))
        .SetTips(text("SkipDownload_Tip"))
        .SetLeftButton([this, self = shared_from_this()] { asksToSkip = false; }, text("UIBuild_Back"))
        .SetRightButton(SkipDownload, text("UI_Btn_Confirm"))
        .ShowMessage();
}

// The next start shows the newest room that is on the device.
void UILoading::SkipDownload()
{
    LocalUser::Current().SetFixedViewRoomIndex(FindRoomOnDevice());
    Timer::AddDelayFunc(0.5f, Application::Quit);
}
