/*
 * Builds small trees of nodes with layout components, lets a frame pass and compares the resulting
 * rectangles. Changes to a tree take effect with the next StepFrame, or at once through
 * Layout::Rebuild, so one of them has to come before ExpectAt. Coordinates start in the middle of
 * the screen and grow upwards, so what hangs from the top of a node has falling y values.
 */
#include "WidgetScreen.h"

namespace {

class LayoutTest : public WidgetScreen {
protected:
    // Where a node's middle lies and how large it is, from the middle of the screen.
    static void ExpectAt(const Node* node, Rect place)
    {
        // The place holds the lower left corner and the size. The size is compared exactly, the
        // corner with some tolerance, as it has gone through world units, of which one is 100
        // layout units.
        const Rect local = node->LocalRect();
        EXPECT_EQ(local.Size(), place.Size()) << node->Path();
        const Vec3 corner = node->LocalToWorld(local.Min()) * 100;
        EXPECT_NEAR(corner.x, place.x, 0.01f) << node->Path();
        EXPECT_NEAR(corner.y, place.y, 0.01f) << node->Path();
    }
};

TEST_F(LayoutTest, RowsPlaceActiveChildrenAndFollowChanges)
{
    Node* row = Make(R"({ "size": [1000, 200],
        "LayoutGroup": { "direction": "row", "spacing": [10, 0], "left": 20, "align": [0, 0.5] }, "children": [
            { "name": "A", "size": [100, 100] },
            { "name": "Hidden", "size": [100, 100], "active": false },
            { "name": "Ignored", "size": [30, 30], "LayoutElement": { "ignored": true } },
            { "name": "B", "size": [50, 50], "LayoutElement": { "preferredSize": [200, -1] } },
            { "name": "C", "size": [1, 80], "LayoutElement": { "flexible": [1, 0] } } ] })");
    StepFrame(1 / 60.0);
    // The row begins at -500 and has 20 free at the left. A takes 100 and the gap 10, which puts B
    // at -370; B takes its preferred 200, and C gets what is left from -160 to 500, thus 660.
    ExpectAt(row->FindPath("A"), { -480, -50, 100, 100 });
    ExpectAt(row->FindPath("Ignored"), { -15, -15, 30, 30 });
    // A preferred height of -1 leaves the node's own height, here 50.
    ExpectAt(row->FindPath("B"), { -370, -25, 200, 50 });
    ExpectAt(row->FindPath("C"), { -160, -40, 660, 80 });

    row->FindPath("Hidden")->SetActive(true);
    row->FindPath("B")->SetSiblingIndex(0);
    StepFrame(1 / 60.0);
    ExpectAt(row->FindPath("B"), { -480, -25, 200, 50 });
    ExpectAt(row->FindPath("A"), { -270, -50, 100, 100 });
    // B now comes first and ends at -280, A follows up to -170, and Hidden comes after the next
    // gap.
    ExpectAt(row->FindPath("Hidden"), { -160, -50, 100, 100 });

    row->FindPath("A")->Destroy();
    // Places the children without waiting for a frame. With A gone, Hidden moves up to the gap
    // behind B.
    Layout::Rebuild(row);
    ExpectAt(row->FindPath("Hidden"), { -270, -50, 100, 100 });

    row->Get<LayoutGroup>()->SetEnabled(false);
    row->FindPath("B")->SetActive(false);
    StepFrame(1 / 60.0);
    // A disabled group leaves its children where they were, even though B has made room.
    ExpectAt(row->FindPath("Hidden"), { -270, -50, 100, 100 });
}

TEST_F(LayoutTest, ColumnsAndGridsGrowWithWhatIsInThem)
{
    Node* column = Make(R"({ "size": [400, 10], "pivot": [0.5, 1], "FitContent": { "width": false },
        "LayoutGroup": { "direction": "column", "spacing": [0, 20], "top": 5, "bottom": 15, "align": [0.5, 1] },
        "children": [
            { "name": "Title", "size": [300, 60] },
            { "name": "Grid", "size": [330, 1], "FitContent": { "width": false },
              "LayoutGroup": { "direction": "grid", "cell": [100, 50], "spacing": [10, 10], "align": [0, 1] },
              "children": [ { "name": "1" }, { "name": "2" }, { "name": "3" }, { "name": "4", "size": [1, 1] } ] } ] })");
    // Nodes without a rectangle take no part.
    StepFrame(1 / 60.0);
    // Just the fourth child has a rectangle so far, so the grid has one row. The column's height
    // is 5 + 60 + 20 + 50 + 15 = 150, and the grid ends 15 above its lower edge.
    ExpectAt(column->FindPath("Grid"), { -165, -135, 330, 50 });
    ExpectAt(column, { -200, -150, 400, 150 });

    // Having a size makes them take part, whatever it is, since the grid gives them its cells.
    // Three cells with two gaps need 320 of 330, so the fourth starts a second row, and grid and
    // column grow by 50 + 10.
    for (const char* name : { "Grid/1", "Grid/2", "Grid/3" })
        column->FindPath(name)->SetSize({ 1, 1 });
    StepFrame(1 / 60.0);
    ExpectAt(column->FindPath("Title"), { -150, -65, 300, 60 });
    ExpectAt(column->FindPath("Grid/3"), { 55, -135, 100, 50 });
    ExpectAt(column->FindPath("Grid/4"), { -165, -195, 100, 50 });
    ExpectAt(column, { -200, -210, 400, 210 });
}

