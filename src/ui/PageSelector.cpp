/*
 * Lays out a bar of tabs by their horizontal anchors and slides these when another tab opens. Init
 * places them at once, while StartMove keeps the present edges as the start and OnUpdate blends
 * them towards the new ones over moveDuration. Icon, label and height change immediately in Open;
 * only the edges slide.
 */
#include "ui/PageSelector.h"

#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"

#include <fmt/format.h>

Button* PageSelector::GetButton(int index) const
{
    const Node* button = GetNode().FindDeep(fmt::format("Btn{}", index + 1));
    return button ? button->Get<Button>() : nullptr;
}

void PageSelector::Init(int index)
{
    Open(index);
    // With the time already used up, IsMoving is false and PlaceTabs goes straight to the target
    // edges.
    movedFor = moveDuration;
    PlaceTabs();
}

bool PageSelector::CanClickBtn(int index)
{
    if (IsMoving() || index == curIndex)
        return false;
    StartMove(index);
    return true;
}

void PageSelector::StartMove(int index)
{
    Open(index);
    // Starts from where the edges are now, so that a call during a slide doesn't make the tabs
    // jump.
    start = edges;
    movedFor = 0;
}

void PageSelector::Open(int index)
{
    curIndex = index;
    for (int i = 0; i < TabCount; ++i)
        ShowTab(i);
}

void PageSelector::ShowTab(int index) const
{
    const bool isOpen = index == curIndex;
    Node& tab = GetButton(index)->GetNode();
    tab.SetAnchoredPosition({ 0, isOpen ? deltaY : btnPosY });
    tab.FindPath("Text")->SetActive(isOpen);
    const auto icon = tab.FindPath("BtnImg")->Get<Image>();
    icon->SetSprite(AssetSource::Current().FindSprite(icons[index] + (isOpen ? "" : "_1")));
    icon->SetNativeSize();
}

void PageSelector::OnUpdate()
{
    if (!IsMoving())
        return;
    movedFor += Clock::DeltaTime();
    PlaceTabs();
}

PageSelector::Edges PageSelector::EdgesFor(int index) const
{
    Edges all {};
    // The open tab counts as bigItemTime closed ones: at 1.57 a closed tab gets 1 / 5.57, about
    // 0.18 of the bar, and the open one about 0.28.
    const float width = 1 / (bigItemTime + TabCount - 1);
    for (int i = 0; i < TabCount; ++i)
        all[i + 1] = all[i] + (i == index ? bigItemTime : 1) * width;
    return all;
}

void PageSelector::PlaceTabs()
{
    const Edges target = EdgesFor(curIndex);
    for (int i = 0; i <= TabCount; ++i)
        edges[i] = Lerp(start[i], target[i], Clamp01(movedFor / moveDuration));
    for (int i = 0; i < TabCount; ++i) {
        Node& tab = GetButton(i)->GetNode();
        // Read first and written back whole, so that only the x anchors change.
        RectLayout layout = tab.GetRectLayout();
        layout.anchorMin.x = edges[i];
        layout.anchorMax.x = edges[i + 1];
        tab.SetRectLayout(layout);
    }
}

void PageSelector::Describe(Fields& field)
{
    field("icons", icons);
    field("moveDuration", moveDuration);
    field("bigItemTime", bigItemTime);
    field("deltaY", deltaY);
    field("btnPosY", btnPosY);
}
