#include "framework/FlowManager.h"

#include "engine/core/Guard.h"
#include "framework/SafeCall.h"

#include <algorithm>

// What throws is logged, and the sequence goes on without it: it must not hold up those behind it.
namespace {
bool Run(Action& callback, const std::string& owner)
{
    bool isDone = false;
    Guarded(owner, [&] {
        SafeCall::Call(callback);
        isDone = true;
    });
    return isDone;
}

bool Holds(const FlowManager::Predicate& condition, const std::string& owner)
{
    bool holds = false;
    Guarded(owner, [&] { holds = condition(); });
    return holds;
}
}

// --- Flow ---

FlowManager::Flow::Flow(std::string_view flowName)
    : name(flowName)
{
}

FlowManager::Flow& FlowManager::Flow::If(Predicate condition)
{
    startCondition = std::move(condition);
    return *this;
}

FlowManager::Flow& FlowManager::Flow::Then(Action callback)
{
    onThen = std::move(callback);
    return *this;
}

FlowManager::Flow& FlowManager::Flow::OnComplete(Action callback)
{
    onComplete = std::move(callback);
    return *this;
}

FlowManager::Flow& FlowManager::Flow::OnInterrupt(Action callback)
{
    onInterrupt = std::move(callback);
    return *this;
}

FlowManager::Flow& FlowManager::Flow::TagParallel(std::string_view tag)
{
    if (!switchTag.empty())
        throw std::logic_error(name + " 已经被标记为 Switch Flow!");
    parallelTag = tag;
    return *this;
}

FlowManager::Flow& FlowManager::Flow::TagSwitch(std::string_view tag)
{
    if (!parallelTag.empty())
        throw std::logic_error(name + " 已经被标记为 Parallel Flow!");
    switchTag = tag;
    return *this;
}

bool FlowManager::Flow::Start()
{
    if (state != FlowState::None)
        throw std::logic_error("重复执行的Flow!");
    const Predicate condition = std::exchange(startCondition, nullptr);
    if (condition && !Holds(condition, name))
        return false;
    state = FlowState::Start;
    return true;
}

// False when its action failed: nobody will tell of its end.
bool FlowManager::Flow::Update()
{
    switch (state) {
    case FlowState::Start: {
        const bool hasBegun = Run(onThen, name);
        if (state == FlowState::Start) // the action may have ended the flow
            state = FlowState::Playing;
        return hasBegun;
    }
    case FlowState::Complete:
        Run(onComplete, name);
        state = FlowState::None;
        break;
    case FlowState::Interrupt:
        Run(onInterrupt, name);
        state = FlowState::None;
        break;
    default:
        break;
    }
    return true;
}

// --- FlowContext ---

// One sequence: its pending flows, and those of them that run together now.
class FlowManager::FlowContext {
public:
    using Flows = std::vector<std::shared_ptr<Flow>>;

    FlowContext(std::string_view contextName, ContextPriority contextPriority, Action onComplete)
        : name(contextName)
        , priority(contextPriority)
        , onContextComplete(std::move(onComplete))
    {
    }

    // Starts the next flows whose conditions hold. False when none is left.
    bool NextFlow()
    {
        while (true) {
            running.clear();
            signals = 0;
            if (pending.empty())
                return false;

            const std::string tag = pending[0]->ParallelTag();
            std::ranges::copy_if(pending, std::back_inserter(running), [&](const auto& flow) {
                return flow == pending[0] || (!tag.empty() && flow->ParallelTag() == tag);
            });
            std::erase_if(running, [this](const auto& flow) {
                const bool isSkipped = !flow->Start();
                if (isSkipped)
                    std::erase(pending, flow);
                return isSkipped;
            });
            if (!running.empty())
                return true;
        }
    }

    // Runs the actions that are due. True once all running flows have ended and run their last one.
    bool Update()
    {
        std::size_t ended = 0;
        for (const auto& flow : Flows(running)) {
            if (flow->State() == FlowState::Complete || flow->State() == FlowState::Interrupt)
                ++ended;
            if (!flow->Update() && flow->State() == FlowState::Playing)
                CompleteFlow();
        }
        return ended > 0 && ended == running.size();
    }

    void CompleteFlow()
    {
        if (++signals == running.size())
            EndRunning(FlowState::Complete);
    }

