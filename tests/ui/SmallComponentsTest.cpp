#include "engine/animation/Clip.h"
#include "ui/AnimationSpeed.h"
#include "ui/FramedPicture.h"
#include "ui/UITest.h"

namespace {

using SmallComponentsTest = UITest;

TEST_F(SmallComponentsTest, AWheelRunsDownOverTheWayItHasToGo)
{
    content.AddClip("Turn", 100);
    content.AddTemplate("Wheel", R"({ "ClipPlayer": { "clips": ["Turn"], "playsOnEnable": false },
        "AnimationSpeed": { "curve": { "keys": [{ "time": 0, "value": 1, "outTangent": -1 }, { "time": 1, "value": 0, "inTangent": -1 }] } } })");
    Node* wheel = content.FindTemplate("Wheel")->Instantiate(board);
    auto* clip = wheel->Get<ClipPlayer>();
    auto* speed = wheel->Get<AnimationSpeed>();
    speed->SetDurationByArea(1, 2)
        .OnAllComplete(Note("at rest"))
        .Play("Turn"); // 4 seconds, half as fast on the mean
    Wait(2);
    EXPECT_NEAR(clip->Speed(), 0.5, 0.02);
    EXPECT_TRUE(notes.empty());
    Wait(2.1f);
    EXPECT_EQ(notes.size(), 1u);
    EXPECT_NEAR(clip->Time(), 2, 0.05);
}

class ShownFrames final : public FramedPicture {
public:
    std::vector<std::string> sprites;

private:
    void ShowSprite(std::string_view spriteName) override { sprites.emplace_back(spriteName); }
};

TEST_F(SmallComponentsTest, PicturesFollowEachOther)
{
    ComponentTypes::Register<ShownFrames>("ShownFrames");
    content.AddTemplate(
        "Flag", R"({ "ShownFrames": { "prefix": "flag", "frameCount": 3, "frameRate": 10 } })");
    content.AddTemplate("Puff",
        R"({ "ShownFrames": { "prefix": "puff", "frameCount": 3, "frameRate": 10, "bLoop": false, "defaultSprite": "none" } })");
    auto* flag = content.FindTemplate("Flag")->Instantiate(board)->Get<ShownFrames>();
    auto* puff = content.FindTemplate("Puff")->Instantiate(board)->Get<ShownFrames>();
    Wait(0.05f);
    flag->ResetToBeginningPos();
    puff->ResetToBeginningPos();
    flag->sprites.clear();
    puff->sprites.clear();
    Wait(0.5f);
    EXPECT_THAT(flag->sprites, testing::ElementsAre("flag2", "flag3", "flag1", "flag2"));
    ASSERT_GT(puff->sprites.size(), 3u);
    EXPECT_EQ(puff->sprites[0], "puff2");
    EXPECT_EQ(puff->sprites[1], "puff3");
    EXPECT_EQ(puff->sprites[2], "none");
}
}
