/*
 * Loads pictures from a local test server into images and notes the stages of each load as
 * letters. The server counts its requests, which tells a shared or cached picture from one fetched
 * anew. A load is over when the WebRender node has left the scene, so the tests step frames until
 * then before they compare anything.
 */
#include "common_ui/WebImage.h"

#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

namespace {
class WebImageTest : public testing::Test {
protected:
    WebImageTest()
    {
        // Each test gets its own folders, so pictures stored by one test cannot spare another its
        // request.
        Application::SetFolders(folder / "data", folder / "content");
        // The unusual size of 2 by 1 lets the test recognise this very picture in the sprites.
        SDL_Surface* twoPixels = SDL_CreateRGBSurfaceWithFormat(0, 2, 1, 32, SDL_PIXELFORMAT_RGBA32);
        IMG_SavePNG(twoPixels, (folder / "cake.png").c_str());
        SDL_FreeSurface(twoPixels);
        server.Get("/cake.png", [this](const httplib::Request&, httplib::Response& response) {
            ++requests;
            response.set_content(*Files::Read(folder / "cake.png"), "image/png");
        });
    }
    // Runs before the members are destroyed, so the scene is gone before the server and the folder
    // are.
    ~WebImageTest() override { Scene::Clear(); }

    static Image* MakeImage() { return Node::CreateRect("Image", nullptr)->Add<Image>(); }
    // Notes each stage by a letter.
    WebImage& Ask(const std::string& url, Image* image, std::string& stages)
    {
        const auto note = [&stages](char stage) { return [&stages, stage] { stages += stage; }; };
        return WebImage::Get()
            .Load(url)
            .Into(image)
            .SetFadeTime(0)
            .WithStartAction(note('s'))
            .WithDownloadedAction(note('d'))
            .WithLoadedAction(note('l'))
            .WithErrorAction([&stages](const std::string&) { stages += '!'; })
            .WithEndAction(note('e'));
    }
    static void PlayUntilGone()
    {
        // The download needs real time and the scene needs frames, so each round gives both. The
        // limit of 2000 rounds, at least four seconds, keeps a stuck load from hanging the test.
        for (int i = 0; i < 2000 && Scene::Find("WebRender"); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            StepFrame(0.05);
        }
        EXPECT_FALSE(Scene::Find("WebRender"));
    }

    TestFolder folder;
    TestServer server;
    // Atomic because the server answers on threads of its own while the test reads the count.
    std::atomic<int> requests = 0;
};

TEST_F(WebImageTest, IsFetchedOnceForAllWhoWantIt)
{
    Image *first = MakeImage(), *second = MakeImage(), *later = MakeImage();
    std::string stages[3];
    // The second load joins while the first is under way, and the third starts after both are
    // gone. All three must hear the same stages from a single request.
    Ask(server.Url("/cake.png"), first, stages[0]).Start();
    Ask(server.Url("/cake.png"), second, stages[1]).Start();
    PlayUntilGone();
    Ask(server.Url("/cake.png"), later, stages[2]).Start();
    PlayUntilGone();
    EXPECT_EQ(requests, 1);
    for (const std::string& heard : stages)
        EXPECT_EQ(heard, "sdle");
    for (const Image* image : { first, second, later })
        EXPECT_TRUE(image->GetSprite() && image->GetSprite()->Size() == Vec2(2, 1));
}

TEST_F(WebImageTest, WhoeverWaitsHearsOfAFailure)
{
    std::string stages[4];
    Ask(server.Url("/nothing.png"), MakeImage(), stages[0]).Start();
    Ask(server.Url("/nothing.png"), MakeImage(), stages[1]).Start();
    // A name without a server and an empty address fail before the start action, hence no 's'; the
    // end action still comes.
    Ask("cake.png", MakeImage(), stages[2]).Start();
    Ask("", MakeImage(), stages[3]).Start();
    PlayUntilGone();
    EXPECT_EQ(stages[0], "s!e");
    EXPECT_EQ(stages[1], "s!e");
    EXPECT_EQ(stages[2], "!e");
    EXPECT_EQ(stages[3], "!e");
}

TEST_F(WebImageTest, IsForgottenOnRequest)
{
    std::string stages;
    for (int i = 0; i < 2; ++i) {
        // Without the cache the second round has to ask the server again, which makes two
        // requests.
        Ask(server.Url("/cake.png"), MakeImage(), stages).SetCached(false).Start();
        PlayUntilGone();
    }
    EXPECT_EQ(requests, 2);
}
}
