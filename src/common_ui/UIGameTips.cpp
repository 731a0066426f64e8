#include "common_ui/UIGameTips.h"

#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Layout.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <algorithm>

static constexpr float LongestLine = 840; // longer ones wrap

void UIGameTips::OnCreate()
{
    normalBoard = Find<Node>("ImageBG");
    textTips = Find<Text>("TextTips");
    boosterBoard = Find<Node>("BoosterBG");
    boosterTip = Find<Text>("BoosterTips");
}

void UIGameTips::ShowTextTips(std::string_view content, float seconds)
{
    CurrentUI().Get<UIGameTips>().ShowText(content, seconds);
}

void UIGameTips::ShowLocalizationTips(std::string_view key, float seconds)
{
    ShowTextTips(LocalizationManager::GetLocalizationStr(key), seconds);
}

void UIGameTips::ShowBoosterTips(bool isOn)
{
    CurrentUI().Get<UIGameTips>().ShowBooster(isOn);
}

void UIGameTips::ShowText(std::string_view content, float seconds)
{
    normalBoard->SetActive(true);
    boosterBoard->SetActive(false);
    SetText(content);
    ShowFor(seconds);
}

void UIGameTips::ShowBooster(bool isOn)
{
    normalBoard->SetActive(false);
    boosterBoard->SetActive(true);
    Find<Node>("OnBg")->SetActive(isOn);
    Find<Node>("OffBg")->SetActive(!isOn);
    boosterTip->SetValue(LocalizationManager::GetLocalizationStr(isOn ? "EnergyBoostOn" : "EnergyBoostOff"));
    ShowFor(1);
}

void UIGameTips::SetMapPopTips(std::string_view content, float seconds)
{
    keptContent = content;
    keptSeconds = seconds;
}

void UIGameTips::PopOnMap()
{
    if (!keptContent.empty())
        ShowText(std::exchange(keptContent, {}), keptSeconds);
}

void UIGameTips::SetText(std::string_view content)
{
    textTips->SetValue(content);
    const float width = std::min(textTips->PreferredSize().x, LongestLine);
    textTips->GetNode().Get<LayoutElement>()->SetPreferredSize({ width, -1 });
    Layout::Rebuild(normalBoard);
}

void UIGameTips::ShowFor(float seconds)
{
    secondsLeft = seconds;
    isCounting = true;
    CurrentUI().Show(*this);
}

void UIGameTips::OnUpdate()
{
    if (!isCounting)
        return;
    secondsLeft -= Clock::DeltaTime();
    if (secondsLeft > 0)
        return;
    isCounting = false;
    CurrentUI().Hide(this);
}
