#include "engine/widgets/LoopList.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/scene/Fields.h"

namespace {
constexpr int NothingPlaced = -2;
}

void LoopList::Refill(int newCount, int firstIndex)
{
    count = std::max(0, newCount);
    target = -1;
    StopMovement();
    if (!content || !row)
        return;
    row->SetActive(false);
    if (tops.empty())
        idleRows.Prefill(row, 1, content); // scrolling needs one more than is seen at rest
    MeasureRows();
    for (Row& old : rows)
        old.index = -1;
    lastShown = NothingPlaced;
    SetOffset(OffsetOf(firstIndex));
    PlaceRows();
}

void LoopList::RefreshRows()
{
    for (std::size_t i = 0; i < rows.size(); ++i)
        if (rows[i].index >= 0)
            Fill(rows[i].node, rows[i].index);
}

void LoopList::Clear()
{
    Refill(0);
}

void LoopList::ScrollTo(int index, float speed)
{
    StopMovement();
    target = speed > 0 ? index : -1;
    scrollSpeed = speed;
    if (speed > 0 || !content)
        return;
    SetOffset(OffsetOf(index));
    PlaceRows();
}

void LoopList::OnLateUpdate()
{
    if (IsDragged())
        target = -1;
    if (target >= 0)
        ScrollOn(Clock::DeltaTime());
    ScrollView::OnLateUpdate();
    PlaceRows();
}

void LoopList::MeasureRows()
{
    const float templateHeight = row->LocalRect().height;
    tops.assign(1, 0);
    for (int i = 0; i < count; ++i)
        tops.push_back(tops.back() + (rowHeight ? rowHeight(i) : templateHeight) + spacing);
    const float height = count > 0 ? tops.back() - spacing : 0;
    content->SetSize({ content->LocalRect().width, height });
}

float LoopList::Offset() const
{
    return ContentRect().Max().y - GetNode().LocalRect().Max().y;
}
void LoopList::SetOffset(float offset)
{
    MoveContent({ 0, offset - Offset() });
}

// Where the window must be for a row to stand at its upper edge, or as near as the list's end allows.
float LoopList::OffsetOf(int index) const
{
    if (count == 0)
        return 0;
    const float end = content->LocalRect().height - GetNode().LocalRect().height;
    return std::clamp(
        tops[static_cast<std::size_t>(std::clamp(index, 0, count - 1))], 0.f, std::max(0.f, end));
}

void LoopList::ScrollOn(float seconds)
{
    const float left = OffsetOf(target) - Offset();
    const float step = std::min(std::abs(left), scrollSpeed * seconds);
    SetOffset(Offset() + std::copysign(step, left));
    if (step == std::abs(left))
        target = -1;
}

// Gives rows to the indices that can be seen now. Those that went out of sight are taken first.
void LoopList::PlaceRows()
{
    if (!content || !row || tops.empty())
        return;
    const float upper = Offset(), lower = upper + GetNode().LocalRect().height;
    const auto next = std::upper_bound(tops.begin(), tops.end(), upper + spacing);
    const auto end = std::lower_bound(tops.begin(), tops.end(), lower);
    const int first = std::max(0, static_cast<int>(next - tops.begin()) - 1);
    const int last = std::min(count, static_cast<int>(end - tops.begin())) - 1;
    if (first == firstShown && last == lastShown)
        return;
    firstShown = first;
    lastShown = last;

    for (Row& old : rows)
        if (old.index < first || old.index > last)
            old.index = -1;
    // Filling a row may refill the list.
    for (int index = firstShown; index <= lastShown; ++index)
        if (std::none_of(
                rows.begin(), rows.end(), [index](const Row& shown) { return shown.index == index; }))
            Show(TakeRow(), index);
    std::erase_if(rows, [this](const Row& old) {
        if (old.index < 0 && old.node)
            idleRows.FreeToPool(old.node);
        return old.index < 0;
    });
}

LoopList::Row& LoopList::TakeRow()
{
    for (Row& old : rows)
        if (old.index < 0 && old.node)
            return old;
    return rows.emplace_back(Row { idleRows.CreateObject(row) });
}

void LoopList::Show(Row& shown, int index)
{
    shown.index = index;
    const auto place = static_cast<std::size_t>(index);
    RectLayout layout = shown.node->GetRectLayout();
    const float height = tops[place + 1] - tops[place] - spacing;
    layout.anchorMin.y = layout.anchorMax.y = 1;
    layout.size.y = height;
    layout.position.y = -tops[place] - height * (1 - layout.pivot.y);
    shown.node->SetRectLayout(layout);
    shown.node->SetActive(true);
    Fill(shown.node, index);
}

void LoopList::Fill(Ref<Node> shown, int index)
{
    if (fillRow && shown)
        Guarded("Filling a list's row", [&] { fillRow(*shown, index); });
}

void LoopList::Describe(Fields& field)
{
    ScrollView::Describe(field);
    field("row", row);
    field("spacing", spacing);
}
