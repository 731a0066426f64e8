#include "event_boards/MergeViewSubGame.h"

#include "board/GameUtils.h"
#include "framework/AppExtensions.h"
#include "framework/tools/EnumName.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"
#include "merging/view/GridView.h"

#include <fmt/format.h>

namespace {
// The piece for a quarter of a place beside the board, by which of its neighbours are cells. Both of two sides
// make a corner that points inwards, of one kind on even places and of another on odd ones.
struct Quarter {
    int right, up; // where it lies in that place: 1 or -1
    int bothEven, bothOdd, side, vertical, diagonal;
};
constexpr Quarter Quarters[] {
    { -1, 1, 13, 17, 5, 9, 7 },
    { -1, -1, 16, 20, 6, 2, 4 },
    { 1, 1, 14, 18, 11, 8, 10 },
    { 1, -1, 15, 19, 12, 3, 1 },
};
}

MergeViewSubGame::MergeViewSubGame(SubGameManager::SubGame itsGame)
    : MergeBoardView(EnumName(itsGame) + "MergeArea")
    , game(itsGame)
{
}

MergeViewSubGame::~MergeViewSubGame()
{
    EndLife();
    MergeViewSubGame::OnClearView();
}

// What lies behind the board stays where the screen wants it.
void MergeViewSubGame::OnInit()
{
    MergeBoardView::OnInit();
    AppExtensions::FindTransform(Area(), "Bg")->SetLocalPosition(Board().AREA_OFFSET * -1);
}

void MergeViewSubGame::OnInitGame()
{
    MergeBoardView::OnInitGame();
    for (Position place { -1, 0 }; place.x <= Position::ColumnCount; ++place.x)
        for (place.y = -1; place.y <= Position::RowCount; ++place.y)
            if (!Board().HasGridDatas(place))
                ProcessAngles4Dir(place);
}

void MergeViewSubGame::OnClearView()
{
    MergeBoardView::OnClearView();
    gridAngles.clear();
}

// A mixer turns over to give something.
void MergeViewSubGame::RefreshProduce(Position producer, Position to, Action onFlyComplete)
{
    MergeBoardView::RefreshProduce(producer, to, std::move(onFlyComplete));
    const BoardItemPtr item = Board().GetAreaItem(producer);
    if (item && item->groupId == ItemGroup::MasterBuilder)
        PlayBlockAnimation(producer, "Ani_MixerClick");
}

std::string MergeViewSubGame::FloorSprite(Position cell) const
{
    return GameUtils::GetGridBgIcon(game, (cell.x + cell.y) % 2 == 0);
}

void MergeViewSubGame::ProcessAngles4Dir(Position beside)
{
    constexpr float HalfPiece = 35;
    for (const Quarter& quarter : Quarters) {
        const Position side { beside.x + quarter.right, beside.y };
        const Position vertical { beside.x, beside.y - quarter.up };
        const bool hasSide = Board().HasGridDatas(side), hasVertical = Board().HasGridDatas(vertical);
        int piece = 0;
        if (hasSide && hasVertical)
            piece = (beside.x + beside.y) % 2 == 0 ? quarter.bothEven : quarter.bothOdd;
        else if (hasSide || hasVertical)
            piece = hasSide ? quarter.side : quarter.vertical;
        else if (Board().HasGridDatas({ side.x, vertical.y }))
            piece = quarter.diagonal;
        if (piece > 0)
            PlaceAngle(piece,
                Board().GetPos(beside)
                    + Vec3 { static_cast<float>(quarter.right), static_cast<float>(quarter.up), 0 }
                        * HalfPiece);
    }
}

void MergeViewSubGame::PlaceAngle(int piece, Vec3 place)
{
    const char* kind = game == SubGameManager::SubGame::JewelMiner ? "jewelminer" : "masterbuilder";
    gridAngles.push_back(std::make_unique<GridView>(board.gridPanel, place, MergeBoard::BLOCK_SCALE));
    gridAngles.back()->SetSprite(fmt::format("{}_subgamebg_1_{}", kind, piece));
}
