#pragma once

#include "cloud/CloudGameUser.h"
#include "cloud/client/CloudBucket.h"
#include "cloud/client/CloudInitializing.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/Resources.h"
#include "local_services/cloud/CloudServer.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <gtest/gtest.h>

// The game's side of the cloud with a real server on this machine.
class CloudTest : public testing::Test {
protected:
    CloudTest()
    {
        GameDebug::CloseLog(false);
        Files::Write(folder / "resources/CloudServerSetting.json",
            Json { { "servers", { { { "sites", { "us", "jp" } }, { "url", server.Url() } } } } }.dump());
        Application::SetFolders(folder / "", folder / "");
        Resources::Clear();
        Preferences::Open(folder / "preferences.json");
        SecureStore::Open(folder / "secrets.json");
        DB::Open(folder / "save");
        CloudInitializing::Init(nullptr, "test", "us");
        cloud.Serve(server);
    }
    ~CloudTest() override
    {
        Http::Stop();
        Resources::Clear();
    }

    // Until everything that is under way has been answered.
    static void Wait()
    {
        while (Http::RunningCount() > 0) {
            Http::RunFrame();
            std::this_thread::yield();
        }
    }

    // A player with an account of his own, who stays logged in until the next one comes.
    static std::shared_ptr<CloudGameUser> LogIn(
        const std::string& name, const std::string& password = "12345678")
    {
        const auto user = std::make_shared<CloudGameUser>();
        user->SetCredentials({ name, password });
        user->Register({});
        Wait();
        CloudRequestState outcome;
        user->Login([&](const CloudRequestState& state) { outcome = state; });
        Wait();
        EXPECT_TRUE(outcome.IsSuccess()) << outcome.responseCode << outcome.message;
        user->BecomeCurrent();
        Wait();
        return user;
    }

    static CloudRequestState Save(const CloudObject& object)
    {
        return Run([&](CloudCallback onEnd) { object.Save(std::move(onEnd)); });
    }
    // Runs a call until it has been answered, which must happen once.
    template <class Call> static CloudRequestState Run(const Call& call)
    {
        CloudRequestState outcome;
        int answers = 0;
        call([&](const CloudRequestState& state) {
            outcome = state;
            ++answers;
        });
        Wait();
        EXPECT_EQ(answers, 1);
        return outcome;
    }

    static std::vector<CloudObject> Find(const CloudBucket& bucket, const CloudQuery& query = {})
    {
        std::vector<CloudObject> found;
        bucket.Query(query, [&](const auto& objects, const CloudRequestState& state) {
            EXPECT_TRUE(state.IsSuccess()) << state.responseCode;
            found = objects;
        });
        Wait();
        return found;
    }

    TestFolder folder;
    CloudServer cloud { ":memory:" };
    TestServer server;
};
