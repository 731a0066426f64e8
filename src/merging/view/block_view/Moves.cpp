#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "merging/view/BlockView.h"
#include "ui/AgileManager.h"
#include "ui/UIAgileObject.h"

namespace {
constexpr float SlideSeconds = 0.15f;
constexpr float SettledSeconds = 0.55f; // into a flight, when the item has become what it will be

// An item in the player's hand is nearer to him.
constexpr float LiftSeconds = 0.08f;
constexpr float LiftScale = 1.14f;
constexpr Vec3 LiftOffset { 0, 0.1f, 0 };
}

// One that another slide, or the player's finger, overtakes ends without a word.
void BlockView::MoveTo(Vec3 place, Action onFinish)
{
    if (isHeld)
        PutDown();
    Tweens::KillAllOf(transform);
    Tweens::MoveTo(transform, place, SlideSeconds).SetEase(Ease::OutBack).OnComplete([this, onFinish] {
        SetLayer(Layer::Game);
        PlayIdleAnimation();
        onFinish();
    });
}

void BlockView::MoveByTouch(Vec3 place)
{
    if (!isHeld)
        PickUp();
    if (isHeld)
        transform->SetLocalPosition(place);
}

void BlockView::PickUp()
{
    agileObj->Stop();
    if (!mergeItem)
        return; // it was flying, and what came at the end of that has taken it
    Tweens::KillAllOf(transform);
    StopEffect();
    animation->Stop();
    ResetBaseObject();
    isHeld = true;
    ShowBg();
    SetSortingOrder(BlockOrder::High);
    SetLayer(Layer::Drag);
    shadow->SetActive(true);
    Lift(LiftScale, LiftOffset, LiftSeconds);
}

void BlockView::PutDown()
{
    isHeld = false;
    ShowBg();
    Lift(1, {}, SlideSeconds).OnComplete([this] { shadow->SetActive(false); });
}

Tween BlockView::Lift(float scale, Vec3 offset, float seconds)
{
    Node* pictures = &imgSortingGroup->GetNode();
    Tweens::KillAllOf(pictures);
    Tweens::ScaleTo(pictures, OneVec * scale, seconds);
    return Tweens::MoveTo(pictures, offset, seconds);
}

// The body flies; the block stands in its new cell from the start.
void BlockView::MoveFromTo(
    Vec3 from, Vec3 to, Action onFinish, Action onFirstFinish, std::string_view trailName)
{
    Node& body = agileObj->GetNode();
    agileObj->Stop();
    isFlying = true;
    ShowBg();
    SetSortingOrder(BlockOrder::High);

    const bool isBoosted = trailName == "Effect_TailViolet";
    End(trail);
    if (isBoosted || trailName == "Effect_TailMagichat") {
        trail = EffectManager::Instance()->CreateEffect<ParticleEffect>(trailName);
        trail->SetTarget(&body).Play();
    }
    const std::string landing = isBoosted ? "Effect_TouchdownParViolet" : "Effect_TouchdownPar";
    const Ref<BlockView> self = this;
    AgileManager::Mode2("ContainerBlockFlyNew", &body)
        .MoveFromTo(from, to)
        .TimeAction(SettledSeconds, [onFirstFinish](Node*) { onFirstFinish(); })
        .OnSubItemComplete([self, landing](int) {
            if (self)
                self->Land(landing);
        })
        .OnAllComplete([self, onFinish] {
            if (self) {
                self->isFlying = false;
                self->PlayIdleAnimation();
            }
            onFinish();
        })
        .Play();
}

void BlockView::Land(const std::string& effectName)
{
    isFlying = false;
    ShowBg();
    if (trail)
        trail->Stop(false);
    trail = nullptr;
    if (mergeItem)
        PlayLandingEffect(effectName);
}
