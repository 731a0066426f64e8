#include "common_ui/notices/UIHeldNotice.h"

#include "common_ui/NumberEffect.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"

static constexpr float HoldSeconds = 3;

void UIHeldNotice::OnCreate()
{
    button = Find<Image>("Button");
    textBtn = Find<Text>("Text");
    countDown = Find<Text>("CountDownText");
    countObj = Find<Node>("CountDown");
    AddClickEvent("ImageBG", [this] { OnBackKey(); });
}

void UIHeldNotice::OnPreShow()
{
    countDown->SetValue(NumberEffect::ToText(HoldSeconds));
    SetHeld(true);
}

void UIHeldNotice::OnShowOver()
{
    lockTime = HoldSeconds;
    locked = true;
    LockEvent();
    NumberEffect::DONumber(countDown, 0, HoldSeconds);
}

void UIHeldNotice::OnUpdate()
{
    if (!locked)
        return;
    lockTime -= Clock::DeltaTime();
    if (lockTime > 0)
        return;
    locked = false;
    SetHeld(false);
}

void UIHeldNotice::SetHeld(bool isHeld)
{
    isHeld ? LockEvent() : UnLockEvent();
    countObj->SetActive(isHeld);
    button->SetColor({ 1, 1, 1, isHeld ? 0.4f : 1 });
    textBtn->SetColor(isHeld ? Color { 0.5f, 0.5f, 0.5f, 1 } : Color { 1, 1, 1, 1 });
}
