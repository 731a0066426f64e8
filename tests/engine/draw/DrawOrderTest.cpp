#include "engine/draw/DrawOrder.h"
#include "RecordingPainter.h"
#include "engine/core/JsonRecords.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

// Pictures tell themselves apart by how red they are.
class DrawOrderTest : public testing::Test {
protected:
    DrawOrderTest()
    {
        Scene::Clear();
        Screen::SetSize(1000, 2000);
        camera = Node::Create("Camera")->Add<Camera>();
        camera->SetSize(1000); // a unit is a pixel
    }
    ~DrawOrderTest() override { Scene::Clear(); }

    Image* Add(int number, Node* parent, int sortingOrder = 0, const RectLayout& layout = {})
    {
        Image* image = Node::CreateRect("Image", parent, layout)->Add<Image>();
        image->SetColor({ static_cast<float>(number), 1, 1, 1 });
        image->SetSortingOrder(sortingOrder);
        return image;
    }
    std::vector<int> Drawn()
    {
        painter.pictures.clear();
        order.Update();
        order.Draw(*camera, painter);
        std::vector<int> numbers;
        for (const auto& picture : painter.pictures)
            numbers.push_back(static_cast<int>(picture.look.color.r));
        return numbers;
    }

    Camera* camera;
    DrawOrder order;
    RecordingPainter painter;
};

TEST_F(DrawOrderTest, GoesBySortingOrderAndThenByTheTree)
{
    Image* first = Add(1, nullptr, 5);
    Add(2, &first->GetNode());
    Add(3, nullptr);
    Image* last = Add(4, nullptr, -1);
    EXPECT_THAT(Drawn(), ElementsAre(4, 2, 3, 1));

    last->SetSortingOrder(9);
    first->GetNode().SetAsLastSibling();
    EXPECT_THAT(Drawn(), ElementsAre(3, 2, 1, 4));

    last->SetEnabled(false);
    first->GetNode().Destroy();
    EXPECT_THAT(Drawn(), ElementsAre(3));
}

TEST_F(DrawOrderTest, KeepsAGroupTogether)
{
    Node* group = Node::Create("Group");
    auto* sorting = group->Add<SortingGroup>();
    Add(1, group, 100);
    Node* inner = Node::Create("Inner", group);
    inner->Add<SortingGroup>()->SetSortingOrder(-1);
    Add(2, inner, 50);
    Add(3, inner, 40);
    Add(4, group);
    Add(5, nullptr, 10);
    EXPECT_THAT(Drawn(), ElementsAre(3, 2, 4, 1, 5));
    sorting->SetSortingOrder(11);
    EXPECT_THAT(Drawn(), ElementsAre(5, 3, 2, 4, 1));
}

TEST_F(DrawOrderTest, MultipliesTheAlphaOfGroups)
{
    Node* outer = Node::Create("Outer");
    auto* outerAlpha = outer->Add<AlphaGroup>();
    outerAlpha->SetAlpha(0.5f);
    Node* inner = Node::Create("Inner", outer);
    inner->Add<AlphaGroup>()->SetAlpha(0.5f);
    Image* image = Add(1, inner);
    image->SetAlpha(0.4f);
    Add(2, outer);
    ASSERT_THAT(Drawn(), ElementsAre(1, 2));
    EXPECT_FLOAT_EQ(painter.pictures[0].look.color.a, 0.1f);
    EXPECT_FLOAT_EQ(painter.pictures[1].look.color.a, 0.5f);

    // What can't be seen is not drawn.
    outerAlpha->SetAlpha(0);
    EXPECT_THAT(Drawn(), IsEmpty());
}

TEST_F(DrawOrderTest, ClipsToAllMasksAround)
{
    auto mask = [](Node* parent, const RectLayout& layout) {
        Node* node = Node::CreateRect("Mask", parent, layout);
        node->Add<Mask>();
        return node;
    };
    Node* outer = mask(nullptr, { .size = { 200, 200 } });
    Node* inner = mask(outer, { .position = { 50, 0 }, .size = { 200, 50 } });
    Add(1, inner);
    Add(2, inner, 0, { .position = { 300, 0 } }); // outside
    Add(3, nullptr);
    ASSERT_THAT(Drawn(), ElementsAre(1, 3));
    EXPECT_EQ(painter.pictures[0].clip, (Rect { -50, -25, 150, 50 }));
    EXPECT_GT(painter.pictures[1].clip.width, 1000);

    inner->SetAnchoredPosition({ 500, 0 });
    EXPECT_THAT(Drawn(), ElementsAre(3));
}

