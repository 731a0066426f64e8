/*
 * Gives strings with tags to ReadMarkup and checks what comes back. Show flattens the text, its
 * spans and its pictures into one line, so that a table can pair a source with the whole expected
 * result, and a span too many fails as surely as a lost one. Colours are not in that line and are
 * compared on their own.
 */
#include "engine/text/Markup.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace {
// What was read, in one line: the text, then each span with the part that it covers.
std::string Show(const MarkedText& marked)
{
    std::string shown = marked.text;
    for (const MarkedText::Span& span : marked.spans) {
        // Indexed by span.kind, so the order here must follow that of the kinds.
        constexpr const char* names[] { "color", "size", "b", "i" };
        // substr takes a length, and end lies behind the last letter: in 10+2, the span from 2 to
        // 4 shows +2.
        shown += fmt::format(
            " | {}({})", names[span.kind], marked.text.substr(span.start, span.end - span.start));
    }
    for (const MarkedText::Picture& picture : marked.pictures)
        shown += fmt::format(" | {}@{}", picture.name, picture.at);
    return shown;
}
}

TEST(MarkupTest, OnlyWholeTagsAreMarkup)
{
    const struct {
        const char *source, *shown;
    } cases[] {
        { "10<color=#F639F8>+2</color>", "10+2 | color(+2)" },
        { "<b>a<i>b</b>c</i>", "abc | b(ab) | i(bc)" },
        { "<color=#112233>a<color=#445566>b</color>c</color>d", "abcd | color(abc) | color(b)" },
        { "<size=60>Big", "Big | size(Big)" },
        { "5<sprite name=coin>x", "5\uFFFCx | coin@1" },
        { "I <3 you, 2 < 3 > 1", "I <3 you, 2 < 3 > 1" },
        { "<<b>>x</b>", "<>x | b(>x)" },
        { "</b><color=red>a<color=#12>b<size=-1>c<size=nan>d<sprite name=>",
            "</b><color=red>a<color=#12>b<size=-1>c<size=nan>d<sprite name=>" },
        { "<", "<" },
        { "", "" },
    };
    for (const auto& [source, shown] : cases)
        EXPECT_EQ(Show(ReadMarkup(source)), shown) << source;
}

TEST(MarkupTest, ColoursMayBeSeeThrough)
{
    const MarkedText marked = ReadMarkup("<color=#FF8000>a</color><color=\"#00FF0080\">b");
    ASSERT_EQ(marked.spans.size(), 2);
    EXPECT_EQ(marked.spans[0].color, (Color { 1, 128 / 255.f, 0, 1 }));
    EXPECT_EQ(marked.spans[1].color, (Color { 0, 1, 0, 128 / 255.f }));
}
