#pragma once

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "framework/GameObjectPool.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class BundleRequest;
class StateUI;

// One of the game's large modes, such as the start screens or the home map. It loads the bundles that it has
// subscribed to, waits for its other conditions, completes, and runs until the next state takes over. The
// application keeps one instance of each type; override the hooks that are needed.
class State {
public:
    enum class StateFlow { None, Loading, Completing, LoadComplete, ReLoad, ReLoading, Unload };
    using Predicate = std::function<bool()>;

    // An object pool of the state's own, ticked with it.
    class StateObjectPool : public GameObjectPool {
    public:
        void Dispose(Node* obj) { FreeToDispose(obj); }
        void Dispose() { DisposeAll(); }
        void Update() { PoolUpdate(); }
    };

    State();
    State(const State&) = delete;
    virtual ~State();

    StateObjectPool& Pool() { return pool; }
    // The windows that this state has opened. The ui library defines StateUI and says here how one is made.
    StateUI& UI() const { return *ui; }
    static void SetUIFactory(std::function<std::shared_ptr<StateUI>()> make);

    // --- Bundles that are loaded with the state ---
    void SubscribeBundle(std::string_view bundle, bool autoLoadAtlas);
    void SubscribeBundleWitchCondition(std::string_view bundle, Predicate loadCondition, bool autoLoadAtlas);
    void UnSubscribeBundle(std::string_view bundle);
    void UnLoadSubscribeBundle(std::string_view bundle, bool unSubscribe);
    void UnLoadAllSubscribeBundle(bool unSubscribe);
    // Requests those that are needed and not there yet; answers how many. The first load goes on only after
    // it.
    virtual int LoadSubscribeBundles();

    // --- What loading waits for besides them ---
    void SetMinLoadTime(float seconds);
    // Conditions are asked in order, each until it has held once.
    void SetLoadingFinishedCondition(Predicate condition);

    bool IsComplete() const { return flow == StateFlow::LoadComplete; }
    bool IsLoadingComplete() const { return isLoadComplete; }
    bool IsFirstLoad() const { return isFirstLoad; }
    StateFlow GetFlow() const { return flow; }
    int TargetCount() const { return targetCount; } // bundles asked for so far
    int LoadedCount() const { return loadedCount; }
    float TargetTime() const { return waitEndTime; }
    float WaitDuration() const { return waitTime; }
    // How long the last load took, in steps of seconds for statistics.
    int TotalLoadTime() const;

    // --- Called by the application ---
    void Load(bool isFirst);
    void ReLoad();
    void Unload();
    void Update();
    void FixUpdate();
    void LateUpdate();

protected:
    friend class App;

    virtual void OnPreLoad(State* fromState) { }
    virtual Routine OnReloadComplete();
    virtual Routine OnLoadComplete(); // after the previous state was unloaded
    virtual void OnAfterComplete() { }
    virtual void OnFirstLoadStart() { }
    virtual void OnSecondLoadStart() { } // any later load, and every reload
    virtual void OnUnLoad() { }
    virtual void OnUpdate() { } // while the state is complete
    virtual void OnFixUpdate() { }
    virtual void OnLateUpdate() { }
    virtual void OnLoadingUpdate() { }
    virtual void OnLoadingFixUpdate() { }
    virtual void OnLoadingLateUpdate() { }
    // Another change to this type, or a reload, brings its parameters in an object of the same type.
    virtual void OnLoadStateParameters(State& newState) { }
    virtual void OnSubscribeBundleLoadComplete(std::string_view bundle, int target, int loaded) { }

private:
    struct StateBundle {
        std::string bundle;
        Predicate loadCondition;
        bool autoLoadAtlas;
    };

    bool IsSubscribed(std::string_view bundle) const;
    void CountPreLoad(const BundleRequest& request);
    void CountLoaded(const BundleRequest& request);
    static void OrTell(const Action& step);
    void StartLoading(StateFlow newFlow);
    void ChangeFlow(StateFlow newFlow);
    void LoadingUpdate();
    void LoadingFixUpdate();
    void LoadingLateUpdate();
    void DetectComplete();
    void StartCompleting();
    Routine TryComplete();
    const std::string& Tag() const;

    StateObjectPool pool;
    std::shared_ptr<StateUI> ui;
    std::vector<StateBundle> subscribedBundles;
    std::vector<Predicate> finishedConditions;
    StateFlow flow = StateFlow::None;
    bool isLoadComplete = false;
    bool hasAskedForBundles = false;
    bool isFirstLoad = false;
    int targetCount = 0, loadedCount = 0;
    float waitTime = 0, waitEndTime = 0;
    float startLoadTime = 0, endLoadTime = 0;
};

// Of the application's current state; before there is one, that of the whole run.
GameObjectPool& CurrentPool();
