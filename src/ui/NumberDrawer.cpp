/*
 * Shows a number as a text or as a row of digit pictures, and counts towards a target over several
 * updates. SetNumber stores the target and the time, OnUpdate brings curNumber closer, and a
 * changed value goes through SetNumberRapid to Show, which chooses between text and pictures.
 */
#include "ui/NumberDrawer.h"

#include "engine/core/Clock.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"

#include <algorithm>
#include <utility>

void NumberDrawer::SetNumber(int number, float seconds)
{
    // Asking again for the same target doesn't restart a count that is under way.
    if (number == targetNumber)
        return;
    if (seconds == 0)
        return SetNumberRapid(number);
    targetNumber = number;
    duration = seconds;
    lastChangeTime = Clock::RealTime();
    isCounting = true;
}

void NumberDrawer::SetSpaceNumber(int from, int to, float seconds)
{
    if (from == to)
        return;
    SetNumberRapid(from);
    SetNumber(to, seconds);
}

void NumberDrawer::SetNumberRapid(int number)
{
    // The exchange stores the new number and yields the old one, so an unchanged number isn't
    // drawn again.
    if (std::exchange(curNumber, number) != number)
        Show(std::to_string(number));
}

void NumberDrawer::SetNumberX(int number)
{
    curNumber = number;
    Show("X" + std::to_string(number));
}

// Each step takes its share of what is left.
void NumberDrawer::OnUpdate()
{
    if (!isCounting)
        return;
    const double now = Clock::RealTime(), way = targetNumber - curNumber;
    // From 0 to 100 in 1 second: after 0.25 seconds a quarter of 100 gives 25, and 0.25 seconds
    // later a quarter of 75, cut to 18, gives 43.
    const int number = curNumber + static_cast<int>((now - lastChangeTime) * way / duration);
    const bool isThere = way >= 0 ? number >= targetNumber : number <= targetNumber;
    // While a share is still cut to 0 the time runs on, or small steps would never add up. The
    // last step of 1 takes the whole duration.
    if (number != curNumber)
        lastChangeTime = now;
    SetNumberRapid(isThere ? targetNumber : number);
    if (!isThere)
        return;
    isCounting = false;
    // Emptied before the call, so that the callback can set another one and start a new count.
    std::exchange(OnNumberChangeFinished, nullptr)();
}

// --- Pictures ---

// Of a number with more digits than places, the lowest ones are seen.
void NumberDrawer::Show(std::string text)
{
    if (attachLabel)
        return attachLabel->SetValue(text);
    const std::size_t places = numbers.size();
    // With 3 places, 1234 becomes 234. Leading zeros of the rest go too, but one digit stays: 1005
    // becomes 5 and 1000 becomes 0.
    if (text.size() > places)
        text.erase(0, std::min(text.find_first_not_of('0', text.size() - places), text.size() - 1));
    if (filledWithZero && text.size() < places)
        text.insert(0, places - text.size(), '0');
    for (std::size_t digit = 0; digit < places; ++digit) {
        Node& picture = numbers[digit]->GetNode();
        picture.SetActive(digit < text.size());
        if (digit >= text.size())
            continue;
        AppExtensions::SetSprite(numbers[digit], surName + text[text.size() - 1 - digit]);
        AppExtensions::LocalPositionX(
            &picture, static_cast<float>(PlaceOf(static_cast<int>(digit), static_cast<int>(text.size()))));
    }
}

int NumberDrawer::PlaceOf(int digit, int count) const
{
    // Two digits at an interval of 20: centred, the units are at 10 and the tens at -10; Left has
    // the tens at 0, Right the units.
    const int last = align == NumberAlign::Left ? numberInterval * (count - 1)
        : align == NumberAlign::Right           ? 0
                                                : numberInterval * (count - 1) / 2;
    return last - numberInterval * digit;
}

void NumberDrawer::SetEnable(bool isShown)
{
    for (SpriteRenderer* picture : numbers)
        picture->SetEnabled(isShown);
    if (attachLabel && !isShown)
        attachLabel->SetValue({});
}

void NumberDrawer::SetAlpha(float alpha)
{
    for (SpriteRenderer* picture : numbers)
        picture->SetAlpha(alpha);
}

void NumberDrawer::Describe(Fields& field)
{
    field("numbers", numbers);
    field("label", attachLabel);
    field("surName", surName);
    field("numberInterval", numberInterval);
    field("align", align, { "left", "right", "center" });
    field("filledWithZero", filledWithZero);
}
