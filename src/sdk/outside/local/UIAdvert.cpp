#include "sdk/outside/local/UIAdvert.h"

#include "engine/animation/Clip.h"
#include "engine/scene/Asset.h"
#include "engine/text/Text.h"
#include "framework/SafeCall.h"
#include "framework/tools/FilledText.h"
#include "ui/UIWindowManager.h"

#include <cmath>

void UIAdvert::OnCreate()
{
    AddClickEvent("ButtonClose", [this] { Close(); });
    AddClickEvent("TakeBtn", [this] { Close(); });
    AddClickEvent("Scene", [this] {
        if (!watched)
            Close();
    });
}

void UIAdvert::SetScene(const Template& newScene, bool isRewarded, Action onWatched, Action onClosed)
{
    hasReward = isRewarded;
    watched = std::move(onWatched);
    closed = std::move(onClosed);
    scene = newScene.Instantiate(Find<Node>("Scene"));
    clip = scene->Get<ClipPlayer>();
    Refresh();
}

void UIAdvert::OnUpdate()
{
    const AnimationClip* played = clip->FindClip(clip->DefaultClip());
    const int left = clip->IsPlaying() ? static_cast<int>(std::ceil(played->Length() - clip->Time())) : 0;
    if (std::exchange(secondsLeft, left) == left)
        return;
    if (left == 0)
        SafeCall::Call(watched);
    Refresh();
}

void UIAdvert::Refresh()
{
    const bool isOver = !watched;
    Find<Node>("Waiting")->SetActive(hasReward && !isOver);
    Find<Node>("TakeBtn")->SetActive(hasReward && isOver);
    Find<Text>("RewardIn")->SetValue(FilledText("UIAdvert_RewardIn", secondsLeft));
}

void UIAdvert::Close()
{
    UIWindowManager::Instance()->Hide(this);
}

void UIAdvert::OnHideOver()
{
    scene->Destroy();
    watched = nullptr;
    SafeCall::Call(closed);
}
