#pragma once

#include "framework/tools/EverySecond.h"
#include "merging/MergeReward.h"
#include "ui/UIPopUp.h"

class Text;

// Sells the ticket of the season, with all that it can bring.
class UIBattlePassTicket final : public UIPopUp {
public:
    // The sums of all paid rewards: diamonds, coins, energy, then each kind of item.
    static std::vector<MergeReward> AllRewards();

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    void ShowFirstRewards() const;
    void ShowLastDays() const;
    void Buy() const;

    Ref<Text> timeText;
    EverySecond second;
};
