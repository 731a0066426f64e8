/*
 * Collects what callers ask for in `settings` and applies it to a UIAgileObject in one go when the
 * animation starts. Play leads to PlayAgile, at once or by way of AgileManager after a delay;
 * there the derived mode supplies the object, SetUp copies the settings to it, and OnPlay adds
 * what is special to that mode. The object's completion comes back to End, which runs the caller's
 * callback and then releases the mode, unless the callback hung it on. `keep` records that choice
 * and decides whether the next play fetches an object or goes on with the present one.
 */
#include "ui/BaseMode.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Node.h"
#include "framework/GameAudioManager.h"
#include "ui/AgileDB.h"
#include "ui/AgileManager.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

// Drops all settings and callbacks of the former play. `agileObj` stays as it is, because GoOn
// comes through here too and plays on with that object.
void BaseMode::Prepare(std::string_view newAgileName)
{
    settings = {};
    agileName = newAgileName;
    startTime = Clock::GameTime();
    isWorking = true;
    keep = Keep::No;
}

// --- Setting up ---

BaseMode& BaseMode::MoveFromTo(Vec3 from, Vec3 to)
{
    // The flag is set by the check itself, so a second call throws until Prepare clears the
    // settings.
    if (std::exchange(settings.hasFromTo, true))
        throw std::logic_error("FromTo只能调用一次！");
    settings.from = from;
    settings.play.moveTo.push_back(to);
    return *this;
}

BaseMode& BaseMode::ThenMoveTo(Vec3 to)
{
    if (!settings.hasFromTo)
        throw std::logic_error("调用FromTo后才能调用ThenTo");
    settings.play.moveTo.push_back(to);
    return *this;
}

BaseMode& BaseMode::MoveTo(Vec2 to)
{
    settings.play.moveTo.emplace_back(to);
    return *this;
}

BaseMode& BaseMode::ScaleTo(Vec3 targetScale)
{
    settings.play.scaleTo = targetScale;
    return *this;
}

BaseMode& BaseMode::ScaleFromTo(Vec3 from, Vec3 to)
{
    settings.play.scaleFrom = from;
    return ScaleTo(to);
}

BaseMode& BaseMode::RotateTo(Vec3 targetRotate)
{
    settings.play.rotateTo = targetRotate;
    return *this;
}

BaseMode& BaseMode::RotateFromTo(Vec3 from, Vec3 to)
{
    settings.play.rotateFrom = from;
    return RotateTo(to);
}

BaseMode& BaseMode::RotateToPosition(Vec3 targetPos, Vec3 startRotateOffset)
{
    settings.play.rotateToPos = targetPos;
    settings.play.rotateOffset = startRotateOffset;
    return *this;
}

BaseMode& BaseMode::Delay(float seconds)
{
    settings.delay = seconds;
    return *this;
}

BaseMode& BaseMode::Sound(std::string_view name)
{
    settings.sound = name;
    return *this;
}

BaseMode& BaseMode::SetTimeScale(float scale)
{
    settings.timeScale = scale;
    return *this;
}

BaseMode& BaseMode::Depth(int depth)
{
    settings.depth = depth;
    return *this;
}

BaseMode& BaseMode::Ignore(bool pos, bool scale, bool alpha, bool rotation, bool color)
{
    settings.play.ignores = { pos, scale, alpha, rotation, color };
    return *this;
}

BaseMode& BaseMode::AutoOriginal()
{
    settings.original = OriginalType::Open;
    return *this;
}

BaseMode& BaseMode::BanOriginal()
{
    settings.original = OriginalType::Close;
    return *this;
}

BaseMode& BaseMode::EnableRepeat()
{
    settings.repeats = true;
    return *this;
}

BaseMode& BaseMode::OpenStartTrigger()
{
    return OpenTriggers(true);
}

BaseMode& BaseMode::OpenEndTrigger()
{
    return OpenTriggers(false);
}

BaseMode& BaseMode::OpenTriggers(bool atStart)
{
    // Only the last list can be filled, so one left empty when the next is opened would stay empty
    // for good; that counts as a mistake of the caller.
    if (!settings.triggers.empty() && settings.triggers.back().items.empty())
        throw std::logic_error("请检查逻辑代码,不要连续调用2次,请至少调用一次SetTriggers");
    settings.triggers.push_back({ atStart, {} });
    return *this;
}

BaseMode& BaseMode::SetTriggers(std::string_view agile, Node* target, bool isMain)
{
    if (settings.triggers.empty())
        throw std::logic_error("调用SetTriggers前必须先调用OpenStartTrigger() 或 OpenEndTrigger()");
    settings.triggers.back().items.push_back({ std::string(agile), target, isMain });
    return *this;
}

BaseMode& BaseMode::OnStart(Callback<Node*> callback)
{
    settings.onStart = std::move(callback);
    return *this;
}

BaseMode& BaseMode::OnAllComplete(Action callback)
{
    settings.onAllComplete = std::move(callback);
    return *this;
}

BaseMode& BaseMode::OnSubItemComplete(Callback<int> callback)
{
    settings.play.onSubItemComplete = std::move(callback);
    return *this;
}

BaseMode& BaseMode::OnSubItemComplete(Callback<int, Node*> callback)
{
    settings.onSubItemComplete = std::move(callback);
    return *this;
}

BaseMode& BaseMode::OnTweenComplete(Callback<int, int, UITweenType> callback)
{
    settings.play.onTweenComplete = std::move(callback);
    return *this;
}

