#pragma once

#include "engine/core/JsonRecords.h"
#include "engine/scene/Component.h"

#include <limits>

// A number that clips change starting from where the game has put it. When it is no longer what the clip has
// shown last, the game has put it somewhere else.
struct PosedNumber {
    float base = 0;
    float shown = std::numeric_limits<float>::quiet_NaN();
    JSON_FIELDS(PosedNumber, base, shown)

    float Base(float now)
    {
        if (now != shown)
            base = now;
        return base;
    }
};

// What the clips playing on a node share: its place and size without them.
class ClipPose final : public Component {
public:
    PosedNumber x, y, scaleX, scaleY, scaleZ;
    void Describe(Fields& field) override;
};