    void EndRunning(FlowState how)
    {
        for (const auto& flow : running) {
            flow->state = how;
            std::erase(pending, flow);
        }
    }

    // Whether it was pushed back while some of its running flows still had to end.
    bool IsHalfWay() const
    {
        return std::ranges::any_of(running, [](const auto& flow) {
            return flow->State() == FlowState::Start || flow->State() == FlowState::Playing;
        });
    }

    std::string name;
    ContextPriority priority;
    Action onContextComplete;
    Flows pending;
    Flows running;
    std::size_t signals = 0;
    bool isPaused = false;
};

// --- FlowManager ---

FlowManager::FlowManager(std::string_view managerName)
    : name(managerName)
{
}

FlowManager::~FlowManager() = default;

void FlowManager::Begin(std::string_view contextName, ContextPriority priority, Action onComplete)
{
    if (building)
        throw std::logic_error(building->name + " 尚未调用End()!");
    building = std::make_shared<FlowContext>(contextName, priority, std::move(onComplete));
}

FlowManager::Flow& FlowManager::Charge(std::string_view flowName)
{
    if (!building)
        throw std::logic_error("调用Begin后才能Charge");
    building->pending.push_back(std::make_shared<Flow>(flowName));
    return *building->pending.back();
}

void FlowManager::InterruptWhen(Predicate condition)
{
    if (!building)
        throw std::logic_error("调用流程应为Begin()--->Charge()---->End()");
    interruptCondition = std::move(condition);
}

void FlowManager::End()
{
    if (!building || building->pending.empty())
        throw std::logic_error("调用流程应为Begin()--->Charge()---->End()");

    const auto context = std::exchange(building, nullptr);
    if (context->priority == ContextPriority::High) {
        stack.push_back(context);
        if (playing)
            playing->CompleteFlow();
        state = FlowContextState::Start;
        return;
    }
    queue.push_back(context);
    if (!playing)
        state = FlowContextState::Start;
}

void FlowManager::Update()
{
    if (state == FlowContextState::Start)
        StartNextContext();
    else if (state == FlowContextState::Playing && interruptCondition && Holds(interruptCondition, name)) {
        Interrupt();
        interruptCondition = nullptr;
    } else if (state == FlowContextState::Playing || state == FlowContextState::Interrupt)
        UpdatePlaying();
}

void FlowManager::StartNextContext()
{
    playing = stack.empty() ? queue.front() : stack.back();
    playing->isPaused = false;
    if (playing->IsHalfWay() || playing->NextFlow())
        state = FlowContextState::Playing;
    else
        CompleteContext();
}

void FlowManager::UpdatePlaying()
{
    const auto context = playing;
    const bool hasEnded = context->Update();
    // An action may have ended the sequence or put another one in front of it.
    if (!hasEnded || context != playing || state == FlowContextState::Start)
        return;
    if (context->NextFlow())
        state = FlowContextState::Playing;
    else
        CompleteContext();
}

void FlowManager::CompleteContext()
{
    const auto context = std::exchange(playing, nullptr);
    std::erase(queue, context);
    std::erase(stack, context);
    state = queue.empty() && stack.empty() ? FlowContextState::Complete : FlowContextState::Start;
    Run(context->onContextComplete, context->name);
}

void FlowManager::GoToNextFlow()
{
    if (!playing || playing->isPaused || state != FlowContextState::Playing)
        return;
    if (playing->pending.empty())
        CompleteContext();
    else
        playing->CompleteFlow();
}

Action FlowManager::EndOfStep()
{
    return [this, step = playing->running.front()] {
        if (playing && std::ranges::count(playing->running, step) > 0)
            GoToNextFlow();
    };
}

void FlowManager::Pause(std::string_view contextName)
{
    if (playing && playing->name == contextName)
        playing->isPaused = true;
}

bool FlowManager::Resume(std::string_view contextName)
{
    if (!playing || playing->name != contextName || !playing->isPaused)
        return false;
    playing->isPaused = false;
    GoToNextFlow();
    return true;
}

void FlowManager::Interrupt()
{
    if (state != FlowContextState::Playing)
        return;
    state = FlowContextState::Interrupt;
    playing->EndRunning(FlowState::Interrupt);
}
