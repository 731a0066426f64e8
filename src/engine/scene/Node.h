#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/scene/Component.h"
#include "engine/scene/Found.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Which cameras see a node.
enum class Layer : std::uint8_t {
    Default = 0, // that of its parent
    UI = 5,
    MapUI = 6,
    Drag = 7, // items in the player's hand
    Agile = 8, // flying pictures
    Scene = 9, // rooms
    Game = 10, // boards
};

// Where a node's rectangle lies in its parent's: the two anchors are corners in shares of the parent's
// rectangle, `size` is what is added to the distance between them, `position` is the pivot's offset
// from the anchors. y grows upwards.
struct RectLayout {
    Vec2 anchorMin { 0.5f, 0.5f }, anchorMax { 0.5f, 0.5f };
    Vec2 pivot { 0.5f, 0.5f };
    Vec2 position;
    Vec2 size { 100, 100 };
    bool operator==(const RectLayout&) const = default;
};

// The one scene object: a name, a place, ordered children and components.
// A parent owns its children. Everyone else holds a Ref.
class Node final : public Object {
public:
    // A new node, last among the parent's children; without a parent it is a root of the scene.
    static Node* Create(std::string_view name, Node* parent = nullptr);
    // The same with a rectangle, for widgets.
    static Node* CreateRect(std::string_view name, Node* parent, const RectLayout& layout = {});
    // A tree outside the scene, such as a template's: nothing in it runs or is drawn or found.
    static std::unique_ptr<Node> CreateDetached(std::string_view name);
    ~Node() override;

    // A copy of the whole tree: the components' authored fields, with references inside the tree turned
    // towards the copy. It keeps the local placement, is last among the parent's children (without a parent
    // a root of the scene) and is named after the original with "(Clone)".
    Node* CopyTo(Node* parent) const;

    // The node and all below it leave the scene and read as null at once; their memory is freed at the end of
    // the frame. Their components hear of it before.
    void Destroy();
    void DestroyChildren();

    const std::string& Name() const { return name; }
    void SetName(std::string_view newName) { name = newName; }

    // The node's own flag, which counts only while all its parents are active, too.
    bool IsActive() const { return active; }
    bool IsActiveInHierarchy() const { return activeInHierarchy; }
    void SetActive(bool isActive);

    Layer GetLayer() const;
    // For the node and everything below it.
    void SetLayer(Layer newLayer);

    // --- Family ---
    Node* Parent() const { return parent; }
    void SetParentKeepingWorld(Node* newParent);
    void SetParentKeepingLocal(Node* newParent);
    const std::vector<std::unique_ptr<Node>>& Children() const { return children; }
    int ChildCount() const { return static_cast<int>(children.size()); }
    Node* Child(int index) const; // null outside the range
    int SiblingIndex() const;
    void SetSiblingIndex(int index); // clamped to the range
    void SetAsLastSibling();
    bool IsInside(const Node* ancestor) const; // also true for the ancestor itself

    // A child by its name, or a descendant by a path of names with "/" between them. Inactive ones count.
    // ".." is the parent, and an empty path the node itself.
    Ref<Node> FindPath(std::string_view path) const;
    // The first descendant of that name, depth first. Inactive ones count.
    Ref<Node> FindDeep(std::string_view name) const;
    // From the root down, with "/" between the names.
    std::string Path() const;

