#include "shell/StringHelper.h"

#include "engine/core/Strings.h"
#include "framework/tools/FilledText.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace {
struct Parts {
    Ticks days, hours, minutes, seconds;

    explicit Parts(Ticks span)
        : days(span / TicksPerDay)
        , hours(span / (TicksPerSecond * 3600) % 24)
        , minutes(span / (TicksPerSecond * 60) % 60)
        , seconds(span / TicksPerSecond % 60)
    {
    }

    std::string DaysText() const
    {
        return hours == 0 ? FilledText("{0} day", days) : FilledText("{0}d {1}h", days, hours);
    }
};
}

std::string StringHelper::GetTimeCountDownString(Ticks span)
{
    const Parts left(span);
    if (left.days > 0)
        return left.DaysText();
    return fmt::format("{:02}:{:02}:{:02}", left.hours, left.minutes, left.seconds);
}

std::string StringHelper::GetTimeCountDownHideSescondString(Ticks span)
{
    const Parts left(span);
    if (left.days > 0)
        return left.DaysText();
    if (left.hours > 0)
        return FilledText("{0}h {1}m", left.hours, left.minutes);
    return fmt::format("{:02}:{:02}", left.minutes, left.seconds);
}

std::string StringHelper::GetShortCountDownString(Ticks span)
{
    const Ticks seconds = std::max<Ticks>(span, 0) / TicksPerSecond, minutes = seconds / 60;
    return minutes < 60 ? FilledText("{0:02}m {1:02}s", minutes, seconds % 60)
                        : FilledText("{0:02}h {1:02}m", minutes / 60, minutes % 60);
}

std::string StringHelper::GetDurationString(int seconds)
{
    std::string text;
    for (const auto& [count, unit] : { std::pair { seconds / 3600 % 24, "{0}h" },
             std::pair { seconds / 60 % 60, "{0}m" }, std::pair { seconds % 60, "{0}s" } })
        if (count > 0)
            text += FilledText(unit, count);
    return text;
}

std::string StringHelper::TransArrayIntToString(const std::vector<int>& numbers)
{
    return numbers.empty() ? "0" : fmt::format("{}", fmt::join(numbers, ","));
}

std::vector<int> StringHelper::TransStringToIntArray(std::string_view text, int count)
{
    const std::vector<int> zeros(static_cast<std::size_t>(count));
    std::vector<int> numbers = zeros;
    std::size_t next = 0;
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find_first_of(",|"));
        text.remove_prefix(std::min(part.size() + 1, text.size()));
        if (part.empty())
            continue;
        if (next == numbers.size())
            return zeros;
        const auto number = Strings::ToNumber<int>(part);
        if (!number)
            return zeros;
        numbers[next++] = *number;
    }
    return numbers;
}

std::string StringHelper::GetChineseSingleNumber(int number)
{
    static constexpr std::array digits { "一", "二", "三", "四", "五", "六", "七", "八", "九" };
    return number >= 1 && number <= 9 ? digits[static_cast<std::size_t>(number - 1)] : "";
}

std::string StringHelper::GetChineseNumber(int number)
{
    if (number < 1 || number > 999)
        return {};
    const int hundreds = number / 100, tens = number / 10 % 10, ones = number % 10;
    std::string text = hundreds > 0 ? GetChineseSingleNumber(hundreds) + "百" : "";
    if (tens > 0)
        text += (number < 20 ? "" : GetChineseSingleNumber(tens)) + "十";
    else if (hundreds > 0 && ones > 0)
        text += "零";
    return text + GetChineseSingleNumber(ones);
}
