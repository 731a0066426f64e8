#pragma once

#include "events/week_challenge/WeekChallengeSettingData.h"
#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

class Image;

// Shows the week challenge: what is to be done today, the present for it, and how the week grows.
class UIWeekChallenge final : public UIPopUp {
    using ChallengeItem = WeekChallengeSettingData::ChallengeItem;

    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override;

    void RefreshDay() const;
    void RefreshBox();
    void OnClickBox();

    // A challenge's row shows one of its groups "Current", "Lock" and "Finished".
    void RefreshTasks();
    const Node* NextRow(std::string_view group);
    void ShowCurrent(const ChallengeItem& challenge);

    void MakeWeekRewards();
    void RefreshWeek(int coins) const;
    void GrowWeek();

    std::vector<Ref<Node>> taskItemList, boxRewardItem, weekRewards; // made as they are needed
    std::size_t usedRows = 0;
    Ref<Node> boxTip;
    int shownCoins = 0; // of the week, when the player last saw them
    Ticks shownDay = 0; // when it ends
    float tipEnd = 0;
    EverySecond second;
};
