#pragma once

#include "merging/MergeReward.h"

// Several rewards shown as one gift box.
struct MergeRewards {
    std::vector<MergeReward> mergeRewards;
    int iconId = 0; // gift box picture, from 1; with 0 the first reward is shown, so there must be one

    JSON_FIELDS(MergeRewards, mergeRewards, iconId)

    std::string GetIconStr() const;
    std::string GetCountStr() const;
    void Accept(const std::string& source) const;
};
