#pragma once

#include <vector>

// What a producer's level gives, compared with the level below.
struct ProducerShare {
    int mergeId = 0;
    int before = 0, now = 0; // in per cent; both columns add up to 100 wherever there is anything
};
// In the order of the item table. Empty for what is no producer.
std::vector<ProducerShare> GetProducerShares(int group, int level);
