/*
 * Starts and ends the effects that belong to a block: the main one in effect, which a new one
 * replaces, an idle one that is started only while none is kept, and landing effects that no
 * member holds. StartEffect creates and plays, while End stops an effect and empties its member.
 * Completion callbacks hold a Ref to the block and test it, so they may come after the block is
 * gone.
 */
#include "engine/animation/Clip.h"
#include "engine/animation/Particles.h"
#include "framework/AnimationEffect.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "merging/view/BlockView.h"

template <class T> BlockView::EffectPtr BlockView::StartEffect(const std::string& name)
{
    auto made = EffectManager::Instance()->CreateEffect<T>(name);
    if (made->EffectObj())
        made->SetTarget(effectParent).Play();
    return made;
}
template BlockView::EffectPtr BlockView::StartEffect<ParticleEffect>(const std::string& name);

void BlockView::End(EffectPtr& which)
{
    // The member is emptied before Stop runs, so a completion callback that comes during Stop no
    // longer finds its effect there and leaves the block alone.
    if (const EffectPtr ended = std::exchange(which, nullptr)) {
        ended->Stop();
        ended->ForceRecovery();
    }
}

static bool IsEndless(const Node* object, bool isParticle)
{
    if (!object)
        return false;
    if (isParticle) {
        const auto particles = object->GetInChildren<ParticleSystem>();
        return particles && particles->Loops();
    }
    const auto player = object->Get<ClipPlayer>();
    const AnimationClip* clip = player ? player->FindClip(player->DefaultClip()) : nullptr;
    return clip && clip->Loops();
}

// An endless effect goes on until another one takes its place, and never calls back.
void BlockView::PlayEffect(const std::string& name, bool isParticle, Action onComplete)
{
    StopEffect();
    effect = isParticle ? StartEffect<ParticleEffect>(name) : StartEffect<AnimationEffect>(name);
    if (IsEndless(effect->EffectObj(), isParticle))
        return;
    // The raw pointer ended serves just for comparison. If another effect has taken the place
    // meanwhile, the block's state stays as it is, yet onComplete runs either way, even when the
    // block is gone.
    effect->OnComplete([self = Ref<BlockView>(this), ended = effect.get(), onComplete] {
        if (self && self->effect.get() == ended) {
            self->effect->Stop(false);
            self->effect = nullptr;
            self->PlayIdleAnimation();
        }
        onComplete();
    });
}

void BlockView::StopEffect()
{
    if (!effect)
        return;
    End(effect);
    PlayIdleAnimation();
}

void BlockView::PlayIdleEffect(const std::string& name)
{
    if (!idleEffect)
        idleEffect = StartEffect<ParticleEffect>(name);
}

void BlockView::PlayLandingEffect(const std::string& name, std::string_view sound)
{
    auto landing = EffectManager::Instance()->CreateEffect<ParticleEffect>(name);
    landing->OnComplete([self = Ref<BlockView>(this)] {
        // A block that has begun to move again keeps the order and layer it has now.
        if (!self || self->IsMoving())
            return;
        self->SetSortingOrder(BlockOrder::Normal);
        self->SetLayer(Layer::Game);
    });
    if (landing->EffectObj())
        landing->SetAudio(sound).SetTarget(effectParent).Play();
}
