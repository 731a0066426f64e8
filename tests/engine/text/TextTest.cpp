/*
 * Builds Text nodes from JSON, draws them into a Recorder instead of onto a screen and checks the
 * vertices that arrive. Make creates the node and gives it the fixture's font; Draw runs one or
 * more frames and returns what the last one drew, and Covered turns that into a rectangle. Boxes
 * lie around the origin, so a box 400 wide reaches from -200 to 200. Scene, screen size, clock and
 * glyph atlas are shared by the tests, which is why they are cleared, set back or compared with an
 * earlier state.
 */
#include "engine/text/Text.h"

#include "engine/RegisterComponents.h"
#include "engine/core/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/text/GlyphAtlas.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace {
// Keeps what a text draws, in a space whose units are `scale` pixels.
struct Recorder final : Painter {
    void SetSpace(const Affine& toWorld) override { space = toWorld; }
    // The space is applied first and the scale last, so a vertex goes from the text's own units to
    // the world and then to pixels.
    Affine ToPixels() const override { return Affine { scale, 0, 0, scale, 0, 0 } * space; }
    void Picture(Texture&, const Rect& place, const Rect&, const Look&) override
    {
        pictures.push_back(place);
    }
    void Mesh(Texture& texture, std::span<const PaintVertex> drawn, std::span<const std::uint16_t> indices,
        const Look& look) override
    {
        EXPECT_GT(texture.Width(), 0);
        // A letter is a quad of four vertices and two triangles, so 12 vertices come with 18
        // indices.
        EXPECT_EQ(indices.size(), drawn.size() / 4 * 6);
        vertices.insert(vertices.end(), drawn.begin(), drawn.end());
    }

    Rect Covered() const
    {
        // The bounds start inside out, so that the first vertex sets all four sides. Something
        // must have been drawn for the result to mean anything.
        Vec2 min { 1e9f, 1e9f }, max { -1e9f, -1e9f };
        for (const PaintVertex& vertex : vertices) {
            min = { std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y) };
            max = { std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y) };
        }
        return Rect::Between(min, max);
    }

    float scale = 1;
    Affine space;
    std::vector<PaintVertex> vertices;
    std::vector<Rect> pictures;
};

class TextTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        RegisterEngineComponents();
        ASSERT_TRUE(Font::LoadFile("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf"));
    }
    TextTest() { Scene::Clear(); }
    // This runs before the members are destroyed, so the texts are gone before the font that they
    // point to.
    ~TextTest() override { Scene::Clear(); }

    // A text in a box around the origin.
    Text* Make(Vec2 size, const char* fields)
    {
        // Doubled braces are how fmt writes a single one; fields is a JSON object of its own and
        // is put in as it is.
        const std::string json
            = fmt::format(R"({{ "name": "text", "size": [{}, {}], "Text": {} }})", size.x, size.y, fields);
        Text* text = Template("text", Json::parse(json)).Instantiate(nullptr)->Get<Text>();
        text->SetFont(&font);
        return text;
    }

    Recorder Draw(Text* text, float scale = 1, int frames = 1)
    {
        Recorder recorder;
        for (int i = 0; i < frames; ++i) {
            // Emptying the recorder also resets its scale and space, so both are set again for
            // each frame.
            recorder = {};
            recorder.scale = scale;
            recorder.SetSpace(text->GetNode().ToWorld());
            text->Draw(recorder, text->Shown(1));
        }
        return recorder;
    }

    Font font { "main", { "Noto Sans Bold" } };
};
}

TEST_F(TextTest, ShrinksUntilItFits)
{
    const char* word = R"({ "value": "Kühlschränke", "fontSize": 80, "minFontSize": 10 })";
    const char* sentence
        = R"({ "value": "Merge two equal items to get a better one", "fontSize": 80, "minFontSize": 10 })";
    const char* oneLine
        = R"({ "value": "Merge two equal items", "fontSize": 80, "minFontSize": 10, "wraps": false })";
    for (const char* fields : { word, sentence, oneLine }) {
        // The box reaches 100 to the sides and 50 up and down; 2 units are left for the soft edges
        // of letters. The least width below keeps a text from passing by shrinking far more than
        // it must.
        const Rect covered = Draw(Make({ 200, 100 }, fields)).Covered();
        EXPECT_GE(covered.x, -102) << fields;
        EXPECT_LE(covered.Max().x, 102) << fields;
        EXPECT_GE(covered.y, -52) << fields;
        EXPECT_LE(covered.Max().y, 52) << fields;
        EXPECT_GT(covered.width, 150) << fields;
    }
    // With no smaller size allowed and no wrapping, the word keeps its size and runs out of the
    // box.
    EXPECT_GT(Draw(Make({ 200, 100 }, R"({ "value": "Kühlschränke", "fontSize": 80, "wraps": false })"))
                  .Covered()
                  .width,
        400);
}

