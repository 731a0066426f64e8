#include "common_ui/NumberEffect.h"

#include "engine/text/Text.h"

#include <fmt/format.h>

void NumberEffect::DONumber(Text* text, float target, float, Action onComplete)
{
    text->SetValue(fmt::format("{}", target));
    onComplete();
}
