/*
 * Lays out texts in many languages with real fonts and checks where lines break, in which order
 * letters stand and which glyphs are chosen. The fonts are loaded once for the suite; then LayOut
 * fills the one layout of the fixture, and the tests look at its letters, lines and size. As the
 * next LayOut overwrites that layout, a value needed for a comparison is copied out first. Places
 * are found by glyph number, not by character.
 */
#include "engine/text/TextLayout.h"
#include "engine/text/Font.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace {
class TextLayoutTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        const std::string folder = "/usr/share/fonts/truetype/noto/";
        for (const char* file : { "NotoSans-Bold.ttf", "NotoSansThai-Bold.ttf", "NotoSansArabic-Bold.ttf" })
            ASSERT_TRUE(Font::LoadFile(folder + file));
        ASSERT_TRUE(Font::LoadFile("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"));
    }
    // The language belongs to Font as a whole, not to one font, so a test that changes it would
    // otherwise change the breaks and letter forms of the next.
    void TearDown() override { Font::UseLanguage("en"); }

    // `width` is in font sizes.
    const TextLayout& LayOut(std::string_view text, float width = 0)
    {
        layout.Compute(text, { .font = &font, .width = width });
        return layout;
    }

    Font font { "main", { "Noto Sans Bold" } };
    TextLayout layout;
};
}

TEST_F(TextLayoutTest, EveryLanguageHasItsLettersAndFitsIntoTheWidth)
{
    const struct {
        const char *language, *text;
    } cases[] {
        { "en", "Merge two equal items to get a better one!" },
        { "zh-hans", "合并两个相同的物品，获得更高级的物品。" },
        { "zh-hant", "合併兩個相同的物品，獲得更高級的物品。" },
        { "ja", "同じアイテムを2つ合わせると、新しいアイテムが生まれます。" },
        { "ru", "Соедините два одинаковых предмета, чтобы получить новый." },
        { "fr", "Fusionnez deux objets identiques : ça y est, œuf supérieur !" },
        { "de", "Verbinde zwei gleiche Gegenstände zu einem größeren." },
        { "pt", "Junte dois itens iguais; não pare, faltam três missões." },
        { "es", "¡Combina dos objetos iguales! ¿Listo? Mañana más." },
        { "ko", "같은 아이템 두 개를 합치면 새로운 아이템이 나와요." },
        { "id", "Gabungkan dua barang yang sama untuk barang baru." },
        { "ar", "ادمج عنصرين متماثلين للحصول على عنصر جديد." },
        { "it", "Unisci due oggetti uguali: perché no? È più bello." },
        { "th", "รวมไอเทมที่เหมือนกันสองชิ้นเพื่อรับไอเทมใหม่" },
    };
    for (const auto& [language, text] : cases) {
        Font::UseLanguage(language);
        LayOut(text, 10);
        EXPECT_GT(layout.lines.size(), 1) << language;
        // The hundredth more leaves room for rounding when advances are summed.
        EXPECT_LE(layout.size.x, 10.01f) << language;
        // Glyph 0 is what a font shows for a character that it lacks.
        EXPECT_THAT(
            layout.letters, testing::Each(testing::Field(&TextLayout::Letter::glyph, testing::Gt(0u))))
            << language;
    }
}

TEST_F(TextLayoutTest, LinesEndBetweenWords)
{
    // Each has two words that don't fit on one line.
    for (const char* text : { "Gegenstand Auftrag", "아이템이 나와요", "รวมขนมปัง" }) {
        // Without a width the text stays on one line, so this is its full length; nine tenths of
        // it force a break.
        const float whole = LayOut(text).size.x;
        LayOut(text, whole * 0.9f);
        ASSERT_EQ(layout.lines.size(), 2) << text;
        // A break inside the last word could leave a letter or two here, which would be narrower
        // than a quarter of the whole.
        EXPECT_GT(layout.lines[1].width, whole * 0.25f) << text;
    }
    const float polite = LayOut("ค่ะ").size.x, thai = LayOut("วิดีโอหาไม่เจอค่ะ").size.x;
    LayOut("วิดีโอหาไม่เจอค่ะ", thai * 0.9f);
    ASSERT_EQ(layout.lines.size(), 2);
    // The polite ending alone would be as wide as itself; half as much again means that letters of
    // the word before it came along.
    EXPECT_GT(layout.lines[1].width, polite * 1.5f) << "a word goes with it";

    // One long word has no place to break, yet it has to be split rather than stick out.
    LayOut("Donaudampfschifffahrt", 5);
    EXPECT_GT(layout.lines.size(), 1);
    EXPECT_LE(layout.size.x, 5.01f);
}

