/*
 * Runs numbers in texts from the value shown to a target. DONumber reads the start from the text
 * itself and drops an earlier run for that text; OnUpdate then moves the runs in showingItems on
 * by the frame's time and ends those that have arrived.
 */
#include "common_ui/NumberEffect.h"

#include "engine/core/Clock.h"
#include "engine/core/Math.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <vector>

namespace {
constexpr double Close = 0.01;

struct NumberItem {
    Ref<Text> text;
    double oldValue, targetValue;
    float duration;
    Action onComplete;
    float t = 0;
    double currentValue = oldValue;

    bool HasArrived() const { return std::abs(currentValue - targetValue) <= Close; }
    void Advance(float seconds)
    {
        t += seconds;
        currentValue = oldValue + (targetValue - oldValue) * Clamp01(t / duration);
        // Whole numbers only on the way; a target such as 12.5 appears when OnUpdate ends the run.
        text->SetValue(NumberEffect::ToText(std::trunc(currentValue)));
    }
};

std::vector<NumberItem> showingItems;

void Forget(const Text* text)
{
    std::erase_if(showingItems, [text](const NumberItem& item) { return !item.text || item.text == text; });
}
}

void NumberEffect::DONumber(Text* text, double target, float seconds, Action onComplete)
{
    if (!text)
        return;
    Forget(text);
    if (seconds > 0)
        showingItems.push_back({ text, FromText(text->Value()), target, seconds, std::move(onComplete) });
    else
        text->SetValue(ToText(target));
}

void NumberEffect::OnUpdate()
{
    // Those that have arrived leave first: their callbacks may start others.
    const auto firstArrived = std::stable_partition(showingItems.begin(), showingItems.end(),
        [](const NumberItem& item) { return item.text && !item.HasArrived(); });
    // A run whose text is gone leaves here as well, and its callback is still called.
    const std::vector<NumberItem> arrived(
        std::make_move_iterator(firstArrived), std::make_move_iterator(showingItems.end()));
    showingItems.erase(firstArrived, showingItems.end());

    for (NumberItem& item : showingItems)
        item.Advance(Clock::DeltaTime());
    for (const NumberItem& item : arrived) {
        if (item.text)
            item.text->SetValue(ToText(item.targetValue));
        item.onComplete();
    }
}

std::string NumberEffect::ToText(double number)
{
    std::string text = fmt::format("{:.2f}", number);
    // The two decimals protect the zeros of whole numbers: 100.00 becomes "100." and then 100.
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    const std::size_t firstDigit = text.starts_with('-') ? 1 : 0;
    // Goes from the point to the left: 1234567.5 becomes 1234,567.5 and then 1,234,567.5. A minus
    // sign does not count as a digit, so -123 gets no comma.
    for (std::size_t end = std::min(text.find('.'), text.size()); end > firstDigit + 3;)
        text.insert(end -= 3, 1, ',');
    return text;
}

double NumberEffect::FromText(std::string_view text)
{
    std::string digits(text);
    std::erase(digits, ',');
    double number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}
