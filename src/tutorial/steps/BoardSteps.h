#pragma once

#include "merging/MergeScreen.h"
#include "tutorial/BoardPlace.h"
#include "tutorial/IFtueBehaviour.h"

#include <vector>

// Waits for one thing that the player does on the board, which asks here whether a touch may go on and tells
// when it is done.
class BoardStep : public IFtueBehaviour, public IFtueCondition {
public:
    // Goes on at once when there is nothing to wait for: nobody could ever do it.
    void Execute(Action onDone) final;
    virtual MergeScreen::FtueStep Kind() const = 0;

    bool IsDone() const { return !goOn; }
    virtual bool CanTouch(Position cell) const = 0; // where the finger comes down
    virtual bool CanTouchItem(int mergeId) const { return true; }
    virtual bool CanMergeTo(Position cell) const { return false; }
    void Done();

protected:
    virtual void Prepare() { }

private:
    Action goOn;
};

// Drags one item onto another; when both are free, either onto the other.
class WaitingMerge final : public BoardStep {
public:
    bool IsPossible() const override;
    MergeScreen::FtueStep Kind() const override { return MergeScreen::FtueStep::WaitingMerge; }
    bool CanTouch(Position cell) const override
    {
        return cell == fromCell || (isEitherWay && cell == toCell);
    }
    bool CanMergeTo(Position cell) const override
    {
        return cell == toCell || (isEitherWay && cell == fromCell);
    }

    JSON_FIELDS(WaitingMerge, from, to)

private:
    void Prepare() override;

    BoardPlace from, to;
    Position fromCell = Position::UnAvailablePos, toCell = Position::UnAvailablePos;
    bool isEitherWay = false;
};

// Taps an item twice: resources are collected so, and gifts opened.
class WaitingDoubleClickItem final : public BoardStep {
public:
    bool IsPossible() const override;
    MergeScreen::FtueStep Kind() const override { return MergeScreen::FtueStep::WaitingDoubleClickItem; }
    bool CanTouch(Position cell) const override;

    JSON_FIELDS(WaitingDoubleClickItem, id)

private:
    void Prepare() override;

    std::vector<int> id; // one of these items
    std::vector<Position> cells; // those that were there when it began
};

// Selects a cell, or an item; without either, any item.
class WaitingSelectMergeItem final : public BoardStep {
public:
    bool IsPossible() const override;
    MergeScreen::FtueStep Kind() const override { return MergeScreen::FtueStep::WaitingSelectMergeItem; }
    bool CanTouch(Position cell) const override { return selected.x < 0 || cell == selected; }
    bool CanTouchItem(int mergeId) const override { return id < 0 || mergeId == id; }

    JSON_FIELDS(WaitingSelectMergeItem, pos, id)

private:
    void Prepare() override;

    BoardPlace pos { Position { -1, -1 } };
    int id = -1;
    Position selected = Position::UnAvailablePos;
};

// Gets something out of a producer.
class WaittingGenerate final : public BoardStep {
public:
    bool IsPossible() const override;
    MergeScreen::FtueStep Kind() const override { return MergeScreen::FtueStep::WaittingGenerate; }
    bool CanTouch(Position cell) const override { return cell == producer; }

    JSON_FIELDS(WaittingGenerate, pos)

private:
    void Prepare() override { producer = pos.Find(); }

    BoardPlace pos;
    Position producer = Position::UnAvailablePos;
};

// Drags an item onto the bag button. The step shows this lesson itself.
class DragItemToBag final : public BoardStep {
public:
    bool IsPossible() const override;
    MergeScreen::FtueStep Kind() const override { return MergeScreen::FtueStep::DragItemToBag; }
    bool CanTouch(Position cell) const override { return cell == item; }

    JSON_NO_FIELDS(DragItemToBag)

private:
    void Prepare() override;

    Position item = Position::UnAvailablePos;
};

// Selects a cell of the open bag, or any.
class WaitingSelectBagGrid final : public BoardStep {
public:
    bool IsPossible() const override;
    MergeScreen::FtueStep Kind() const override { return MergeScreen::FtueStep::WaitingSelectBagGrid; }
    bool CanTouch(Position cell) const override { return pos.x < 0 || cell == pos; }

    JSON_FIELDS(WaitingSelectBagGrid, pos)

private:
    Position pos { -1, -1 };
};
