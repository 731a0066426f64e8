#include "engine/core/Log.h"
#include "engine/widgets/Graphic.h"
#include "shell/GameTest.h"

#include <gmock/gmock.h>

namespace {
class VideoLoaderTest : public GameTest {
protected:
    VideoLoaderTest()
    {
        opening = Opening::Film;
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors.emplace_back(line);
        });
    }
    ~VideoLoaderTest() override { Log::SetSink(nullptr); }

    static bool IsFilm() { return Scene::Find("VideoPlayer"); }

    std::vector<std::string> errors;
};
}

TEST_F(VideoLoaderTest, TheFilmComesOnceAndLeavesNothingBehind)
{
    Start();
    EXPECT_TRUE(IsFilm());
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return !IsFilm(); }));
    EXPECT_FALSE(GameBundleManager::HasLoaded("ui/ui_film"));
    EnterHome();
    EXPECT_THAT(errors, testing::IsEmpty());
    Stop();
    Start();
    EXPECT_FALSE(IsFilm());
    EXPECT_FALSE(GameBundleManager::HasLoaded("ui/ui_film"));
}

TEST_F(VideoLoaderTest, CanBeSkippedBeforeTheButtonIsSeen)
{
    Start();
    const auto skip = [] { return Scene::Find("SkipBtn")->Get<Image>(); };
    Play(4.9);
    EXPECT_EQ(skip()->GetColor().a, 0);
    Play(0.6);
    EXPECT_GT(skip()->GetColor().a, 0.3f);
    Stop();
    DB::DeleteKey("WatchedStartVideo");
    Start();
    Play(0.1);
    Click("SkipBtn");
    Play(0.1);
    EXPECT_FALSE(IsFilm());
    EnterHome();
}
