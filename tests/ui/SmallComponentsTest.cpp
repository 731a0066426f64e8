#include "engine/animation/Clip.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "ui/AnimationSpeed.h"
#include "ui/FramedPicture.h"
#include "ui/GreyGroups.h"
#include "ui/NumberDrawer.h"
#include "ui/TextMeshWriterEffect.h"
#include "ui/UITest.h"

namespace {

using SmallComponentsTest = UITest;

TEST_F(SmallComponentsTest, AWheelRunsDownOverTheWayItHasToGo)
{
    content.AddClip("Turn", 100);
    content.AddTemplate("Wheel", R"({ "ClipPlayer": { "clips": ["Turn"], "playsOnEnable": false },
        "AnimationSpeed": { "curve": { "keys": [{ "time": 0, "value": 1, "outTangent": -1 }, { "time": 1, "value": 0, "inTangent": -1 }] } } })");
    Node* wheel = content.FindTemplate("Wheel")->Instantiate(board);
    const auto clip = wheel->Get<ClipPlayer>();
    const auto speed = wheel->Get<AnimationSpeed>();
    speed->SetDurationByArea(1, 2)
        .OnAllComplete(Note("at rest"))
        .Play("Turn"); // 4 seconds, half as fast on the mean
    Wait(2);
    EXPECT_NEAR(clip->Speed(), 0.5, 0.02);
    EXPECT_TRUE(notes.empty());
    Wait(2.1f);
    EXPECT_EQ(notes.size(), 1u);
    EXPECT_NEAR(clip->Time(), 2, 0.05);
}

class ShownFrames final : public FramedPicture {
public:
    std::vector<std::string> sprites;

private:
    void ShowSprite(std::string_view spriteName) override { sprites.emplace_back(spriteName); }
};

TEST_F(SmallComponentsTest, PicturesFollowEachOther)
{
    ComponentTypes::Register<ShownFrames>("ShownFrames");
    content.AddTemplate(
        "Flag", R"({ "ShownFrames": { "prefix": "flag", "frameCount": 3, "frameRate": 10 } })");
    content.AddTemplate("Puff",
        R"({ "ShownFrames": { "prefix": "puff", "frameCount": 3, "frameRate": 10, "bLoop": false, "defaultSprite": "none" } })");
    const auto flag = content.FindTemplate("Flag")->Instantiate(board)->Get<ShownFrames>();
    const auto puff = content.FindTemplate("Puff")->Instantiate(board)->Get<ShownFrames>();
    Wait(0.05f);
    flag->ResetToBeginningPos();
    puff->ResetToBeginningPos();
    flag->sprites.clear();
    puff->sprites.clear();
    Wait(0.5f);
    EXPECT_THAT(flag->sprites, testing::ElementsAre("flag2", "flag3", "flag1", "flag2"));
    ASSERT_GT(puff->sprites.size(), 3u);
    EXPECT_EQ(puff->sprites[0], "puff2");
    EXPECT_EQ(puff->sprites[1], "puff3");
    EXPECT_EQ(puff->sprites[2], "none");
}

TEST_F(SmallComponentsTest, ATextIsWrittenLetterByLetter)
{
    const struct {
        const char* text;
        std::vector<std::string> steps;
    } cases[] {
        { "a<b>bc</b>d", { "a<b>b</b>", "a<b>bc</b>", "a<b>bc</b>d" } },
        { "<color=#FF0000>\u00FC<i>\u732B</i></color>!",
            { "<color=#FF0000>\u00FC<i>\u732B</i></color>", "<color=#FF0000>\u00FC<i>\u732B</i></color>!" } },
        { "5<sprite name=star> 1 < 2",
            { "5<sprite name=star> ", "5<sprite name=star> 1", "5<sprite name=star> 1 ",
                "5<sprite name=star> 1 <", "5<sprite name=star> 1 < ", "5<sprite name=star> 1 < 2" } },
        { "<b>ab", { "<b>ab</b>" } },
        { "", { "" } },
    };
    content.AddTemplate("Words", R"({ "Text": {}, "TextMeshWriterEffect": { "delay": 1 } })");
    for (const auto& [text, steps] : cases) {
        Node* words = content.FindTemplate("Words")->Instantiate(ui);
        words->Get<Text>()->SetValue(text);
        words->Get<TextMeshWriterEffect>()->StartEffect(Note(text));
        Wait(1.1f);
        EXPECT_EQ(words->Get<Text>()->Value(), "");
        for (const std::string& step : steps) {
            EXPECT_TRUE(notes.empty()) << text;
            Wait(0.21f);
            EXPECT_EQ(words->Get<Text>()->Value(), &step == &steps.back() ? text : step);
        }
        EXPECT_THAT(notes, testing::ElementsAre(text));
        notes.clear();
    }
}

