/*
 * Takes the text beside it as it stands at StartEffect, empties it and lets OnUpdate write it back
 * one letter at a time. So the text must be set before. Finish ends this at once and calls
 * onFinished; Reset stops without that call.
 */
#include "common_ui/TextMeshWriterEffect.h"

#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"
#include "framework/SafeCall.h"

namespace {
// The part of a text that cannot be taken apart: a tag, or a letter with all its bytes.
std::string_view FirstPart(std::string_view text)
{
    // A tag without its end takes the whole rest. The text must not be empty.
    if (text.front() == '<')
        return text.substr(0, std::min(text.find('>'), text.size() - 1) + 1);
    std::size_t length = 1;
    while (length < text.size() && (text[length] & 0xC0) == 0x80)
        ++length;
    return text.substr(0, length);
}
}

void TextMeshWriterEffect::Describe(Fields& field)
{
    field("charsPerSecond", charsPerSecond);
    field("delay", delay);
}

void TextMeshWriterEffect::StartEffect()
{
    Text& text = *GetNode().Get<Text>();
    fullText = text.Value();
    letterCount = 0;
    for (std::string_view rest = fullText; !rest.empty(); rest.remove_prefix(FirstPart(rest).size()))
        letterCount += rest.front() != '<';
    shownLetters = 1; // the first step shows two
    timer = 0;
    isActive = true;
    text.SetValue("");
}

// With the closing tag of what it breaks off.
std::string TextMeshWriterEffect::Beginning(int letters) const
{
    std::string beginning;
    bool isInsideTags = false;
    for (std::string_view rest = fullText; !rest.empty();) {
        const std::string_view part = FirstPart(rest);
        const bool isTag = part.front() == '<';
        rest.remove_prefix(part.size());
        // After the last letter, the rest is only searched for the tag that closes an open one.
        if (letters == 0 && !isTag)
            continue;
        if (letters == 0 && !isInsideTags)
            break;
        beginning += part;
        isInsideTags ^= isTag;
        letters -= !isTag;
    }
    return beginning;
}

void TextMeshWriterEffect::OnUpdate()
{
    Text& text = *GetNode().Get<Text>();
    if (!isActive || text.GetColor().a != 1) // it is still fading in
        return;
    timer += Clock::DeltaTime();
    if (timer - delay < charsPerSecond)
        return;
    // Not back to 0, so the delay counts once: with a delay of 1 and the default 0.2, steps come
    // after 1.2 and then 1.4 seconds.
    timer = delay;
    if (++shownLetters >= letterCount)
        Finish();
    else
        text.SetValue(Beginning(shownLetters));
}

void TextMeshWriterEffect::Finish()
{
    // Before the callback, which may start the effect again.
    isActive = false;
    GetNode().Get<Text>()->SetValue(fullText);
    SafeCall::Call(onFinished);
}

void TextMeshWriterEffect::Reset()
{
    isActive = false;
    GetNode().Get<Text>()->SetValue("");
}