    // --- Place ---
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    Vec3 Position() const; // in the world
    void SetPosition(Vec3 position);
    Vec3 LocalEulerAngles() const { return localEulerAngles; } // degrees; z turns within the screen
    void SetLocalEulerAngles(Vec3 angles);
    float Rotation() const; // in the world, about z, in degrees
    void SetRotation(float degrees);
    Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3 { scale, scale, scale }); }
    // Times its scale, for as long as a finger presses it. Who reads or sets the scale does not notice.
    float PressedSize() const { return pressedSize; }
    void SetPressedSize(float size);
    // From this node's space to the world's.
    const Affine& ToWorld() const;
    Vec3 LocalToWorld(Vec3 point) const;
    Vec3 WorldToLocal(Vec3 point) const;

    // --- Rectangle ---
    bool HasRect() const { return rect != nullptr; }
    const RectLayout& GetRectLayout() const; // default values when there is none
    void SetRectLayout(const RectLayout& layout);
    Vec2 AnchoredPosition() const { return GetRectLayout().position; }
    void SetAnchoredPosition(Vec2 position);
    Vec2 SizeDelta() const { return GetRectLayout().size; }
    void SetSizeDelta(Vec2 size);
    // Sets the size itself, whatever the anchors add.
    void SetSize(Vec2 size);
    // The rectangle in the node's own space, with the pivot at the origin. Empty without one.
    Rect LocalRect() const;

    // --- Components ---
    template <class T> T* Add()
    {
        auto component = std::make_unique<T>();
        T* added = component.get();
        Attach(std::move(component), ComponentTraits::Of<T>());
        return added;
    }
    // The first component of this type, or null. T may be a base or an interface.
    template <class T> Found<T> Get() const
    {
        for (const auto& component : components)
            if (T* found = dynamic_cast<T*>(component.get()); found && component->IsAttached())
                return { found, *this };
        return { nullptr, *this };
    }
    template <class T> T* GetOrAdd()
    {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    // This node's own first, then its descendants', parents before children.
    template <class T> Found<T> GetInChildren(bool includeInactive = true) const
    {
        T* found = nullptr;
        VisitTree(includeInactive, [&found](const Node& node) { return !(found = node.Get<T>()); });
        return { found, *this };
    }
    template <class T> std::vector<T*> GetAllInChildren(bool includeInactive = true) const
    {
        std::vector<T*> all;
        VisitTree(includeInactive, [&all](const Node& node) {
            for (const auto& component : node.components)
                if (T* found = dynamic_cast<T*>(component.get()); found && component->IsAttached())
                    all.push_back(found);
            return true;
        });
        return all;
    }
    // The nearest one at this node or above it.
    template <class T> Found<T> GetInParents() const
    {
        for (const Node* node = this; node; node = node->parent)
            if (T* found = node->Get<T>())
                return { found, *this };
        return { nullptr, *this };
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }
    // By its registered type name, as templates do. Null, with a logged line, for an unknown name.
    Component* AddByName(std::string_view typeName);

    // Calls `visit` for this node and all below it in tree order until it answers false.
    template <class Visit> bool VisitTree(bool includeInactive, const Visit& visit) const
    {
        if (!includeInactive && !active)
            return true;
        if (!visit(*this))
            return false;
        for (const auto& child : children)
            if (!child->VisitTree(includeInactive, visit))
                return false;
        return true;
    }

private:
    friend class Component;
    friend class Fields;
    friend class Scene;
    struct RectBox;

    explicit Node(std::string_view name);

    // --- Life, in Node.cpp ---
    static Node* Adopt(std::unique_ptr<Node> node, Node* parent);
    std::unique_ptr<Node> Copy() const;
    std::unique_ptr<Node> CopyShape() const;
    void CopyFieldsTo(Node& copy, const Node& from, Node& to) const;
    void Attach(std::unique_ptr<Component> component, const ComponentTraits& traits);
    std::unique_ptr<Component> Detach(Component& component);
    void UpdateActivity();
    void SpreadActivity(bool sceneHasIt, bool parentIsActive, std::vector<Component*>& changed);
    void EndTree();

    // --- Family, in NodeFamily.cpp ---
    std::vector<std::unique_ptr<Node>>* Siblings() const; // the list that owns this node
    void Join(std::unique_ptr<Node> own, Node* newParent);
    std::unique_ptr<Node> LeaveFamily();
    bool MoveTo(Node* newParent);

    // --- Place, in NodePlace.cpp ---
    void PlaceChanged();
    void RefreshPlace() const;
    void PlaceRect() const;
    Vec2 AnchorPoint() const;
    Vec3 WorldScale() const;

    std::string name;
    Node* parent = nullptr;
    std::vector<std::unique_ptr<Node>> children;
    std::vector<std::unique_ptr<Component>> components;
    std::unique_ptr<RectBox> rect;
    mutable Vec3 localPosition; // with a rectangle, it follows from that
    Vec3 localEulerAngles, localScale = OneVec;
    float pressedSize = 1;
    Layer layer = Layer::Default;
    bool active = true;
    bool activeInHierarchy = false;
    bool inScene = false;
    bool isRoot = false; // of the scene
    bool ending = false;
    bool keptAcrossScenes = false;

    // Where it is in the world, worked out when asked for. While it is old, so is that of all below.
    mutable bool placeIsOld = true;
    mutable Affine toWorld;
    mutable float worldZ = 0, worldScaleZ = 1;
};
