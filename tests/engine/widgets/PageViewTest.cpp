/*
 * Swipes, drags and calls turn the pages of a PageView, and the tests check the page chosen, the
 * place reached and the pages left active. Two things are told apart: CurIndex changes when a turn
 * begins, while the content needs some frames to arrive, hence the waits. The fixture opens the
 * third page and records the turns in changes.
 */
#include "WidgetScreen.h"

#include "engine/widgets/PageView.h"

#include <vector>

namespace {

// Five pages as wide as the screen; the third is open.
class PageViewTest : public WidgetScreen {
protected:
    PageViewTest()
    {
        // The start page is set before the listener is added, so changes begins empty.
        pages->SetDefaultIndex(2);
        pages->onPageChange.Add([this](int from, int to) { changes.push_back({ from, to }); });
    }

    // The contents reach from -2 to 3 screens, five in all. Page 2 begins at -2 + 0.4 * 5 = 0 and
    // so covers the screen while the contents are in place.
    static constexpr const char* FivePages = R"({ "anchor": "stretch", "size": [0, 0], "Image": {},
        "PageView": { "content": "Contents" }, "children": [
            { "name": "Contents", "anchor": [-2, 0, 3, 1], "size": [0, 0], "children": [
                { "name": "0", "anchor": [0, 0, 0.2, 1], "size": [0, 0] },
                { "name": "1", "anchor": [0.2, 0, 0.4, 1], "size": [0, 0] },
                { "name": "2", "anchor": [0.4, 0, 0.6, 1], "size": [0, 0] },
                { "name": "3", "anchor": [0.6, 0, 0.8, 1], "size": [0, 0] },
                { "name": "4", "anchor": [0.8, 0, 1, 1], "size": [0, 0] } ] } ] })";

    // Over so many pixels to the right, within so many frames.
    void Swipe(float way, int frames)
    {
        // The path lies evenly around the middle. For 250 in 6 frames the finger goes down at
        // -125, then moves to -75, -25, 25, 75 and 125. At least two frames are needed, as the
        // steps are divided by frames - 1.
        Down({ -way / 2, 0 });
        for (int i = 1; i < frames; ++i)
            Move({ way * (static_cast<float>(i) / static_cast<float>(frames - 1) - 0.5f), 0 });
        Up({ way / 2, 0 });
    }
    std::string SeenPages() const
    {
        std::string seen;
        for (const auto& page : pages->Content()->Children())
            if (page->IsActive())
                seen += page->Name();
        return seen;
    }
    // Five pages have four steps between them, so 0.5 is page 2.
    float PageInSight() const { return pages->NormalizedPosition().x * 4; }

    PageView* pages = Make(FivePages)->Get<PageView>();
    std::vector<std::pair<int, int>> changes;
};

TEST_F(PageViewTest, ASwipeTurnsAPageAndASlowDragGoesToTheNearestOne)
{
    struct Case {
        float way;
        int frames, page;
    };
    for (const auto& [way, frames, page] : std::vector<Case> {
             { -250, 6, 3 }, // short, but fast
             { 250, 6, 1 }, { -400, 60, 2 }, // slow, and not half-way
             { -700, 60, 3 }, { 700, 60, 1 }, { 30, 11, 2 }, // too slow for a swipe
         }) {
        // Each case starts from the middle page, whatever the last one left.
        pages->SetDefaultIndex(2);
        Swipe(way, frames);
        EXPECT_EQ(pages->CurIndex(), page) << way << " in " << frames;
        Wait(0.3);
        EXPECT_NEAR(PageInSight(), page, 1e-4);
        EXPECT_EQ(SeenPages(), std::to_string(page));
    }
    pages->SetDefaultIndex(0);
    Swipe(250, 6);
    EXPECT_EQ(pages->CurIndex(), 0) << "there is nothing before the first page";
    Wait(0.3);
    EXPECT_NEAR(PageInSight(), 0, 1e-4);
}

TEST_F(PageViewTest, ThePagesFollowTheFingerInTheSameFrame)
{
    Drag({ 300, 0 }, { 0, 0 });
    const float before = PageInSight();
    // The finger is still down. A tenth of the page width of 1080 moves the view by 0.1 pages,
    // without a frame in between.
    Move({ -108, 0 });
    EXPECT_NEAR(PageInSight(), before + 0.1f, 1e-4);
    EXPECT_EQ(SeenPages(), "23");
    Up({ -108, 0 });
}

TEST_F(PageViewTest, TurningIsToldOnceAndMayLeadFurther)
{
    int settled = 0;
    pages->OnPageChangeComplete([&settled] { ++settled; });
    // This listener turns further while the turn to 3 is still being told. The one of the fixture
    // was added earlier, so it has already noted 2 to 3.
    pages->onPageChange.Add([this](int, int to) {
        if (to == 3)
            pages->pageTo(4);
    });
    pages->pageTo(3);
    // The listener has led there already, so this is no turn; 5 and -1 are no pages and are
    // ignored too.
    pages->pageTo(4);
    pages->pageTo(5);
    pages->pageTo(-1);
    EXPECT_EQ(changes, (std::vector<std::pair<int, int>> { { 2, 3 }, { 3, 4 } }));
    Wait(0.1);
    EXPECT_EQ(settled, 0);
    Wait(0.3);
    // The two turns end in one arrival, so completion is told once.
    EXPECT_EQ(settled, 1);
    EXPECT_NEAR(PageInSight(), 4, 1e-4);
}

TEST_F(PageViewTest, ALockEndsADragAndRefusesTheNextOne)
{
    Drag({ 300, 0 }, { 0, 0 });
    pages->LockEvent();
    Wait(0.3);
    EXPECT_NEAR(PageInSight(), 2, 1e-4) << "not stuck between two pages";
    // The finger is still down from before the lock, but its further way and its release must not
    // count.
    Move({ -300, 0 });
    Up({ -300, 0 });
    Swipe(-250, 6);
    Wait(0.3);
    EXPECT_NEAR(PageInSight(), 2, 1e-4);
    EXPECT_TRUE(changes.empty());
}

}
