#pragma once

#include "event_boards/SubGameLogic.h"
#include "event_boards/sub_game_windows/SubGameWindow.h"
#include "ui/UIPopUp.h"

// Shows what a sub game has brought the player.
class UISubGameRewards : public UIPopUp {
public:
    using SubGame = SubGameManager::SubGame;

protected:
    virtual SubGame Game() const = 0;

private:
    bool IsAwaited() const override { return SubGameLogic::Instance(); }
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
    virtual std::vector<MergeReward> TakeRewards() const = 0; // the player has them then
};

// It is won.
class UISubGameWin : public UISubGameRewards {
public:
    static UISubGameWin& Of(SubGame game);

private:
    std::vector<MergeReward> TakeRewards() const override;
};
class UIJewelMinerWin final : public UISubGameWin {
    SubGame Game() const override { return SubGame::JewelMiner; }
};
class UIMasterBuilderWin final : public UISubGameWin {
    SubGame Game() const override { return SubGame::MasterBuilder; }
};

// Its day has ended before that.
class UISubGameSettlement : public UISubGameRewards {
public:
    static UISubGameSettlement& Of(SubGame game);

private:
    std::vector<MergeReward> TakeRewards() const override;
};
class UIJewelMinerSettlement final : public UISubGameSettlement {
    SubGame Game() const override { return SubGame::JewelMiner; }
};
class UIMasterBuilderSettlement final : public UISubGameSettlement {
    SubGame Game() const override { return SubGame::MasterBuilder; }
};
