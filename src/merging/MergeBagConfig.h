#pragma once

#include "merging/Grid.h"

#include <cstdint>

// What each cell of the bag costs to open.
struct MergeBagConfig {
    enum class UnlockType : std::uint8_t {
        None, // cannot be opened
        ByItem, // by handing in `price` items of `mergeId`
        ByMoney, // for `price` diamonds
        ByCoin, // for `price` coins
        ByAds, // by watching `price` adverts
    };

    struct LockItem {
        int lockLevel = 0; // not read: the start board says which cells begin open
        UnlockType unlockType = UnlockType::None;
        int mergeId = 0; // for ByItem
        int price = 0;

        JSON_FIELDS(LockItem, lockLevel, unlockType, mergeId, price)
    };

    Grid<LockItem> lockItems { Position::ColumnCount, Position::RowCount };

    JSON_FIELDS(MergeBagConfig, lockItems)
};
