#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "framework/ScreenAdaption.h"
#include "home/AdaptationRoom.h"
#include "shell/AdaptationGameCamera.h"

#include <gtest/gtest.h>

TEST(GameAdaptationTest, BoardsAndRoomsFitEveryScreen)
{
    struct Case {
        int width, height; // of the screen
        float cameraSize, roomScale;
    };
    ScreenAdaption::Instance().Init(1080, 2400);
    auto* camera = Node::Create("Camera")->Add<Camera>();
    camera->GetNode().Add<AdaptationGameCamera>();
    auto* room = Node::Create("Room")->Add<AdaptationRoom>();
    room->SetRoomAdaptation({});
    for (const auto& [width, height, cameraSize, roomScale] :
        std::initializer_list<Case> { { 1080, 2400, 1155.56f, 2400 / 2340.f }, // all of the picture's height
            { 1000, 2500, 1300, 2700 / 2340.f }, // as wide as the design, and taller
            { 1000, 2000, 1155.56f, 1200 / 1080.f }, // what matters fills the width
            { 1200, 2000, 1155.56f, 2400 / 1920.f }, // or the height
            { 1600, 2000, 1155.56f, 1920 / 1440.f } }) { // all of its width
        Screen::SetSize(width, height);
        ScreenAdaption::Instance().RefreshScreen();
        EXPECT_NEAR(camera->Size(), cameraSize, 0.01) << width;
        EXPECT_FLOAT_EQ(room->GetRoomWidth(), 1440 * roomScale) << width;
    }
    Scene::Clear();
}
