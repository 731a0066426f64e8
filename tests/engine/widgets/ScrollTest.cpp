/*
 * Drags, throws and jumps go through scroll views, page views and loop lists, with checks on which
 * view moves, how far and what is filled in. Drag leaves the finger down until Up, so a test can
 * look at a view while it is held; Wait lets gliding and springing back end. A normalized position
 * of 1 is the top or the right end, so dragging upwards lowers y. Cell pools and the search for an
 * item's place are checked without touches.
 */
#include "WidgetScreen.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/LoopList.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/ScrollUtils.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UIButtonTool.h"

#include <map>

namespace {

class ScrollTest : public WidgetScreen {
protected:
    // The list sits in the middle of three screens of pages, so it is in view when the pages stand
    // at 0.5. One button covers its whole 4000 units, so a touch on the list also begins on the
    // button.
    static constexpr const char* Pages = R"({ "size": [1000, 1000], "Image": {}, "Mask": {},
        "ScrollView": { "content": "Pages", "vertical": false },
        "children": [ { "name": "Pages", "size": [3000, 1000], "children": [
            { "name": "List", "size": [1000, 1000], "Image": {},
              "ScrollView": { "content": "Rows", "horizontal": false },
              "children": [ { "name": "Rows", "size": [1000, 4000], "pivot": [0.5, 1], "children": [
                  { "name": "Button", "anchor": "stretch", "size": [0, 0], "Image": {}, "Button": {} } ] } ] } ] } ] })";
};

TEST_F(ScrollTest, ADragGoesToTheViewThatCanFollowIt)
{
    const auto pages = Make(Pages)->Get<ScrollView>();
    const auto list = root->FindDeep("List")->Get<ScrollView>();
    int clicks = 0, releases = 0;
    root->FindDeep("Button")->Get<Button>()->clicked.Add([&clicks] { ++clicks; });
    root->FindDeep("Button")->Add<UIButtonTool>()->SetOnPointerUp([&releases] { ++releases; });
    // From half-way both views could move either way, so one that stays still does so by choice
    // and not for lack of room.
    pages->SetNormalizedPosition({ 0.5f, 0 });
    list->SetNormalizedPosition({ 0, 0.5f });

    Drag({ 0, -200 }, { 10, 200 });
    EXPECT_EQ(releases, 1) << "the button lets go when the list takes over";
    EXPECT_LT(list->NormalizedPosition().y, 0.45f);
    EXPECT_EQ(pages->NormalizedPosition().x, 0.5f);
    Up({ 10, 200 });
    // The thrown list must come to rest first, or its gliding would look like an answer to the
    // next drag.
    Wait(3);

    const float resting = list->NormalizedPosition().y;
    Drag({ 200, 0 }, { -200, 10 });
    // A way of 400 out of the 2000 that can be scrolled is 0.2, less what the drag needs to begin.
    EXPECT_GT(pages->NormalizedPosition().x, 0.6f);
    Up({ -200, 10 });
    EXPECT_EQ(list->NormalizedPosition().y, resting);
    EXPECT_EQ(clicks, 0);

    Wait(3);
    pages->SetNormalizedPosition({ 0.5f, 0 });
    Drag({ 0, 0 }, { 200, 200 });
    EXPECT_EQ(pages->NormalizedPosition().x, 0.5f) << "on the exact diagonal, the list moves";
    Up({ 200, 200 });

    Wait(3);
    Tap({ 0, 0 });
    EXPECT_EQ(clicks, 1);
}

// Who can be pulled sideways follows a finger that goes mostly up, but no page turns by that.
TEST_F(ScrollTest, APageTurnsOnlySideways)
{
    for (const bool isPage : { true, false }) {
        const auto view
            = Make(isPage ? R"({ "size": [1000, 1000], "Image": {}, "PageView": { "content": "All" },
            "children": [{ "name": "All", "size": [3000, 1000], "children": [{}, {}, {}] }] })"
                          : R"({ "size": [1000, 1000], "Image": {},
            "ScrollView": { "content": "All", "vertical": false }, "children": [{ "name": "All", "size": [3000, 1000] }] })")
                  ->Get<ScrollView>();
        Wait(1);
        const float before = view->NormalizedPosition().x;
        // This goes 100 sideways and 400 up. The plain view takes the sideways part, the page view
        // none of it.
        Drag({ 100, -200 }, { 0, 200 });
        EXPECT_EQ(view->NormalizedPosition().x == before, isPage);
        Up({ 0, 200 });
    }
}

