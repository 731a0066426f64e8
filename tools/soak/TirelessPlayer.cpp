/*
 * Plays the main board move by move, with touches where a person would touch. Move calls Play,
 * which may try one random whim and otherwise goes down the list of sensible actions until one
 * succeeds. Try runs an action, and on success writes it to the diary and lets its time pass in
 * the game. The actions tell the checker beforehand what they should change, and Move then asks it
 * for a fault.
 */
#include "soak/TirelessPlayer.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "merging/GameRandom.h"
#include "soak/HeadlessGame.h"

#include <algorithm>

namespace {
Touch TouchAt(Position cell)
{
    const Vec3 point = MergeLogic::Instance()->GameAreaOffset() + MergeLogic::Instance()->GetPos(cell);
    return { .position = { point.x, point.y } };
}
// Given as a cell so that it goes through TouchAt like any other end of a drag.
constexpr Position BagButton { 3, 20 };
}

// The sequence is the priority, since Play starts from the top at each move. The number is the
// seconds that a successful action takes.
const TirelessPlayer::Action TirelessPlayer::Sensible[] {
    { "serve", &TirelessPlayer::ServeOrder, 3 },
    { "build", &TirelessPlayer::BuildHome, 8 },
    { "free", &TirelessPlayer::FreeLockedItem, 1.5 },
    { "merge", &TirelessPlayer::Merge, 1.5 },
    { "reward", &TirelessPlayer::TakeReward, 0.8 },
    { "pass", &TirelessPlayer::TakePassReward, 4 },
    { "present", &TirelessPlayer::TakeFreePresent, 4 },
    { "open", &TirelessPlayer::OpenGift, 0.8 },
    { "break open", &TirelessPlayer::BreakOpen, 0.8 },
    { "collect", &TirelessPlayer::CollectResource, 0.8 },
    { "tap", &TirelessPlayer::TapProducer, 0.7 },
    { "fetch", &TirelessPlayer::FetchProducer, 3 },
    { "make room", &TirelessPlayer::MakeRoom, 2 },
    { "break", &TirelessPlayer::TakeBreak, 0 },
};

// One of these is drawn with equal chance, so their sequence has no meaning.
const TirelessPlayer::Action TirelessPlayer::Whims[] {
    { "swap", &TirelessPlayer::SwapItems, 1 },
    { "sell", &TirelessPlayer::Sell, 2 },
    { "undo", &TirelessPlayer::UndoSale, 1 },
    { "into bag", &TirelessPlayer::PutIntoBag, 1.5 },
    { "out of bag", &TirelessPlayer::TakeOutOfBag, 2 },
    { "open bag cell", &TirelessPlayer::OpenBagCell, 4 },
    { "helper", &TirelessPlayer::UseHelper, 3 },
    { "bubble", &TirelessPlayer::BuyBubble, 2 },
    { "skip", &TirelessPlayer::SkipWaiting, 2 },
    { "restart", &TirelessPlayer::Restart, 20 },
    { "basket", &TirelessPlayer::UseBasket, 2 },
    { "present", &TirelessPlayer::GetPresent, 5 },
};

TirelessPlayer::TirelessPlayer(HeadlessGame& ownGame, int whimsInHundred)
    : game(ownGame)
    , whims(whimsInHundred)
{
}

// Four visits of 10 minutes give an interval of 21600 seconds and a stay of 600. The number of
// visits must not be 0.
void TirelessPlayer::ComeOften(int visitsADay, double minutes)
{
    constexpr double SecondsADay = 24 * 3600;
    visitInterval = SecondsADay / visitsADay;
    visitSeconds = minutes * 60;
    visitStart = Clock::UtcNow();
}

void TirelessPlayer::LeaveUntilNextVisit()
{
    // The interval runs from the start of a visit, so the time spent playing is taken off: 21600 -
    // 600 leaves 21000. An overlong visit still ends in a wait of one second.
    const double passed = static_cast<double>(Clock::UtcNow() - visitStart) / TicksPerSecond;
    game.Wait(std::max(visitInterval - passed, 1.0));
    visitStart = Clock::UtcNow();
}

std::string TirelessPlayer::Move()
{
    if (!Play())
        return "there is nothing to do, and nothing to wait for";
    return restartFault.empty() ? checker.FindFault() : restartFault;
}

bool TirelessPlayer::Play()
{
    // With whims at 5, the numbers 0 to 4 lead to a whim. One that fails isn't the end of the
    // move; the sensible actions follow.
    const bool isWhim
        = GameRandom::Range(0, 100) < whims && Try(Whims[GameRandom::Range(0, std::size(Whims))]);
    for (const Action* action = std::begin(Sensible); !isWhim && !Try(*action);)
        if (++action == std::end(Sensible))
            return false;
    diary.LookAtPlayer();
    events.LookAtPlayer();
    if (visitSeconds > 0
        && static_cast<double>(Clock::UtcNow() - visitStart) >= visitSeconds * TicksPerSecond)
        LeaveUntilNextVisit();
    return true;
}

bool TirelessPlayer::Try(const Action& action)
{
    // Set before the attempt, so it names the action even while that is still running.
    lastMove = action.name;
    if (!(this->*action.attempt)())
        return false;
    diary.Play(action.name, action.seconds);
    if (action.seconds > 0)
        game.Wait(action.seconds);
    return true;
}

void TirelessPlayer::Select(Position cell)
{
    // A tap on a selected item does more than select it, so a cell that is selected already must
    // not be tapped here.
    if (!Board().IsSelectPos(cell))
        Tap(cell);
}

void TirelessPlayer::Tap(Position cell)
{
    Board().OnTouchBegin(TouchAt(cell));
    Board().OnTouchEnd(TouchAt(cell));
}

void TirelessPlayer::DoubleTap(Position cell)
{
    Tap(cell);
    Tap(cell);
}

void TirelessPlayer::Drag(Position from, Position to)
{
    Board().OnTouchBegin(TouchAt(from));
    Board().OnTouchMove(TouchAt(from));
    Board().OnTouchMove(TouchAt(to));
    Board().OnTouchEnd(TouchAt(to));
}

void TirelessPlayer::TakeOutOfBag(Position cell)
{
    // While the bag is open, cell is a place in the bag, and the same drag to the button brings
    // the item out.
    Board().OpenMergeBag();
    DragToBag(cell);
    Board().CloseMergeBag();
}

void TirelessPlayer::DragToBag(Position from)
{
    Drag(from, BagButton);
}
