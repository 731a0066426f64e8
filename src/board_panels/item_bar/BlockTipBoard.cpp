#include "board_panels/item_bar/BlockTipBoard.h"

#include "common_ui/NumberEffect.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"
#include "shell/Edition.h"

namespace {
constexpr Vec2 ShortSize { 247, 211 }, LongSize { 247, 314.6f };
constexpr float ShortArrow = -102, LongArrow = -153.8f; // the arrow's height in the board
constexpr float LongShift = 31; // keeps the long board at the cell
constexpr float SideShift = 20; // inwards at the sides of the screen

void ShowOnly(const Node* parent, std::string_view child)
{
    for (const auto& node : parent->Children())
        node->SetActive(node->Name() == child);
}
}

UIItemBar::BlockTipBoard::BlockTipBoard(Node* tipBoard)
    : board(tipBoard)
    , rotationItem(tipBoard->FindDeep("RotationItem"))
    , arrow(tipBoard->FindDeep("BlockTipArrow"))
{
    Hide();
    Gestures::TouchStart().Add({ this, &BlockTipBoard::OnTouchStart });
}

UIItemBar::BlockTipBoard::~BlockTipBoard()
{
    Gestures::TouchStart().Remove({ this, &BlockTipBoard::OnTouchStart });
}

// Whoever is busy on the board has no eyes for it.
void UIItemBar::BlockTipBoard::OnTouchStart(const Touch& touch)
{
    if (!touch.overUI)
        offered.Begin();
}

void UIItemBar::BlockTipBoard::Show(const TipOffer& offer, int price, Position cell, Vec3 cellCentre)
{
    if (std::exchange(shownCell, cell) != cell)
        Hide(); // so that it pops up anew
    if (std::exchange(shownButton, offer.button) != offer.button || !board->IsActive())
        offered.Begin();
    ShowOnly(rotationItem, offer.panel);
    const Ref<Node> panel = rotationItem->FindPath(offer.panel);
    ShowOnly(panel, offer.button);
    std::vector<Text*> costs;
    AppExtensions::FindComponents(panel, "DiamondCost", costs);
    for (Text* cost : costs)
        cost->SetValue(NumberEffect::ToText(price));
    if (!offer.advert.empty())
        AppExtensions::FindComponent<Text>(panel->FindPath(offer.button), "Advert")->SetValue(offer.advert);
    SetPosition(cell, cellCentre, offer.isLong);
    board->SetActive(true);
}

void UIItemBar::BlockTipBoard::SetPosition(Position cell, Vec3 cellCentre, bool isLong)
{
    const bool up = cell.y > 1;
    const bool left = cell.x == 0, outSide = left || cell.x == Position::ColumnCount - 1;
    const Vec3 turn { 0, 0, up ? 0.f : 180.f };
    board->SetLocalEulerAngles(turn);
    rotationItem->SetLocalEulerAngles(turn);

    board->SetSizeDelta(isLong ? LongSize : ShortSize);
    board->SetPosition(cellCentre);
    Vec3 place = board->LocalPosition();
    if (isLong)
        place.y += up ? -LongShift : LongShift;
    if (outSide)
        place.x += left ? SideShift : -SideShift;
    board->SetLocalPosition({ place.x, place.y, 0 });

    const float lower = Edition::HasLargeTipArrow() ? 6.4f : 0;
    const float side = !outSide ? 0 : left == up ? -SideShift : SideShift;
    arrow->SetAnchoredPosition({ side, (isLong ? LongArrow : ShortArrow) - lower });
}
