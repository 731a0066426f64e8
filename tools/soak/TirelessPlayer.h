#pragma once

#include "board/MergeLogic.h"
#include "merging/GameRandom.h"
#include "soak/BoardChecker.h"
#include "soak/EventDiary.h"
#include "soak/PlayDiary.h"

class HeadlessGame;

// Plays on and on, as a player would: serves orders, merges, taps what makes the missing items, tidies up,
// and goes away when the energy is used up. Now and then it follows a whim instead.
class TirelessPlayer {
public:
    // Whims are moves out of a hundred.
    TirelessPlayer(HeadlessGame& ownGame, int whims);

    // He comes so many times a day, for some minutes each. Otherwise he plays as long as there is energy.
    void ComeOften(int visitsADay, double minutes);

    // Does one thing, then looks whether all is well. Answers what is wrong, or nothing.
    std::string Move();
    // The same without a look, for getting on quickly. False when there is nothing to do.
    bool Play();
    const std::string& LastMove() const { return lastMove; }
    const PlayDiary& Diary() const { return diary; }
    const EventDiary& Events() const { return events; }

private:
    using Item = UserMergeData::MergeItem;
    using ItemPtr = UserMergeData::MergeItemPtr;
    struct Action {
        const char* name;
        bool (TirelessPlayer::*attempt)(); // false when there is nothing of the kind to do
        double seconds; // that a player needs for it
    };
    static const Action Sensible[], Whims[];

    bool Try(const Action& action);

    // What a sensible player does, the first things first (Sensible.cpp).
    bool ServeOrder();
    void ExpectPinata(const MergeTask::TaskItem& order);
    bool BuildHome();
    void FinishRoom(int roomIndex);
    bool FreeLockedItem();
    bool Merge();
    bool TakeReward();
    bool TakePassReward();
    bool TakeFreePresent();
    bool OpenGift();
    bool BreakOpen();
    bool CollectResource();
    bool TapProducer();
    bool FetchProducer();
    bool MakeRoom();
    bool TakeBreak();
    void LeaveUntilNextVisit();

    // Whims (Whims.cpp).
    bool SwapItems();
    bool Sell();
    bool UndoSale();
    bool PutIntoBag();
    bool TakeOutOfBag();
    bool OpenBagCell();
    bool UseHelper();
    bool BuyBubble();
    bool SkipWaiting();
    bool Restart();
    bool UseBasket();
    bool GetPresent();

    // With the finger. Cells are those of the board.
    void Select(Position cell); // a tap, unless it is selected
    void Tap(Position cell);
    void DoubleTap(Position cell);
    void Drag(Position from, Position to);
    void TakeOutOfBag(Position cell);
    void DragToBag(Position from);
    void SellAt(Position cell);

    // Any of the board's items that pass the test; off the board when none does.
    template <class Test> static Position AnyItem(Test test)
    {
        const MergeLogic::Cells cells = Board().userMergeData->mergeItems.FindAll(
            [&test](const ItemPtr& item) { return item && test(*item); });
        return cells.empty() ? Position::UnAvailablePos
                             : cells[GameRandom::Range(0, static_cast<int>(cells.size()))];
    }
    static MergeLogic& Board() { return *MergeLogic::Instance(); }
    static const MergeData::ContainerItem* ProducerOf(const Item& item);
    static ItemPtr TappedItem(Position cell); // in a basket, the producer that it shows
    double EnergyFor(const MergeTask::TaskItem& order) const;
    Position BestProducer(int group) const;
    void ExpectProduct(const Item& producer);

    HeadlessGame& game;
    int whims;
    BoardChecker checker;
    PlayDiary diary;
    EventDiary events;
    double visitInterval = 0, visitSeconds = 0; // 0 for somebody who stays
    std::int64_t visitStart = 0;
    std::string lastMove;
    std::string restartFault; // what a restart has changed
    int soldId = -1;
};
