#pragma once

#include "merging/ItemGroups.h"

#include <map>
#include <string>
#include <vector>

// Looks after what must always hold on the board, whatever the player does.
class BoardChecker {
public:
    BoardChecker();

    // Items by chain, in the amount of level 0 that it takes to make them: merging changes nothing in it.
    using Stock = std::map<int, std::int64_t>;

    // Everything that the player has: on the board, in the bag, in baskets, in the Hall of Fame and waiting as a reward.
    static Stock CountStock();
    static std::int64_t UnitsOf(int mergeId);

    // What the coming move adds to the stock, or takes from it.
    void Expect(int mergeId, int count = 1) { expected[ItemGroup::Of(mergeId)] += UnitsOf(mergeId) * count; }
    // They will all be gone after it.
    void ExpectNoMoreOf(const std::vector<int>& groups) { gone = groups; }
    // Compares with the last look. Answers what is wrong, or nothing.
    std::string FindFault();

private:
    std::string FindStockFault();
    void ExpectSuccessors();
    static std::string FindCountFault();
    static std::string FindNegative();
    static std::string FindSaveFault();
    static std::string FindDeadEnd();

    Stock stock = CountStock();
    Stock expected;
    std::vector<int> gone;
    int level;
    std::size_t retired; // chains
};
