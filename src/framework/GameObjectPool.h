#pragma once

#include "engine/scene/Node.h"

#include <deque>
#include <string_view>
#include <unordered_map>
#include <vector>

// Hands out copies of templates and takes them back for reuse. A user gives a copy back with BackToPool or,
// in a pool that is ticked, simply by switching it off.
class GameObjectPool {
public:
    enum class CacheLevel {
        NoCache, // an ordinary copy that the pool does not know
        Cache5min,
        Cache10min,
        Cache30min,
        NoRelease, // comes back only by BackToPool
        NoRefrence
    };
    enum class BackPoolMode {
        None,
        Hide,
        Active, // stays switched on
        HideReset, // gets its template's placement and flags when it is next handed out
        ActiveReset, // gets them at once and stays switched on
    };

    GameObjectPool() = default;
    GameObjectPool(const GameObjectPool&) = delete;
    // The pool of the whole run. Nothing ticks it.
    static GameObjectPool& Instance();

    // A copy beside `obj`, placed as it is. A pooled object stands for its own template.
    Node* CreateObject(Node* obj, CacheLevel level = CacheLevel::NoRelease);
    // A copy of the template of that name in the loaded bundles, at its parent's origin; null when there is
    // none.
    Node* CreatePrefab(std::string_view name, Node* parent = nullptr,
        CacheLevel level = CacheLevel::NoRelease, bool logError = true);
    // Makes copies in advance.
    void PreLoadPrefab(std::string_view name, Node* parent, int count);
    void PreLoadGameObject(Node* obj, int count, Node* parent, CacheLevel level = CacheLevel::NoRelease,
        BackPoolMode mode = BackPoolMode::Hide);

    // Destroys an object that did not come from this pool.
    void BackToPool(Node* obj, BackPoolMode mode = BackPoolMode::Hide);
    bool IsCacheObject(const Node* obj) const;
    void FreeToDispose(Node* obj);
    void DisposeAll();
    // Takes back what its users have switched off. Call it every frame.
    void PoolUpdate();

    // Gives a tree the placement and the flags of the tree that it was copied from.
    static void RestTransfromToDefalut(Node& tree, const Node& origin);

private:
    struct CacheObject {
        int templateId = 0;
        Ref<Node> object;
        CacheLevel level = CacheLevel::NoRelease;
        BackPoolMode lastFreeMode = BackPoolMode::None;
        bool isUsed = false;
        float startTime = 0; // when it was last handed out
    };

    Node* HandOut(const Node& origin, int templateId, Node* parent, CacheLevel level);
    CacheObject* TakeWaiting(int templateId);
    void ResetToTemplate(const CacheObject& entry);
    void Forget(int id);

    std::unordered_map<int, CacheObject> objects; // by their own ids
    std::unordered_map<int, std::deque<int>> waiting; // ids of free objects, by template
    std::unordered_map<int, Ref<const Node>> templates;
    std::vector<int> due;
    int usedCount = 0;
    float lastUpdateTime = 0;
};
