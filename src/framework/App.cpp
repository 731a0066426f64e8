#include "framework/App.h"

#include "framework/AnimationExtensions.h"
#include "framework/AppLoader.h"
#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "framework/DeviceInfo.h"
#include "framework/GameDebug.h"
#include "framework/State.h"
#include "framework/TypeName.h"
#include "framework/app/AppKeys.h"

#include <deque>

// Work waits here whether or not there is an application yet.
static std::deque<Action> nextFrameActions;
static std::deque<std::function<Routine()>> coroutineWorks;

App::App(MainUpdate update)
{
    mainUpdate = update;
}

App::~App()
{
    nextFrameActions.clear();
    coroutineWorks.clear();
    AnimationExtensions::Clear();
    if (instance == this)
        instance = nullptr;
}

const std::string& App::Tag() const
{
    return TypeName(typeid(*this));
}

void App::Init(AppLoader& startComponent)
{
    DB::Init();
    loader = &startComponent;
    InitDevelopMode();
    instance = this;
    ReadSave();
    lowDevice
        = loader->debugLowDevice || DeviceInfo::Instance().Performance() >= DeviceInfo::PerformanceLevel::Low;
    highQuality = DB::GetInt(AppKeys::OpenHighQuality, lowDevice ? 0 : 1) == 1;
    InitLaunch();
    DetectNet();
    OnInit(*loader);
    GameDebug::DebugTrace(Tag(), "End Init: LT = {} OpenCount = {} LowDevice = {} UserType = {}", LT(),
        OpenAppCount(), lowDevice ? "True" : "False", UserTypeText());
}

void App::ReadSave()
{
    InitInstallation();
    InitSound();
    InitPlayer();
}

void App::Update()
{
    ++frameCount;
    RunNextFrameActions();
    SwitchStates();
    globalFlows.Update();
    OnUpdate();
    ForStates(&State::Update);
    RunCoroutineWorks();
    GameBundleManager::Update();
    DetectNet();
    AnimationExtensions::Update();
    CloudFlag::Update(1);
}

void App::FixUpdate()
{
    OnFixUpdate();
    ForStates(&State::FixUpdate);
}

void App::LateUpdate()
{
    OnLateUpdate();
    ForStates(&State::LateUpdate);
}

// Also while the state loads again: the phone may end the game without another word.
void App::Pause(bool isPaused)
{
    if (!currentState)
        return;
    if (isPaused)
        OnPause(++pauseCount);
    else
        OnResume(pauseCount);
}

void App::ExecNextFrame(Action callback)
{
    nextFrameActions.push_back(std::move(callback));
}

// Each leaves the queue before it runs, so that one that throws neither runs again nor holds up the others.
void App::RunNextFrameActions()
{
    while (!nextFrameActions.empty()) {
        const Action action = std::move(nextFrameActions.front());
        nextFrameActions.pop_front();
        action();
    }
}

void App::StartCoroutineWork(std::function<Routine()> work)
{
    coroutineWorks.push_back(std::move(work));
}

void App::RunCoroutineWorks()
{
    while (!coroutineWorks.empty()) {
        const auto work = std::move(coroutineWorks.front());
        coroutineWorks.pop_front();
        work().StopWith(loader);
    }
}

const std::string& App::Version() const
{
    return loader->version;
}
int App::BuildVersionNum() const
{
    return loader->buildVersionNum;
}
bool App::IsDevelopPackage() const
{
    return loader->developPackage;
}
bool App::DisableGameObjectPoolFlag() const
{
    return loader->disableGameObjectPoolFlag;
}
