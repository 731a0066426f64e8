/*
 * Gives each test a fresh SDK layer: own folders, a virtual clock and the local services with
 * TestAds in place of the adverts. Start, StartAll and Restart bring the plugin to a launch, Pass
 * lets frames go by, and Told and Events read the report file. The plugin, the clock and the
 * service factory are shared by the whole process, so the constructor and the destructor both
 * reset what a test could leave behind.
 */
#pragma once

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Routine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/net/Http.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Graphic.h"
#include "framework/DB.h"
#include "framework/Resources.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TestAds.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/MergeProjectSetting.h"
#include "shell/StartGame.h"
#include "support/TestFolder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sstream>
#include <thread>

// The SDK layer with the game's own settings and the services of this machine, but for the adverts.
class SdkTest : public testing::Test {
protected:
    SdkTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 1, .hour = 12 }.ToTicks());
        Application::SetFolders(folder / "data", DefaultOptions().contentFolder);
        // Reports are written only to a file that is already there, so without this empty one the
        // tests would read nothing.
        Files::Write(ReportFile(), "");
        Preferences::Open(folder / "preferences");
        DB::Open(folder / "save");
        Resources::Clear();
        OutsideServices::Make = [this] {
            OutsideServices services = OutsideServices::Local();
            services.ads = std::make_unique<TestAds>();
            // The services own the adverts. This pointer is renewed each time they are made and is
            // valid as long as they live.
            ads = static_cast<TestAds*>(services.ads.get());
            return services;
        };
        QuillvanePlugin::Shutdown(); // what tests before have logged
        host = Node::Create("Host")->Add<Mask>();
    }
    ~SdkTest() override
    {
        Http::Stop();
        QuillvanePlugin::Shutdown();
        host->GetNode().Destroy();
        Routine::StopAll();
        // The factory above holds this fixture, so it must be replaced before the fixture is gone.
        OutsideServices::Make = OutsideServices::Local;
        MergeProjectSetting::Forget(); // it may have had a server
    }

    // Up to where the game waits for the advert service.
    void Start()
    {
        QuillvanePlugin::Prepare();
        QuillvanePlugin::SetHost(host);
    }
    void StartAll()
    {
        Start();
        ads->listener->OnReady("DE");
    }
    // Another launch of the same installation: folders, preferences and clock stay, while the
    // plugin begins again.
    void Restart()
    {
        QuillvanePlugin::Shutdown();
        StartAll();
    }
    static void Pass(double seconds)
    {
        // Plays whole frames, the clock first, so that routines and the plugin see the new time. A
        // time that is no multiple of 0.05 is rounded up.
        for (double passed = 0; passed < seconds; passed += 0.05) {
            Clock::BeginFrame(0.05);
            Routine::RunFrame();
            QuillvanePlugin::Update();
        }
    }
    static void WaitForAnswers()
    {
        do {
            // Answers take real time, which the virtual clock does not move, so each round sleeps
            // a little and then plays 0.1 virtual seconds.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Http::RunFrame();
            Pass(0.1);
        } while (Http::RunningCount() > 0);
    }

    std::string ReportFile() const { return folder / "data/reports.jsonl"; }
    // What a service was told since the last time.
    std::vector<Json> Told(const std::string& service)
    {
        std::vector<Json> reports;
        std::istringstream lines(*Files::Read(ReportFile()));
        for (std::string line; std::getline(lines, line);)
            if (Json report = Json::parse(line); report["service"] == service)
                reports.push_back(std::move(report));
        // This drops the reports of the other services too. Whoever needs several services must
        // keep the text and write it back.
        Files::Write(ReportFile(), "");
        return reports;
    }
    // The names of the events among them.
    std::vector<std::string> Events(const std::string& service)
    {
        std::vector<std::string> names;
        for (const Json& report : Told(service))
            if (report["report"] == "event")
                names.push_back(report["name"]);
        return names;
    }

    TestFolder folder;
    // Null until the plugin has asked for its services, so tests use it after Start.
    TestAds* ads = nullptr;
    Mask* host = nullptr;
};
