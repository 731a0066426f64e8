#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Routine.h"
#include "framework/FlowManager.h"
#include "framework/GameBundleManager.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

class AppLoader;
class State;

// The application: it starts the framework, runs each frame's step, switches between the game's states and
// keeps the books about the player's installation and visits. The game derives its own and takes part through
// the hooks.
class App {
public:
    // In which of the three steps a loading state looks whether it has loaded.
    enum class MainUpdate { None, Update, FixUpdate, LateUpdate };
    enum class AppFlow { None, StateChanging, StateReload, StateReloading, Normal };
    enum class InstallState { Normal, Install, Upgrade };
    enum class UserType {
        Normal = 1,
        GoodPlay = 2,
        Purchased = 4,
        AdvertisePurchase = 8,
        AdvertiseHighValueAction = 16,
        AdvertiseHighValueRoas = 32,
        HighValue = 64
    };
    enum class NetState {
        None, // no check has answered yet
        Mobile,
        Wifi,
        Dectect, // a check is running; as a result, the device reported no network
    };
    enum class NetQuality { None, Good, Normal, Slow, VerySlow };

    explicit App(MainUpdate update);
    App(const App&) = delete;
    virtual ~App();
    static App* Instance() { return instance; }

    // --- Called by the start component ---
    void Init(AppLoader& startComponent);
    void Update();
    void FixUpdate();
    void LateUpdate();
    void Pause(bool isPaused);
    void Quit() { OnQuit(); }

    // --- States ---
    // The change runs in the following steps. A second object of a type only brings its parameters to the one
    // that is registered. Refused changes are logged.
    void ChangeState(std::unique_ptr<State> state);
    // Loads the current state again with the parameters of `state`.
    void ReloadState(std::unique_ptr<State> state);
    template <class T> T* GetState() const { return static_cast<T*>(FindState(typeid(T))); }
    template <class T> void UnLoad() { UnloadState(typeid(T)); }
    State* CurentState() const { return currentState; }
    State* PreState() const { return previousState; }
    AppFlow Flow() const { return flow; }
    static MainUpdate LoadingStep() { return mainUpdate; }

    // --- Work for later ---
    // At the start of the next frame's step.
    static void ExecNextFrame(Action callback);
    // Starts a routine later in this frame's step. It ends with the start component.
    static void StartCoroutineWork(std::function<Routine()> work);
    FlowManager& GlobalFlowManager() { return globalFlows; }
    std::int64_t FrameCount() const { return frameCount; }

    // --- The start component's settings ---
    AppLoader& GetAppLoader() const { return *loader; }
    const std::string& Version() const;
    int BuildVersionNum() const;
    bool IsDevelopPackage() const;
    bool DisableGameObjectPoolFlag() const;

    // --- Switches ---
    static bool OpenSFX();
    static void SetOpenSFX(bool isOpen);
    static bool OpenMusic();
    static void SetOpenMusic(bool isOpen);
    static bool OpenVibration(); // the device's, whoever plays on it
    static void SetOpenVibration(bool isOpen);
    static bool DevelopMode();
    static void SetDevelopMode(bool isOn); // a development build stays in it
    static GameBundleManager::RemoteServerType BundleServerType();
    static void SetBundleServerType(GameBundleManager::RemoteServerType type);
    bool OpenHighQuality() const { return highQuality; }
    void SetOpenHighQuality(bool isOpen);
    bool IsLowDevice() const { return lowDevice; }

    // The package and the edition, for support texts. The game fills them in.
    static inline std::string packageName;
    static inline std::string name;

    // --- The installation: fixed at start ---
    static InstallState GetInstallState();
    static bool IsVersionNewUser(); // no upgrade since the game was installed
    static int FirstVersionNum(); // the build first installed
    static int LastVersionNum(); // the build before the last upgrade
    static int ABUser(); // 0 or 1
    static Ticks RegisterTime(); // local time of the first launch
    static int PlayMinutes(); // from then to this launch
    static int LT(); // the player's day of life, from 1
    static int OpenAppCount(); // launches, this one included
    static int GetLT(int playMinutes);

    // Reads anew who the player is and what he has set, after his save was replaced.
    void ReadSave();

    // --- Login days ---
    // Counts this launch; the game calls it when it has started, and when a new day begins meanwhile.
    void RefreshAppLanuchInfo();
    static bool HasNewLoginDay(); // since the last count
    static int LastLoginDay(); // day of the year
    static int TotalLoginCount();
    static int TodayLoginCount();
    static int ContinuousLoginCount();
    // True once a login day for each flag.
    static bool StartPerDayLogic(std::string_view flag);
    static bool IsPerDayLogicDue(std::string_view flag); // the same, and it stays due

    // --- The player's kind ---
    static bool IsUserType(UserType type); // true for any of its flags
    static void SetUserType(UserType type);
    static void ClearUserType(UserType type);
    static void AddHighValueUserScore(std::string_view reason);

    // --- The network ---
    // Starts a check when one is due.
    void DetectNet();
    NetState Net() const;
    NetQuality GetNetQuality() const;

protected:
    friend class State;

    virtual void OnConnectNet(NetState net, bool isFirst) { }
    virtual void OnPing(NetState net, std::string_view pingTag, float pingDuration) { }
    virtual void OnLoginDayChange(int daysSince) { }
    virtual void OnTodayLogin() { } // every launch
    virtual void OnContinuousLogin(bool interrupt) { } // a new login day; true after days without one
    virtual void OnInit(AppLoader& startComponent) { }
    virtual void OnUpdate() { }
    virtual void OnFixUpdate() { }
    virtual void OnLateUpdate() { }
    virtual void OnPause(int pauseCount) { }
    virtual void OnResume(int resumeCount) { }
    virtual void OnQuit() { }
    virtual void OnLoadFailed() { } // a state's loading threw and will never end

private:
    const std::string& Tag() const;

    // --- Start, step by step ---
    void InitDevelopMode();
    void InitInstallation();
    void InitSound();
    void InitPlayer();
    void InitUserType();
    void InitLaunch();
    static std::string UserTypeText();

    void RunNextFrameActions();
    void RunCoroutineWorks();

    Routine PingNet(std::string url, std::string pingTag);

    void SwitchStates();
    void BeginChange();
    void ForStates(void (State::*step)());
    bool IsReloading() const;
    void RefuseChange(const std::string& type, const State& busy, std::string_view doing) const;
    State* FindState(std::type_index type) const;
    void UnloadState(std::type_index type);

    static inline App* instance = nullptr;
    static inline MainUpdate mainUpdate = MainUpdate::None;

    AppLoader* loader = nullptr;
    FlowManager globalFlows { "GlobalFlowManager" };
    std::int64_t frameCount = 0;
    int pauseCount = 0;
    bool lowDevice = false;
    bool highQuality = true;

    struct NetCheck {
        NetState state = NetState::None; // of the last check that was answered
        bool isWaiting = false; // for the first answer
        float startTime = 0; // of the running check; 0 for none
        float lastAnswerTime = 0; // 0 before any
        float duration = 0; // of the last check
    } net;

    std::unordered_map<std::type_index, std::unique_ptr<State>> states;
    std::unique_ptr<State> requestedState; // asked for, its change not yet begun
    State* currentState = nullptr;
    State* targetState = nullptr;
    State* previousState = nullptr;
    AppFlow flow = AppFlow::None;
};
