/*
 * Draws the main board and the bag as two faces, of which MergeLogic::IsBagOpen says which is
 * open. OpenFace, OpenFloor and SavedItem carry that choice into the inherited drawing code.
 * OnInit finds the bag's nodes, OnInitGame fills them with floors and blocks, and OnClearView
 * empties them again, so the calls must come in this order. What the windows have to know is
 * passed on through Screen.
 */
#include "board_view/MergeViewNormal.h"

#include "board/MergeLogic.h"
#include "board_view/BagGridView.h"
#include "engine/draw/Camera.h"
#include "framework/GameAudioManager.h"
#include "merging/view/BlockView.h"
#include "merging/view/GridView.h"
#include "shell/GlobalVars.h"

#include <cmath>

// Looked up at each call, so MergeLogic and its mergeScreen must exist whenever the view reports
// something.
static MainBoardScreen& Screen()
{
    return *MergeLogic::Instance()->mergeScreen;
}

MergeViewNormal::MergeViewNormal()
    : MergeBoardView("MergeArea")
{
}

MergeViewNormal::~MergeViewNormal()
{
    EndLife();
    // The base destructor can no longer reach this override, so the bag's blocks and floors are
    // released here, while the members still exist.
    MergeViewNormal::OnClearView();
}

void MergeViewNormal::OnInit()
{
    MergeBoardView::OnInit();
    FindFace(bag, "BagArea");
    bag.node->SetActive(false);
}

void MergeViewNormal::OnInitGame()
{
    MergeBoardView::OnInitGame();
    for (const Position cell : BoardCells) {
        // The floor is created beneath the bag's grid panel, so OnInit must have run before.
        bagFloors[cell] = std::make_unique<BagGridView>(cell, bag.gridPanel);
        PlaceBlock(bag, cell, SavedItem(bag, cell));
    }
}

void MergeViewNormal::OnClearView()
{
    // The destructor calls this as well, so it can meet cells that are already empty; resetting an
    // empty floor does nothing.
    MergeBoardView::OnClearView();
    for (const Position cell : BoardCells) {
        MakeBlockFree(bag, cell);
        bagFloors[cell] = nullptr;
    }
}

void MergeViewNormal::ShowView(Action onComplete)
{
    // However the bag was left, the view starts with it hidden and back at the origin of its
    // parent.
    bag.node->SetLocalPosition({});
    bag.node->SetActive(false);
    MergeBoardView::ShowView(std::move(onComplete));
}

std::string MergeViewNormal::FloorSprite(Position cell) const
{
    // The same pattern as in the bag: an odd sum of coordinates, as in (0, 1), gets the floor
    // sprite.
    return (cell.x + cell.y) % 2 != 0 ? "grid_floor" : "";
}

const MergeViewNormal::Face& MergeViewNormal::OpenFace() const
{
    return MergeLogic::Instance()->IsBagOpen() ? bag : board;
}

Node* MergeViewNormal::OpenFloor(Position cell) const
{
    if (!MergeLogic::Instance()->IsBagOpen())
        return MergeBoardView::OpenFloor(cell);
    // A cell outside the grid must not be used as an index into bagFloors, so it gives null.
    return cell.IsAvailable() ? bagFloors[cell]->GetTrans() : nullptr;
}

BoardItemPtr MergeViewNormal::SavedItem(const Face& face, Position cell) const
{
    // The faces are told apart by address. A caller must pass the member bag itself, since a copy
    // of it would be read as the board.
    return MergeLogic::Instance()->GetMergeItem(cell, &face == &bag);
}

// --- The bag ---

void MergeViewNormal::RefreshBag(Position cell)
{
    // The block and the lock below it are separate views, so both are refreshed.
    RefreshBlock(bag, cell, SavedItem(bag, cell));
    if (BagGridView* floor = GetBagGridView(cell))
        floor->Refresh();
}

void MergeViewNormal::RefreshBag()
{
    for (const Position cell : BoardCells)
        RefreshBag(cell);
}

void MergeViewNormal::UpdateBagBlockCd(Position cell, Ticks remaining)
{
    if (BlockView* block = BlockIn(bag, cell))
        block->Update(remaining, 0);
}

BagGridView* MergeViewNormal::GetBagGridView(Position cell)
{
    return cell.IsAvailable() ? bagFloors[cell].get() : nullptr;
}

void MergeViewNormal::MoveBagBlock(Position cell, Vec2 touch)
{
    MoveByTouch(bag, cell, touch);
}

