/*
 * Reveals a text by setting longer and longer beginnings of it. StartEffect takes the full text
 * from the Text on the same node and empties that, OnUpdate adds a letter whenever the time is up,
 * and Finish sets the full text and calls the callback. Beginning does the cutting, without
 * counting markup as letters.
 */
#include "ui/TextMeshWriterEffect.h"

#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"

#include <utility>
#include <vector>

namespace {
// The bytes that go on with a letter of UTF-8.
bool GoesOn(char byte)
{
    // Such bytes start with the bits 10. A letter of the two bytes C3 A9 counts once, since A9 &
    // C0 is 80 but C3 & C0 is C0.
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// A mark's name, without what it is set to.
std::string_view NameOf(std::string_view mark)
{
    return mark.substr(0, mark.find_first_of("= "));
}
}

std::string TextMeshWriterEffect::Beginning(std::string_view text, int letters)
{
    std::vector<std::string_view> open;
    std::size_t end = 0;
    for (int seen = 0; end < text.size(); ++end) {
        // An opening bracket that is never closed counts as an ordinary letter.
        const std::size_t markEnd = text[end] == '<' ? text.find('>', end) : std::string_view::npos;
        if (markEnd == std::string_view::npos) {
            if (!GoesOn(text[end]) && seen++ == letters)
                break;
            continue;
        }
        const std::string_view mark = text.substr(end + 1, markEnd - end - 1);
        if (!mark.starts_with('/')) {
            // Once there are enough letters, an opening mark ends the beginning, while a closing
            // one is still taken and needs no added end.
            if (seen == letters)
                break;
            if (NameOf(mark) != "sprite") // which has no end
                open.push_back(NameOf(mark));
        } else if (!open.empty())
            open.pop_back();
        end = markEnd;
    }
    std::string beginning(text.substr(0, end));
    for (; !open.empty(); open.pop_back())
        beginning.append("</").append(open.back()).append(">");
    return beginning;
}

void TextMeshWriterEffect::StartEffect(Action newOnFinished)
{
    myText = GetNode().Get<Text>();
    fullText = myText->Value();
    // Comes after the text has been read, which it empties, and before isActive is set, which it
    // clears.
    Reset();
    onFinished = std::move(newOnFinished);
    isActive = true;
}

// The first time there are two letters, then one more each time.
void TextMeshWriterEffect::OnUpdate()
{
    if (!isActive || myText->GetColor().a < 1)
        return;
    timer += Clock::DeltaTime();
    if (timer - delay < charsPerSecond)
        return;
    // Going back to the delay and not to 0 makes it count only once: with a delay of 1 and 0.2 per
    // letter, steps come after 1.2, 1.4 and 1.6 seconds.
    timer = delay;
    const int letters = ++currentPos + 1;
    const std::string seen = Beginning(fullText, letters);
    myText->SetValue(seen);
    // If one more letter changes nothing, the whole text is there.
    if (seen == Beginning(fullText, letters + 1))
        Finish();
}

void TextMeshWriterEffect::Finish()
{
    if (!std::exchange(isActive, false))
        return;
    myText->SetValue(fullText);
    // Taken out before the call, so that the callback can start the effect again with a new one.
    std::exchange(onFinished, nullptr)();
}

void TextMeshWriterEffect::Reset()
{
    isActive = false;
    currentPos = 0;
    timer = 0;
    if (myText)
        myText->SetValue({});
}

void TextMeshWriterEffect::Describe(Fields& field)
{
    field("charsPerSecond", charsPerSecond);
    field("delay", delay);
}
