#pragma once

#include "event_boards/sub_game_windows/SubGameWindow.h"
#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

class Text;

// Invites the player to a sub game, once on each of its days.
class UISubGameGuide : public UIPopUp {
public:
    using SubGame = SubGameManager::SubGame;
    static bool PopIfDue(SubGame game); // false when it isn't
    static void GoToGames(); // to their page, from wherever the player is

private:
    virtual SubGame Game() const = 0;
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    Ref<Text> timeText;
    EverySecond second;
};

class UIJewelMinerGuide final : public UISubGameGuide {
    SubGame Game() const override { return SubGame::JewelMiner; }
};
class UIMasterBuilderGuide final : public UISubGameGuide {
    SubGame Game() const override { return SubGame::MasterBuilder; }
};
