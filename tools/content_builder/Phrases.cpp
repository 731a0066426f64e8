#include "Phrases.h"

#include <memory>
#include <string_view>
#include <unicode/brkiter.h>
#include <vector>

namespace {
constexpr char16_t Joiner = 0x2060; // takes no room, and no line ends there
constexpr std::u16string_view Particles = u"はがをにでともへや";
constexpr std::u16string_view Polite = u"おご"; // before the word that they belong to
constexpr std::u16string_view Suffixes = u"目中用的分";

enum class Script { Other, Hiragana, Katakana, Kanji };

Script ScriptOf(char16_t letter)
{
    if (letter >= u'ぁ' && letter <= u'ゖ')
        return Script::Hiragana;
    if ((letter >= u'ァ' && letter <= u'ヺ') || letter == u'ー')
        return Script::Katakana;
    const bool isKanji = (letter >= u'一' && letter <= u'龥') || letter == u'々';
    return isKanji ? Script::Kanji : Script::Other;
}

bool Has(std::u16string_view letters, char16_t letter)
{
    return letters.find(letter) != letters.npos;
}

// A number keeps what is counted: "2つ", "50点", and "{0}個" before it is filled in.
bool IsCounted(const icu::UnicodeString& text, int letter)
{
    const char16_t before = text[letter - 1];
    return ((before >= u'0' && before <= u'9') || before == u'}') && ScriptOf(text[letter]) != Script::Other;
}

// The dictionary also divides words that it does not know. What it says counts only where the letters look
// like the end of one phrase and the beginning of another.
bool CanEnd(const icu::UnicodeString& text, int end)
{
    const char16_t last = text[end - 1], next = text[end];
    const Script from = ScriptOf(last), to = ScriptOf(next);
    if (from == Script::Other || to == Script::Other)
        return true;
    if (Has(Polite, last))
        return false;
    if (to == Script::Hiragana)
        return Has(Particles, last);
    return from != to && (last == u'の' || !Has(Suffixes, next));
}
}

std::string TiePhrases(const std::string& japanese)
{
    UErrorCode error = U_ZERO_ERROR;
    thread_local const std::unique_ptr<icu::BreakIterator> phrases { icu::BreakIterator::createLineInstance(
        icu::Locale("ja@lw=phrase"), error) };
    const icu::UnicodeString text = icu::UnicodeString::fromUTF8(japanese);
    phrases->setText(text);
    icu::UnicodeString tied;
    for (int i = 0; i < text.length(); ++i) {
        const bool isInside
            = i > 0 && ScriptOf(text[i - 1]) != Script::Other && ScriptOf(text[i]) != Script::Other;
        const bool isBoundary
            = phrases->isBoundary(i) || (Has(Polite, text[i]) && phrases->isBoundary(i + 1));
        if ((isInside && !(isBoundary && CanEnd(text, i))) || (i > 0 && IsCounted(text, i)))
            tied += Joiner;
        tied += text[i];
    }
    std::string result;
    return tied.toUTF8String(result);
}

// A sentence's first letter doesn't stay behind alone.
static bool IsSecondInSentence(const icu::UnicodeString& text, int letter)
{
    return letter == 1 || (letter > 1 && Has(u"。！？，、：；", text[letter - 2]));
}

std::string TieWords(const std::string& chinese)
{
    UErrorCode error = U_ZERO_ERROR;
    thread_local const std::unique_ptr<icu::BreakIterator> words { icu::BreakIterator::createWordInstance(
        icu::Locale::getChinese(), error) };
    const icu::UnicodeString text = icu::UnicodeString::fromUTF8(chinese);
    words->setText(text);
    icu::UnicodeString tied;
    for (int i = 0; i < text.length(); ++i) {
        const bool isInside
            = i > 0 && ScriptOf(text[i - 1]) == Script::Kanji && ScriptOf(text[i]) == Script::Kanji;
        if ((isInside && (!words->isBoundary(i) || IsSecondInSentence(text, i)))
            || (i > 0 && IsCounted(text, i)))
            tied += Joiner;
        tied += text[i];
    }
    std::string result;
    return tied.toUTF8String(result);
}
