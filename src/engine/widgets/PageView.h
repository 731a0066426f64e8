#pragma once

#include "engine/core/Action.h"
#include "engine/widgets/ScrollView.h"

// Pages side by side, the children of its content, each as large as its window. A swipe turns one page, a
// slow drag goes to the nearest one, and only pages that can be seen are active.
class PageView final : public ScrollView {
public:
    PageView();

    Event<int, int> onPageChange; // from, to
    Event<int> onSwipe; // the player let go; this page comes

    int CurIndex() const { return curIndex; }
    void pageTo(int index);
    void SetDefaultIndex(int index); // at once, and nobody is told
    // Called once, when the present page alone is to be seen.
    void OnPageChangeComplete(Action action) { onPageChangeComplete = std::move(action); }

    // While it is locked, drags turn no page. One that goes on ends.
    void LockEvent();
    void UnLockEvent() { isLocked = false; }

    bool WantsDrag(Vec2 way) const override { return !isLocked && way.x != 0; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnLateUpdate() override;
    void Describe(Fields& field) override;

private:
    // Places are shares of the way from the first page to the last.
    int LastPage() const { return content ? content->ChildCount() - 1 : 0; }
    float PlaceOf(int index) const;
    float Place() const { return NormalizedPosition().x; }
    void SetPlace(float place);

    int PageAfterDrag() const;
    int NearestPage() const;
    void StartGlide();
    void Glide();
    void ShowSeenPages();

    float recoverSpeed = 4; // an open page comes within 1 / this seconds
    float dragSpeedLimit = 0.3f; // a faster swipe, in places a second, turns the page
    float maxSpeedCheckTime = 0.2f; // seconds that a swipe may take

    int curIndex = 0;
    bool isLocked = false;
    Action onPageChangeComplete;
    float dragStart = 0, dragStartTime = 0;
    float glideStart = 0, glideTime = 0;
};
