/*
 * Turns each test's JSON into an object of the class named by its "kind", through a table from
 * names to reader functions. A new class of test needs an entry in that table, because ReadTest
 * throws on any other name and the error lists those that exist.
 */
#include "sdk/ABTestSettingData.h"

#include "engine/core/JsonRecords.h"

#include <fmt/format.h>
#include <map>

void ABTestSettingData::Load()
{
    Instance = RuntimeLoad<ABTestSettingData>();
}

namespace {
using Read = std::shared_ptr<ABTestItem> (*)(const Json&);

// The object keeps its full class behind the base pointer, which is what lets ABTestManager find a
// test by type with dynamic_cast.
template <class Test> std::shared_ptr<ABTestItem> ReadAs(const Json& test)
{
    return std::make_shared<Test>(test.get<Test>());
}

// The classes that "kind" can name.
const std::map<std::string_view, Read> Kinds {
    { "ABTest_LevelConfig", ReadAs<ABTest_LevelConfig> },
    { "ABTest_FirstRoom", ReadAs<ABTest_FirstRoom> },
    { "ABTest_Loading", ReadAs<ABTest_Loading> },
};
}

std::vector<std::string_view> ABTestSettingData::GetABTestList()
{
    std::vector<std::string_view> names;
    for (const auto& [name, read] : Kinds)
        names.push_back(name);
    return names;
}

std::shared_ptr<ABTestItem> ABTestSettingData::ReadTest(const Json& test)
{
    const std::string kind = test.value("kind", "");
    // A test without a kind stays a plain ABTestItem, so it can be found by name but not by a
    // class of its own.
    if (kind.empty())
        return ReadAs<ABTestItem>(test);
    if (const auto found = Kinds.find(kind); found != Kinds.end())
        return found->second(test);
    throw std::runtime_error(
        fmt::format("there is no kind of test called {}, only {}", kind, fmt::join(GetABTestList(), ", ")));
}
