#pragma once

#include "engine/widgets/LoopScrollCellPool.h"
#include "engine/widgets/ScrollView.h"

#include <functional>
#include <vector>

// A long vertical list that only has as many rows as can be seen: `row`, a hidden child of the content, is
// copied for them, and the same copies come back with other indices as the list moves.
class LoopList final : public ScrollView {
public:
    // Fills a row. The same row object comes back for other indices.
    using FillRow = std::function<void(Node& row, int index)>;

    void SetFillRow(FillRow fill) { fillRow = std::move(fill); }
    // Rows of different heights; without it, all are as high as the template.
    void SetRowHeight(std::function<float(int index)> height) { rowHeight = std::move(height); }
    int Count() const { return count; }
    // Shows the list from this row on, every row filled anew.
    void Refill(int newCount, int firstIndex = 0);
    // Fills the rows that are seen again, where they are.
    void RefreshRows();
    void Clear();
    // With speed 0 at once; otherwise in pixels a second.
    void ScrollTo(int index, float speed = 0);

    void OnLateUpdate() override;
    void Describe(Fields& field) override;

private:
    struct Row {
        Ref<Node> node;
        int index = -1; // -1: went out of sight just now
    };

    void MeasureRows();
    // How far the window's upper edge lies below the content's.
    float Offset() const;
    void SetOffset(float offset);
    float OffsetOf(int index) const;
    void ScrollOn(float seconds);
    void PlaceRows();
    Row& TakeRow();
    void Show(Row& shown, int index);
    void Fill(Ref<Node> shown, int index);

    FillRow fillRow;
    std::function<float(int)> rowHeight;
    Ref<Node> row;
    float spacing = 0;
    int count = 0;
    std::vector<Row> rows;
    LoopScrollCellPool idleRows;
    std::vector<float> tops; // of each row below the content's upper edge, and where the next one would be
    int firstShown = 0, lastShown = -1;
    int target = -1; // of a scroll under way
    float scrollSpeed = 0;
};
