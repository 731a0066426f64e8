#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

namespace {
using testing::HasSubstr;

class Lamp final : public Component {
public:
    enum class Mode { Steady, Blinking };

    void OnCreate() override { powerAtCreation = power; }
    void Describe(Fields& field) override
    {
        field("power", power);
        field("mode", mode, { "steady", "blinking" });
        field("switch", button);
        field("neighbours", neighbours);
        field("plug", plug);
    }

    int power = 40;
    int powerAtCreation = 0;
    Mode mode = Mode::Steady;
    Ref<Node> button;
    std::vector<Ref<Lamp>> neighbours;
    Ref<Template> plug;
};

struct PlugSource final : AssetSource {
    Sprite* FindSprite(std::string_view) override { return nullptr; }
    Font* FindFont(std::string_view) override { return nullptr; }
    AnimationClip* FindClip(std::string_view) override { return nullptr; }
    AudioClip* FindAudio(std::string_view) override { return nullptr; }
    Template* FindTemplate(std::string_view name) override
    {
        return plug && plug->Name() == name ? plug.get() : nullptr;
    }
    std::unique_ptr<Template> plug;
};

class TemplateTest : public testing::Test {
protected:
    TemplateTest()
    {
        ComponentTypes::Register<Lamp>("Lamp");
        Scene::Clear();
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors.emplace_back(line);
        });
    }
    ~TemplateTest() override
    {
        Scene::Clear();
        AssetSource::Use(nullptr);
        Log::SetSink(nullptr);
    }

    std::vector<std::string> errors;
};

TEST_F(TemplateTest, BuildsTheTreeThatItsJsonTells)
{
    const Template street("street", Json::parse(R"({
        "name": "Street", "layer": "Game", "size": [400, 200],
        "children": [
            { "name": "Left", "position": [1, 2, 3], "rotation": 90, "scale": 2, "active": false,
              "Lamp": { "power": 60, "mode": "blinking", "switch": "Button", "neighbours": ["../Right"] },
              "children": [{ "name": "Button" }] },
            { "name": "Right", "anchor": "stretchBottom", "size": [-20, 50], "position": [0, 30], "Lamp": { "enabled": false } }
        ] })"));
    EXPECT_THAT(errors, testing::IsEmpty());
    EXPECT_TRUE(Scene::Roots().empty());

    Node* made = street.Instantiate(nullptr);
    EXPECT_EQ(made->Name(), "Street(Clone)");
    Node* left = made->FindPath("Left");
    EXPECT_EQ(left->LocalPosition(), (Vec3 { 1, 2, 3 }));
    EXPECT_EQ(left->GetLayer(), Layer::Game);
    Lamp* lamp = left->Get<Lamp>();
    EXPECT_EQ(lamp->mode, Lamp::Mode::Blinking);
    EXPECT_EQ(lamp->button, left->FindPath("Button"));
    Node* right = made->FindPath("Right");
    EXPECT_EQ(lamp->neighbours.at(0), right->Get<Lamp>());
    EXPECT_EQ(right->LocalRect().Size(), (Vec2 { 380, 50 }));
    EXPECT_FALSE(right->Get<Lamp>()->IsEnabled());

    EXPECT_EQ(lamp->powerAtCreation, 0);
    left->SetActive(true);
    EXPECT_EQ(lamp->powerAtCreation, 60);
}

TEST_F(TemplateTest, CopiesOfLiveObjectsReferToThemselves)
{
    Node* root = Node::Create("row");
    Node* outside = Node::Create("outside");
    Node* card = Node::Create("card", root);
    Node* button = Node::Create("button", card);
    auto* lamp = card->Add<Lamp>();
    lamp->button = button;
    lamp->power = 5;
    lamp->neighbours = { lamp, outside->Add<Lamp>(), nullptr };

    Node* copy = card->CopyTo(root);
    EXPECT_EQ(copy->Name(), "card(Clone)");
    EXPECT_EQ(copy->SiblingIndex(), 1);
    const auto copied = copy->Get<Lamp>();
    EXPECT_EQ(copied->power, 5);
    EXPECT_EQ(copied->button, copy->FindPath("button"));
    EXPECT_EQ(copied->neighbours.at(0), copied);
    EXPECT_EQ(copied->neighbours.at(1), outside->Get<Lamp>());
    EXPECT_FALSE(copied->neighbours.at(2));
}

TEST_F(TemplateTest, FindsAssetsWhenTheyComeLaterOrAnew)
{
    PlugSource source;
    AssetSource::Use(&source);
    const Template lamp("lamp", Json::parse(R"({ "Lamp": { "plug": "plug" } })"));
    for (int round = 0; round < 2; ++round) {
        source.plug = std::make_unique<Template>("plug", Json::object());
        EXPECT_EQ(lamp.Instantiate(nullptr)->Get<Lamp>()->plug, source.plug.get());
    }
}

TEST_F(TemplateTest, MistakesAreNamedAndLeftOut)
{
    const Template broken("broken", Json::parse(R"({
        "color": 1, "layer": "Cellar", "scale": "big", "Lmap": {},
        "children": [ 7, { "name": "A", "Lamp": { "power": "much", "mode": "off", "switch": "Nowhere", "colour": 1 } },
            { "Lamp": { "power": 3.4e38 } } ] })"));
    const std::vector<std::string> expected { "color", "Cellar", "scale", "Lmap", "children", "power",
        "\"off\" is none of steady, blinking", "colour", "too large", "Nowhere" };
    ASSERT_EQ(errors.size(), expected.size()) << testing::PrintToString(errors);
    for (std::size_t i = 0; i < expected.size(); ++i)
        EXPECT_THAT(errors[i], HasSubstr(expected[i]));
    EXPECT_EQ(broken.Instantiate(nullptr)->FindPath("A")->Get<Lamp>()->power, 40);
}

}
