#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

#include <vector>

class ScrollView;

// Pages side by side in the horizontal scroll view on the same node, each as large as its window. A swipe
// turns one page, a slow drag goes to the nearest one, and only pages that can be seen are active.
class PageView final : public Component, public PointerHandler {
public:
    Event<int, int> onPageChange; // from, to
    Event<int> onSwipe; // the player let go; this page comes

    int CurIndex() const { return curIndex; }
    void pageTo(int index);
    void SetDefaultIndex(int index); // at once, and nobody is told
    // Called once, when the present page alone is to be seen.
    void OnPageChangeComplete(Action action) { onPageChangeComplete = std::move(action); }

    // While it is locked, drags turn no page.
    void LockEvent() { isLocked = true; }
    void UnLockEvent() { isLocked = false; }

    bool WantsDrag(Vec2 way) const override { return way.x != 0; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnCreate() override;
    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    float recoverSpeed = 4; // an open page comes within 1 / this seconds
    float dragSpeedLimit = 0.3f; // a faster swipe, in widths of the whole content a second, turns the page
    float maxSpeedCheckTime = 0.2f; // seconds that a swipe may take

    int curIndex = 0;
    bool isLocked = false;
    Action onPageChangeComplete;
};
