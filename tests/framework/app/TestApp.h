#pragma once

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "framework/AppLoader.h"
#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "framework/State.h"
#include "support/TestFolder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

// An application that notes what happens to it.
class TestApp : public App {
public:
    TestApp()
        : App(MainUpdate::Update)
    {
        notes.clear();
    }
    static inline std::vector<std::string> notes; // they outlive it

protected:
    void OnLoginDayChange(int daysSince) override { notes.push_back(fmt::format("day +{}", daysSince)); }
    void OnTodayLogin() override { notes.push_back("login"); }
    void OnContinuousLogin(bool interrupt) override
    {
        notes.push_back(interrupt ? "interrupted" : "continued");
    }
    void OnPause(int count) override { notes.push_back(fmt::format("pause {}", count)); }
    void OnResume(int count) override { notes.push_back(fmt::format("resume {}", count)); }
    void OnQuit() override { notes.push_back("quit"); }
};

class TestLoader : public AppLoader {
protected:
    std::unique_ptr<App> CreateApp() override { return std::make_unique<TestApp>(); }
};

// An empty device at noon of 1 March 2023, without a network.
class AppFixture : public testing::Test {
protected:
    AppFixture()
    {
        Scene::Clear();
        Clock::UseVirtualTime(DateTime { .year = 2023, .month = 3, .day = 1, .hour = 12 }.ToTicks());
        Preferences::Open(folder / "preferences");
        DB::Open(folder / "save");
    }
    ~AppFixture() override
    {
        Scene::Clear();
        Routine::StopAll();
    }

    // Starts the application as the start scene does.
    TestApp& Launch(int build = 1, const std::function<void(AppLoader&)>& setUp = {})
    {
        Scene::Clear();
        Node* node = Node::Create("Loader");
        node->SetActive(false);
        auto* loader = node->Add<TestLoader>();
        loader->buildVersionNum = build;
        if (setUp)
            setUp(*loader);
        node->SetActive(true);
        return static_cast<TestApp&>(*App::Instance());
    }
    static void Step(int count = 1, double seconds = 0.1)
    {
        while (count-- > 0)
            StepFrame(seconds);
    }

    TestFolder folder;
};
