#include "shop/piggy_bank/PiggyBankSettingData.h"

#include "engine/core/JsonRecords.h"

#include <algorithm>

void PiggyBankSettingData::Load()
{
    Instance = RuntimeLoad<PiggyBankSettingData>();
}

int PiggyBankSettingData::LevelOf(int purchaseCode) const
{
    const auto found = std::ranges::find(levelConfig, purchaseCode, &PiggyBankLevel::purchaseCode);
    return found == levelConfig.end() ? -1 : static_cast<int>(found - levelConfig.begin());
}

int PiggyBankSettingData::TopLevel() const
{
    return std::max(static_cast<int>(levelConfig.size()) - 1, 0);
}

const PiggyBankSettingData::PiggyBankLevel& PiggyBankSettingData::LevelAt(int level) const
{
    static const PiggyBankLevel none;
    return levelConfig.empty() ? none
                               : levelConfig[static_cast<std::size_t>(std::clamp(level, 0, TopLevel()))];
}
