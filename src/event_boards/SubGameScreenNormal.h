#pragma once

#include "board_view/BoardScreen.h"
#include "event_boards/SubGameScreen.h"
#include "events/SubGameManager.h"

class UISubGame;

// The windows around the board of a sub game.
class SubGameScreenNormal final : public SubGameScreen, public BoardScreen {
public:
    explicit SubGameScreenNormal(SubGameManager::SubGame itsGame)
        : game(itsGame)
    {
    }

    void ShowWindows() override;
    void HideWindows(bool showHud) override;
    void SetSelectPos(Position cell, bool hideBoard) override;
    void ShowInItemBar(Position cell) override;

    void RefreshCollect() override;
    Vec3 GetCollectPos(int index) const override;
    void OnCollected(int index) override;
    void PopWin() override;
    bool CanPopUnasked() const override;
    void PopEventEnd() override;
    void ShowRewards(Action onComplete) override;

private:
    UISubGame& Window() const;

    const SubGameManager::SubGame game;
};
