#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "framework/AppLoader.h"
#include "framework/DB.h"
#include "framework/NetCheckSetting.h"
#include "framework/Resources.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class NetApp : public App {
public:
    NetApp()
        : App(MainUpdate::Update)
    {
    }
    std::vector<std::pair<NetState, bool>> connections;
    std::vector<std::string> pings;

private:
    void OnConnectNet(NetState net, bool isFirst) override { connections.emplace_back(net, isFirst); }
    void OnPing(NetState, std::string_view tag, float) override { pings.emplace_back(tag); }
};

class NetLoader : public AppLoader {
    std::unique_ptr<App> CreateApp() override { return std::make_unique<NetApp>(); }
};

class NetCheckTest : public testing::Test {
protected:
    ~NetCheckTest() override
    {
        Scene::Clear();
        Routine::StopAll();
        Resources::Clear();
    }
    // Starts an application that asks these addresses.
    NetApp& Start(const std::vector<NetCheckSetting::Target>& targets)
    {
        NetCheckSetting setting;
        setting.targets = targets;
        Files::Write(folder / "content/resources/NetCheckSetting.json", RecordText(setting));
        Application::SetFolders(folder / "data", folder / "content");
        DB::Open(folder / "data/save");
        Node::Create("Loader")->Add<NetLoader>();
        return static_cast<NetApp&>(*App::Instance());
    }
    static void Pass(double seconds)
    {
        StepFrame(seconds);
        for (int idleFrames = 0; idleFrames<3; idleFrames = Http::RunningCount()> 0 ? 0 : idleFrames + 1) {
            StepFrame(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    TestFolder folder;
};

TEST_F(NetCheckTest, TheFirstAnswerTellsTheNetwork)
{
    TestServer server;
    server.Get("/ping", [](const auto&, auto&) {});
    Device::PretendNetwork(Reachability::Carrier);
    NetApp& app = Start({ { "google", server.Url("/ping") }, { "fb", server.Url("/error") },
        { "ads", "http://127.0.0.1:1/" } });
    EXPECT_EQ(app.Net(), App::NetState::None);
    Pass(1);
    EXPECT_EQ(app.Net(), App::NetState::Mobile);
    EXPECT_EQ(app.GetNetQuality(), App::NetQuality::Good);
    EXPECT_THAT(app.connections, ElementsAre(std::pair { App::NetState::Mobile, true }));
    EXPECT_THAT(app.pings, UnorderedElementsAre("google", "ads"));

    Pass(290);
    EXPECT_EQ(app.connections.size(), 1u);
    Device::PretendNetwork(Reachability::None);
    Pass(20);
    EXPECT_THAT(app.connections.back(), (std::pair { App::NetState::Dectect, false }));
}

}