void MergeViewNormal::ResetSelectBagBlock(Position cell)
{
    BlockView* block = BlockIn(bag, cell);
    if (!block)
        return;
    // The block is refreshed and put into the low order at the end of its way back, so it keeps
    // its order from the drag while it moves.
    block->MoveTo(Board().GetPos(cell), [block] {
        block->Refresh();
        block->SetSortingOrder(BlockView::BlockOrder::Low);
    });
}

void MergeViewNormal::ExchangeBagBlock(Position from, Position to)
{
    // The sound is played just when Exchange reports success.
    if (Exchange(bag, from, to))
        GameAudioManager::PlaySound("sound_itemmove");
}

bool MergeViewNormal::IsInBagBtnArea(Vec3 touch)
{
    constexpr float Reach = 200; // pixels of the screen
    const Node* button = Screen().BagButton();
    if (!button || !GlobalVars::cameraUI)
        return false;
    // The button's place is projected to the screen, where the touch is given. The area is a
    // square without its edge: an offset of (150, 190) is inside, (200, 0) is not.
    const Vec3 distance = GlobalVars::cameraUI->WorldToScreen(button->Position()) - touch;
    return std::abs(distance.x) < Reach && std::abs(distance.y) < Reach;
}

void MergeViewNormal::AddItemToMergeArea(int mergeId, Position to)
{
    // The cell is refreshed on arrival, so that the item does not appear there before its icon has
    // landed. The callback uses this view, hence WhileAlive.
    Screen().OnAddRewardToMergeArea(mergeId, GetGridPos(to), WhileAlive([this, to] {
        RefreshItem(to);
        if (BlockView* block = GetBoardBlock(to))
            block->PlayLandingEffect("Effect_TouchdownPar", "sound_bufferdrop");
    }));
}

void MergeViewNormal::PlayUnlockBag(Position cell, bool success)
{
    // The model is not touched here; success just chooses the animation, and a cell outside the
    // grid is ignored.
    if (BagGridView* floor = GetBagGridView(cell))
        success ? floor->PlayUnlockAnim() : floor->PlayLockShake();
}

void MergeViewNormal::OnPushToBag(bool success, Position to)
{
    MainBoardScreen& screen = Screen();
    if (success) {
        screen.OnPushToBag();
        if (BlockView* block = OpenBlock(to))
            block->SetLayer(Layer::Game);
        // An item that went into the bag has left room on the board, so the warning of a full
        // board is taken back.
        return OnAreaNotFull();
    }
    screen.OnBagFull();
    Node* button = screen.BagButton();
    // The menu hears of each failure, but the tip needs a button to stand at and a bag that is
    // unlocked.
    if (!button || !MergeLogic::Instance()->IsBagUnlock())
        return;
    ShowImgTips("tip_boardisfull", button);
}

void MergeViewNormal::PlayChangeContainerBagItem(Position cell)
{
    if (BlockView* block = OpenBlock(cell)) {
        // A running animation is stopped first, so that it does not mix with the one for the
        // change.
        block->StopAgile();
        block->PlayChangeContainerBagItem();
    }
}

// --- The bag, its other face ---

void MergeViewNormal::OpenMergeBag(Action onComplete)
{
    // Turns just the picture. OpenFace follows MergeLogic::IsBagOpen, which is not set here.
    Turn(board, "PlayArea_Hide", bag, "BagArea_Show", "sound_switchbag", std::move(onComplete));
}

void MergeViewNormal::CloseMergeBag(Action onComplete)
{
    Turn(bag, "BagArea_Hide", board, "PlayArea_Show", "sound_swtichboard", std::move(onComplete));
}

// --- Others hear of it ---

void MergeViewNormal::RefreshRewardItems()
{
    Screen().RefreshGiftBtn();
}

void MergeViewNormal::OnItemCountChange()
{
    Screen().TrySortFinishedItem();
}

void MergeViewNormal::OnAreaFull()
{
    Screen().OnAreaFull();
}

void MergeViewNormal::OnAreaNotFull()
{
    Screen().OnAreaNotFull();
}

// Points of the battle pass are counted in the item bar.
void MergeViewNormal::PlayCollectResEffect(
    Position from, ::MergeReward::RewardType type, int count, Action onAllComplete)
{
    if (type == ::MergeReward::RewardType::BP)
        Screen().OnCollectBP(MergeBoardView::OpenFloor(from), from);
    else
        MergeBoardView::PlayCollectResEffect(from, type, count, std::move(onAllComplete));
}
