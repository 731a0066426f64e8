#include "engine/scene/Node.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

namespace {

class NodeTest : public testing::Test {
protected:
    NodeTest() { Scene::Clear(); }
    ~NodeTest() override { Scene::Clear(); }

    static void ExpectNear(Vec3 actual, Vec3 expected)
    {
        EXPECT_LT((actual - expected).Length(), 1e-3f)
            << actual.x << ", " << actual.y << ", " << actual.z << " instead of " << expected.x << ", "
            << expected.y << ", " << expected.z;
    }
};

TEST_F(NodeTest, PlacesAddUpFromTheRoot)
{
    Node* root = Node::Create("root");
    Node* arm = Node::Create("arm", root);
    Node* hand = Node::Create("hand", arm);
    root->SetLocalPosition({ 10, 0, 5 });
    root->SetLocalScale(2);
    arm->SetLocalPosition({ 1, 0 });
    arm->SetLocalEulerAngles({ 0, 0, 90 });
    hand->SetLocalPosition({ 3, 0, 1 });
    ExpectNear(hand->Position(), { 12, 6, 7 });

    root->SetLocalPosition({ 0, 0 });
    ExpectNear(hand->Position(), { 2, 6, 2 });

    hand->SetPosition({ 2, 2 });
    ExpectNear(hand->LocalPosition(), { 1, 0, 0 });
    ExpectNear(hand->WorldToLocal(hand->LocalToWorld({ 4, 5, 6 })), { 4, 5, 6 });
    hand->SetRotation(30);
    ExpectNear(hand->LocalEulerAngles(), { 0, 0, -60 });
}

TEST_F(NodeTest, TurnsAboutTheUprightAxisFlatten)
{
    Node* card = Node::Create("card");
    card->SetLocalEulerAngles({ 0, 60, 0 });
    ExpectNear(card->LocalToWorld({ 2, 3 }), { 1, 3 });
    card->SetLocalEulerAngles({ 0, 180, 0 });
    ExpectNear(card->LocalToWorld({ 2, 3 }), { -2, 3 });
    card->SetLocalEulerAngles({ 60, 0, 90 });
    ExpectNear(card->LocalToWorld({ 2, 0 }), { 0, 1 });
}

TEST_F(NodeTest, ChangesFamilyKeepingEitherPlace)
{
    Node* from = Node::Create("from");
    from->SetLocalPosition({ 5, 5 });
    from->SetLocalScale(2);
    from->SetLocalEulerAngles({ 0, 0, 90 });
    Node* to = Node::Create("to");
    to->SetLocalPosition({ -5, 0 });
    to->SetLocalScale(4);
    Node* node = Node::Create("node", from);
    node->SetLocalPosition({ 1, 0 });

    node->SetParentKeepingWorld(to);
    ExpectNear(node->Position(), { 5, 7 });
    ExpectNear(node->LocalScale(), { 0.5f, 0.5f, 0.5f });
    EXPECT_FLOAT_EQ(node->Rotation(), 90);

    node->SetParentKeepingLocal(from);
    ExpectNear(node->LocalPosition(), { 2.5f, 1.75f });
    EXPECT_EQ(to->ChildCount(), 0);

    from->SetParentKeepingLocal(node); // refused
    EXPECT_EQ(from->Parent(), nullptr);
}

TEST_F(NodeTest, RectanglesFollowTheirParents)
{
    Node* screen = Node::CreateRect("screen", nullptr, { .size = { 1000, 2000 } });
    Node* bar = Node::CreateRect("bar", screen,
        { .anchorMin = { 0, 1 },
            .anchorMax = { 1, 1 },
            .pivot = { 0.5f, 1 },
            .position = { 0, -10 },
            .size = { -40, 100 } });
    EXPECT_EQ(bar->LocalRect(), (Rect { -480, -100, 960, 100 }));
    ExpectNear(bar->Position(), { 0, 990 });

    Node* badge = Node::CreateRect(
        "badge", bar, { .anchorMin = { 1, 0 }, .anchorMax = { 1, 0 }, .size = { 50, 50 } });
    ExpectNear(badge->Position(), { 480, 890 });
    screen->SetSize({ 500, 2000 });
    ExpectNear(badge->Position(), { 230, 890 });

    badge->SetPosition({ 0, 940 });
    EXPECT_EQ(badge->AnchoredPosition(), (Vec2 { -230, 50 }));
    badge->SetLocalPosition({ 10, -100, 3 });
    EXPECT_EQ(badge->AnchoredPosition(), (Vec2 { -220, 0 }));
    EXPECT_EQ(badge->Position().z, 3);

    bar->SetSize({ 200, 80 });
    EXPECT_EQ(bar->LocalRect().Size(), (Vec2 { 200, 80 }));
    EXPECT_EQ(bar->SizeDelta(), (Vec2 { -300, 80 }));
}

TEST_F(NodeTest, IsFoundByNameAndPath)
{
    Node* hidden = Node::Create("Room");
    hidden->SetActive(false);
    Node* hiddenMask = Node::Create("Mask", hidden);
    Node* scene = Node::Create("Scene");
    Node* emptyRoom = Node::Create("Room", scene);
    Node* room = Node::Create("Room", scene);
    Node* mask = Node::Create("Mask", room);

    EXPECT_EQ(Scene::Find("Mask"), mask);
    EXPECT_EQ(Scene::Find("Room/Mask"), mask);
    EXPECT_EQ(Scene::Find("Scene/Room/Mask"), mask);
    EXPECT_EQ(Scene::Find("Scene/Mask"), nullptr);
    EXPECT_EQ(scene->FindPath("Room"), emptyRoom);
    EXPECT_EQ(scene->FindPath("Room/Mask"), mask);
    EXPECT_EQ(scene->FindPath("Mask"), nullptr);
    EXPECT_EQ(scene->FindDeep("Mask"), mask);
    EXPECT_EQ(mask->FindPath("../../Room"), emptyRoom);

    mask->SetActive(false);
    EXPECT_EQ(Scene::Find("Room/Mask"), hiddenMask);
}

TEST_F(NodeTest, WhoUsesWhatWasNotFoundHearsItsName)
{
    const Node* scene = Node::Create("Scene");
    const Ref<Node> missing = scene->FindDeep("Lamp");
    EXPECT_THAT([&] { missing->SetActive(true); },
        testing::ThrowsMessage<std::logic_error>(testing::HasSubstr("\"Lamp\"")));
}

TEST_F(NodeTest, SiblingsChangePlaces)
{
    Node* row = Node::Create("row");
    Node* a = Node::Create("a", row);
    Node* b = Node::Create("b", row);
    Node* c = Node::Create("c", row);
    a->SetAsLastSibling();
    c->SetSiblingIndex(-5);
    EXPECT_EQ(row->Child(0), c);
    EXPECT_EQ(row->Child(1), b);
    EXPECT_EQ(row->Child(2), a);
    EXPECT_EQ(row->Child(3), nullptr);
    EXPECT_EQ(a->SiblingIndex(), 2);
}

TEST_F(NodeTest, DrawsWithItsParentUntilItHasALayerOfItsOwn)
{
    Node* screen = Node::Create("screen");
    Node* item = Node::Create("item", screen);
    screen->SetLayer(Layer::UI);
    EXPECT_EQ(Node::Create("new", item)->GetLayer(), Layer::UI);
    item->SetLayer(Layer::Drag);
    EXPECT_EQ(item->Child(0)->GetLayer(), Layer::Drag);
}

}
