#pragma once

#include "ui/UIWindow.h"

class Text;

// A short line that shows for a moment and goes by itself. A new one takes the place of the one before.
class UIGameTips final : public UIWindow {
public:
    static void ShowTextTips(std::string_view content, float seconds = 2);
    static void ShowLocalizationTips(std::string_view key, float seconds = 2);
    static void ShowBoosterTips(bool isOn); // the energy booster was switched

    // Keeps a line for later; PopOnMap then shows it, once.
    void SetMapPopTips(std::string_view content, float seconds);
    void PopOnMap();

private:
    void OnCreate() override;
    void OnUpdate() override;

    void ShowText(std::string_view content, float seconds);
    void ShowBooster(bool isOn);
    void SetText(std::string_view content);
    void ShowFor(float seconds);

    Ref<Node> normalBoard, boosterBoard;
    Ref<Text> textTips, boosterTip;
    std::string keptContent;
    float keptSeconds = 0;
    bool isCounting = false;
    float secondsLeft = 0;
};