TEST_F(LayoutTest, AShortRowMayFillItsParent)
{
    Node* window = Make(
        R"({ "size": [500, 100], "children": [{ "name": "Row", "anchor": "left", "pivot": [0, 0.5], "size": [1, 100],
        "FitContent": { "height": false, "fillsParent": true }, "LayoutGroup": { "align": [0.5, 0.5] },
        "children": [{ "name": "Card", "size": [300, 50] }] }] })");
    StepFrame(1 / 60.0);
    // The card needs 300, but the row takes the window's 500, so the card is centred in the
    // window.
    ExpectAt(window->FindPath("Row/Card"), { -150, -25, 300, 50 });
    window->SetSize({ 700, 100 });
    StepFrame(1 / 60.0);
    ExpectAt(window->FindPath("Row"), { -350, -50, 700, 100 });
    ExpectAt(window->FindPath("Row/Card"), { -150, -25, 300, 50 });
    window->FindPath("Row/Card")->SetSize({ 900, 50 });
    StepFrame(1 / 60.0);
    // Content wider than the window wins: the row takes 900 and keeps its left edge, so it sticks
    // out at the right.
    ExpectAt(window->FindPath("Row"), { -350, -50, 900, 100 });
}

TEST_F(LayoutTest, WhatYieldsMakesRoomInAFullColumn)
{
    Node* column
        = Make(R"({ "size": [100, 100], "LayoutGroup": { "direction": "column", "align": [0.5, 0.5] },
        "children": [{ "name": "Name", "size": [100, 40] },
            { "name": "Words", "size": [100, 50], "LayoutElement": { "yields": true } }] })");
    StepFrame(1 / 60.0);
    // The two need 90 of 100, so nothing has to yield and 5 stay free above and below.
    ExpectAt(column->FindPath("Words"), { -50, -45, 100, 50 });
    column->FindPath("Name")->SetSize({ 100, 75 });
    StepFrame(1 / 60.0);
    ExpectAt(column->FindPath("Name"), { -50, -25, 100, 75 });
    // The name takes 75, which leaves 25 of the 50 that the words ask for.
    ExpectAt(column->FindPath("Words"), { -50, -50, 100, 25 });
}

TEST_F(LayoutTest, ARowThatShrinksStaysWithinItsNode)
{
    Node* row = Make(R"({ "size": [100, 40], "LayoutGroup": { "shrinks": true },
        "children": [{ "name": "Name", "size": [200, 40] }] })");
    StepFrame(1 / 60.0);
    EXPECT_FLOAT_EQ(row->LocalScale().x, 0.5f);
    row->FindPath("Name")->SetSize({ 80, 40 });
    StepFrame(1 / 60.0);
    // The row is not enlarged beyond its own scale, though 80 in 100 would allow 1.25.
    EXPECT_FLOAT_EQ(row->LocalScale().x, 1);
}

TEST_F(LayoutTest, TheRootFillsScreensOfAllShapes)
{
    // With a match of 1 the height is 2400 and the width follows: 1536 * 2400 / 2048 = 1800. With
    // 0 the width is 1080 and the height is 1300 * 1080 / 540 = 2600.
    struct {
        int width, height;
        float match;
        Vec2 size;
    } screens[] { { 1080, 2400, 1, { 1080, 2400 } }, { 1536, 2048, 1, { 1800, 2400 } },
        { 540, 1300, 0, { 1080, 2600 } } };
    Node* corner = Make(R"({ "anchor": "topRight", "size": [10, 10], "pivot": [1, 1] })");
    for (const auto& screen : screens) {
        Screen::SetSize(screen.width, screen.height);
        root->Get<UIRoot>()->SetMatch(screen.match);
        StepFrame(1 / 60.0);
        EXPECT_EQ(root->LocalRect().Size(), screen.size);
        // The pivot is the node's upper right corner, so its position must be seen at the very
        // corner of the screen.
        const Vec3 seen = Camera::All()[0]->WorldToScreen(corner->Position());
        EXPECT_NEAR(seen.x, screen.width, 0.1f);
        EXPECT_NEAR(seen.y, screen.height, 0.1f);
    }
}

}
