/*
 * Shows a player who does nothing what could be done next. ProcessHelp counts the idle time and
 * then tries the kinds of hints from the highest priority down, one at each call, until Check
 * finds something to show. BeginHelp marks a hint as playing and gives the callback that ends it,
 * after which the waiting starts again. The kind in curHelp and the queue in moves last from one
 * hint to the next, until ResetHelpPos clears them.
 */
#include "board_view/MoveHints.h"

#include "board/MergeLogic.h"
#include "board_view/MergeViewNormal.h"
#include "engine/core/Clock.h"
#include "framework/GameAudioManager.h"
#include "home/UserRoomManager.h"
#include "merging/view/BlockView.h"
#include "shell/FingerManager.h"
#include "shell/LocalUser.h"

#include <algorithm>

using HelpPriority = MoveHints::HelpPriority;

namespace {
constexpr int LastLevelWithFingers = 9; // later only pairs to merge are hinted, and without a finger
constexpr int LastLevelWithBuildHint = 6;
constexpr float LeanDistance = 20;

// Higher levels wait longer: 1.5 seconds at level 3, 2 at level 5 and 3 from level 6 on.
float IdleSeconds()
{
    const int level = LocalUser::Current().mergeLevel;
    return level <= 3 ? 1.5f : level <= 5 ? 2.f : 3.f;
}

// Needs the kinds to be numbered without gaps, with the more urgent ones higher.
HelpPriority Below(HelpPriority kind)
{
    return static_cast<HelpPriority>(static_cast<int>(kind) - 1);
}

// Kinds that Check passes over while the board has no empty cell.
bool NeedsEmptyCell(HelpPriority kind)
{
    return kind == HelpPriority::ClickContainer || kind == HelpPriority::ClickTaskContainer
        || kind == HelpPriority::ClickUITaskGift;
}

bool IsOfButton(HelpPriority kind)
{
    // Relies on the order of the kinds: those from ClickUITaskGift up are buttons, and a new move
    // on the board must be placed below it.
    return kind >= HelpPriority::ClickUITaskGift;
}
}

void MoveHints::ProcessHelp()
{
    if (playingHelp) {
        // The strip has moved on, and the finger would point at another button.
        if (pointedAt && !(pointedAt->Position() == pointedPlace))
            HideHelp();
        return;
    }
    // The call that reaches the limit still just adds its time, so the search begins with the next
    // one.
    if (helpTime < IdleSeconds()) {
        helpTime += Clock::DeltaTime();
        return;
    }
    // Max and Min mark the ends and are no hints themselves. UnlockRoom is the highest real kind,
    // and a new one above it must be entered here.
    if (curHelp == HelpPriority::Max)
        curHelp = HelpPriority::UnlockRoom;
    // No kind had anything to show, so the round starts at the top again after another full wait.
    if (curHelp == HelpPriority::Min)
        return ResetHelpPos();
    // A miss leaves helpTime as it is, so the next lower kind is tried at the next call without
    // waiting. After a hit the kind stays and is tried again after the next wait.
    if (!Check(curHelp))
        curHelp = Below(curHelp);
}

void MoveHints::ResetHelpPos()
{
    curHelp = HelpPriority::Max;
    // Moves found earlier may not fit the board any more, so they are dropped and searched for
    // anew.
    moves.clear();
    ResetHelpTime();
}

void MoveHints::HideHelp()
{
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
}

bool MoveHints::Check(HelpPriority kind)
{
    // Level 9 still gets all kinds; from level 10 on, everything but MergeItem counts as a miss.
    if (LocalUser::Current().mergeLevel > LastLevelWithFingers && kind != HelpPriority::MergeItem)
        return false;
    if (NeedsEmptyCell(kind) && !MergeLogic::Instance()->HasEmptyPos())
        return false;
    if (!IsOfButton(kind))
        return CheckMoves(kind);
    const Node* button = FindButton(kind);
    if (button)
        PlayClickFinger(*button);
    return button;
}

// --- Buttons of the order strip ---

const Node* MoveHints::FindButton(HelpPriority kind)
{
    const MergeLogic& board = *MergeLogic::Instance();
    const MainBoardScreen& screen = *board.mergeScreen;
    const LocalUser& user = LocalUser::Current();
    auto* rooms = UserRoomManager::Instance();
    // Null means that this kind has nothing to offer now, either because its condition fails or
    // because the strip does not show the button.
    switch (kind) {
    case HelpPriority::ClickUITaskGift:
        return board.GetRewardItemCount() > 0 ? screen.GiftButton() : nullptr;
    case HelpPriority::FinishTask:
        return screen.FinishedTaskButton();
    case HelpPriority::CanBuild:
        // Level 6 still gets this hint, level 7 does not. The room manager may be missing, and
        // then there is none either.
        return user.mergeLevel <= LastLevelWithBuildHint && rooms
                && rooms->GetCanBuildCount(user.availableRoomIndex) > 0
            ? screen.BuildButton()
            : nullptr;
    case HelpPriority::UnlockRoom:
        return rooms && rooms->IsFinishedRoom(user.availableRoomIndex) && rooms->CheckNewRoomUnlock()
            ? screen.RoomButton()
            : nullptr;
    default:
        return nullptr;
    }
}

