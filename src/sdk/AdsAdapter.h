#pragma once

#include <string_view>

// Adverts. There are none at present.
class AdsAdapter {
public:
    // Whether one may be offered at this occasion.
    bool IsActive(std::string_view logicPoint) const { return false; }
    void TagPurchase() { } // the player has paid: no adverts between other things
};
