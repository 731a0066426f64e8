#include "framework/GameObjectPool.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Asset.h"

#include <algorithm>

namespace {
constexpr float TickInterval = 0.5f;
constexpr float MinUseTime = 1; // before a switched-off object counts as given back

void CopyPlacement(const Node& from, Node& to)
{
    to.SetLocalScale(from.LocalScale());
    to.SetLocalEulerAngles(from.LocalEulerAngles());
    if (from.HasRect())
        to.SetAnchoredPosition(from.AnchoredPosition());
    else
        to.SetLocalPosition(from.LocalPosition());
}

void PlaceAtOrigin(Node& node)
{
    node.SetLocalScale(1);
    node.SetLocalPosition({});
    node.SetLocalEulerAngles({});
}

bool IsSwitchedOff(GameObjectPool::BackPoolMode mode)
{
    return mode == GameObjectPool::BackPoolMode::Hide || mode == GameObjectPool::BackPoolMode::HideReset;
}
}

GameObjectPool& GameObjectPool::Instance()
{
    static GameObjectPool pool;
    return pool;
}

Node* GameObjectPool::CreateObject(Node* obj, CacheLevel level)
{
    const auto own = objects.find(obj->InstanceId());
    const bool isPooled = own != objects.end() && own->second.isUsed;
    return HandOut(*obj, isPooled ? own->second.templateId : obj->InstanceId(), obj->Parent(), level);
}

Node* GameObjectPool::CreatePrefab(std::string_view name, Node* parent, CacheLevel level, bool logError)
{
    const Template* found = AssetSource::Current().FindTemplate(name);
    if (!found) {
        if (logError)
            Log::Error(" res {} not exist!", name);
        return nullptr;
    }
    Node* object = HandOut(found->Tree(), found->Tree().InstanceId(), parent, level);
    if (parent)
        PlaceAtOrigin(*object);
    return object;
}

Node* GameObjectPool::HandOut(const Node& origin, int templateId, Node* parent, CacheLevel level)
{
    if (level == CacheLevel::NoCache) {
        Node* copy = origin.CopyTo(parent);
        copy->SetActive(true);
        return copy;
    }

    CacheObject* entry = TakeWaiting(templateId);
    if (!entry) {
        templates.try_emplace(templateId, &origin);
        Node* copy = origin.CopyTo(parent);
        entry = &objects[copy->InstanceId()];
        *entry = { .templateId = templateId, .object = copy, .level = level };
    }
    entry->isUsed = true;
    entry->startTime = Clock::GameTime();
    ++usedCount;

    Node* object = entry->object;
    object->SetParentKeepingLocal(parent);
    CopyPlacement(origin, *object);
    if (std::exchange(entry->lastFreeMode, BackPoolMode::None) == BackPoolMode::HideReset)
        ResetToTemplate(*entry);
    object->SetActive(true);
    return object;
}

// The object that has waited longest; those destroyed meanwhile are forgotten.
GameObjectPool::CacheObject* GameObjectPool::TakeWaiting(int templateId)
{
    std::deque<int>& ids = waiting[templateId];
    while (!ids.empty()) {
        const auto found = objects.find(ids.front());
        ids.pop_front();
        if (found == objects.end())
            continue;
        if (found->second.object)
            return &found->second;
        objects.erase(found);
    }
    return nullptr;
}

void GameObjectPool::PreLoadPrefab(std::string_view name, Node* parent, int count)
{
    std::vector<Node*> made;
    for (int i = 0; i < count; ++i)
        if (Node* object = CreatePrefab(name, parent))
            made.push_back(object);
    for (Node* object : made)
        BackToPool(object);
}

void GameObjectPool::PreLoadGameObject(
    Node* obj, int count, Node* parent, CacheLevel level, BackPoolMode mode)
{
    std::vector<Node*> made;
    for (int i = 0; i < count; ++i) {
        made.push_back(CreateObject(obj, level));
        made.back()->SetParentKeepingLocal(parent);
    }
    for (Node* object : made)
        BackToPool(object, mode);
}

void GameObjectPool::BackToPool(Node* obj, BackPoolMode mode)
{
    if (!obj)
        return;
    const auto found = objects.find(obj->InstanceId());
    if (found == objects.end()) {
        obj->Destroy();
        return;
    }

    CacheObject& entry = found->second;
    if (std::exchange(entry.isUsed, false)) {
        --usedCount;
        entry.lastFreeMode = mode;
        waiting[entry.templateId].push_back(found->first);
        if (mode == BackPoolMode::ActiveReset)
            ResetToTemplate(entry);
    }
    obj->SetActive(!IsSwitchedOff(mode));
}

bool GameObjectPool::IsCacheObject(const Node* obj) const
{
    return obj && objects.contains(obj->InstanceId());
}

void GameObjectPool::FreeToDispose(Node* obj)
{
    if (!IsCacheObject(obj))
        return;
    Forget(obj->InstanceId());
    obj->Destroy();
}

void GameObjectPool::Forget(int id)
{
    const auto found = objects.find(id);
    if (found->second.isUsed)
        --usedCount;
    objects.erase(found);
}

void GameObjectPool::DisposeAll()
{
    const auto all = std::exchange(objects, {});
    waiting.clear();
    templates.clear();
    usedCount = 0;
    for (const auto& [id, entry] : all)
        if (entry.object)
            entry.object->Destroy();
}

void GameObjectPool::PoolUpdate()
{
    const float now = Clock::GameTime();
    if (usedCount == 0 || now - lastUpdateTime <= TickInterval)
        return;
    lastUpdateTime = now;

    due.clear();
    for (const auto& [id, entry] : objects) {
        if (!entry.isUsed || now - entry.startTime <= MinUseTime)
            continue;
        const bool isGivenBack
            = entry.level != CacheLevel::NoRelease && entry.object && !entry.object->IsActiveInHierarchy();
        if (!entry.object || isGivenBack)
            due.push_back(id);
    }
    for (int id : due) {
        const auto found = objects.find(id); // switching one off may have disposed of another
        if (found == objects.end())
            continue;
        if (Node* object = found->second.object)
            BackToPool(object);
        else
            Forget(id);
    }
}

void GameObjectPool::ResetToTemplate(const CacheObject& entry)
{
    if (const Node* origin = templates[entry.templateId])
        RestTransfromToDefalut(*entry.object, *origin);
}

void GameObjectPool::RestTransfromToDefalut(Node& tree, const Node& origin)
{
    if (origin.ChildCount() == 0) {
        CopyPlacement(origin, tree);
        tree.SetActive(origin.IsActive());
    }
    for (int i = 0; i < std::min(origin.ChildCount(), tree.ChildCount()); ++i) {
        const Node& from = *origin.Child(i);
        Node& to = *tree.Child(i);
        CopyPlacement(from, to);
        to.SetActive(from.IsActive());
        if (from.ChildCount() > 0)
            RestTransfromToDefalut(to, from);
    }
}
