#pragma once

// News that the game's makers have put into the remote configuration.
class UINotice {
public:
    UINotice() = delete;

    static void ShowNotice() { }
};
