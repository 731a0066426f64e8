/*
 * Drives a state from its load request through its bundles to running and unloading. Load or
 * ReLoad sets the flow and clears isLoadComplete; DetectComplete sets it again once bundles,
 * minimum time and conditions are met. The next Update then starts TryComplete, which unloads the
 * previous state, awaits OnLoadComplete and moves the flow to LoadComplete. Bundle requests report
 * through two counters that DetectComplete compares.
 */
#include "framework/State.h"

#include "engine/core/Clock.h"
#include "framework/App.h"
#include "framework/AppLoader.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/TypeName.h"
#include "framework/tools/EnumName.h"

#include <algorithm>

// A state built before the factory is set keeps a null ui, so UI() must not be called on it.
static std::function<std::shared_ptr<StateUI>()> makeUI;

State::State()
    : ui(makeUI ? makeUI() : nullptr)
{
}

State::~State() = default;

void State::SetUIFactory(std::function<std::shared_ptr<StateUI>()> make)
{
    makeUI = std::move(make);
}

const std::string& State::Tag() const
{
    // typeid of the object gives its dynamic type, so a derived state logs under its own name.
    return TypeName(typeid(*this));
}

// --- Bundles ---

void State::SubscribeBundle(std::string_view bundle, bool autoLoadAtlas)
{
    SubscribeBundleWitchCondition(bundle, nullptr, autoLoadAtlas);
}

void State::SubscribeBundleWitchCondition(
    std::string_view bundle, Predicate loadCondition, bool autoLoadAtlas)
{
    // A second subscription to the same bundle is ignored: the first condition and atlas choice
    // stay.
    if (!IsSubscribed(bundle))
        subscribedBundles.push_back({ std::string(bundle), std::move(loadCondition), autoLoadAtlas });
}

bool State::IsSubscribed(std::string_view bundle) const
{
    return std::ranges::any_of(
        subscribedBundles, [&](const StateBundle& entry) { return entry.bundle == bundle; });
}

void State::UnSubscribeBundle(std::string_view bundle)
{
    if (std::erase_if(subscribedBundles, [&](const StateBundle& entry) { return entry.bundle == bundle; }))
        GameDebug::Log(Tag(), "cut subscribe bundle:{}", bundle);
}

void State::UnLoadSubscribeBundle(std::string_view bundle, bool unSubscribe)
{
    if (!IsSubscribed(bundle))
        return;
    // The copy is needed because the view may point into the entry that UnSubscribeBundle erases.
    const std::string name { bundle };
    if (unSubscribe)
        UnSubscribeBundle(name);
    GameBundleManager::UnLoad(name);
}

void State::UnLoadAllSubscribeBundle(bool unSubscribe)
{
    for (const StateBundle& entry : subscribedBundles)
        GameBundleManager::UnLoad(entry.bundle);
    if (unSubscribe)
        subscribedBundles.clear();
}

int State::LoadSubscribeBundles()
{
    // Lets a state without bundles finish: DetectComplete accepts 0 of 0 only after this mark is
    // set.
    hasAskedForBundles = true;
    if (subscribedBundles.empty())
        GameDebug::Log(Tag(), "当前没有订阅任何Bundle.");

    int requested = 0;
    for (const StateBundle& entry : subscribedBundles) {
        if (entry.loadCondition && !entry.loadCondition()) {
            GameDebug::Log(Tag(), "bundle:<color=yellow>{}</color> not need to load!", entry.bundle);
            continue;
        }
        if (GameBundleManager::HasLoaded(entry.bundle))
            continue;
        // The target grows in the start callback and not here, so the returned number and
        // targetCount are counted separately.
        GameBundleManager::LoadBundle(entry.bundle, entry.autoLoadAtlas)
            .SetGroup(Tag())
            .OnStart({ this, &State::CountPreLoad })
            .OnComplete({ this, &State::CountLoaded })
            .Start();
        ++requested;
    }
    return requested;
}

void State::CountPreLoad(const BundleRequest&)
{
    ++targetCount;
}

void State::CountLoaded(const BundleRequest& request)
{
    ++loadedCount;
    OrTell([&] { OnSubscribeBundleLoadComplete(request.GetBundleName(), targetCount, loadedCount); });
}

// --- Loading ---

// Runs a step without which the loading would never end.
void State::OrTell(const Action& step)
{
    // The exception is thrown on after App has been told, so the caller still sees it.
    try {
        step();
    } catch (const std::exception&) {
        App::Instance()->OnLoadFailed();
        throw;
    }
}

void State::SetMinLoadTime(float seconds)
{
    waitTime = seconds;
    // The time runs from this call and not from the start of the load.
    waitEndTime = Clock::GameTime() + seconds;
}

void State::SetLoadingFinishedCondition(Predicate condition)
{
    finishedConditions.push_back(std::move(condition));
}

void State::Load(bool isFirst)
{
    StartLoading(StateFlow::Loading);
    isFirstLoad = isFirst;
    OrTell([&] { isFirst ? OnFirstLoadStart() : OnSecondLoadStart(); });
}

void State::ReLoad()
{
    StartLoading(StateFlow::ReLoading);
    OnSecondLoadStart();
    isFirstLoad = false;
}

