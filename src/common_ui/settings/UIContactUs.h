#pragma once

#include "ui/UIPopUp.h"

enum class RewardState;
struct CloudReward;

// The way to the support, with the player's number, which he may be asked for; and a field for codes that bring
// presents.
class UIContactUs final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;

    static void CopyAccount();
    void OnRewardCode();
    static void OpenRewardCode(const std::string& code);
    static void OnAnswer(RewardState state, const CloudReward* reward);
};
