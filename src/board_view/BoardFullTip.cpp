/*
 * Plays an effect at the button with the sprite for a full board set as its icon, and shows
 * nothing if the effect has no object.
 */
#include "board_view/BoardFullTip.h"

#include "engine/draw/SpriteRenderer.h"
#include "framework/AnimationEffect.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"

void ShowBoardFull(Node* button)
{
    const auto tip = EffectManager::Instance()->CreateEffect<AnimationEffect>("Effect_BlockText");
    if (!tip->EffectObj())
        return;
    AppExtensions::SetSprite(
        AppExtensions::FindComponent<SpriteRenderer>(tip->EffectObj(), "Icon"), "tip_boardisfull");
    tip->SetTarget(button).SetScale({ 100, 100, 1 }).Play();
}