class NumberDrawerTest : public SmallComponentsTest {
protected:
    NumberDrawerTest()
    {
        for (const char sign : std::string("0123456789X"))
            content.AddSprite(std::string("red") + sign);
    }
    NumberDrawer& Make(const std::string& settings)
    {
        content.AddTemplate("Number",
            R"({ "NumberDrawer": { "surName": "red", "numbers": ["A", "B", "C"])" + settings
                + R"( }, "children": [{ "name": "A", "SpriteRenderer": {} }, { "name": "B", "SpriteRenderer": {} }, { "name": "C", "SpriteRenderer": {} }] })");
        return *content.FindTemplate("Number")->Instantiate(board)->Get<NumberDrawer>();
    }
    // Each digit and its place, from left to right: "4:-10 2:10".
    static std::string Seen(const NumberDrawer& number)
    {
        std::map<int, char> digits;
        for (const SpriteRenderer* digit : number.GetNode().GetAllInChildren<SpriteRenderer>(false))
            digits[static_cast<int>(digit->GetNode().LocalPosition().x)] = digit->GetSprite()->Name().back();
        std::string seen;
        for (const auto& [place, digit] : digits)
            seen += fmt::format("{}{}:{}", seen.empty() ? "" : " ", digit, place);
        return seen;
    }
};

TEST_F(NumberDrawerTest, EachDigitHasItsPlace)
{
    const struct {
        const char* settings;
        int number;
        const char* seen;
    } cases[] {
        { "", 7, "7:0" },
        { "", 0, "0:0" },
        { "", 42, "4:-10 2:10" },
        { "", 1234, "2:-20 3:0 4:20" },
        { "", 5007, "7:0" },
        { R"(, "align": "left")", 42, "4:0 2:20" },
        { R"(, "align": "right")", 42, "4:-20 2:0" },
        { R"(, "filledWithZero": true)", 7, "0:-20 0:0 7:20" },
    };
    for (const auto& [settings, number, seen] : cases) {
        NumberDrawer& drawer = Make(settings);
        drawer.SetNumberRapid(number);
        EXPECT_EQ(Seen(drawer), seen) << number << settings;
    }
    NumberDrawer& times = Make("");
    times.SetNumberX(42);
    EXPECT_EQ(Seen(times), "X:-20 4:0 2:20");
}

TEST_F(NumberDrawerTest, ItCountsToANumber)
{
    NumberDrawer& drawer = Make("");
    for (const int target : { 3, 0 }) {
        drawer.OnNumberChangeFinished = Note("there");
        drawer.SetSpaceNumber(3 - target, target, 0.3f);
        Wait(0.15f);
        EXPECT_THAT(drawer.GetNumber(), testing::AllOf(testing::Gt(0), testing::Lt(3)));
        EXPECT_TRUE(notes.empty());
        Wait(1);
        EXPECT_EQ(drawer.GetNumber(), target);
        EXPECT_EQ(std::exchange(notes, {}).size(), 1u);
    }
}

TEST_F(SmallComponentsTest, ANodeIsAsHighAsItsChild)
{
    content.AddTemplate(
        "Card", R"({ "size": [300, 10], "UseChildHeight": { "child": "Words", "heightOffset": 40 },
        "children": [{ "name": "Words", "size": [200, 10], "FitContent": { "width": false }, "LayoutGroup": { "direction": "column" },
            "children": [{ "name": "Line", "size": [200, 80] }] }] })");
    const Node* card = content.FindTemplate("Card")->Instantiate(ui);
    Wait(0.02f);
    EXPECT_EQ(card->LocalRect().Size(), (Vec2 { 300, 120 }));
    card->FindDeep("Line")->SetSize({ 200, 30 });
    Wait(0.02f);
    EXPECT_EQ(card->LocalRect().Size(), (Vec2 { 300, 70 }));
}

TEST_F(SmallComponentsTest, AGroupTurnsGreyAndBack)
{
    content.AddTemplate(
        "Badge", R"({ "Image": {}, "GreyImageGroup": {}, "SpriteRenderer": {}, "GreySpriteGroup": {},
        "children": [{ "name": "Hidden", "active": false, "Image": {}, "SpriteRenderer": {} }] })");
    Node* badge = content.FindTemplate("Badge")->Instantiate(ui);
    const auto greyOnes = [badge] {
        std::string grey;
        for (const Node* node : { badge, badge->Child(0) })
            grey += std::string(node->Get<Image>()->IsGrey() ? "I" : "-")
                + (node->Get<SpriteRenderer>()->IsGrey() ? "S" : "-");
        return grey;
    };
    badge->Get<GreyImageGroup>()->ChangeToGrey();
    EXPECT_EQ(greyOnes(), "I-I-");
    badge->Get<GreySpriteGroup>()->ChangeToGrey();
    badge->Get<GreyImageGroup>()->ChangeToWhite();
    EXPECT_EQ(greyOnes(), "-S-S");
    badge->Get<GreySpriteGroup>()->ChangeToWhite();
    EXPECT_EQ(greyOnes(), "----");
}

TEST_F(SmallComponentsTest, SeveralPicturesHaveOneColour)
{
    content.AddTemplate("Lamps", R"({ "RawImageColor": { "images": ["A", "B"], "color": "#FF0000" },
        "children": [{ "name": "A", "Image": {} }, { "name": "B", "Image": {} }, { "name": "C", "Image": {} }] })");
    Node* lamps = content.FindTemplate("Lamps")->Instantiate(ui);
    Wait(0.05f);
    std::vector<Color> colors;
    for (const Image* lamp : lamps->GetAllInChildren<Image>())
        colors.push_back(lamp->GetColor());
    EXPECT_THAT(colors, testing::ElementsAre(Color { 1, 0, 0 }, Color { 1, 0, 0 }, Color {}));
}
}
