#pragma once

// The hat lottery.
class HatLotteryManager {
public:
    HatLotteryManager() = delete;

    static bool IsOpenAble() { return false; }
    static bool IsActive() { return false; }
    static bool PopedToday() { return false; }
    static void Init() { }
};
