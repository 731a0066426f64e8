#pragma once

#include "common_ui/Novelty.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Object.h"
#include "merging/Position.h"
#include "tutorial/IFtueBehaviour.h"

#include <string>
#include <vector>

class Node;

// Waits for a tap: anywhere, or on one object, whose button then does what it always does, once, while all
// others stay locked.
class TapStep : public IFtueBehaviour {
public:
    void OnTap(const Touch& gesture) override;
    bool IsDone() const { return !goOn; }
    Node* Target() const { return target; } // null when any tap will do

protected:
    // Without an object, or when it goes away, any tap will do.
    void Wait(Node* newTarget, Action onDone);

private:
    bool IsNoticed() const;

    Ref<Node> target;
    Action goOn;
    Novelty words;
};

class WaitingClick : public TapStep {
public:
    enum class ClickType { ClickAny, ClickObject };

    void Execute(Action onDone) override;

    JSON_FIELDS(WaitingClick, click, objectPath)

private:
    ClickType click = ClickType::ClickAny;
    std::string objectPath;
};

// The same for an item that the side order's truck wants. The board then points out what makes it.
class WaitingClickTask final : public WaitingClick {
public:
    JSON_FIELDS_DERIVED(WaitingClickTask, WaitingClick, pos)

    std::vector<Position> pos; // where it points to
};

// The same for a piece of furniture of the first lessons.
class WaitingClickFurniture final : public TapStep, public IFtueCondition {
public:
    void Execute(Action onDone) override;
    bool IsPossible() const override; // not once it is built

    JSON_FIELDS(WaitingClickFurniture, objectPath, isFirstFtue)

private:
    std::string objectPath; // with {0} in place of the piece's number
    bool isFirstFtue = false;
};

// The board stops pointing out what the truck's item is made with.
class StopTaskLoopAgile final : public IFtueBehaviour {
public:
    void Execute(Action onDone) override;
    JSON_NO_FIELDS(StopTaskLoopAgile)
};