TEST_F(ScrollTest, ItGlidesOnAndComesBackFromBeyondItsEnds)
{
    const auto list = Make(
        R"({ "size": [500, 1000], "Image": {}, "ScrollView": { "content": "Rows", "horizontal": false },
        "children": [ { "name": "Rows", "size": [500, 3000], "Image": {} } ] })")
                          ->Get<ScrollView>();
    list->SetNormalizedPosition({ 0, 1 });
    Drag({ 0, 200 }, { 0, -100 });
    EXPECT_GT(list->NormalizedPosition().y, 1.02f) << "an elastic list can be pulled beyond its end";
    // The 300 units of the finger are 0.15 of the 2000 that can be scrolled, so a stiff list would
    // stand near 1.15.
    EXPECT_LT(list->NormalizedPosition().y, 1.1f) << "but gives less than the finger asks";
    Up({ 0, -100 });
    Wait(2);
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, 1);

    // The few frames make the drag fast enough to throw the list.
    Drag({ 0, 0 }, { 0, 300 }, 6);
    Up({ 0, 300 });
    const float thrown = list->NormalizedPosition().y;
    Wait(0.2);
    EXPECT_LT(list->NormalizedPosition().y, thrown - 0.02f);
    list->StopMovement();
    const float stopped = list->NormalizedPosition().y;
    Wait(0.2);
    EXPECT_EQ(list->NormalizedPosition().y, stopped);

    Drag({ 0, 0 }, { 0, 100 });
    const float place = list->ContentRect().y;
    list->MoveContent({ 0, 300 }); // something has come or gone below the finger
    Move({ 0, 120 });
    // The 300 from outside and the 20 of the finger add up. A drag that counted from its old start
    // would lose the 300 again.
    EXPECT_FLOAT_EQ(list->ContentRect().y, place + 320);
    Up({ 0, 120 });

    list->SetMovement(ScrollView::Movement::Clamped);
    list->SetNormalizedPosition({ 0, 0.9f });
    // The 800 units would lead to 0.9 + 800 / 2000 = 1.3, but a clamped list stops at its end even
    // under the finger.
    Drag({ 0, 400 }, { 0, -400 });
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, 1);
}

TEST_F(ScrollTest, ALoopListKeepsItsRowsAndFillsThemWithWhatIsSeen)
{
    const auto list = Make(R"({ "size": [500, 1000], "Image": {},
        "LoopList": { "content": "Rows", "row": "Rows/Row", "horizontal": false, "spacing": 10 },
        "children": [ { "name": "Rows", "anchor": "stretchTop", "pivot": [0.5, 1], "size": [0, 100], "children": [
            { "name": "Row", "size": [500, 190], "Image": {} } ] } ] })")
                          ->Get<LoopList>();
    std::map<Node*, int> shown;
    int fills = 0;
    list->SetFillRow([&](Node& row, int index) {
        // The map keeps what a row was last filled with. Rows out of use stay in it, so indices
        // counts the active ones.
        shown[&row] = index;
        ++fills;
    });

    const auto indices = [&shown] {
        std::vector<int> all;
        for (auto [row, index] : shown)
            if (row->IsActive())
                all.push_back(index);
        std::sort(all.begin(), all.end());
        return all;
    };
    list->Refill(1000);
    StepFrame(1 / 60.0);
    // A row and its gap take 200, so five of them fill the 1000 of the view.
    EXPECT_EQ(indices(), (std::vector { 0, 1, 2, 3, 4 }));
    const Node& first
        = *std::find_if(shown.begin(), shown.end(), [](auto entry) { return entry.second == 0; })->first;
    EXPECT_NEAR(first.Position().y * 100, 500 - 95, 0.1f);

    list->ScrollTo(500);
    EXPECT_EQ(indices(), (std::vector { 500, 501, 502, 503, 504 }));
    // Ten rows further are 2000 units, which take one second at a speed of 2000.
    list->ScrollTo(510, 2000);
    Wait(1.1);
    EXPECT_EQ(indices(), (std::vector { 510, 511, 512, 513, 514 }));
    // Five rows fill the view, and a sixth is needed while the first and the last are cut off.
    EXPECT_LE(shown.size(), 6u) << "rows come back instead of being made anew";
    // The list has 1000 rows, so a place beyond the end leads to the last five.
    list->ScrollTo(5000);
    EXPECT_EQ(indices(), (std::vector { 995, 996, 997, 998, 999 }));

    fills = 0;
    Wait(0.1);
    EXPECT_EQ(fills, 0);
    list->RefreshRows();
    EXPECT_EQ(fills, 5);

    // Row 0 and its gap take 900 and row 1 ends at 990. Row 2 would begin at 1000, right at the
    // lower edge, and is not seen.
    list->SetRowHeight([](int index) { return index == 0 ? 890.f : 90.f; });
    list->Refill(3);
    EXPECT_EQ(indices(), (std::vector { 0, 1 }));
    list->Clear();
    EXPECT_EQ(indices(), std::vector<int> {});
}

