/*
 * Feeds flag texts to QuillvaneFlag and checks the pairs it keeps, the defaults it falls back on,
 * and when waiting callbacks run.
 */
#include "sdk/QuillvaneFlag.h"

#include "sdk/SdkTest.h"

using testing::ElementsAre;
using testing::Pair;

using QuillvaneFlagTest = SdkTest;

TEST_F(QuillvaneFlagTest, ReadsPairsOfKeyAndValue)
{
    QuillvaneFlag flags;
    EXPECT_FALSE(flags.IsActive());
    flags.LoadServerFlag("a,1|b,2|a,3");
    EXPECT_THAT(flags.GetDatas(), ElementsAre(Pair("a", "1"), Pair("b", "2")));
    EXPECT_EQ(flags.GetIntFlag("a"), 1);
    EXPECT_EQ(flags.GetIntFlag("c", 7), 7);
    flags.LoadServerFlag("a,1,2");
    EXPECT_THAT(flags.GetDatas(), ElementsAre(Pair("a", "1")));
    // A record without a comma, like "x", and an empty one are skipped, and the new text replaces
    // the earlier pairs.
    flags.LoadServerFlag("x||y,5|z,many");
    EXPECT_THAT(flags.GetDatas(), ElementsAre(Pair("y", "5"), Pair("z", "many")));
    EXPECT_EQ(flags.GetIntFlag("z", 7), 7) << "a word is no number";
    EXPECT_EQ(flags.GetStringFlag("z"), "many");

    flags.LoadServerFlag(" ");
    EXPECT_EQ(QuillvaneFlag().GetIntFlag("y"), 5) << "the device keeps them";
}

TEST_F(QuillvaneFlagTest, WhoWaitsIsToldOnceThereIsSomething)
{
    QuillvaneFlag flags;
    int calls = 0;
    flags.OnComplete([&calls] { ++calls; });
    flags.Update();
    EXPECT_EQ(calls, 0);
    flags.LoadServerFlag("a,1");
    // Loading alone completes nothing: the next Update runs the callback, and the one after must
    // not run it again.
    EXPECT_FALSE(flags.IsLoadComplete());
    flags.Update();
    flags.Update();
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(flags.IsLoadComplete());
}
