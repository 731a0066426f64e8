#include "engine/device/Device.h"

#include <cstdlib>
#include <gtest/gtest.h>

TEST(DeviceTest, KnowsItsLanguage)
{
    const std::pair<const char*, SystemLanguage> cases[] {
        { "de_AT.UTF-8", SystemLanguage::German },
        { "in_ID.UTF-8", SystemLanguage::Indonesian },
        { "zh_CN.UTF-8", SystemLanguage::ChineseSimplified },
        { "zh_SG.UTF-8", SystemLanguage::ChineseSimplified },
        { "zh_TW.UTF-8", SystemLanguage::ChineseTraditional },
        { "zh_HK.UTF-8", SystemLanguage::ChineseTraditional },
        { "zh_MO.UTF-8", SystemLanguage::ChineseTraditional },
        { "zh_Hant.UTF-8", SystemLanguage::ChineseTraditional },
        { "zh-Hant-CN", SystemLanguage::ChineseTraditional },
        { "zh-Hans-HK", SystemLanguage::ChineseSimplified },
        { "zh_Hans_TW.UTF-8", SystemLanguage::ChineseSimplified },
        { "zh", SystemLanguage::ChineseSimplified },
        { "pt-BR", SystemLanguage::Portuguese },
        { "sv_SE.UTF-8", SystemLanguage::Unknown },
    };
    for (const auto& [locale, language] : cases) {
        setenv("LANG", locale, 1);
        EXPECT_EQ(Device::Language(), language) << locale;
    }
    unsetenv("LANG");
}
