/*
 * Plays whole days of the two sub games against the game's clock and reports how they went. Play
 * starts a day from cleared data and goes through its sittings, each on a newly made board, so
 * that progress has to survive SaveUserData and loading. Within a sitting Move prefers a merge,
 * done by touches like a real one, and turns to producers only when there is none. PlaySubGames
 * repeats this for each game, adds up the days, and returns false if one of them had a fault.
 */
#include "soak/SubGamePlayer.h"

#include "engine/input/Input.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "merging/MergeDataManager.h"
#include "soak/HeadlessGame.h"

#include <array>
#include <fmt/format.h>
#include <map>

namespace {
using SubGame = SubGameManager::SubGame;

constexpr int Sittings = 4;
constexpr double BetweenSittings = 4 * 3600;
constexpr double SecondsForMove = 1.5;
// Twenty minutes at 1.5 seconds a move leave room for 800 moves in a sitting.
constexpr double SittingSeconds = 20 * 60, AwaySeconds = 60;

// The board is shown before it is handed out, so callers can touch and update it at once.
std::unique_ptr<SubGameLogic> Open(SubGame game)
{
    auto board = std::make_unique<SubGameLogic>(
        game, std::make_unique<MergeView>(), std::make_unique<SubGameScreen>());
    board->ShowMergeArea();
    return board;
}

// Boxes around it open when something merges there.
int BoxesAround(const SubGameLogic& board, Position cell)
{
    // A lock level above 1 is a closed box; half open items have 1 and aren't counted.
    int boxes = 0;
    for (const TDirection direction : SideDirections)
        boxes += board.GetGridLockLevel(cell.GoTo(direction)) > 1;
    return boxes;
}

std::string LeftText(const SubGameLogic& board)
{
    std::map<int, int> free;
    int boxes = 0, webs = 0, empty = 0;
    for (const Position cell : board.AreaItems().Cells()) {
        const auto item = board.GetAreaItem(cell);
        // A cell without an item counts as empty only if it belongs to the board's grid.
        if (!item)
            empty += board.HasGridDatas(cell);
        else if (item->IsFree())
            ++free[item->Id()];
        else
            ++(item->lockLevel > 1 ? boxes : webs);
    }
    std::string text = fmt::format("{} closed, {} half open, {} empty;", boxes, webs, empty);
    for (const auto& [id, count] : free)
        text += fmt::format(" {} {},", count,
            LocalizationManager::GetLocalizationStr(
                MergeDataManager::Instance()->GetItemName(ItemGroup::Of(id), ItemGroup::LevelOf(id))));
    // Replaces the comma after the last item, or the semicolon if there are no free items, so the
    // text is never without an end.
    text.back() = '.';
    return text;
}
}

void SubGamePlayer::Drag(SubGameLogic& board, Position from, Position to)
{
    // Touches are given in screen coordinates, so the offset of the board is added to the place of
    // the cell.
    const auto touch = [&board](Position cell) {
        return Touch { .position = (board.GameAreaOffset() + board.GetPos(cell)).XY() };
    };
    board.OnTouchBegin(touch(from));
    board.OnTouchMove(touch(to));
    board.OnTouchEnd(touch(to));
}

// Whatever frees an item or opens a box comes first.
bool SubGamePlayer::Merge(SubGameLogic& board)
{
    const auto& items = *MergeDataManager::Instance();
    // Compares all pairs of equal items in both directions, because it matters which of the two
    // cells the merge happens in.
    Position bestFrom = Position::UnAvailablePos, bestTo = Position::UnAvailablePos;
    int best = -1;
    for (const Position from : board.AreaItems().Cells()) {
        const auto source = board.GetAreaItem(from);
        if (!source || !source->IsFree() || source->mergeLevel == items.GetGroupMaxLevel(source->groupId))
            continue;
        for (const Position to : board.AreaItems().Cells()) {
            const auto target = board.GetAreaItem(to);
            if (to == from || !target || target->Id() != source->Id() || target->lockLevel > 1)
                continue;
            // A half open target outweighs up to three boxes: it gives 10 even with none around
            // it, while a free target beside three boxes gives 9. Half open beside one box makes
            // 13.
            const int worth = 10 * target->lockLevel + 3 * BoxesAround(board, to);
            // Starting from -1, a pair worth 0 is still taken when there is nothing better. Equal
            // pairs leave the first one in place.
            if (worth > best) {
                best = worth;
                bestFrom = from;
                bestTo = to;
            }
        }
    }
    if (best < 0)
        return false;
    Drag(board, bestFrom, bestTo);
    return true;
}