TEST_F(TextTest, SmallLettersGrowOnSmallScreensWhereThereIsRoom)
{
    const auto placeIn = [this](Vec2 box, int fontSize) {
        const std::string fields = fmt::format(R"({{ "value": "12:30", "fontSize": {} }})", fontSize);
        return Make(box, fields.c_str())->Lines();
    };
    const auto heightIn = [&](float boxHeight, int fontSize) {
        return placeIn({ 400, boxHeight }, fontSize).height;
    };
    Screen::SetSize(1080, 2400);
    // The box named tight is just one unit higher than the text, so it has no room to grow.
    const float small = heightIn(100, 30), large = heightIn(100, 40), tight = small + 1;
    const float width = placeIn({ 400, 100 }, 30).width;
    Screen::SetSize(720, 1280);
    // The size 30 on a screen of 1280 instead of 2400 is 30 * 1280 / 2400 = 16 pixels.
    EXPECT_NEAR(heightIn(100, 30), small * 18 / 16, 1); // 18 pixels high in place of 16
    EXPECT_NEAR(heightIn(tight, 30), small, 2);
    // Growing stops at nine tenths of the box: 1.15 * 0.9 = 1.035 times the old width, though
    // 1.125 times would fit.
    EXPECT_NEAR(
        placeIn({ width * 1.15f, 100 }, 30).width, width * 1.035f, 2); // and some of the box stays free
    // Here 40 * 1280 / 2400 is over 21 pixels, which is above 18, so nothing changes.
    EXPECT_EQ(heightIn(100, 40), large);
    Screen::SetSize(1080, 2400);
}

TEST_F(TextTest, LiesWhereItIsAligned)
{
    Text* text = Make({ 400, 200 }, R"({ "value": "OK", "fontSize": 40 })");
    text->SetAlign(Text::Align::Left, Text::VerticalAlign::Top);
    // Letters have some space at their sides, so the edge is met only nearly; up and down more is
    // allowed, since a line is higher than its capitals.
    EXPECT_NEAR(Draw(text).Covered().x, -200, 6);
    EXPECT_NEAR(Draw(text).Covered().Max().y, 100, 20);
    text->SetAlign(Text::Align::Right, Text::VerticalAlign::Bottom);
    EXPECT_NEAR(Draw(text).Covered().Max().x, 200, 6);
    EXPECT_NEAR(Draw(text).Covered().y, -100, 20);
    text->SetAlign(Text::Align::Center, Text::VerticalAlign::Middle);
    EXPECT_NEAR(Draw(text).Covered().Center().x, 0, 3);
    text->SetAlign(Text::Align::Start, Text::VerticalAlign::Middle);
    EXPECT_NEAR(Draw(text).Covered().x, -200, 6);
    // Start means the side where reading begins, so the same setting now puts the Arabic letter at
    // the right.
    text->SetValue("ب");
    EXPECT_NEAR(Draw(text).Covered().Max().x, 200, 12);
}

TEST_F(TextTest, NoWordStaysAloneOnTheLastLine)
{
    const char* fields = R"({ "value": "There is something under the roses" })";
    const float oneLine = Make({ 2000, 200 }, fields)->PreferredSize().x;
    // Ten units too few push a word down. Filling the first line first would leave roses alone
    // below and about 28 of 34 characters above, well over 0.7; evenly broken lines stay under it.
    EXPECT_LT(Make({ oneLine - 10, 200 }, fields)->Lines().width, oneLine * 0.7f);
}

