#pragma once

#include "event_boards/sub_game_windows/SubGameWindow.h"
#include "framework/tools/EverySecond.h"
#include "ui/UIWindow.h"

#include <array>

class Text;

// What is around the board of a sub game: its goal, the time left, and the way home.
class UISubGame : public UIWindow {
public:
    using SubGame = SubGameManager::SubGame;
    static UISubGame& Of(SubGame game);

    void RefreshCollect(); // what is there of the goal
    Vec3 GetCollectPos(int index) const; // of a wanted item, in the world of the board
    void OnCollected(int index) const; // it has arrived there

private:
    virtual SubGame Game() const = 0;
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnBackKey() override;
    const Ref<Node>& PlaceOf(int index) const;

    std::array<Ref<Node>, 3> taskItems;
    Ref<Text> timeText;
    EverySecond second;
};

class UIJewelMiner final : public UISubGame {
    SubGame Game() const override { return SubGame::JewelMiner; }
};
class UIMasterBuilder final : public UISubGame {
    SubGame Game() const override { return SubGame::MasterBuilder; }
};
