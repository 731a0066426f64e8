#include "home/hud/BuildBtn.h"

#include "common_ui/RemindDotManager.h"
#include "engine/animation/Tween.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/LocalizationManager.h"
#include "home/HudManager.h"
#include "home/UIBuild.h"
#include "home/UIDownloadingRoom.h"
#include "home/UINextRoom.h"
#include "home/UserRoomManager.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "ui/StateUI.h"

#include <utility>

namespace {
constexpr float FillSeconds = 0.334f, FullSeconds = 0.5f;
}

BuildBtn::BuildBtn(Node* newButton)
    : button(newButton)
    , newRoomEffect(button->FindDeep("UIEffect_UnlockNewRoom"))
    , buildText(button->FindDeep("BuildText"))
    , redDot(button->FindDeep("RedDot"))
    , finishText(button->FindDeep("FinishText")->Get<Text>())
    , progressText(button->FindDeep("ProgressText")->Get<Text>())
    , progress(button->FindDeep("Progress")->Get<Image>())
{
    progressBar = progress->GetNode().Parent();
    HudManager::AddClickEvent(button->Get<Button>(), { this, &BuildBtn::Click });
}

// While the art of the newest room is on its way, an older one is seen.
void BuildBtn::Refresh()
{
    const LocalUser& user = LocalUser::Current();
    auto* rooms = UserRoomManager::Instance();
    const int newest = user.availableRoomIndex;
    if (std::exchange(HudManager::LockRefreshBuildProgress, false))
        ShowProgress(rooms->GetLastBuildCountProgress(newest), rooms->GetLastBuildProgressStr(newest));
    else if (user.FixedViewRoomIndex() >= 0)
        ShowNewRoom();
    else if (!rooms->IsFinishedRoom(newest))
        ShowProgress(rooms->GetCurrentBuildCountProgress(newest), rooms->GetCurrentBuildProgressStr(newest));
    else if (rooms->CheckNewRoomUnlock())
        ShowNewRoom();
    else {
        ShowFinishText("UI_BtnViewAreaList");
        newRoomEffect->SetActive(false);
        RemindDotManager::Instance()->Show(redDot, 0);
    }
}

void BuildBtn::ShowProgress(float share, const std::string& count)
{
    newRoomEffect->SetActive(false);
    ShowFinishText({});
    progressText->SetValue(count);
    progress->SetFillAmount(share);
    RemindDotManager::Instance()->Show(
        redDot, UserRoomManager::Instance()->GetCanBuildCount(LocalUser::Current().availableRoomIndex));
}

// Somebody waits for the end, also when the home screen has gone meanwhile.
void BuildBtn::PlayProgress(bool finishRoom, Action onComplete)
{
    const float share
        = UserRoomManager::Instance()->GetCurrentBuildCountProgress(LocalUser::Current().availableRoomIndex);
    const auto get = [bar = progress] { return bar ? bar->FillAmount() : 0; };
    const auto set = [bar = progress](float now) {
        if (bar)
            bar->SetFillAmount(now);
    };
    Tweens::Value(nullptr, get, set, share, FillSeconds)
        .SetEase(Ease::Flash)
        .OnComplete([finishRoom, onComplete = std::move(onComplete)] {
            HudManager::RefreshBuildBtn();
            Timer::AddDelayFunc(finishRoom ? FullSeconds : 0, onComplete);
        });
}

void BuildBtn::ShowNewRoom()
{
    newRoomEffect->SetActive(true);
    ShowFinishText("UI_BtnUnlockNewRoom");
    RemindDotManager::Instance()->Show(redDot, "!");
}

void BuildBtn::ShowFinishText(std::string_view textKey)
{
    finishText->GetNode().SetActive(!textKey.empty());
    buildText->SetActive(textKey.empty());
    progressBar->SetActive(textKey.empty());
    if (!textKey.empty())
        finishText->SetValue(LocalizationManager::GetLocalizationStr(textKey));
}

void BuildBtn::Click()
{
    HudManager::TraceClick(HudManager::TraceBtnType::Build);
    ZazazEderidezIduvarive::Track_first_click_deco();
    const LocalUser& user = LocalUser::Current();
    auto* rooms = UserRoomManager::Instance();
    const int newest = user.availableRoomIndex;
    if (user.FixedViewRoomIndex() >= 0)
        CurrentUI().Get<UIDownloadingRoom>().OpenRoomIndex(newest);
    else if (user.currentViewRoomIndex == newest && rooms->IsFinishedRoom(newest)
        && rooms->CheckNewRoomUnlock())
        CurrentUI().Pop<UINextRoom>();
    else
        CurrentUI().Pop<UIBuild>();
}
