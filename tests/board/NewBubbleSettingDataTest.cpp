#include "board/BoardTest.h"

using BubbleSettingsTest = BoardTest;
using BubbleType = NewBubbleSettingData::BubbleType;

TEST_F(BubbleSettingsTest, ChooseTheTableByLevelAndValue)
{
    ModuleSwitch::Instance->NewBubbleGenerate.cloudKey = "Bubbles";
    ModuleSwitch::Instance->NewBubbleGenerate.state = true;
    NewBubbleSettingData settings;
    settings.openLevel = 5;
    settings.generateValueLine = 4;
    settings.normalUser.configs = { { .levelRange = 10, .genProbability = { { 50, 0 }, { 200, 100 } } },
        { .levelRange = 30, .genProbability = { { 50, 100 } } } };
    const std::vector<std::tuple<int, int, bool>> cases { { 10, 50, false }, { 10, 51, true },
        { 10, 999, true }, { 11, 10, true }, { 99, 10, true }, { 4, 100, false }, { 11, 3, false } };
    for (const auto& [level, value, drops] : cases) {
        user.mergeLevel = level;
        EXPECT_EQ(settings.NeedGenBubble(value, 1, false), drops) << level << " " << value;
    }
}

TEST_F(BubbleSettingsTest, WithoutTablesOnlyHighLevelsDrop)
{
    MergeBaseSettingData::Instance->bubbleInitialProbability = 100;
    const NewBubbleSettingData settings;
    EXPECT_FALSE(settings.NeedGenBubble(100, 3, false));
    EXPECT_TRUE(settings.NeedGenBubble(100, 4, false));
}

TEST_F(BubbleSettingsTest, DrawKindsByWeight)
{
    const NewBubbleSettingData::TypeProbability::ProbabilityItem nothing, energy { .heartProbability = 5 };
    EXPECT_EQ(nothing.GetBubbleType(), BubbleType::MergeObject);
    EXPECT_EQ(energy.GetBubbleType(), BubbleType::Enengy);
}