TEST_F(TextLayoutTest, ASpaceBeforeAVIsSeen)
{
    // Starting from the program's own place makes the path independent of the directory that the
    // tests are run from.
    const auto bin = std::filesystem::canonical("/proc/self/exe").parent_path();
    ASSERT_TRUE(Font::LoadFile(
        bin / "../../../node_modules/@expo-google-fonts/fredoka/600SemiBold/Fredoka_600SemiBold.ttf"));
    const Font games { "games", { "Fredoka SemiBold" } };
    const auto widthOf = [&](std::string_view text) {
        layout.Compute(text, { .font = &games });
        return layout.size.x;
    };
    // The difference leaves just the space. Kerning around the V may take at most a fifth of it
    // away.
    const float space = widthOf("n n") - widthOf("nn");
    EXPECT_GT(widthOf("e V") - widthOf("eV"), space * 0.8f);
}

TEST_F(TextLayoutTest, NumbersRunFromLeftToRightAmongArabicLetters)
{
    // The digits are laid out alone to learn their glyphs, which are then looked for in the mixed
    // line.
    const unsigned one = LayOut("1").letters[0].glyph, two = LayOut("2").letters[0].glyph;
    const auto placeOf = [this](unsigned glyph) {
        for (const TextLayout::Letter& letter : layout.letters)
            if (letter.glyph == glyph)
                return letter.pen.x;
        return -1.f;
    };
    LayOut("بقي 12 طلبات");
    // More than one font size is left on either side of the digits, so there are Arabic letters
    // both before and after them.
    EXPECT_GT(placeOf(one), 1);
    EXPECT_GT(placeOf(two), placeOf(one));
    EXPECT_LT(placeOf(two), layout.size.x - 1);
}

TEST_F(TextLayoutTest, ArabicTextsRunFromRightToLeftWhateverIsInThem)
{
    // What stands first and last in the text, and which of them is seen further left.
    const struct {
        const char *text, *first, *last;
        bool isFirstLeft;
    } cases[] {
        { "Otto يخبز", "O", "ز", false },
        { "<b>Otto</b> يخبز 7", "O", "7", false },
        { "<color=#FF0000>8 عملات</color> 5", "8", "5", false },
        { "بقي 3 / 9", "3", "9", true },
        { "بقي +9", "+", "9", true },
        { "بقي 3–9", "3", "9", true },
        { "السعر $9", "$", "9", true },
        { "Otto 5", "O", "5", true },
    };
    for (const auto& [text, first, last, isFirstLeft] : cases) {
        const unsigned glyphs[] { LayOut(first).letters[0].glyph, LayOut(last).letters[0].glyph };
        LayOut(text);
        const auto placeOf = [this](unsigned glyph) {
            const auto found = std::ranges::find(layout.letters, glyph, &TextLayout::Letter::glyph);
            return found == layout.letters.end() ? -1 : found->pen.x;
        };
        // The last letter of an Arabic word has a form of its own; then its line begins with it.
        const float to = placeOf(glyphs[1]) < 0 ? layout.letters[0].pen.x : placeOf(glyphs[1]);
        EXPECT_EQ(placeOf(glyphs[0]) < to, isFirstLeft) << text;
    }
}

TEST_F(TextLayoutTest, ArabicLinesThatWouldBeginTogetherAtTheLeftDoSoAtTheRight)
{
    LayOut("ادمج عنصرين متماثلين للحصول على عنصر جديد", 8);
    ASSERT_GT(layout.lines.size(), 1u);
    // From here on, pens and size are in the units of the box, while line widths stay in font
    // sizes and need the factor 10 below.
    layout.PlaceIn({ 100, 0, 500, 300 }, { 0, 0.5f }, 10);
    std::size_t first = 0;
    for (const TextLayout::Line& line : layout.lines) {
        EXPECT_NEAR(layout.letters[first].pen.x + line.width * 10, 100 + layout.size.x, 1);
        // Here letters is the index behind the line's last letter, and so the first of the next
        // line.
        first = line.letters;
    }
}

TEST_F(TextLayoutTest, HanLettersHaveTheFormOfTheLanguage)
{
    Font::UseLanguage("ja");
    // Copied, because the next call replaces the letters. Either the face or the glyph may differ,
    // hence the pair below.
    const TextLayout::Letter japanese = LayOut("直").letters[0];
    Font::UseLanguage("zh-hans");
    const TextLayout::Letter chinese = LayOut("直").letters[0];
    EXPECT_NE(std::pair(japanese.face, japanese.glyph), std::pair(chinese.face, chinese.glyph));
}

TEST_F(TextLayoutTest, BrokenTextIsDrawnAsFarAsItCanBe)
{
    // The byte ff can't occur in UTF-8, and c3 begins a pair whose second byte is missing; both
    // still give a letter, which makes three with the a.
    EXPECT_EQ(LayOut("a\xff\xc3").letters.size(), 3);
    EXPECT_TRUE(LayOut("").letters.empty());
}
