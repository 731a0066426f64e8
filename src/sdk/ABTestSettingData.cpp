#include "sdk/ABTestSettingData.h"

#include "engine/core/JsonRecords.h"

void ABTestSettingData::Load()
{
    Instance = RuntimeLoad<ABTestSettingData>();
}

std::shared_ptr<ABTestItem> ABTestSettingData::ReadTest(const Json& test)
{
    const std::string kind = test.value("kind", "");
    if (kind.empty())
        return std::make_shared<ABTestItem>(test.get<ABTestItem>());
    if (kind == "ABTest_LevelConfig")
        return std::make_shared<ABTest_LevelConfig>(test.get<ABTest_LevelConfig>());
    throw std::runtime_error("there is no kind of test called " + kind);
}
