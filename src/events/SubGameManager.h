#pragma once

// The calendar and settlement of the two sub games.
class SubGameManager {
public:
    enum class SubGame : int { JewelMiner, MasterBuilder, Max };
};
