#pragma once

// Stars in exchange for other things.
class StarExchangeManager {
public:
    StarExchangeManager() = delete;

    static void PerDayLogic() { }
};
