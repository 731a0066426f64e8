/*
 * Draws a group for the player in each configured test he takes part in, and keeps the groups in
 * the local database, one dictionary for user tests and one for event tests. Init first drops the
 * groups of tests that are gone or switched off, then draws those that are lacking. Load reads the
 * database afresh each time, so a change to its result counts only after Save, which also reports
 * the whole list of that type.
 */
#include "sdk/ABTestManager.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/tools/SerializableDictionary.h"
#include "sdk/ZazazEderidezIduvarive.h"

namespace {
using Groups = SerializableDictionary<std::string, int>;
using Test = ABTestManager::ABTestItem;

const char* KeyOf(Test::Type type)
{
    // Saved groups are found by these keys. With another key a player's groups would seem lost,
    // and he would draw again.
    return type == Test::Type::Event ? "EventTestDic" : "UserTestDic";
}

Groups Load(Test::Type type)
{
    return DB::GetDictionary<std::string, int>(KeyOf(type));
}

// With withGroup a test named shop in group 2 gives shop_2, without it just shop.
std::vector<std::string> Names(Test::Type type, bool withGroup)
{
    std::vector<std::string> names;
    for (const auto& [name, group] : Load(type))
        names.push_back(withGroup ? fmt::format("{}_{}", name, group) : name);
    return names;
}

void Save(Test::Type type, const Groups& groups)
{
    DB::SetDictionary(KeyOf(type), groups);
    if (type == Test::Type::Event)
        ZazazEderidezIduvarive::SetUser_ab_event_text(Names(type, true));
    else
        ZazazEderidezIduvarive::SetUser_ab_user_text(Names(type, true));
}

// Those of tests that run no longer. When such a test returns, the player draws anew.
void ForgetOldGroups(Test::Type type)
{
    Groups groups = Load(type);
    // Names returns a list of its own, so entries can be removed from groups while the loop runs.
    for (const std::string& name : Names(type, false)) {
        const Test* test = ABTestManager::GetConfig(name);
        if (!test || !test->IsUsingInAndroid)
            groups.Remove(name);
    }
    // Entries are only ever removed above, so an equal count means that nothing changed, and
    // neither the write nor the report is needed.
    if (groups.Count() != Load(type).Count())
        Save(type, groups);
}
}

void ABTestManager::Init()
{
    ForgetOldGroups(TestType::User);
    ForgetOldGroups(TestType::Event);
    for (const auto& test : Tests())
        TryCreateABTestGroup(*test);
}

const std::vector<std::shared_ptr<ABTestItem>>& ABTestManager::Tests()
{
    // Static, because a reference to it is returned while there are no settings.
    static const std::vector<std::shared_ptr<ABTestItem>> none;
    return ABTestSettingData::Instance ? ABTestSettingData::Instance->ABTests : none;
}

const ABTestItem* ABTestManager::GetConfig(std::string_view testName)
{
    const auto found
        = std::ranges::find_if(Tests(), [testName](const auto& test) { return test->TestName == testName; });
    return found == Tests().end() ? nullptr : found->get();
}

// --- Groups ---

bool ABTestManager::TakesPart(const ABTestItem& test)
{
    // Goes by the version the player began with, not the one he has now, so an update does not
    // bring older players into a test.
    return test.IsUsingInAndroid && App::FirstVersionNum() >= test.androidSetting.FirstVersion;
}

int ABTestManager::TryCreateABTestGroup(const ABTestItem& test)
{
    if (!TakesPart(test))
        return 0;
    Groups groups = Load(test.TestType);
    const ABTestItem::PlatformSetting& setting = test.androidSetting;
    const int* known = groups.Find(test.TestName);
    // A stored group holds unless the test now gives everyone the same one. If AllUseGroup is 1, a
    // stored 1 is returned without a save, and a stored 0 is replaced.
    if (known && (!setting.IsAllUseOneGroup || *known == setting.AllUseGroup))
        return *known;
    const int group = setting.IsAllUseOneGroup ? setting.AllUseGroup : Random::Range(0, test.GroupCount);
    groups[test.TestName] = group;
    Save(test.TestType, groups);
    return group;
}

int ABTestManager::GetABTestGroup(std::string_view testName)
{
    const ABTestItem* test = GetConfig(testName);
    const Groups groups = test ? Load(test->TestType) : Groups();
    const int* group = groups.Find(std::string(testName));
    // An unknown test and a player without a group both give 0, which is also a group that can be
    // stored, so the result alone does not tell them apart.
    return group ? *group : 0;
}

// Players of a user test must have a group already, and change it.
bool ABTestManager::SetABTestGroup(const std::string& testName, int group)
{
    const ABTestItem* test = GetConfig(testName);
    // Groups run from 0 to GroupCount - 1: of three groups, 2 is accepted and 3 refused.
    if (!test || group < 0 || group >= test->GroupCount)
        return false;
    if (test->androidSetting.IsAllUseOneGroup) {
        GameDebug::LogError("ABTestManager", "ABTest已应用，不能再改变分组");
        return false;
    }
    Groups groups = Load(test->TestType);
    const int* known = groups.Find(testName);
    // An event test passes here without a stored group, and also with the same group again, which
    // is then saved and reported once more.
    if (test->TestType == TestType::User && (!known || *known == group))
        return false;
    groups[testName] = group;
    Save(test->TestType, groups);
    return true;
}

// --- Lists ---

std::vector<std::string> ABTestManager::GetUserTestList()
{
    return Names(TestType::User, false);
}
std::vector<std::string> ABTestManager::GetEventTestList()
{
    return Names(TestType::Event, false);
}
std::vector<std::string> ABTestManager::GetEventTestListToTA()
{
    return Names(TestType::Event, true);
}
