/*
 * Plays the real game up to the home screen or the board and watches adverts there as a player
 * would, through buttons and waiting. It checks that only taking the reward at the end pays, that
 * the pointing finger disappears behind an advert, and that adverts become available once there is
 * a network.
 */
#include "economy/HeartManager.h"
#include "engine/device/Device.h"
#include "framework/CountDownManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GameTest.h"

#include <gmock/gmock.h>

// Adverts in the game itself.
class AdvertsTest : public GameTest {
protected:
    // The pretended network outlives the case, so it is put back even when an assertion ends the
    // case early.
    ~AdvertsTest() override { Device::PretendNetwork(Reachability::LocalNetwork); }

    void Press(const char* button)
    {
        Play(0.6); // quick clicks are ignored
        Click(button);
    }
    bool WaitForAdvert()
    {
        return PlayUntil(LongEnough, [] { return QuillvanePlugin::Ads.IsActive("AddHeart"); });
    }
};

TEST_F(AdvertsTest, ARewardIsForThoseWhoSeeTheEnd)
{
    Start();
    EnterHome();
    ASSERT_TRUE(WaitForAdvert());
    int rewards = 0;
    const auto show = [&rewards] { return QuillvanePlugin::Ads.ShowAds("VideoTest", [&] { ++rewards; }); };

    ASSERT_TRUE(show());
    Play(5);
    ASSERT_TRUE(IsShown("UIAdvert"));
    // The button for the reward is still hidden after 5 seconds, so closing now pays nothing.
    EXPECT_FALSE(Scene::Find("TakeBtn")->IsActiveInHierarchy());
    Press("ButtonClose");
    Play(1);
    EXPECT_FALSE(IsShown("UIAdvert"));
    EXPECT_EQ(rewards, 0);

    ASSERT_TRUE(show());
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return Scene::Find("TakeBtn")->IsActiveInHierarchy(); }));
    // Reaching the end is not enough; the reward is paid after TakeBtn has been pressed.
    EXPECT_EQ(rewards, 0);
    Press("TakeBtn");
    Play(1);
    EXPECT_EQ(rewards, 1);
}

TEST_F(AdvertsTest, NobodyPointsAtTheBoardBehindOne)
{
    const auto isPointing = [] {
        for (const char* finger : { "FingerDrag(Clone)", "FingerClick(Clone)", "FingerDoubleClick(Clone)" })
            if (const Node* node = Scene::Find(finger); node && node->IsActiveInHierarchy())
                return true;
        return false;
    };
    Start();
    EnterBoard();
    ASSERT_TRUE(WaitForAdvert());
    // The finger must have been seen first, or its absence behind the advert would prove nothing.
    ASSERT_TRUE(PlayUntil(5, isPointing));
    ASSERT_TRUE(QuillvanePlugin::Ads.ShowAds("VideoTest"));
    Play(0.5);
    EXPECT_FALSE(PlayUntil(5, isPointing));
}

TEST_F(AdvertsTest, NeedANetwork)
{
    Device::PretendNetwork(Reachability::None);
    Start();
    EnterHome();
    Play(3);
    EXPECT_EQ(QuillvanePlugin::Ads.GetResult("AddHeart"), ShowResult::AdsNotFill);
    // The game keeps running, so adverts have to recover without a new launch.
    Device::PretendNetwork(Reachability::LocalNetwork);
    EXPECT_TRUE(WaitForAdvert());
}
