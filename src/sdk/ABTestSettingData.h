#pragma once

#include "framework/QVSetting.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// One test: how many groups of players there are, and on which devices it runs. In its JSON, "kind" names the
// class of a test that a feature asks for.
struct ABTestItem {
    enum class Type : int { User, Event };

    struct PlatformSetting {
        int FirstVersion = 0; // players who began with an older build take no part
        bool IsAllUseOneGroup = false; // everybody is in AllUseGroup
        int AllUseGroup = 0;
        JSON_FIELDS(PlatformSetting, FirstVersion, IsAllUseOneGroup, AllUseGroup)
    };

    std::string TestName;
    Type TestType = Type::User;
    int GroupCount = 2;
    bool IsUsingInAndroid = false;
    PlatformSetting androidSetting;
    bool IsUsingInIOS = false; // not read, like the next three
    PlatformSetting iOSSetting;
    bool IsUsingInWebGL = false;
    PlatformSetting WebGLSetting;

    virtual ~ABTestItem() = default;

    JSON_FIELDS(ABTestItem, TestName, TestType, GroupCount, IsUsingInAndroid, androidSetting, IsUsingInIOS,
        iOSSetting, IsUsingInWebGL, WebGLSetting)
};

// A test of other player levels.
struct ABTest_LevelConfig : ABTestItem {
    std::vector<int> levelExps; // experience of the levels after the level table
    JSON_FIELDS_DERIVED(ABTest_LevelConfig, ABTestItem, levelExps)
};

// Tests of the first room and of the loading screen. They bring no settings of their own.
struct ABTest_FirstRoom : ABTestItem { };
struct ABTest_Loading : ABTestItem { };

// The tests that give some players other settings than the rest.
struct ABTestSettingData : QVSetting {
    static inline LoadedSetting<ABTestSettingData> Instance;
    static void Load();

    std::vector<std::shared_ptr<ABTestItem>> ABTests;

    static std::vector<std::string_view> GetABTestList(); // what "kind" can name

    template <class AnyJson> friend void from_json(const AnyJson& json, ABTestSettingData& setting)
    {
        for (const auto& test : json.at("ABTests"))
            setting.ABTests.push_back(ReadTest(test));
    }

private:
    static std::shared_ptr<ABTestItem> ReadTest(const Json& test);
};
