#include "home/FocusBuildingCamera.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "home/AdaptationRoom.h"
#include "home/RoomData.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"

namespace {

class FocusBuildingCameraTest : public GameTest {
protected:
    // In the room's corner.
    FocusBuildingCameraTest() { corner.baseView.pos = { 5000, -5000, 0 }; }

    static Camera& TheCamera() { return *GlobalVars::cameraMap; }
    // As many pixels of the room as it could still go on to the right and down.
    static Vec2 Margin()
    {
        const Node* room = GlobalVars::sceneRoot->FindPath("Room");
        const auto area = room->Get<AdaptationRoom>();
        const Rect seen = TheCamera().SeenArea();
        const Vec3 middle = room->Position();
        return { middle.x + area->GetRoomWidth() / 2 - seen.Max().x,
            seen.Min().y - (middle.y - area->GetRoomHeight() / 2) };
    }

    FurnitureData corner;
};

TEST_F(FocusBuildingCameraTest, GoesToAPieceAndBack)
{
    Start();
    EnterHome();
    const float size = TheCamera().Size();
    const Vec3 place = TheCamera().GetNode().Position();
    int calls = 0;
    const Action count = [&calls] { ++calls; };

    FocusBuildingCamera::FocusFurniture(corner, 0, count);
    Play(1);
    EXPECT_EQ(calls, 1);
    EXPECT_FLOAT_EQ(TheCamera().Size(), size * 0.8f);
    EXPECT_NEAR(Margin().x, 0, 0.1) << "it stops at the room's edges";
    EXPECT_NEAR(Margin().y, 0, 0.1);
    FocusBuildingCamera::FocusFurniture(corner, 0, count); // is there already
    EXPECT_EQ(calls, 2);

    // The phone unfolds.
    Screen::SetSize(160, 240);
    Play(0.1);
    EXPECT_NEAR(Margin().y, 0, 0.1);
    Screen::SetSize(108, 240);
    FocusBuildingCamera::FocusRoomCenter(count);
    Play(1);
    EXPECT_EQ(calls, 3);
    EXPECT_FLOAT_EQ(TheCamera().Size(), size);
    EXPECT_EQ(TheCamera().GetNode().Position(), place);
    FocusBuildingCamera::FocusRoomCenter(count);
    EXPECT_EQ(calls, 4);

    // Back before it has set off, and another room on the way.
    FocusBuildingCamera::FocusFurniture(corner, 1, count);
    FocusBuildingCamera::FocusRoomCenter(count);
    Play(2);
    EXPECT_EQ(calls, 6);
    FocusBuildingCamera::FocusFurniture(corner, 0, count);
    Play(0.2);
    FocusBuildingCamera::RefreshFocusData();
    EXPECT_EQ(calls, 7);
    EXPECT_EQ(TheCamera().GetNode().Position(), place);
}
}
