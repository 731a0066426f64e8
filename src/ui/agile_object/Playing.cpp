#include "engine/animation/Clip.h"
#include "engine/core/Log.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Node.h"
#include "framework/AppExtensions.h"
#include "framework/ParticleEffect.h"
#include "ui/AgileDB.h"
#include "ui/UIAgileObject.h"

#include <algorithm>
#include <utility>

namespace {
// In the order in which they have started.
std::vector<UIAgileObject*>& Playing()
{
    static auto& playing = *new std::vector<UIAgileObject*>; // objects may leave it at the end of the program
    return playing;
}
}

UIAgileObject::~UIAgileObject()
{
    std::erase(Playing(), this);
}

int UIAgileObject::GetPlayingAgileCount()
{
    return static_cast<int>(Playing().size());
}

void UIAgileObject::StopAll()
{
    for (const Ref<UIAgileObject>& object :
        std::vector<Ref<UIAgileObject>>(Playing().begin(), Playing().end()))
        if (object)
            object->Stop();
}

void UIAgileObject::Play(std::string_view agileName)
{
    if (AppExtensions::IsNullOrWhiteSpace(agileName))
        return;
    AgileSettings settings = std::exchange(next, {});
    if (state == AnimState::Playing && !canRepeat) {
        // Who waits for the refused play hears of the end of the one before it.
        now.onAllComplete = [first = now.onAllComplete, second = settings.onAllComplete] {
            first();
            second();
        };
        return;
    }
    if (state == AnimState::Playing)
        Stop();

    ++playNumber;
    now = std::move(settings);
    openTriggers = nullptr;
    const Agile* found = AgileDB::Instance() ? AgileDB::Instance()->GetAgile(agileName) : nullptr;
    if (!found || found->datas.empty()) {
        LogMistake(agileName, found ? "has no datas!" : "is null!");
        return TellCompletion();
    }

    agile = found;
    stepsTaken = 0;
    stepNumber = 0;
    std::erase(Playing(), this);
    Playing().push_back(this);
    KillTweens(); // so that the pose of an endless one is not taken for the object's own
    SaveOriginal();
    FireNext(&UIAgileObject::startTriggers);
    PlaySteps();
}

void UIAgileObject::SaveOriginal()
{
    if (fixOriginal && original.IsSaved())
        return;
    auto changes = ObjectLook::Pictures::None;
    for (const AgileData& data : agile->datas) {
        if (data.useAlpha)
            changes = ObjectLook::Pictures::Alpha;
        else if (data.useColor && changes == ObjectLook::Pictures::None)
            changes = ObjectLook::Pictures::Color;
    }
    original.Save(GetNode(), changes);
}

// Starts the steps that are left, up to the first one that takes a while. An endless one goes on until
// another step takes its place.
void UIAgileObject::PlaySteps()
{
    const int play = playNumber;
    bool isEndless = false;
    while ((step = TakeStep())) {
        StartStep();
        if (state == AnimState::Playing)
            return;
        isEndless = true;
        std::erase(Playing(), this);
        TellCompletion();
        if (play != playNumber)
            return;
    }
    if (!isEndless)
        Finish();
}

const AgileData* UIAgileObject::TakeStep()
{
    while (stepsTaken < agile->datas.size())
        if (const AgileData& data = agile->datas[stepsTaken++]; data.Valid())
            return &data;
    return nullptr;
}

void UIAgileObject::StartStep()
{
    KillTweens();
    if (fixOriginal)
        original.Restore(GetNode());
    ++stepNumber;
    StartChanges();
    state = startedTweens > 0 ? AnimState::Playing : AnimState::Looping;
    if (!isSkipping)
        StartClip();
    FireAll(step->startTriggerObj, step->startTrigger, step->startTriggerCount);
}

void UIAgileObject::EndStep()
{
    const int play = playNumber;
    state = AnimState::Played;
    std::exchange(now.onSubItemComplete, nullptr)(stepNumber);
    if (play != playNumber)
        return;
    FireAll(step->endTriggerObj, step->endTrigger, step->endTriggerCount);
    if (play == playNumber)
        PlaySteps();
}

void UIAgileObject::Finish()
{
    state = AnimState::Played;
    std::erase(Playing(), this);
    FireNext(&UIAgileObject::endTriggers);
    StopEffects();
    if (now.resetOriginal)
        original.Restore(GetNode());
    now.resetOriginal = false;
    TellCompletion();
}

// Also tells who has asked for it only after the start.
void UIAgileObject::TellCompletion()
{
    const Action asked = std::exchange(now.onAllComplete, nullptr);
    const Action askedLate = std::exchange(next.onAllComplete, nullptr);
    asked();
    askedLate();
}

void UIAgileObject::Stop()
{
    const int play = playNumber;
    isSkipping = true;
    while (state == AnimState::Playing && play == playNumber) {
        const int skipped = stepNumber;
        for (Tween tween : std::vector(tweens))
            tween.Complete();
        // Someone else may have ended one of them.
        if (state == AnimState::Playing && play == playNumber && stepNumber == skipped)
            EndStep();
    }
    isSkipping = false;
    if (play != playNumber)
        return;
    KillTweens();
    StopEffects();
    state = AnimState::Stoped;
}

void UIAgileObject::OnDisable()
{
    if (state != AnimState::Playing && state != AnimState::Looping)
        return;
    Stop();
    if (now.resetOriginal)
        original.Restore(GetNode());
    now.resetOriginal = false;
}

void UIAgileObject::OnDestroy()
{
    OnDisable();
}

// Endless ones leave the object as they have found it.
void UIAgileObject::KillTweens()
{
    for (Tween& tween : tweens)
        tween.IsEndless() ? tween.Complete() : tween.Kill();
    tweens.clear();
    startedTweens = endedTweens = 0;
}

void UIAgileObject::StartClip()
{
    if (step->clipName.empty())
        return;
    clipPlayer = GetNode().GetOrAdd<ClipPlayer>();
    if (!clipPlayer->FindClip(step->clipName))
        if (AnimationClip* clip = AssetSource::Current().FindClip(step->clipName))
            clipPlayer->AddClip(clip, step->clipName);
    clipPlayer->SetSpeed(timeScale > 0 ? 1 / timeScale : 1);
    if (!clipPlayer->Play(step->clipName))
        Log::ErrorOnce("找不 Animation 动画文件:" + step->clipName);
}

void UIAgileObject::StopEffects()
{
    for (const auto& effect : std::exchange(effects, {}))
        effect->Stop();
    if (clipPlayer)
        clipPlayer->Stop();
    clipPlayer = nullptr;
}

void UIAgileObject::LogMistake(std::string_view agileName, std::string_view mistake) const
{
    Log::ErrorOnce(fmt::format("提示: 物件 {} 的{} {}", GetNode().Name(), agileName, mistake));
}
