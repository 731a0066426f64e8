#pragma once

#include "ui/UIPopUp.h"

class Image;
class Text;

// Asks again before something precious is gone: a picture, a line and one button that goes through with it.
class UISecondConfirmation final : public UIPopUp {
public:
    // Before selling an item.
    void PopConfirm(std::string_view imageName, Action action);
    void PopConfirm(std::string_view imageName, std::string_view tipKey, std::string_view buttonKey,
        Action action, bool popSub);

private:
    void OnCreate() override;

    void Confirm();

    Ref<Image> image;
    Ref<Text> tipText, buttonText;
    Action onConfirm;
};
