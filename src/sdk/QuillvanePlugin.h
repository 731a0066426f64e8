#pragma once

#include "sdk/FireBaseDimension.h"
#include "sdk/GA.h"
#include "shop/PurchaseManager.h"

// The way to everything outside the game: analytics, adverts, purchases.
class QuillvanePlugin {
public:
    QuillvanePlugin() = delete;

    static inline class GA GA;
    static inline FireBaseDimension Firebase;
    static inline PurchaseManager purchase;
};
