/*
 * Compiles the common ReadJson and WriteJson instances and converts colours to and from
 * hexadecimal text.
 */
#include "engine/core/JsonRecords.h"

#include <charconv>
#include <fmt/format.h>

JSON_COMMON_TYPES()

std::string ColorText(const Color& color)
{
    // Clamped before scaling, so 1.5 gives 255; 0.5 gives 127.5, which rounds to 128.
    auto byte = [](float value) { return static_cast<int>(std::lround(Clamp01(value) * 255)); };
    std::string text = fmt::format("#{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
    if (byte(color.a) != 255)
        text += fmt::format("{:02X}", byte(color.a));
    return text;
}

std::optional<Color> ParseColor(std::string_view text)
{
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        return std::nullopt;
    unsigned value = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    // from_chars stops at the first character that is no digit, so "#12345G" is caught only by
    // comparing the end.
    if (error != std::errc {} || end != text.data() + text.size())
        return std::nullopt;
    // Six digits hold no alpha: FF8000 becomes FF8000FF, which is opaque.
    if (text.size() == 7)
        value = value << 8 | 0xFF;
    auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
    return Color { part(24), part(16), part(8), part(0) };
}
