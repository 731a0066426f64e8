#include "common_ui/UIGameNotice.h"

#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"

#include <fmt/format.h>

namespace {
constexpr float ReadingTime = 5;
}

void UIGameNotice::OnCreate()
{
    textTips = Find<Text>("TextTips");
    buttonText = Find<Text>("ButtonText");
    buttonSure = Find<Button>("ButtonSure");
    AddClickEvent(buttonSure, [this] {
        const Action action = sureAction; // it may set up the next notice
        if (duration >= ReadingTime)
            action();
    });
}

void UIGameNotice::SetData(std::string_view tips, Action onSure)
{
    textTips->SetValue(tips);
    sureAction = std::move(onSure);
    duration = 0;
}

void UIGameNotice::OnUpdate()
{
    const bool isReading = duration < ReadingTime;
    if (isReading)
        duration += Clock::DeltaTime();
    buttonSure->SetInteractable(!isReading);
    buttonText->SetValue(
        isReading ? fmt::format("{}s", static_cast<int>(std::max(0.f, ReadingTime - duration))) : "Ok");
}
