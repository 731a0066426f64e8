#pragma once

#include "engine/core/Action.h"
#include "merging/MergeData.h"

// Something that the player receives: an amount, or items for the board.
struct MergeReward {
    enum class RewardType : std::uint8_t {
        Star,
        Diamond,
        Heart, // energy
        Exp,
        MergeItem, // board items
        Coin,
        BP, // battle pass points
        RacePoint, // merge race points
    };

    RewardType type = RewardType::MergeItem;
    int count = 1; // amount, or number of items
    int mergeId = 0; // for MergeItem: the item
    bool fixedOrder = false; // `products` keep their order in the item; otherwise they are shuffled
    std::vector<MergeData::ProductItem>
        products; // for MergeItem: what the item holds; empty for its usual contents

    JSON_FIELDS(MergeReward, type, count, mergeId, fixedOrder, products)

    static MergeReward Item(int mergeId, int count = 1);

    // The sprite that shows it.
    std::string GetRewardIcon() const;
    // "x5"
    std::string GetCountStr() const;

    // The same reward in the same amount; of contents only their number counts.
    bool IsEquals(const MergeReward& other) const;
    // The same kind of reward (and the same item), in whatever amount.
    bool IsSame(const MergeReward& other) const;

    // Gives it to the player. `source` names the occasion for analytics.
    void Accept(const std::string& source) const { OnAccept(*this, source); }
    static inline Callback<const MergeReward&, const std::string&> OnAccept; // whoever keeps his purse
};
