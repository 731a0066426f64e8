#pragma once

#include "engine/scene/Component.h"

class UIWindow;

// On the root of a window's template, when the window treats what lies around it in another way than most.
// Most pop-ups dim the screen behind them, and every window sends pointing fingers and the balloon away while
// it is there.
//     "WindowSurroundings": { "mask": "keep", "balloon": "stays" }
class WindowSurroundings final : public Component {
public:
    // The game tells of each window that starts to show or hide.
    static void OnShowing(const UIWindow& window);
    static void OnHiding(const UIWindow& window);
    // A window is there that the player has to answer and cannot leave by the back key.
    static bool AwaitsAnswer();
    // Asked at each tap on it. It has come while the player was busy: the tap was meant for what was there before.
    static bool Surprises(const UIWindow& window);

    void Describe(Fields& field) override;

private:
    enum class Mask {
        Dim,
        Clear,
        Keep // as the window before has left it
    };
    enum class Balloon {
        Returns, // when the window goes
        Leaves,
        Stays // and so do pointing fingers
    };

    static const WindowSurroundings& Of(const UIWindow& window);

    Mask mask = Mask::Dim;
    Balloon balloon = Balloon::Returns;
    bool mustBeAnswered = false;
    bool staysInFront = false; // of windows that open later
    bool comesUnasked = false;
};
