#pragma once

#include "ui/UIWindow.h"

#include <utility>

class Text;

// A question or a piece of news for the player, with up to three buttons. There is one box for all: what a
// setter gives it stays until another setter changes it. A button closes the box, then its action runs.
class UIMessageBox final : public UIWindow {
public:
    static UIMessageBox& Get();

    // An empty text stands for a common one.
    UIMessageBox& SetTitle(std::string_view title);
    UIMessageBox& SetTips(std::string_view tips);
    // A button at a side takes the centre one away, and the centre one both at the sides.
    UIMessageBox& SetLeftButton(Action onClick, std::string_view text = {});
    UIMessageBox& SetRightButton(Action onClick, std::string_view text = {});
    UIMessageBox& SetCenterButton(Action onClick, std::string_view text = {});
    UIMessageBox& SetNoButton();
    // Also runs once the centre button has closed the box. The first callback of a key stays.
    UIMessageBox& AddCallback(std::string_view key, Action callback);
    void ShowMessage();

private:
    struct Choice {
        Ref<Node> button;
        Ref<Text> label;
        Action onClick;
    };

    void OnCreate() override;
    void OnBackKey() override;

    void Bind(Choice& choice, std::string_view buttonName);
    void SetButton(Choice& choice, Action onClick, std::string_view text, std::string_view defaultKey);
    void CloseThen(Choice& choice);
    void RunCallbacks();

    Ref<Text> textTitle, textTips;
    Choice left, right, center;
    std::vector<std::pair<std::string, Action>> callbacks;
};
