#pragma once

// The hat lottery.
class HatLotteryManager {
public:
    HatLotteryManager() = delete;

    static bool IsOpenAble() { return false; }
    static void Init() { }
};