bool SubGamePlayer::Move(SubGameLogic& board) const
{
    if (Merge(board))
        return true;
    if (!board.HasEmptyPos())
        return false;
    // Only the first charged item is tried, as a gift and then as a container. If both refuse, the
    // move fails, even if another charged item lies further on.
    for (const Position cell : board.AreaItems().Cells())
        if (const auto item = board.GetAreaItem(cell); item && item->IsFree() && item->HasCharge())
            return board.GiftProduce(cell) || board.ContainerProduce(cell);
    return false;
}

SubGamePlayer::Day SubGamePlayer::Play(SubGame which)
{
    Day day;
    // Both the mark of a won game and the saved board have to go, or the new day would begin where
    // the last one ended.
    SubGameManager::SetFinished(which, false);
    SubGameData::Make(which)->ClearUserData();
    for (int sitting = 1; sitting <= Sittings && !day.isWon; ++sitting) {
        const auto board = Open(which);
        for (double seconds = 0; seconds < SittingSeconds && !day.isWon; seconds += SecondsForMove) {
            game.Wait(SecondsForMove);
            board->Update();
            day.isWon = SubGameManager::IsFinished(which);
            // A won game is not played on, but the look that finds it won still counts as a move
            // and sets the sitting.
            if (day.isWon || Move(*board)) {
                day.sittings = sitting;
                day.minutes += SecondsForMove / 60;
            } else {
                // All producers rest: he plays at home until one of them is ready.
                game.Wait(AwaySeconds);
                // The time away is part of the sitting. An idle round costs 61.5 seconds with the
                // loop's own step, so a board at rest is looked at about twenty times.
                seconds += AwaySeconds;
            }
        }
        day.left = LeftText(*board);
        if (!day.isWon && !board->HasEmptyPos())
            day.fault = "the board is full, and nothing merges";
        board->SaveUserData();
        // After saving, a game should be joined exactly when it isn't won. Equal answers are
        // therefore the fault in both directions.
        if (day.isWon == SubGameManager::JoinedGame(which))
            day.fault = "a game that is won is saved, or one that goes on isn't";
        game.Wait(BetweenSittings);
    }
    // The end of the day closes a game that is still open; afterwards none may be joined.
    if (SubGameManager::JoinedGame(which))
        SubGameManager::Settlement(which);
    if (SubGameManager::JoinedGame(which))
        day.fault = "the day has ended, and the board is still there";
    return day;
}

bool PlaySubGames(HeadlessGame& game, int days)
{
    SubGamePlayer player(game);
    bool isGood = true;
    for (const SubGame which : { SubGame::JewelMiner, SubGame::MasterBuilder }) {
        // Index 0 counts the days that weren't won, 1 to 4 the sitting in which the others were.
        std::array<int, Sittings + 1> wonIn {};
        double minutes = 0;
        SubGamePlayer::Day last;
        for (int i = 0; i < days; ++i) {
            const SubGamePlayer::Day day = player.Play(which);
            ++wonIn[day.isWon ? day.sittings : 0];
            minutes += day.minutes;
            if (!day.fault.empty()) {
                fmt::print("{}, day {}: {}. {}\n", EnumName(which), i + 1, day.fault, day.left);
                isGood = false;
            }
            // The final day is kept however it went, so the summary shows the board that it left.
            if (!day.isWon || i + 1 == days)
                last = day;
        }
        fmt::print("{}: won in the first sitting {} times, in the second {}, third {}, fourth {}, not at all "
                   "{}; {:.0f} "
                   "minutes. Left at last: {}\n",
            EnumName(which), wonIn[1], wonIn[2], wonIn[3], wonIn[4], wonIn[0], minutes / days, last.left);
    }
    return isGood;
}
