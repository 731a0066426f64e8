#pragma once

#include "engine/core/Json.h"

#include <string>
#include <vector>

// A test of other player levels.
struct ABTest_LevelConfig {
    std::vector<int> levelExps; // experience of the levels after the level table
};

// Tests that give some players other settings than the rest.
class ABTestManager {
public:
    ABTestManager() = delete;

    enum class TestType : int { User, Event };

    // One test: how many groups of players there are, and on which devices it runs.
    struct ABTestItem {
        struct PlatformSetting {
            int FirstVersion = 0; // players who began with an older build take no part
            bool IsAllUseOneGroup = false; // everybody is in AllUseGroup
            int AllUseGroup = 0;
            JSON_FIELDS(PlatformSetting, FirstVersion, IsAllUseOneGroup, AllUseGroup)
        };

        std::string TestName;
        ABTestManager::TestType TestType = TestType::User;
        int GroupCount = 2;
        bool IsUsingInAndroid = false;
        PlatformSetting androidSetting;
        bool IsUsingInIOS = false;
        PlatformSetting iOSSetting;
        bool IsUsingInWebGL = false;
        PlatformSetting WebGLSetting;

        JSON_FIELDS(ABTestItem, TestName, TestType, GroupCount, IsUsingInAndroid, androidSetting,
            IsUsingInIOS, iOSSetting, IsUsingInWebGL, WebGLSetting)
    };

    // Puts the player into a group of each test that runs.
    static void Init() { }

    template <class Test> static bool IsABTesting() { return false; }
    template <class Test> static int GetABTestGroup() { return 0; }
    // Null when the test is not set up.
    template <class Test> static const Test* GetConfig() { return nullptr; }
};
