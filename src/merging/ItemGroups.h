#pragma once

// An item's id is its chain's group × 100 + its level.
namespace ItemGroup {
constexpr int Of(int mergeId)
{
    return mergeId / 100;
}
constexpr int LevelOf(int mergeId)
{
    return mergeId % 100;
}

// No new chain can have these, though they are free: 14 and 16, which turn into 28 and 4 when a save is
// loaded; 12 and 28, which are always easy for endless orders; 13 and 18, which were producers.

// Chains that the rules know by number.
constexpr int Experience = 11;
constexpr int LevelGift = 23;
constexpr int Energy = 24;
constexpr int Consolation = 30; // what is left of burst bubbles, magic hats and ended events
constexpr int Scissors = 31;
constexpr int Refill = 32;
constexpr int TimeMerge = 4; // merged against the clock
constexpr int JewelMiner = 42; // the mine's producer
constexpr int CrystalEgg = 44;
constexpr int Delivery = 47;
constexpr int MasterBuilder = 48; // the building site's producer
constexpr int BattlePass = 49;
constexpr int InfiniteHeart = 50;
constexpr int CopyCamera = 51;
constexpr int MagicHat = 53;
constexpr int Basket = 54;
}