TEST_F(ScrollTest, CellsComeBackInsteadOfBeingMadeAnew)
{
    const Node* cell = Make(R"({ "size": [100, 100] })");
    Node* idle = Make(R"({ "size": [100, 100] })");
    LoopScrollCellPool pool;
    pool.Prefill(cell, 2, idle);
    EXPECT_EQ(idle->ChildCount(), 2);
    Node* first = pool.CreateObject(cell);
    Node* second = pool.CreateObject(cell);
    // The pool held two, so this one is made anew. It too belongs to idle, as do those handed out,
    // which gives three children.
    Node* third = pool.CreateObject(cell);
    EXPECT_EQ(idle->ChildCount(), 3);

    // A cell may have been moved elsewhere while in use; giving it back has to bring it home.
    first->SetParentKeepingLocal(root);
    for (Node* each : { first, second, third })
        pool.FreeToPool(each);
    EXPECT_EQ(first->Parent(), idle);
    EXPECT_FALSE(first->IsActive());
    // The pool still remembers the third, which was given back last. It has to pass over it and
    // hand out the second.
    third->Destroy();
    EXPECT_EQ(pool.CreateObject(cell), second) << "the last one that is still there";
    EXPECT_TRUE(second->IsActive());
}

TEST_F(ScrollTest, AnItemOfARowOrColumnIsFound)
{
    const struct {
        const char *view, *group;
        int index;
        bool inverse;
        float offset, position;
    } cases[] {
        { R"("horizontal": false)", R"("direction": "column", "spacing": [0, 20])", 5, true, 0, 0.4f },
        { R"("horizontal": false)", R"("direction": "column", "spacing": [0, 20])", 5, true, -100, 0.5f },
        { R"("horizontal": false)", R"("direction": "column", "spacing": [0, 20])", 11, true, 0, 0 },
        { R"("vertical": false)", R"("direction": "row", "spacing": [20, 0])", 5, false, 0, 0.6f },
        { R"("vertical": false)", R"("direction": "row", "spacing": [20, 0])", 0, false, -50, 0 },
        // No such lists.
        { R"("vertical": false)", R"("direction": "column")", 5, false, 0, 0 },
        { R"("vertical": true)", R"("direction": "column")", 5, true, 0, 1 },
        { R"("vertical": false, "horizontal": false)", R"("direction": "column")", 5, true, 0, 1 },
    };
    for (const auto& [view, group, index, inverse, offset, position] : cases) {
        const std::string json = std::string(R"({ "size": [500, 500], "ScrollView": { "content": "All", )")
            + view + R"( }, "children": [{ "name": "All", "size": [1500, 1500], "LayoutGroup": { )" + group
            + R"( }, "children": [{ "name": "Item", "size": [100, 100] }] }] })";
        const auto list = Make(json.c_str())->Get<ScrollView>();
        // The one item stands for a long list, as the place comes from its size and the spacing.
        // Item 5 begins at 5 * 120 = 600 of the 1000 that can be scrolled, so at 0.6, or 0.4 when
        // inverse; an offset of -100 makes that 0.5. Item 11 at 1320 is held at the end. Where the
        // group and the scroll direction don't match, the start comes back: 0, or 1 when inverse.
        EXPECT_FLOAT_EQ(ScrollUtils::GetScrollViewNormalizedPosition(*list, index, inverse, offset), position)
            << view << group << index;
    }
}

}
