#pragma once

#include "engine/core/Action.h"
#include "home/hud/HudBoard.h"

#include <string_view>

// The switches for sound, music and vibration, and the ways to help, languages and the cloud.
class SettingBoard final : public HudBoard {
public:
    explicit SettingBoard(Node* newBoard);

    void Refresh() override;

private:
    void Listen(std::string_view button, Action click) const;
    static void OnClickSaveProgress();
    static void OnClickVersion();
};
