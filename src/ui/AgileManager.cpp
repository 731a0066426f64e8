#include "ui/AgileManager.h"

#include "engine/core/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Scene.h"
#include "framework/GameObjectPool.h"
#include "ui/AgileDB.h"

#include <array>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace {
constexpr int BandSize = 1000;
constexpr float QuietTime = 1; // after which a band starts anew
constexpr Vec3 OutOfSight { 2000, 2000, 0 };

struct TimeAction {
    float time;
    Ref<Node> node;
    Callback<Node*> action;
    std::function<bool()> condition;
};

Ref<Camera> agileCamera;
Ref<Node> panel; // holds what flies
std::vector<BaseMode*> allModes;
std::vector<BaseMode*> waiting;
std::vector<TimeAction> timeActions;
std::vector<Ref<Node>> doomed;
std::array<int, 3> lastOrders {};
float lastOrderTime = -QuietTime;
}

void AgileManager::Init()
{
    if (panel)
        return;
    AgileDB::Load();
    Node* cameraNode = Scene::Find("AgileCamera");
    Node* root = Scene::Find("Agile");
    const Template* prefab = AssetSource::Current().FindTemplate("TweenAnimationPanel");
    if (!cameraNode || !root || !prefab)
        throw std::runtime_error("Flights need AgileCamera, Agile and TweenAnimationPanel");
    agileCamera = cameraNode->Get<Camera>();
    panel = prefab->Instantiate(root);
    panel->SetName("TweenAnimationPanel");
    lastOrderTime = -QuietTime; // a new scene can begin a new clock
}

Camera* AgileManager::AgileCamera()
{
    return agileCamera;
}

// --- Modes. They are never freed, so that a caller may keep one for longer than it plays ---

template <class Mode> Mode& AgileManager::Take(std::string_view agileName)
{
    static auto& modes = *new std::vector<std::unique_ptr<Mode>>;
    BaseMode* free = nullptr;
    for (std::size_t i = 0; i < modes.size() && !free; ++i)
        if (!modes[i]->isWorking)
            free = modes[i].get();
    if (!free) {
        free = modes.emplace_back(std::make_unique<Mode>()).get();
        allModes.push_back(free);
    }
    free->Prepare(agileName);
    return static_cast<Mode&>(*free);
}

Mode1Agile& AgileManager::Mode1(std::string_view agileName)
{
    return Take<Mode1Agile>(agileName);
}

Mode2Agile& AgileManager::Mode2(std::string_view agileName, Node* target)
{
    auto& mode = Take<Mode2Agile>(agileName);
    mode.target = target;
    return mode;
}

Mode3Agile& AgileManager::Mode3(std::string_view agileName, Node* target)
{
    auto& mode = Take<Mode3Agile>(agileName);
    mode.target = target;
    return mode;
}

Mode1Group AgileManager::Mode1s(std::string_view agileName, int count)
{
    return Mode1Group(agileName, count);
}

Mode2Group AgileManager::Mode2s(std::string_view agileName, std::vector<Node*> objects)
{
    return Mode2Group(agileName, std::move(objects));
}

// --- What flies ---

UIAgileObject* AgileManager::TakeHolder(std::string_view name)
{
    Node* original = panel ? panel->FindPath(name) : nullptr;
    if (!original)
        return nullptr;
    Node* holder = GameObjectPool::Instance().CreateObject(original);
    holder->SetPosition(OutOfSight);
    return holder->GetOrAdd<UIAgileObject>();
}

void AgileManager::GiveBackHolder(UIAgileObject& holder)
{
    if (panel)
        holder.GetNode().SetParentKeepingLocal(panel);
    GameObjectPool::Instance().BackToPool(&holder.GetNode());
}

void AgileManager::PreloadAgileObjects()
{
    if (!panel)
        return;
    for (const char* name : { "AgileObject", "AgileSprite" })
        GameObjectPool::Instance().PreLoadGameObject(panel->FindPath(name), 5, panel);
}

int AgileManager::GetDefaultAgileOrder(Mode1Agile::AgileOrder order)
{
    const auto band = static_cast<std::size_t>(order);
    const int start = static_cast<int>(band) * BandSize;
    int& last = lastOrders.at(band);
    if (Clock::GameTime() - std::exchange(lastOrderTime, Clock::GameTime()) > QuietTime)
        return last = start;
    if (last >= start + BandSize)
        last = start;
    return ++last;
}

// --- What waits ---

void AgileManager::PlayLater(BaseMode& mode)
{
    waiting.push_back(&mode);
}

void AgileManager::AddTimeAction(
    float time, UIAgileObject* object, Callback<Node*> action, std::function<bool()> condition)
{
    timeActions.push_back(
        { time, object ? &object->GetNode() : nullptr, std::move(action), std::move(condition) });
}

void AgileManager::DestroyLater(Node* node)
{
    node->SetActive(false);
    doomed.push_back(node);
}

void AgileManager::Update()
{
    PlayWaiting();
    if (waiting.empty())
        for (const Ref<Node>& node : std::exchange(doomed, {}))
            if (node)
                node->Destroy();
    RunTimeActions();
}

// Each leaves its list before it runs: callbacks may add to the list, and one that throws does not run again.
void AgileManager::PlayWaiting()
{
    for (std::size_t i = 0; i < waiting.size();) {
        BaseMode& mode = *waiting[i];
        if (Clock::GameTime() <= mode.GetStartTime() + mode.GetDelay()) {
            ++i;
            continue;
        }
        waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(i));
        mode.ClearDelay();
        mode.Play();
    }
}

void AgileManager::RunTimeActions()
{
    for (std::size_t i = 0; i < timeActions.size();) {
        const TimeAction& next = timeActions[i];
        if (Clock::GameTime() < next.time || (next.condition && !next.condition())) {
            ++i;
            continue;
        }
        const TimeAction due = next;
        timeActions.erase(timeActions.begin() + static_cast<std::ptrdiff_t>(i));
        due.action(due.node);
    }
}

void AgileManager::StopAll()
{
    for (BaseMode* mode : std::exchange(waiting, {}))
        mode->isWorking = false;
    timeActions.clear();
    UIAgileObject::StopAll();
}

// The end of a window's own animation may still start others.
void AgileManager::Quit()
{
    const auto forgetCallers = [] {
        for (BaseMode* mode : allModes)
            mode->settings = {};
    };
    forgetCallers();
    StopAll();
    forgetCallers();
}

float AgileManager::angle_360(Vec3 from, Vec3 to)
{
    const Vec2 way = (from - to).XY();
    const float degrees = way == Vec2 {} ? 0 : std::acos(way.x / way.Length()) / DegreesToRadians;
    return 90 + (way.y < 0 ? -degrees : degrees);
}
