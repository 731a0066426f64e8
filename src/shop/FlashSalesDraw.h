#pragma once

#include <vector>

// Chooses what comes onto the shelf of flash sales: two things that the orders want, if there are any, and
// others of the chains that the player has.
class FlashSalesDraw {
public:
    // Item ids by slot, -1 for one that stays empty.
    static std::vector<int> Draw(int slots);

private:
    static std::vector<int> WantedItems();
    static int HighestWanted(int group, int level); // up to this level; -1 for none
    // Without `isAnything`, what the player has merged, and one of each chain.
    void AddOthers(std::size_t count, bool isAnything);
    int FindOther(bool isAnything) const;
    bool Suits(int mergeId, bool isAnything) const;

    std::vector<int> wanted; // two or none
    std::vector<int> others;
};
