#pragma once

#include "engine/core/Action.h"

#include <stdexcept>

struct Touch;

// One condition under which a lesson may begin. It is asked every frame, so it costs little and changes
// nothing.
class IFtueTrigger {
public:
    virtual ~IFtueTrigger() = default;
    virtual bool Validate() const = 0;
};

// One step of a lesson. It calls `goOn`, once, when the next one may follow.
class IFtueBehaviour {
public:
    virtual ~IFtueBehaviour() = default;
    virtual void Execute(Action goOn) = 0;
    virtual void OnTap(const Touch& gesture) { } // wherever it lands
    virtual void Update() { } // every frame until the lesson ends
};

// For steps that need something to be there. A lesson does not begin when the first of them lacks it.
class IFtueCondition {
public:
    virtual ~IFtueCondition() = default;
    virtual bool IsPossible() const = 0;
};

// Stands for "no step".
class EmptyBehaviour final : public IFtueBehaviour {
public:
    static IFtueBehaviour& Empty()
    {
        static EmptyBehaviour empty;
        return empty;
    }
    void Execute(Action) override { throw std::logic_error("The empty step can't be run"); }
};
