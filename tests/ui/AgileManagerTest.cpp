#include "ui/AgileManager.h"

#include "engine/draw/Drawable.h"
#include "engine/draw/SpriteRenderer.h"
#include "ui/UITest.h"

using testing::ElementsAre;

namespace {

class AgileManagerTest : public UITest {
protected:
    Node* star = Node::CreateRect("star", ui);
};

TEST_F(AgileManagerTest, FliesFromTheBoardOntoAButtonOnAnyScreen)
{
    Node* button = Node::CreateRect(
        "button", ui, { .anchorMin = { 1, 1 }, .anchorMax = { 1, 1 }, .position = { -120, -90 } });
    Node* item = Node::Create("item", board);
    item->SetLocalPosition({ -300, -250 });
    for (const Vec2 screen : { Vec2 { 1080, 2400 }, { 1080, 1920 }, { 1440, 3200 } }) {
        Screen::SetSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
        Wait(0.05f);
        const auto seenBy = [](const char* camera, const Node* node) {
            return Scene::Find(camera)->Get<Camera>()->WorldToScreen(node->Position()).XY();
        };
        std::vector<Vec2> places;
        Node* flying = nullptr;
        AgileManager::Mode1("Hop")
            .Image("coin")
            .MoveFromTo(item->Position(), button->Position())
            .OnStart([&](Node* node) { flying = node; })
            .OnTweenComplete([&](int, int, UITweenType) { places.push_back(seenBy("AgileCamera", flying)); })
            .Play();
        const Vec2 start = seenBy("AgileCamera", flying), wantedStart = seenBy("MergeCamera", item);
        EXPECT_LT((start - wantedStart).Length(), 0.5f);
        Wait(0.6f);
        ASSERT_EQ(places.size(), 1u);
        EXPECT_LT((places[0] - seenBy("UICamera", button)).Length(), 0.5f);
        EXPECT_FALSE(flying->IsActive());
    }
}

TEST_F(AgileManagerTest, CarriesAnObject)
{
    Ref<Node> gift = Node::Create("gift", board);
    AgileManager::Mode1("Move")
        .Object(gift)
        .Delay(0.2f)
        .MoveFromTo({}, { 1, 1 })
        .OnAllComplete(Note("landed"))
        .Play();
    EXPECT_FALSE(gift->IsActive());
    Wait(0.3f);
    EXPECT_TRUE(gift->IsActiveInHierarchy());
    EXPECT_EQ(gift->GetLayer(), Layer::Agile);
    Wait(0.6f);
    EXPECT_THAT(notes, ElementsAre("landed"));
    EXPECT_FALSE(gift);
    EXPECT_THROW(AgileManager::Mode1("Move").Image("coin").Object(star), std::logic_error);
}

TEST_F(AgileManagerTest, LaterFlightsAreInFront)
{
    std::vector<int> orders;
    const auto fly = [&] {
        Node* flying = nullptr;
        AgileManager::Mode1("Move")
            .Image("coin")
            .MoveFromTo({}, { 1, 1 })
            .OnStart([&](Node* node) { flying = node; })
            .Play();
        orders.push_back(flying->Get<SortingGroup>()->SortingOrder());
    };
    Wait(1.2f);
    fly();
    fly();
    Wait(1.2f);
    fly();
    EXPECT_THAT(orders, ElementsAre(0, 1, 0));
}

// One that fails must not hold up the others, nor run again.
TEST_F(AgileManagerTest, ActionsAtTimesRunOnce)
{
    bool isReady = false;
    AgileManager::Mode2("Move", star)
        .TimeAction(0.1f,
            [this](Node*) {
                notes.push_back("fails");
                throw std::runtime_error("…");
            })
        .TimeAction(0.1f, [this](Node* node) { notes.push_back(node->Name()); })
        .TimeAction(
            0.2f, [this](Node*) { notes.push_back("ready"); }, [&] { return isReady; })
        .TimeAction(99, [this](Node*) { notes.push_back("with the end"); })
        .MoveFromTo({}, { 1, 1 })
        .Play();
    const auto step = [](float seconds) {
        for (auto frames = std::lround(seconds * 60); frames-- > 0;) {
            try {
                AgileManager::Update();
            } catch (const std::runtime_error&) {
            }
            StepFrame(1 / 60.0);
        }
    };
    step(0.4f);
    EXPECT_THAT(notes, ElementsAre("fails", "star"));
    isReady = true;
    step(0.2f);
    EXPECT_THAT(notes, ElementsAre("fails", "star", "ready", "with the end"));
}

TEST_F(AgileManagerTest, AWaitingModeWithoutAnAnimationHoldsNothingUp)
{
    AgileManager::Mode2("Unknown", star).Delay(0.1f).OnAllComplete(Note("unknown")).Play();
    AgileManager::Mode2("Grow", nullptr).Delay(0.1f).OnAllComplete(Note("nothing")).Play();
    AgileManager::Mode2("Grow", star).Delay(0.1f).OnAllComplete(Note("grown")).Play();
    Wait(0.5f);
    EXPECT_THAT(notes, ElementsAre("unknown", "nothing", "grown"));
}

TEST_F(AgileManagerTest, GoesOnWithTheSameObject)
{
    Mode1Agile& mode = AgileManager::Mode1("Move");
    std::vector<Node*> flying;
    const auto note = [&](Node* node) { flying.push_back(node); };
    EXPECT_THROW(mode.GoOn("Grow"), std::logic_error);
    mode.Image("coin").MoveFromTo({}, { 1, 1 }).OnStart(note).OnAllComplete([&] {
        mode.HangOn();
        mode.GoOn("Grow").OnStart(note).OnAllComplete(Note("end")).Play();
    });
    mode.Play();
    Wait(1);
    EXPECT_THAT(notes, ElementsAre("end"));
    ASSERT_EQ(flying.size(), 2u);
    EXPECT_EQ(flying[0], flying[1]);
    EXPECT_FALSE(flying[0]->IsActive());
}

TEST_F(AgileManagerTest, PlaysOnACopy)
{
    Ref<Node> copy;
    AgileManager::Mode3("Grow", star).OnStart([&](Node* node) { copy = node; }).Play();
    EXPECT_FALSE(star->IsActive());
    EXPECT_EQ(copy->Parent(), ui);
    Wait(0.4f);
    EXPECT_TRUE(star->IsActive());
    EXPECT_FALSE(copy);
}

TEST_F(AgileManagerTest, PlaysOnSeveralInTurn)
{
    std::vector<Node*> stars { star, Node::CreateRect("second", ui), Node::CreateRect("third", ui) };
    AgileManager::Mode2s("Grow", stars)
        .DelySapce(0.2f)
        .OnComplete([this](const ModeGroup::GroupEventArgs& member) {
            notes.push_back(member.obj->Name() + (member.IsOmega ? " is the last" : ""));
        })
        .Play();
    Wait(0.3f);
    EXPECT_THAT(notes, ElementsAre("star"));
    Wait(0.5f);
    EXPECT_THAT(notes, ElementsAre("star", "second", "third is the last"));
}

// Whoever asked for it is gone when its object leaves.
TEST_F(AgileManagerTest, NobodyHearsOfWhatBeginsWhileTheGameEnds)
{
    const auto grow = [this] { AgileManager::Mode2("Grow", star).OnAllComplete(Note("grown")).Play(); };
    Node::CreateRect("window", ui)->Add<UIAgileObject>()->OnAllComplete(grow).Play("Grow");
    AgileManager::Quit();
    star->Destroy();
    EXPECT_THAT(notes, ElementsAre());
}
}
