#pragma once

#include "common_ui/MessageFace.h"

#include <memory>

// The message box of the first moments, before there are windows and content. A button closes it at once, then
// its action runs.
class UIPreGameTips final : public MessageFace<UIPreGameTips> {
public:
    static UIPreGameTips& Instance(); // makes it when there is none
    static void Unload(); // the game's own message box is there
    static void TellOfDamage(); // after it the game can only be left
    ~UIPreGameTips();

    UIPreGameTips& SetLeftButton(Action onClick, std::string_view text = {}); // blanks count as empty
    void ShowMessage() { Show(); }
    void Show();
    void Hide();
    bool IsShowing() const { return transform && transform->IsActive(); }

private:
    UIPreGameTips();

    static inline std::unique_ptr<UIPreGameTips> instance;
    Ref<Node> transform;
};
