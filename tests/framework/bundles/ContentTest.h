#pragma once

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleCache.h"
#include "support/ContentSet.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <gmock/gmock.h>
#include <mutex>

// A content server whose files a test puts in place.
class ContentServer : public TestServer {
public:
    ContentServer()
    {
        Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            beforeAnswer();
            const std::lock_guard lock(mutex);
            requests.push_back(request.path);
            const auto found = files.find(request.path);
            if (found == files.end())
                response.status = 404;
            else
                response.set_content(found->second, "application/octet-stream");
        });
    }
    void Put(const std::string& path, const std::string& bytes)
    {
        const std::lock_guard lock(mutex);
        files[path] = bytes;
    }
    void PutUpgrade(const ContentSet& content, const BundleUpgradeConfig& config)
    {
        Put("/upgrade/android/upgrade_config.json", RecordText(config));
        Put("/upgrade/android/Android", RecordText(content.manifest));
        Put("/upgrade/android/BundleStructure.json", RecordText(content.structure));
        for (const auto& [bundle, bytes] : content.files)
            Put("/upgrade/android/" + bundle, bytes);
    }
    void BeforeAnswer(std::function<void()> action) { beforeAnswer = std::move(action); }
    int CountOf(const std::string& path)
    {
        const std::lock_guard lock(mutex);
        return static_cast<int>(std::count(requests.begin(), requests.end(), path));
    }

private:
    std::function<void()> beforeAnswer = [] {};
    std::mutex mutex;
    std::map<std::string, std::string> files;
    std::vector<std::string> requests;
};

// A game with content of its own, and a server that has newer.
class ContentTest : public testing::Test {
protected:
    using Manager = GameBundleManager;
    using State = BundleRequest::State;
    using Result = GameBundleManager::UpgradeResult;

    ContentTest()
    {
        GameDebug::CloseLog(true);
        Device::PretendNetwork(Reachability::LocalNetwork);
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors += std::string(line) + "\n";
        });
    }
    ~ContentTest() override
    {
        Stop();
        Log::SetSink(nullptr);
        GameDebug::CloseLog(false);
    }

    void Stop()
    {
        Http::Stop();
        Manager::Shutdown();
        Routine::StopAll();
        Resources::Clear();
        Preferences::Save();
    }
    // As at the program's start.
    void Launch(std::vector<std::string> backups = {})
    {
        Stop();
        Application::SetFolders(folder / "data", folder / "content");
        Preferences::Open(folder / "data/preferences");
        Manager::Init(Manager::RemoteServerType::Release, server.Url(), std::move(backups));
        Manager::OnGetUpgradeResult.Add([this](Result result) { upgrades.push_back(result); });
        Manager::OnErrorHappen.Add([this](const Manager::FailedRequests& failed) {
            for (const auto& request : failed)
                failures.push_back(request->GetBundleName());
        });
    }
    static bool IsBusy() { return Http::RunningCount() > 0 || BackgroundWork::RunningCount() > 0; }
    // Frames until nothing is under way any more.
    static void Settle()
    {
        for (int idleFrames = 0; idleFrames < 12; idleFrames = IsBusy() ? 0 : idleFrames + 1) {
            Clock::BeginFrame(IsBusy() ? 0.001 : 0.01); // no faster than a server can answer
            Http::RunFrame();
            Manager::Update();
            if (IsBusy())
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    // What the server has to offer comes while the game runs.
    static void Upgrade()
    {
        Manager::DetectVersion();
        Settle();
    }
    // The text of a bundle, which is loaded for it; "" when that failed.
    static std::string Read(const std::string& bundle)
    {
        Manager::UnLoad(bundle);
        Manager::LoadBundle(bundle, true).Start();
        Settle();
        const TextAsset* text = Manager::GetTextAsset(bundle.substr(bundle.rfind('/') + 1));
        return text ? text->Text() : "";
    }

    TestFolder folder;
    ContentServer server;
    std::vector<Result> upgrades;
    std::vector<std::string> failures;
    std::string errors;
};

inline BundleUpgradeConfig UpgradeOf(std::vector<std::string> hot, std::vector<std::string> forced = {})
{
    return { 1, 1, 9, std::move(hot), std::move(forced), 0 };
}
