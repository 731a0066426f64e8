#pragma once

#include "event_boards/SubGameLogic.h"
#include "event_boards/sub_game_windows/SubGameWindow.h"
#include "ui/UIPopUp.h"

// Midnight has ended a sub game, over its board or while the player was elsewhere.
class UISubGameEventEnd : public UIPopUp {
public:
    using SubGame = SubGameManager::SubGame;
    static UISubGameEventEnd& Of(SubGame game);

private:
    virtual SubGame Game() const = 0;
    bool IsAwaited() const override { return SubGameLogic::Instance(); }
    void OnCreate() override;
    void OnBackKey() override;
};

class UIJewelMinerEventEnd final : public UISubGameEventEnd {
    SubGame Game() const override { return SubGame::JewelMiner; }
};
class UIMasterBuilderEventEnd final : public UISubGameEventEnd {
    SubGame Game() const override { return SubGame::MasterBuilder; }
};
