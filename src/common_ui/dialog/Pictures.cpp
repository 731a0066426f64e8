// The pictures before the first line of a room's story and after its last one.

#include "common_ui/UIDialog.h"
#include "engine/animation/Clip.h"
#include "engine/draw/Drawable.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/LocalizationManager.h"
#include "framework/ParticleEffect.h"
#include "home/UserRoomManager.h"
#include "shell/LocalUser.h"
#include "ui/TextMeshWriterEffect.h"

#include <algorithm>

// --- Before it ---

void UIDialog::ShowBegin()
{
    canLeaveBegin = false;
    beginRoot->SetActive(true);
    textButtonBegin->SetActive(false);
    const auto& images = group->beginData;
    AppExtensions::SetSprite(Find<Image>("Image1"), images.image1);
    AppExtensions::SetSprite(Find<Image>("Image2"), images.image2);
    AppExtensions::SetSprite(Find<Image>("Image3"), images.image3);
    AnimationExtensions::CustomPlay(beginRoot->Get<ClipPlayer>(), "AniUIDialog_ShowBegin")
        .OnComplete([this, window = shared_from_this()] {
            canLeaveBegin = true;
            if (textButtonBegin)
                textButtonBegin->SetActive(true);
        })
        .Start();
}

void UIDialog::OnClickBegin()
{
    if (!canLeaveBegin)
        return;
    isBeginShown = false;
    beginRoot->SetActive(false);
    GoToNext();
}

// --- After it ---

bool UIDialog::HasFinishImage() const
{
    return !hasShownFinishImage && !group->finishData.finishImg.empty()
        && UserRoomManager::Instance()->IsFinishedRoom(LocalUser::Current().currentViewRoomIndex);
}

void UIDialog::ShowFinishImage()
{
    hasShownFinishImage = true;
    canGoOn = isFinishOver = false;
    finishRoot->SetActive(true);
    finishRoot->Get<AlphaGroup>()->SetAlpha(0);
    finishTextBg->SetActive(false);
    textButtonContinue->SetActive(false);
    AppExtensions::SetSprite(Find<Image>("FinishImage"), group->finishData.finishImg);

    flows.emplace("UIDialog");
    flows->Begin("UIDialogShowFinish");
    flows->Charge("ShowImage").Then([this] {
        AnimationExtensions::CustomPlay(finishRoot->Get<ClipPlayer>(), "AniUIDialog_ShowFinishImg")
            .OnComplete([this, window = shared_from_this(), goOn = flows->EndOfStep()] {
                EffectManager::Instance()
                    ->CreateEffect<ParticleEffect>("Effect_RoomComDialog")
                    ->SetTarget(finishEffects)
                    .SetScale({ 100, 100, 1 })
                    .OnComplete([window, goOn] { goOn(); })
                    .Play();
            })
            .Start();
    });
    for (const std::string& key : group->finishData.finishTexts)
        flows->Charge("ShowText").Then([this, &key] { ShowFinishText(key); });
    flows->Charge("ShowContinue").Then([this] {
        finishTextBg->SetActive(false);
        isFinishOver = true;
        WaitForTap();
    });
    flows->End();
}

// The words write themselves, from where the whole text will stand in the middle.
void UIDialog::ShowFinishText(const std::string& key)
{
    constexpr float Margin = 60, Slack = 4;
    finishTextBg->SetActive(true);
    textButtonContinue->SetActive(false);
    textFinish->SetValue(LocalizationManager::GetLocalizationStr(key));
    Node& line = textFinish->GetNode();
    const float room = finishTextBg->LocalRect().width - 2 * Margin;
    line.SetSize({ std::min(textFinish->PreferredSize().x + Slack, room), line.LocalRect().height });
    AnimationExtensions::CustomPlay(finishTextRoot->Get<ClipPlayer>(), "AniUIDialog_ShowFinishText").Start();
    finishWriter->StartEffect([this] { WaitForTap(); });
}

void UIDialog::WaitForTap()
{
    canGoOn = true;
    if (textButtonContinue)
        textButtonContinue->SetActive(true);
}

void UIDialog::OnClickFinishImage()
{
    if (!flows->IsRunning() || (canGoOn && isFinishOver))
        return OnClickClose();
    if (!canGoOn) // who can't wait has the whole text at once
        return finishWriter->Finish();
    canGoOn = false;
    flows->GoToNextFlow();
}