void State::StartLoading(StateFlow newFlow)
{
    // EndTrial in TryComplete is the counterpart, reached only when OnLoadComplete has finished
    // without an exception.
    GameBundleManager::BeginTrial();
    startLoadTime = Clock::GameTime();
    ChangeFlow(newFlow);
    isLoadComplete = false;
}

void State::DetectComplete()
{
    // The counters are not reset between loads: after 3 of 3, a reload that starts two more
    // bundles waits for 5 of 5.
    const bool hasBundles = (targetCount > 0 || hasAskedForBundles) && targetCount == loadedCount;
    const bool hasWaited = waitTime <= 0 || Clock::GameTime() > waitEndTime;
    if (!hasBundles || !hasWaited)
        return;
    // A condition that holds is removed, so the next check resumes at the first one still open,
    // and a later load needs its conditions added again.
    while (!finishedConditions.empty()) {
        if (!finishedConditions.front()())
            return;
        finishedConditions.erase(finishedConditions.begin());
    }
    isLoadComplete = true;
}

Routine State::TryComplete()
{
    endLoadTime = Clock::GameTime();
    // The previous state is unloaded only now, so it stays in place while this one loads.
    if (State* previous = App::Instance()->PreState())
        previous->Unload();
    Routine completing = OnLoadComplete();
    completing.StopWith(&App::Instance()->GetAppLoader());
    try {
        co_await completing;
    } catch (const std::exception&) {
        App::Instance()->OnLoadFailed();
        throw;
    }

    GameBundleManager::EndTrial();
    ChangeFlow(StateFlow::LoadComplete);
    GameDebug::DebugTrace(Tag(), "LoadComplete");
    GameDebug::Log("执行顺序", "---LoadComplete");
    if (App::Instance()->Net() == App::NetState::Wifi)
        GameBundleManager::StartPreDownload(Tag());
    OnAfterComplete();
}

Routine State::OnLoadComplete()
{
    co_await NextFrame();
}
Routine State::OnReloadComplete()
{
    co_await NextFrame();
}

void State::Unload()
{
    // Keeps OnUnLoad from running twice for one load.
    if (flow == StateFlow::Unload)
        return;
    GameDebug::Log(Tag(), "Unload");
    OnUnLoad();
    ChangeFlow(StateFlow::Unload);
}

void State::ChangeFlow(StateFlow newFlow)
{
    flow = newFlow;
    GameDebug::DebugTrace(Tag(), "ChangeFlow:{}", EnumName(newFlow));
}

int State::TotalLoadTime() const
{
    // An end that is not after the start belongs to an earlier load, so the time is measured up to
    // now.
    const bool isLoading = endLoadTime <= startLoadTime;
    const float seconds = (isLoading ? Clock::GameTime() : endLoadTime) - startLoadTime;
    if (seconds < 2)
        return 1;
    // Each step is an exclusive upper bound: 1.5 seconds give 1, 4 give 5, exactly 5 give 10, and
    // 20 or more give 30.
    for (int step : { 5, 10, 15, 20 })
        if (seconds < static_cast<float>(step))
            return step;
    return 30;
}

// --- Steps ---

void State::Update()
{
    if (isLoadComplete) {
        // While the flow is Completing neither test holds, so TryComplete is started once and
        // OnUpdate waits for its end.
        if (flow == StateFlow::Loading || flow == StateFlow::ReLoading)
            StartCompleting();
        if (flow == StateFlow::LoadComplete)
            OnUpdate();
    } else {
        LoadingUpdate();
    }
    pool.Update();
}

void State::StartCompleting()
{
    // Must be asked before the flow changes below. The reload hook runs beside TryComplete, which
    // does not wait for it.
    if (flow == StateFlow::ReLoading)
        App::StartCoroutineWork([this] { return OnReloadComplete(); });
    ChangeFlow(StateFlow::Completing);
    App::StartCoroutineWork([this] { return TryComplete(); });
}

void State::FixUpdate()
{
    // isLoadComplete is set before the flow reaches LoadComplete, so this hook and OnLateUpdate
    // already run while the state is completing, unlike OnUpdate.
    if (isLoadComplete)
        OnFixUpdate();
    else
        LoadingFixUpdate();
}

void State::LateUpdate()
{
    if (isLoadComplete)
        OnLateUpdate();
    else
        LoadingLateUpdate();
}

void State::LoadingUpdate()
{
    // App names one of the three steps for the check, so the other two only call their hooks.
    if (App::LoadingStep() == App::MainUpdate::Update)
        DetectComplete();
    OnLoadingUpdate();
}

void State::LoadingFixUpdate()
{
    if (App::LoadingStep() == App::MainUpdate::FixUpdate)
        DetectComplete();
    OnLoadingFixUpdate();
}

void State::LoadingLateUpdate()
{
    if (App::LoadingStep() == App::MainUpdate::LateUpdate)
        DetectComplete();
    OnLoadingLateUpdate();
}

GameObjectPool& CurrentPool()
{
    State* state = App::Instance() ? App::Instance()->CurentState() : nullptr;
    return state ? state->Pool() : GameObjectPool::Instance();
}
