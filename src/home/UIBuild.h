#pragma once

#include "ui/UIPopUp.h"

// Decorating: over the room lies a button for each piece of furniture, to build it or to choose another
// style.
class UIBuild final : public UIPopUp {
public:
    // It was opened from the board, and leads back there. Call it right after opening the window.
    void SetEnterInGame() { enterInGame = true; }

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnPreHide() override;
    void OnUpdate() override;
    void OnBackKey() override;

    bool enterInGame = false;
};
