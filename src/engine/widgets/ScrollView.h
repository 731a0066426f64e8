#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Pointer.h"

// Moves `content`, a node larger than this one, by drags that run on for a while. This node's rectangle is
// the window; with a Mask it also clips.
class ScrollView : public Component, public PointerHandler {
public:
    enum class Movement { Free, Elastic, Clamped };

    Event<Vec2> moved; // the new normalised position

    Node* Content() const { return content; }
    void SetMovement(Movement newMovement) { movement = newMovement; }
    void SetInertia(bool has) { inertia = has; }
    // 0 is the left or lower end, 1 the right or upper end.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    void StopMovement() { velocity = {}; }
    bool IsDragged() const { return dragging; }

    // Where the content lies in this node's space.
    Rect ContentRect() const;
    void MoveContent(Vec2 by); // a finger that drags it goes on from there
    void MoveIntoSight(const Node& part); // of the content, whole
    Vec2 WayIntoSight(const Node& part) const;

    bool CatchesFinger() override;
    bool WantsDrag(Vec2 way) const override { return way.x != 0 ? horizontal : vertical; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnLateUpdate() override;
    void Describe(Fields& field) override;

protected:
    Ref<Node> content;
    bool horizontal = true;
    bool vertical = true;

    // The finger that drags moves nothing any more.
    void EndDrag();

private:
    struct Span; // one axis of the content and of the window
    Span Across(float Vec2::*axis) const;
    // How far the content must move to leave no gap at the window's edges.
    Vec2 WayBack() const;
    void Glide(float Vec2::*axis, float seconds);
    void StopAtEnd(float Vec2::*axis);
    void TellMovement();

    Movement movement = Movement::Elastic;
    bool inertia = true;
    Vec2 velocity; // of the content, in units of this node a second
    bool dragging = false;
    int finger = 0;
    Vec2 fingerStart; // in this node's space
    Vec2 contentStart;
    Vec2 contentBefore; // where it was in the last frame
};
