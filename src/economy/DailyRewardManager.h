#pragma once

// The presents that the player gets each day.
class DailyRewardManager {
public:
    DailyRewardManager() = delete;

    static void PreDayLogic() { }
};
