#pragma once

#include "sdk/ABTestSettingData.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Puts players into the groups of tests. Once in a group, a player stays there as long as the test runs.
class ABTestManager {
public:
    ABTestManager() = delete;

    using ABTestItem = ::ABTestItem;
    using TestType = ABTestItem::Type;

    static void Init(); // after the settings

    // The player's group, drawn when he has none; 0 when he takes no part.
    static int TryCreateABTestGroup(const ABTestItem& test);
    // The same without drawing; 0 for a test that there is not.
    static int GetABTestGroup(std::string_view testName);
    // For developers. False when the player cannot be in that group.
    static bool SetABTestGroup(const std::string& testName, int group);
    // Null when there is none.
    static const ABTestItem* GetConfig(std::string_view testName);

    // --- Tests by their kind ---
    template <class Test> static const Test* GetConfig()
    {
        for (const auto& test : Tests())
            if (const auto* found = dynamic_cast<const Test*>(test.get()))
                return found;
        return nullptr;
    }
    template <class Test> static bool IsABTesting()
    {
        const Test* test = GetConfig<Test>();
        return test && TakesPart(*test);
    }
    template <class Test> static int GetABTestGroup()
    {
        const Test* test = GetConfig<Test>();
        return test ? TryCreateABTestGroup(*test) : 0;
    }

    // --- The tests in which the player has a group ---
    static std::vector<std::string> GetUserTestList();
    static std::vector<std::string> GetEventTestList();
    static std::vector<std::string> GetEventTestListToTA(); // with the group: "NewLevels_1"

private:
    static const std::vector<std::shared_ptr<ABTestItem>>& Tests();
    static bool TakesPart(const ABTestItem& test);
};
