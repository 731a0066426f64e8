#pragma once

#include "engine/core/Action.h"

#include <string_view>

// Whether an advert can be shown now, or why not.
enum class ShowResult { Success, LevelErr, CDErr, CountErr, SpaceErr, AdsNotFill, LogicPointNotFound };

// Adverts. There are none at present.
class AdsAdapter {
public:
    ShowResult GetResult(std::string_view logicPoint) const { return ShowResult::AdsNotFill; }
    // Whether one may be offered at this occasion.
    bool IsActive(std::string_view logicPoint) const { return false; }
    // An advert can only be shown at an occasion that was marked before.
    void TrackLogicPoint(std::string_view logicPoint) { }
    // False when there is none. Once it was watched to its end, `onWatched` runs.
    bool ShowAds(std::string_view logicPoint, Action onWatched) { return false; }
    void TagPurchase() { } // the player has paid: no adverts between other things
};
