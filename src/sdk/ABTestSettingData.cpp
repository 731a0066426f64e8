#include "sdk/ABTestSettingData.h"

#include "engine/core/JsonRecords.h"

void ABTestSettingData::Load()
{
    Instance = RuntimeLoad<ABTestSettingData>();
}

template <class Test> static std::shared_ptr<ABTestItem> Read(const Json& test)
{
    return std::make_shared<Test>(test.get<Test>());
}

std::shared_ptr<ABTestItem> ABTestSettingData::ReadTest(const Json& test)
{
    const std::string kind = test.value("kind", "");
    if (kind.empty())
        return Read<ABTestItem>(test);
    if (kind == "ABTest_LevelConfig")
        return Read<ABTest_LevelConfig>(test);
    if (kind == "ABTest_FirstRoom")
        return Read<ABTest_FirstRoom>(test);
    if (kind == "ABTest_Loading")
        return Read<ABTest_Loading>(test);
    throw std::runtime_error("there is no kind of test called " + kind);
}
