#pragma once

#include "events/SubGameManager.h"
#include "merging/view/MergeBoardView.h"

#include <vector>

// A sub game's board on the screen. It can have any shape, so a frame is laid around its cells.
class MergeViewSubGame final : public MergeBoardView {
public:
    explicit MergeViewSubGame(SubGameManager::SubGame itsGame);
    ~MergeViewSubGame() override;

    void OnInit() override;
    void OnInitGame() override;
    void OnClearView() override;
    void RefreshProduce(Position producer, Position to, Action onFlyComplete) override;

private:
    std::string FloorSprite(Position cell) const override;
    void ProcessAngles4Dir(Position beside);
    void PlaceAngle(int piece, Vec3 place);

    const SubGameManager::SubGame game;
    std::vector<std::unique_ptr<GridView>> gridAngles; // the pieces of the frame
};
