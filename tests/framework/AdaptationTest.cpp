#include "framework/Adaptation.h"

#include "engine/RegisterComponents.h"
#include "engine/core/JsonRecords.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "framework/RegisterComponents.h"
#include "framework/ScreenAdaption.h"
#include "framework/TestContent.h"

#include <gmock/gmock.h>

using testing::FloatEq;

namespace {

class AdaptationTest : public testing::Test {
protected:
    AdaptationTest()
    {
        RegisterEngineComponents();
        RegisterFrameworkComponents();
        ScreenAdaption::Instance().Init(1080, 2400);
        UseScreen(1080, 2400);
    }
    ~AdaptationTest() override
    {
        Scene::Clear();
        UseScreen(1080, 2400);
    }
    static void UseScreen(int width, int height, float notch = 0, float bar = 0)
    {
        Screen::SetSize(width, height);
        Screen::SetSafeArea({ 0, bar, static_cast<float>(width), static_cast<float>(height) - notch - bar });
    }
};

TEST_F(AdaptationTest, CamerasShowTheWholeDesign)
{
    Node* node = Node::Create("camera");
    auto* camera = node->Add<Camera>();
    node->Add<AdaptationCamera>();
    EXPECT_THAT(camera->Size(), FloatEq(1200));
    UseScreen(1080, 1920);
    EXPECT_THAT(camera->Size(), FloatEq(1200));
    UseScreen(1080, 2640);
    EXPECT_THAT(camera->Size(), FloatEq(1320));
}

TEST_F(AdaptationTest, PanelsKeepClearOfTheNotch)
{
    const auto topOf = [](float notch, float offset, float bar = 0) {
        UseScreen(1080, 2400, notch, bar);
        const Template panel { "panel",
            { { "size", { 100, 100 } }, { "AdaptationFringe", { { "offset", offset } } } } };
        return panel.Instantiate(nullptr)->GetRectLayout().anchorMax.y;
    };
    EXPECT_THAT(topOf(0, 30), FloatEq(0.5f)); // left alone
    EXPECT_THAT(topOf(80, 30), FloatEq(1 - 50 / 2400.f));
    EXPECT_THAT(topOf(80, 100), FloatEq(1 - 80 / 2400.f));
    EXPECT_THAT(topOf(200, 0), FloatEq(0.5f));
    EXPECT_THAT(topOf(80, 30, 120), FloatEq(1 - 50 / 2400.f)); // whatever the system's bar takes
}

TEST_F(AdaptationTest, WindowsStandOnTheSystemsBar)
{
    const Template window { "window",
        { { "anchor", "stretch" }, { "AdaptationFoot", { { "offset", 40 } } } } };
    const Node* node = window.Instantiate(nullptr);
    const auto footWith = [node](float bar) {
        Screen::SetSafeArea({ 0, bar, 1080, 2400 - bar });
        return node->GetRectLayout().anchorMin.y;
    };
    EXPECT_THAT(footWith(100), FloatEq(60 / 2400.f));
    EXPECT_THAT(footWith(30), FloatEq(0));
}

TEST_F(AdaptationTest, BackdropsThatStretchAreAsLargeAsTheScreen)
{
    TestContent content;
    content.AddSprite("hills");
    const Template backdrop {
        "backdrop", Json::parse(R"({
        "SpriteRenderer": { "sprite": "hills", "mode": "sliced", "size": [10.8, 24] }, "AdaptationSpriteBG": { "stretches": true } })")
    };
    const Node* node = backdrop.Instantiate(nullptr);
    const auto* camera = Node::Create("camera")->Add<Camera>();
    camera->GetNode().Add<AdaptationCamera>();
    for (const int height : { 1440, 1920, 2400, 2640 }) {
        UseScreen(1080, height);
        const Vec2 size = node->Get<SpriteRenderer>()->Size() * node->LocalScale().x;
        EXPECT_THAT(size.y, FloatEq(camera->Size() * 2)) << height;
        EXPECT_THAT(size.x / size.y, FloatEq(1080.f / static_cast<float>(height)));
    }
}

TEST_F(AdaptationTest, PicturesCoverTheirCanvas)
{
    const Template canvas { "canvas", Json::parse(R"({ "size": [1000, 2000], "children": [
        { "name": "picture", "size": [500, 500], "AdaptationScaleToFill": { "canvas": ".." } }] })") };
    const Node* picture = canvas.Instantiate(nullptr)->Child(0);
    EXPECT_THAT(picture->LocalScale().x, FloatEq(4));
}

}
