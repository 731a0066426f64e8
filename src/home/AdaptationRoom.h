#pragma once

#include "framework/Adaptation.h"
#include "home/RoomAdaptation.h"

// Scales a room so that it covers the screen and all that matters of it is seen.
class AdaptationRoom final : public AdaptationBase {
public:
    void SetRoomAdaptation(const RoomAdaptation& newRoom);
    float GetRoomWidth() const; // as it is on the screen, in design pixels
    float GetRoomHeight() const;

protected:
    void OnScreenChange() override;

private:
    float FittingScale() const;

    RoomAdaptation room;
    bool hasRoom = false;
};
