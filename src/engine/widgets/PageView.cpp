#include "engine/widgets/PageView.h"

#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"

#include <cmath>
#include <utility>

namespace {
constexpr float Unseen = 0.001f; // the share of a page below which nobody sees it
}

PageView::PageView()
{
    vertical = false;
    SetInertia(false);
}

float PageView::PlaceOf(int index) const
{
    return LastPage() > 0 ? static_cast<float>(index) / static_cast<float>(LastPage()) : 0;
}

void PageView::SetPlace(float place)
{
    SetNormalizedPosition({ place, 0 });
}

void PageView::SetDefaultIndex(int index)
{
    curIndex = std::clamp(index, 0, LastPage());
    SetPlace(PlaceOf(curIndex));
    ShowSeenPages();
}

// A listener may turn to yet another page.
void PageView::pageTo(int index)
{
    if (index == curIndex || index < 0 || index > LastPage())
        return;
    EndDrag();
    const int old = std::exchange(curIndex, index);
    if (IsActiveAndEnabled())
        StartGlide();
    else
        SetDefaultIndex(index);
    onPageChange(old, index);
}

// --- The finger ---

void PageView::LockEvent()
{
    isLocked = true;
    if (!IsDragged())
        return;
    EndDrag();
    StartGlide();
    pageTo(NearestPage());
}

void PageView::OnBeginDrag(const PointerEvent& event)
{
    if (IsDragged())
        return;
    ScrollView::OnBeginDrag(event);
    dragStart = Place();
    dragStartTime = Clock::GameTime();
}

void PageView::OnEndDrag(const PointerEvent& event)
{
    const bool wasDragged = IsDragged();
    ScrollView::OnEndDrag(event);
    if (!wasDragged || IsDragged())
        return;
    StartGlide();
    const int page = PageAfterDrag();
    onSwipe(page);
    pageTo(page);
}

int PageView::PageAfterDrag() const
{
    const float way = Place() - dragStart, seconds = Clock::GameTime() - dragStartTime;
    if (seconds < maxSpeedCheckTime && std::abs(way) > dragSpeedLimit * seconds)
        if (const int next = curIndex + (way > 0 ? 1 : -1); next >= 0 && next <= LastPage())
            return next;
    return NearestPage();
}

// Half-way between two pages it is the left one.
int PageView::NearestPage() const
{
    const float page = std::ceil(Place() * static_cast<float>(LastPage()) - 0.5f);
    return std::clamp(static_cast<int>(page), 0, LastPage());
}

// --- The way to the open page ---

void PageView::StartGlide()
{
    glideStart = Place();
    glideTime = 0;
}

void PageView::Glide()
{
    const float target = PlaceOf(curIndex);
    if (std::abs(Place() - target) < 1e-6f)
        return;
    glideTime += Clock::DeltaTime();
    const float left = 1 - Clamp01(glideTime * recoverSpeed);
    SetPlace(Lerp(target, glideStart, left * left * left));
}

void PageView::OnLateUpdate()
{
    if (!IsDragged())
        Glide();
    ShowSeenPages();
    ScrollView::OnLateUpdate();
}

void PageView::ShowSeenPages()
{
    int seen = 0;
    const float place = Place() * static_cast<float>(LastPage());
    for (int i = 0; i <= LastPage(); ++i) {
        const bool isSeen = std::abs(place - static_cast<float>(i)) < 1 - Unseen;
        content->Child(i)->SetActive(isSeen);
        seen += isSeen;
    }
    if (seen == 1 && content->Child(curIndex)->IsActive())
        std::exchange(onPageChangeComplete, nullptr)();
}

void PageView::Describe(Fields& field)
{
    ScrollView::Describe(field);
    field("recoverSpeed", recoverSpeed);
    field("dragSpeedLimit", dragSpeedLimit);
    field("maxSpeedCheckTime", maxSpeedCheckTime);
}
