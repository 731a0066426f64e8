/*
 * Splits a marked up text into plain text and the spans and pictures that lie in it. ReadMarkup
 * copies what stands before each opening bracket, then lets TakeTag try what follows up to the
 * next closing one. Offsets are taken from the text written so far, not from the source, so they
 * stay right once the tags are gone.
 */
#include "engine/text/Markup.h"

#include "engine/core/Strings.h"

#include <charconv>
#include <optional>

namespace {
using Span = MarkedText::Span;

std::string_view WithoutQuotes(std::string_view value)
{
    // At least two characters, or a lone quote would count as both ends.
    const bool isQuoted = value.size() >= 2 && value.front() == value.back()
        && (value.front() == '"' || value.front() == '\'');
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

// "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> ReadColor(std::string_view value)
{
    unsigned bits = 0;
    if ((value.size() != 7 && value.size() != 9) || value[0] != '#')
        return {};
    const auto [end, error] = std::from_chars(value.data() + 1, value.data() + value.size(), bits, 16);
    // Reading stops at the first character that is no hexadecimal digit, so the end is checked
    // too: #12345G is refused.
    if (error != std::errc() || end != value.data() + value.size())
        return {};
    // Without an alpha the colour is opaque: #FF8000 becomes FF8000FF, which is about 1, 0.5, 0
    // and 1.
    if (value.size() == 7)
        bits = bits << 8 | 0xff;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    return Color { part(24), part(16), part(8), part(0) };
}

std::optional<float> ReadSize(std::string_view value)
{
    const auto size = Strings::ToNumber<float>(value);
    return size && *size > 0 && *size <= 1000 ? size : std::nullopt;
}

// What <`tag`> begins, if it is one that begins something.
std::optional<Span> ReadStart(std::string_view tag)
{
    if (tag == "b")
        return Span { Span::Bold, 0, 0 };
    if (tag == "i")
        return Span { Span::Italic, 0, 0 };
    // A value that can't be read begins nothing, so the whole tag stays visible as text.
    if (tag.starts_with("color="))
        if (auto color = ReadColor(WithoutQuotes(tag.substr(6))))
            return Span { Span::Coloured, 0, 0, *color };
    if (tag.starts_with("size="))
        if (auto size = ReadSize(WithoutQuotes(tag.substr(5))))
            return Span { Span::Sized, 0, 0, {}, *size };
    return {};
}

std::optional<Span::Kind> ReadEnd(std::string_view tag)
{
    if (tag == "/b")
        return Span::Bold;
    if (tag == "/i")
        return Span::Italic;
    if (tag == "/color")
        return Span::Coloured;
    if (tag == "/size")
        return Span::Sized;
    return {};
}

constexpr std::size_t Open = std::string::npos;

// False when nothing of that kind is open.
bool CloseLast(std::vector<Span>& spans, Span::Kind kind, std::size_t end)
{
    // From the back, so that the innermost open span of the kind ends first. Kinds may cross: a
    // span of another kind that began later stays open.
    for (auto span = spans.rbegin(); span != spans.rend(); ++span) {
        if (span->kind == kind && span->end == Open) {
            span->end = end;
            return true;
        }
    }
    return false;
}

// False when it is ordinary text.
bool TakeTag(MarkedText& marked, std::string_view tag)
{
    const std::size_t here = marked.text.size();
    if (auto span = ReadStart(tag)) {
        span->start = here;
        span->end = Open;
        marked.spans.push_back(*span);
        return true;
    }
    if (auto kind = ReadEnd(tag))
        return CloseLast(marked.spans, *kind, here);
    constexpr std::string_view picture = "sprite name=";
    if (!tag.starts_with(picture) || tag.size() == picture.size())
        return false;
    marked.pictures.push_back({ here, std::string(WithoutQuotes(tag.substr(picture.size()))) });
    marked.text += MarkedText::PictureMark;
    return true;
}
}

MarkedText ReadMarkup(std::string_view source)
{
    MarkedText marked;
    while (!source.empty()) {
        const std::size_t start = source.find('<');
        marked.text += source.substr(0, start);
        if (start == std::string_view::npos)
            break;
        source.remove_prefix(start);
        const std::size_t end = source.find('>');
        if (end != std::string_view::npos && TakeTag(marked, source.substr(1, end - 1))) {
            source.remove_prefix(end + 1);
        } else {
            // Only the bracket itself becomes text; what follows is searched again, as a real tag
            // may begin before the next closing bracket.
            marked.text += '<';
            source.remove_prefix(1);
        }
    }
    // Spans that are still open have the largest possible end, which this cuts to the length of
    // the text.
    for (Span& span : marked.spans)
        span.end = std::min(span.end, marked.text.size());
    return marked;
}
