#include "common_ui/NumberEffect.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/text/Text.h"

#include <gtest/gtest.h>

namespace {
class NumberEffectTest : public testing::Test {
protected:
    ~NumberEffectTest() override
    {
        Scene::Clear();
        NumberEffect::OnUpdate();
    }
    void Run(int frames)
    {
        for (int i = 0; i < frames; ++i) {
            StepFrame(0.1);
            NumberEffect::OnUpdate();
        }
    }
    Text* text = Node::CreateRect("Number", nullptr)->Add<Text>();
};

TEST_F(NumberEffectTest, WritesNumbersAsPeopleReadThem)
{
    const std::pair<double, const char*> cases[] { { 0, "0" }, { 999, "999" }, { 1240, "1,240" },
        { 12345678, "12,345,678" }, { 2.5, "2.5" }, { -1500, "-1,500" }, { -999, "-999" } };
    for (const auto& [number, written] : cases) {
        EXPECT_EQ(NumberEffect::ToText(number), written);
        EXPECT_EQ(NumberEffect::FromText(written), number);
    }
    EXPECT_EQ(NumberEffect::FromText("soon"), 0);
}

TEST_F(NumberEffectTest, CountsOnFromWhatTheTextShows)
{
    int firstEnds = 0, secondEnds = 0;
    text->SetValue("1,000");
    NumberEffect::DONumber(text, 2000, 1, [&] { ++firstEnds; });
    Run(5);
    const double halfWay = NumberEffect::FromText(text->Value());
    EXPECT_NEAR(halfWay, 1500, 1);
    NumberEffect::DONumber(text, 0, 1, [&] { ++secondEnds; });
    Run(1);
    EXPECT_NEAR(NumberEffect::FromText(text->Value()), halfWay * 0.9, 1);
    Run(12);
    EXPECT_EQ(text->Value(), "0");
    EXPECT_EQ(firstEnds, 0);
    EXPECT_EQ(secondEnds, 1);
}

TEST_F(NumberEffectTest, ATextMayGoAndACallbackMayCountOn)
{
    Text* other = Node::CreateRect("Other", nullptr)->Add<Text>();
    int ends = 0;
    NumberEffect::DONumber(text, 50, 0.2f, [&] { ++ends; });
    NumberEffect::DONumber(other, 7, 0.2f, [&] { NumberEffect::DONumber(other, 9, 0.2f); });
    text->GetNode().Destroy();
    Run(8);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(other->Value(), "9");
}
}
