#include "framework/AppExtensions.h"

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>
#include <numeric>

using testing::ElementsAre;

namespace {

constexpr Ticks Seconds(Ticks count)
{
    return count * TicksPerSecond;
}

TEST(AppExtensionsTest, WritesWhatIsLeft)
{
    const std::pair<Ticks, const char*> cases[] {
        { Seconds(-1), "00:00:00" },
        { 0, "00:00" },
        { Seconds(4 * 60 + 7), "04:07" },
        { Seconds(59 * 60 + 59), "59:59" },
        { Seconds(3600), "1h 0m" },
        { Seconds(2 * 3600 + 5 * 60 + 59), "2h 5m" },
        { Seconds(29 * 3600 + 30 * 60), "1d 5h" },
    };
    for (const auto& [span, text] : cases)
        EXPECT_EQ(AppExtensions::GetCountdownStr(span), text);
}

TEST(AppExtensionsTest, ReadsNumbersAndDates)
{
    EXPECT_EQ(AppExtensions::ToInt(" -12 "), -12);
    EXPECT_EQ(AppExtensions::ToInt64("9000000000"), 9'000'000'000);
    EXPECT_FLOAT_EQ(AppExtensions::ToSingle("+0.5"), 0.5f);
    for (const char* wrong : { "", "12a", "99999999999", "1 2" })
        EXPECT_EQ(AppExtensions::ToInt(wrong), 0) << wrong;

    const Ticks noon = DateTime { .year = 2024, .month = 2, .day = 29, .hour = 12 }.ToTicks();
    EXPECT_EQ(AppExtensions::ToDate("2024-02-29 12:00:00"), noon);
    EXPECT_EQ(AppExtensions::ToDate("2024/2/29T12:00"), noon);
    EXPECT_EQ(AppExtensions::ToDate("2024-2-29"), noon - Seconds(12 * 3600));
    EXPECT_EQ(AppExtensions::ToDate("02/29/2024 12:00:00"), noon);
    for (const char* wrong : { "", "soon", "2023-02-29", "29/02/2024", "2024-13-01", "2024-01-01 25:00" })
        EXPECT_EQ(AppExtensions::ToDate(wrong), 0) << wrong;
    EXPECT_EQ(AppExtensions::ToChallengeDay(noon), "2024_02_29");
}

TEST(AppExtensionsTest, CountsWeeksFromTheOneOfNewYear)
{
    const auto weekOf = [](int year, int month, int day) {
        return AppExtensions::WeekOfYear(DateTime { .year = year, .month = month, .day = day }.ToTicks());
    };
    EXPECT_EQ(weekOf(2023, 1, 1), 1); // a Sunday
    EXPECT_EQ(weekOf(2023, 1, 2), 2);
    EXPECT_EQ(weekOf(2024, 1, 7), 1); // the year began on a Monday
    EXPECT_EQ(weekOf(2024, 1, 8), 2);
    EXPECT_EQ(weekOf(2024, 12, 31), 53);
}

TEST(AppExtensionsTest, ShufflesACopy)
{
    std::vector<int> cards(50);
    std::iota(cards.begin(), cards.end(), 0);
    Random::Seed(1);
    const std::vector<int> shuffled = AppExtensions::Shuffle(cards);
    EXPECT_NE(shuffled, cards);
    EXPECT_THAT(shuffled, testing::UnorderedElementsAreArray(cards));
}

class SceneExtensionsTest : public testing::Test {
protected:
    ~SceneExtensionsTest() override { Scene::Clear(); }
    Node* root = Node::Create("root");
    Node* left = Node::Create("left", root);
    Node* right = Node::Create("right", root);
};

TEST_F(SceneExtensionsTest, FindsTheNearestOfAName)
{
    Node* deep = Node::Create("Icon", Node::Create("box", left));
    Node* near = Node::Create("Icon", right);
    EXPECT_EQ(AppExtensions::FindTransform(root, "box/Icon"), deep);
    EXPECT_EQ(AppExtensions::FindTransform(left, "Icon"), deep);
    EXPECT_EQ(AppExtensions::FindTransform(right, "Icon"), near);
    EXPECT_EQ(AppExtensions::FindTransform(root, "Missing"), nullptr);
    EXPECT_EQ(AppExtensions::FindTransform(nullptr, "Icon"), nullptr);
}

TEST_F(SceneExtensionsTest, BringsNodesBackToTheirFirstParent)
{
    Node* card = Node::Create("card", left);
    Node::Create("last", left);
    left->SetLocalPosition({ 10, 0 });
    card->SetLocalPosition({ 1, 2 });
    AppExtensions::SetMemoryParent(card, right);
    AppExtensions::SetMemoryParent(card, root);
    EXPECT_EQ(card->Position(), Vec3(11, 2));
    AppExtensions::ResetMemoryParent(card);
    EXPECT_EQ(card->Parent(), left);
    EXPECT_EQ(card->SiblingIndex(), 0);

    int errors = 0;
    Log::SetSink([&](bool isError, std::string_view) { errors += isError; });
    AppExtensions::ResetMemoryParent(card);
    Log::SetSink(nullptr);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(card->Parent(), left);
}

TEST_F(SceneExtensionsTest, SparesTheChildrenThatAreNamed)
{
    Node::Create("middle", root);
    AppExtensions::DestroyChildren(root, { "left", "middle", "no such child" });
    ASSERT_EQ(root->ChildCount(), 2);
    EXPECT_EQ(root->Child(1)->Name(), "middle");
}

}