// --- Moves on the board ---

bool MoveHints::CheckMoves(HelpPriority kind)
{
    // The board is searched just when the queue is empty, so moves found together are shown one
    // after the other.
    if (moves.empty())
        moves = FindMoves(kind);
    if (moves.empty())
        return false;
    const auto [from, to] = moves.front();
    moves.pop_front();
    // The queue can be older than the board. A move whose block is gone is skipped, but true keeps
    // the kind, so that the next call tries the next move.
    if (!view.GetBoardBlock(from) || !view.GetBoardBlock(to))
        return true;
    if (from == to)
        PlayDoubleClickFinger(from);
    else
        PlayDragFinger(from, to);
    return true;
}

std::deque<MoveHints::Move> MoveHints::FindMoves(HelpPriority kind)
{
    const MergeLogic& board = *MergeLogic::Instance();
    const auto drags
        = [](const MergeHints::CellPairs& pairs) { return std::deque<Move>(pairs.begin(), pairs.end()); };
    // A tap is stored as a move from a cell to itself: (2, 3) becomes the pair (2, 3), (2, 3).
    // CheckMoves knows it by the equal ends, so taps and drags share one queue.
    const auto taps = [](const MergeLogic::Cells& cells) {
        std::deque<Move> found;
        for (const Position cell : cells)
            found.emplace_back(cell, cell);
        return found;
    };
    switch (kind) {
    case HelpPriority::Resource:
        return taps(board.hints.GetMaxLevelResourcePos());
    case HelpPriority::ClickContainer:
        return taps(board.hints.GetContainerHelpPos(false));
    case HelpPriority::ClickGift:
        return taps(board.hints.GetGiftHelpPos());
    case HelpPriority::MergeItem:
        return drags(board.hints.GetMergeItemPos(false));
    case HelpPriority::ClickTaskContainer:
        return taps(board.hints.GetContainerHelpPos(true));
    case HelpPriority::MergeContainer:
        return drags(board.hints.GetMergeItemPos(true));
    default:
        return {};
    }
}

// --- Showing them ---

Action MoveHints::BeginHelp()
{
    // Set before the hint starts. Until the returned callback runs, ProcessHelp begins nothing
    // new, so whoever takes the callback must call it at the end.
    playingHelp = true;
    return [self = Ref<MoveHints>(this)] {
        // The hints may be gone with their view before the finger has finished.
        if (!self)
            return;
        self->playingHelp = false;
        self->pointedAt = nullptr;
        self->ResetHelpTime();
    };
}

void MoveHints::PlayClickFinger(const Node& button)
{
    // Remembered so that ProcessHelp notices when the button moves away from under the finger.
    // Hints on the board leave it null.
    pointedAt = &button;
    pointedPlace = button.Position();
    // BeginHelp is called just when there is a manager, so playingHelp is not set without someone
    // to end it.
    if (auto* fingers = FingerManager::Instance())
        fingers->PlayClickFinger(pointedPlace, BeginHelp());
}

void MoveHints::PlayDoubleClickFinger(Position cell)
{
    if (auto* fingers = FingerManager::Instance())
        fingers->PlayDoubleClickFinger(view.GetFloorPos(cell), BeginHelp());
}

void MoveHints::PlayDragFinger(Position from, Position to)
{
    // Without a finger, the leaning items end the hint themselves. With one, the finger ends it
    // and the items get no callback, so that it ends once.
    if (LocalUser::Current().mergeLevel > LastLevelWithFingers)
        return PlayBlockHelp(from, to, BeginHelp());
    if (auto* fingers = FingerManager::Instance())
        fingers->PlayFingerDrag(view.GetFloorPos(from), view.GetFloorPos(to), BeginHelp());
    PlayBlockHelp(from, to, nullptr);
}

// The two items lean towards each other.
void MoveHints::PlayBlockHelp(Position from, Position to, const Action& onComplete)
{
    GameAudioManager::PlaySound("sound_mergetip");
    const Vec3 a = view.GetFloorPos(from), b = view.GetFloorPos(to);
    // The step has the length LeanDistance whatever the distance: with a at x = 0 and b at x = 100
    // it is 20, so they move to 20 and 80. The cells must differ, or the length would be zero;
    // CheckMoves sends equal ones to the double click.
    const Vec3 lean = (b - a) * (LeanDistance / (b - a).Length());
    // CheckMoves has made sure that both blocks exist. One of them gets the callback, so that it
    // does not run twice.
    view.GetBoardBlock(from)->PlayHelp(a, a + lean, onComplete);
    view.GetBoardBlock(to)->PlayHelp(b, b - lean, nullptr);
}