TEST_F(DrawOrderTest, LeavesOutWhatTheCameraDoesNotSee)
{
    Image* image = Add(1, nullptr);
    Add(2, nullptr)->GetNode().SetLayer(Layer::UI);
    camera->SetLayers({ Layer::UI });
    EXPECT_THAT(Drawn(), ElementsAre(2));
    camera->SetLayers({ Layer::Default });
    EXPECT_THAT(Drawn(), ElementsAre(1));
    EXPECT_TRUE(image->IsVisible());

    image->GetNode().SetPosition({ 549, 0 });
    EXPECT_THAT(Drawn(), ElementsAre(1));
    image->GetNode().SetPosition({ 551, 0 });
    EXPECT_THAT(Drawn(), IsEmpty());
    EXPECT_FALSE(image->IsVisible());
}

TEST_F(DrawOrderTest, AGreySpriteIsSeenWhateverItsAlpha)
{
    const Sprite picture { "test", &Texture::White(), { { 0, 0, 1, 1 }, { 100, 100 }, { 0, 0, 100, 100 } } };
    auto* sprite = Node::Create("Sprite")->Add<SpriteRenderer>();
    sprite->SetSprite(const_cast<Sprite*>(&picture));
    sprite->SetGrey(true);
    sprite->SetColor({ 1, 1, 1, 0 });
    ASSERT_THAT(Drawn(), ElementsAre(1));
    EXPECT_EQ(painter.pictures[0].look.color.a, 1);
}

TEST_F(DrawOrderTest, AnImageWhoseContentWasUnloadedIsGone)
{
    auto picture = std::make_unique<Sprite>(
        "test", &Texture::White(), Sprite::Shape { { 0, 0, 1, 1 }, { 100, 100 }, { 0, 0, 100, 100 } });
    Image* image = Add(1, nullptr);
    image->SetSprite(picture.get());
    EXPECT_THAT(Drawn(), ElementsAre(1));
    picture.reset();
    EXPECT_THAT(Drawn(), IsEmpty());
    image->SetSprite(nullptr); // a plain area again
    EXPECT_THAT(Drawn(), ElementsAre(1));
}

TEST_F(DrawOrderTest, CamerasTurnPointsOfTheWorldIntoPixelsAndBack)
{
    struct Case {
        int width, height;
        Vec3 position;
        float size;
        Vec3 world, screen;
    };
    for (const Case& test : { Case { 1000, 2000, { 0, 0, -10 }, 1000, { 0, 0, 0 }, { 500, 1000, 10 } },
             Case { 1000, 2000, { 100000, 100000, -10 }, 1200, { 100600, 98800, 5 }, { 1000, 0, 15 } },
             Case { 1080, 1920, { 0, 0, 0 }, 12, { 6.75f, 12, 0 }, { 1080, 1920, 0 } } }) {
        Screen::SetSize(test.width, test.height);
        camera->GetNode().SetPosition(test.position);
        camera->SetSize(test.size);
        const Vec3 screen = camera->WorldToScreen(test.world), world = camera->ScreenToWorld(test.screen);
        EXPECT_LT((screen - test.screen).Length(), 0.02f);
        EXPECT_LT((world - test.world).Length(), 0.02f);
    }
}

TEST_F(DrawOrderTest, CamerasDrawByTheirOrder)
{
    ComponentTypes::Register<Camera>("Camera");
    const Template cameras("Cameras", Json::parse(R"({ "children": [
        { "name": "Above", "Camera": { "order": 3 } },
        { "name": "Below", "Camera": { "order": -2, "layers": ["UI", "MapUI"] } } ] })"));
    cameras.Instantiate(nullptr);
    ASSERT_EQ(Camera::All().size(), 3u);
    EXPECT_EQ(Camera::All()[0]->GetNode().Name(), "Below");
    EXPECT_EQ(Camera::All()[2]->GetNode().Name(), "Above");
    EXPECT_TRUE(Camera::All()[0]->Sees(Layer::MapUI));
    EXPECT_FALSE(Camera::All()[0]->Sees(Layer::Game));
}
}