BaseMode& BaseMode::OnTriggerComplete(Callback<const std::string&> callback)
{
    settings.play.onTriggerComplete = std::move(callback);
    return *this;
}

BaseMode& BaseMode::TimeAction(float time, Callback<Node*> action, std::function<bool()> condition)
{
    settings.timeActions.push_back({ time, std::move(action), std::move(condition) });
    return *this;
}

// --- Playing ---

float BaseMode::GetDuration() const
{
    const Agile* agile = AgileDB::Instance() ? AgileDB::Instance()->GetAgile(agileName) : nullptr;
    // The scale stretches the animation but not the delay: a delay of 0.5 and 2 seconds at scale
    // 1.5 give 0.5 + 3 = 3.5.
    return settings.delay + (agile ? agile->Duration() * settings.timeScale : 0);
}

void BaseMode::Play()
{
    if (settings.delay == 0)
        PlayAgile();
    else
        AgileManager::PlayLater(*this);
}

void BaseMode::PlayAgile()
{
    if (keep == Keep::HungOn)
        throw std::logic_error("Agile:" + agileName + "已经被挂起!必须通过GoOn方法驱动调用!");
    // After GoOn the object of the last play is used again; fetching here would take a second one
    // and lose hold of the first.
    if (keep == Keep::No)
        agileObj = GetAgile();
    if (agileObj) {
        if (!settings.sound.empty())
            GameAudioManager::PlaySound(settings.sound);
        settings.onStart(&agileObj->GetNode()); // may choose another object
        settings.onStart = nullptr;
    }
    // Tested only after onStart, since that callback may have changed the object. Without one the
    // mode still goes through End, so the caller's OnAllComplete runs and the mode becomes free.
    if (!agileObj) {
        Log::ErrorOnce(agileName + " UIAgileObject not found!");
        return End();
    }

    UIAgileObject& object = *agileObj;
    if (settings.repeats)
        object.EnableRepeat();
    // Read after EnableRepeat, which can change the answer. When refused, neither the settings nor
    // the time actions of this play are applied, which leaves those of the running animation
    // alone.
    const bool isRefused = object.State() == UIAgileObject::AnimState::Playing && !object.CanRepeat();
    if (!isRefused) {
        if (object.State() == UIAgileObject::AnimState::Playing)
            object.Stop();
        // The common settings go first, so that OnPlay can override them, as Mode1Agile does with
        // depth and position.
        SetUp(object);
        OnPlay(object);
        StartTimeActions();
    }
    object.OnAllComplete([this] { End(); });
    object.GetNode().SetActive(true);
    object.Play(agileName);
}

void BaseMode::SetUp(UIAgileObject& object) const
{
    if (!settings.play.moveTo.empty())
        object.GetNode().SetPosition(settings.from);

    // Works on a copy, because the object takes its settings by move and the mode keeps its own.
    AgileSettings play = settings.play;
    // None counts as Close here; a mode that wants something else for None sees to it in OnPlay.
    play.resetOriginal = settings.original == OriginalType::Open;
    // The object takes one callback for steps, so both kinds are joined in it. The node is held by
    // a Ref and not through `this`, which may serve another animation later.
    play.onSubItemComplete = [plain = play.onSubItemComplete, withObject = settings.onSubItemComplete,
                                 node = Ref<Node>(&object.GetNode())](int step) {
        plain(step);
        withObject(step, node);
    };
    object.SetUp(std::move(play)).SetTimeScale(settings.timeScale).PlayingDepth(settings.depth);

    for (const TriggerList& list : settings.triggers) {
        list.atStart ? object.OpenStartTrigger() : object.OpenEndTrigger();
        for (const UIAgileObject::TriggerItem& item : list.items)
            object.SetTrigger(item);
    }
}

// Their times lie within the animation.
void BaseMode::StartTimeActions()
{
    const float total = GetDuration();
    // Taken out of the settings, so that no action is handed over twice.
    for (TimedAction& action : std::exchange(settings.timeActions, {})) {
        if (action.time > total)
            Log::ErrorOnce(fmt::format(
                "TimeAction设置错误,总播放时长:{}s, 设置时长:{}s ({})", total, action.time, agileName));
        // Times stretch with the animation and are cut at its end. With 2 seconds at scale 2 and
        // no delay the total is 4: an action at 1.5 runs after 3 seconds, while one at 5 is logged
        // and runs after 4.
        AgileManager::AddTimeAction(Clock::GameTime() + std::min(action.time * settings.timeScale, total),
            agileObj, std::move(action.action), std::move(action.condition));
    }
}

void BaseMode::End()
{
    // Reset before the callback, so that only a HangOn made inside it counts.
    keep = Keep::No;
    // Moved out before it runs: GoOn replaces the settings, and with them a callback still stored
    // there, while it is running. It also keeps a nested End from running it twice.
    std::exchange(settings.onAllComplete, nullptr)();
    // Either the callback kept the mode for another play, or a nested End has already released it;
    // releasing here would take the object away or give it back twice.
    if (!isWorking || keep != Keep::No)
        return;
    OnRelease();
    isWorking = false;
}

BaseMode& BaseMode::HangOn()
{
    // From here until GoOn, PlayAgile throws. The object is not released meanwhile, so a mode hung
    // on and never continued keeps it.
    keep = Keep::HungOn;
    return *this;
}

BaseMode& BaseMode::GoOn(std::string_view agile)
{
    if (keep == Keep::No)
        throw std::logic_error("调用过HangOn后才能调用GoOn!");
    Prepare(agile);
    // Has to follow Prepare, which sets `keep` back to No.
    keep = Keep::GoesOn;
    return *this;
}
