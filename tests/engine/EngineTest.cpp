#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/device/ClipboardHelper.h"
#include "engine/draw/CalmScreen.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"

#include <SDL.h>
#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

struct Witness final : Component {
    void OnApplicationPause(bool isPaused) override { news.push_back(isPaused ? "pause" : "resume"); }
    void OnApplicationQuit() override { news.push_back("quit"); }
    void OnUpdate() override { ++updates; }
    inline static std::vector<std::string> news;
    inline static int updates = 0;
};

class EngineTest : public testing::Test {
protected:
    EngineTest()
        : engine(std::make_unique<Engine>(EngineOptions { .screenWidth = 200,
            .screenHeight = 400,
            .offscreen = true,
            .sound = false,
            .dataFolder = testing::TempDir() }))
    {
        Witness::news.clear();
        Witness::updates = 0;
        Node::Create("Witness")->Add<Witness>();
    }
    static void Send(SDL_EventType type, int window = 0)
    {
        SDL_Event event {};
        event.type = type;
        event.window.event = static_cast<Uint8>(window);
        SDL_PushEvent(&event);
    }
    std::unique_ptr<Engine> engine;
};

TEST_F(EngineTest, APausedGameStandsStill)
{
    engine->RunFrame(0.5);
    const float gameTime = Clock::GameTime();
    const double realTime = Clock::RealTime();
    Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
    engine->RunFrame(0.5);
    engine->SkipFrame(0.5);
    EXPECT_EQ(Witness::updates, 1);
    EXPECT_EQ(Clock::GameTime(), gameTime);
    EXPECT_DOUBLE_EQ(Clock::RealTime(), realTime + 1);

    Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
    engine->RunFrame(0.5);
    EXPECT_EQ(Witness::updates, 2);
    EXPECT_FLOAT_EQ(Clock::GameTime(), gameTime + 0.5f);
    EXPECT_THAT(Witness::news, ElementsAre("pause", "resume"));
}

TEST_F(EngineTest, ACalmScreenDrawsEverySecondPicture)
{
    auto* camera = Node::Create("Camera")->Add<Camera>();
    int pictures = 0;
    camera->afterRender.Add([&pictures] { ++pictures; });
    const auto picturesIn = [&](int frames) {
        const int before = pictures;
        for (int i = 0; i < frames; ++i)
            engine->RunFrame(0.1);
        return pictures - before;
    };
    static bool isCalm;
    isCalm = true;
    EXPECT_EQ(picturesIn(200), 200) << "nobody has said that it is calm";
    CalmScreen::OnlyDecorationMoves = [] { return isCalm; };
    EXPECT_EQ(picturesIn(20), 10);
    EXPECT_EQ(Witness::updates, 220) << "the game goes on at its full rate";
    isCalm = false;
    EXPECT_EQ(picturesIn(20), 20);
    isCalm = true;

    Input::FingerDown(0, { 5, 5 });
    EXPECT_EQ(picturesIn(200), 200) << "a finger rests on it";
    Input::FingerUp(0, { 5, 5 });
    EXPECT_EQ(picturesIn(100), 100);
    EXPECT_EQ(picturesIn(20), 10);
    CalmScreen::OnlyDecorationMoves = nullptr;
}

TEST_F(EngineTest, EndsWhenThePlayerClosesTheWindow)
{
    EXPECT_TRUE(engine->RunFrame(0.02));
    Send(SDL_QUIT);
    EXPECT_FALSE(engine->RunFrame(0.02));
    engine.reset();
    EXPECT_THAT(Witness::news, ElementsAre("quit"));
}

TEST_F(EngineTest, WhatIsCopiedCanBePasted)
{
    ClipboardHelper::Copy("Größe 7");
    char* pasted = SDL_GetClipboardText();
    EXPECT_STREQ(pasted, "Größe 7");
    SDL_free(pasted);
}

TEST_F(EngineTest, TouchesArriveInThePhonesPixels)
{
    std::vector<Touch> touches;
    const Event<const Touch&>::Listener listen = [&touches](const Touch& touch) { touches.push_back(touch); };
    Gestures::TouchStart().Add(listen);
    Gestures::TouchUp().Add(listen);

    SDL_Event mouse {};
    mouse.button = { .type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 50, .y = 100 };
    SDL_PushEvent(&mouse);
    SDL_Event finger {};
    finger.tfinger = { .type = SDL_FINGERDOWN, .fingerId = 123456789, .x = 0.5f, .y = 0.25f };
    SDL_PushEvent(&finger);
    finger.type = SDL_FINGERUP;
    SDL_PushEvent(&finger);
    engine->RunFrame(0.02);
    Gestures::TouchStart().Remove(listen);
    Gestures::TouchUp().Remove(listen);

    ASSERT_EQ(touches.size(), 3u);
    EXPECT_EQ(touches[0].finger, 0);
    EXPECT_EQ(touches[0].position, (Vec2 { 50.5f, 299.5f }));
    EXPECT_EQ(touches[1].finger, 1);
    EXPECT_EQ(touches[1].position, (Vec2 { 100, 300 }));
    EXPECT_EQ(touches[2].finger, 1);
}
}
