#pragma once

#include <string>

// The calendar and settlement of the two sub games.
class SubGameManager {
public:
    enum class SubGame : int { JewelMiner, MasterBuilder, Max };

    static bool IsLevelEnough(SubGame game) { return false; }
    static bool IsActive(SubGame game) { return false; }
    static bool PopedToday(SubGame game) { return false; }
    static bool NeedPopTips(SubGame game) { return false; } // it is new to the player
    static void OnEnterGame() { } // settles the games that have ended
    static void PreDayLogic() { }

    static bool InDay(SubGame game) { return false; } // its days have come
    static bool IsFinished(SubGame game) { return false; }
    static std::string GetTimeStr(SubGame game) { return {}; } // until it closes
    static void InitCountDown() { } // to that
};