TEST_F(TextTest, SharpAtTheSizeAndPlaceWhereItRests)
{
    Text* text = Make({ 400, 200 }, R"({ "value": "Merge", "fontSize": 40 })");
    // A place between pixels, so that letters drawn just where the node is would miss the grid.
    text->GetNode().SetLocalPosition({ 10.3f, 20.6f });
    for (float scale : { 1.f, 1.25f, 0.8f }) {
        // Several frames without a change let the text count as resting; the last one is looked
        // at.
        const Recorder drawn = Draw(text, scale, 10);
        for (const PaintVertex& vertex : drawn.vertices) {
            const Vec2 pixel = drawn.ToPixels()(vertex.position);
            EXPECT_NEAR(pixel.x, std::round(pixel.x), 0.01f) << scale;
            EXPECT_NEAR(pixel.y, std::round(pixel.y), 0.01f) << scale;
        }
    }
}

TEST_F(TextTest, OutlinesLieBehindAllLetters)
{
    Text* text = Make({ 400, 200 }, R"({ "value": "ab<color=#00FF00>c</color>" })");
    // The half opacity doesn't appear in the expected vertex colours, which keep an alpha of 1.
    text->SetColor({ 1, 0, 0, 0.5f });
    text->SetOutline({ 0, 0, 1, 1 }, 4);
    std::vector<Color> colors;
    // Runs of one colour count once, so the list is the order of the layers. Outlines drawn letter
    // by letter would make blue come back between the others.
    for (const PaintVertex& vertex : Draw(text).vertices)
        if (colors.empty() || colors.back() != vertex.color)
            colors.push_back(vertex.color);
    EXPECT_THAT(
        colors, testing::ElementsAre(Color { 0, 0, 1, 1 }, Color { 1, 0, 0, 1 }, Color { 0, 1, 0, 1 }));
}

TEST_F(TextTest, AFittedBoxHoldsTheTextOnOneLine)
{
    Text* text = Make({ 50, 50 }, R"({ "value": "Merge two items", "fontSize": 37 })");
    const float height = text->PreferredSize().y;
    // The width is taken without any slack. If rounding made the line a hair too long, the text
    // would wrap again and the height would not fall below half.
    text->GetNode().SetSize({ text->PreferredSize().x, 50 });
    EXPECT_LT(text->PreferredSize().y, height / 2);
    EXPECT_LT(Draw(text).Covered().height, 50);
}

TEST_F(TextTest, NamesOfOthersAreShownAsTheyAre)
{
    Text* text = Make({ 800, 50 }, R"({ "value": "<b>Bob</b>" })");
    // Three letters of four vertices; with markup off, the tags add seven characters to them.
    EXPECT_EQ(Draw(text).vertices.size(), 3 * 4);
    text->SetMarkup(false);
    EXPECT_EQ(Draw(text).vertices.size(), 10 * 4);
}

TEST_F(TextTest, StaysWhenTheLettersOfOthersNeedRoom)
{
    Clock::UseVirtualTime(0);
    Text* text = Make({ 400, 200 }, R"({ "value": "Merge" })");
    Text* other = Make({ 4000, 400 }, R"({ "value": "ABCDEFGHIJKLMNOPQRSTUVWXYZ" })");
    const int before = GlyphAtlas::Get().Version();
    const Rect covered = Draw(text).Covered();
    // Twelve sizes of 26 big letters, each with glyphs of its own, are meant to fill the atlas
    // while the small text is drawn in between.
    for (int size = 288; size < 300; ++size) {
        for (int i = 0; i < 20; ++i)
            Clock::BeginFrame(1);
        other->SetFontSize(static_cast<float>(size));
        EXPECT_EQ(Draw(text).Covered(), covered);
        Draw(other);
    }
    // Without this the equal places above would prove nothing, as the atlas might have had room
    // for everything.
    EXPECT_GT(GlyphAtlas::Get().Version(), before);
}

TEST_F(TextTest, BendsAroundACircleBelow)
{
    Text* text = Make({ 600, 80 }, R"({ "value": "Welcome", "fontSize": 60 })");
    const Rect straight = Draw(text).Covered();
    text->SetBendRadius(200);
    const Recorder bent = Draw(text);
    const float firstLetter = bent.vertices.front().position.y, half = straight.width / 2;
    // A circle of radius r falls by about x * x / (2 * r) at the distance x from its top, here
    // with r = 200. With half = 120 that would be 36.
    EXPECT_NEAR(straight.y - firstLetter, half * half / 400, 8) << "the ends hang down";
    EXPECT_NEAR(bent.Covered().Max().y, straight.Max().y, 5);
    const Rect bounds = text->Bounds();
    EXPECT_LT(bounds.y, bent.Covered().y);
}
