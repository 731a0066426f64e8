#pragma once

#include "board/MergeRewards.h"
#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

#include <optional>

class ClipPlayer;
class RaceLane;
class RaceName;
class Text;

// The race as its players see it: five cars on their way, what there is to win, and how it went.
class UIMergeRace final : public UIPopUp {
public:
    UIMergeRace();
    ~UIMergeRace() override;

    void RefreshView();

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;
    void OnHideOver() override;
    void OnUpdate() override;

    void ShowState();
    static std::string Tip();
    void RefreshLanes();
    std::string_view FaceOf(int rank); // what somebody in this place thinks of it; "" for nothing
    void OnClickToContinue();
    void PlayBoxesAnim(const char* kind, Action onComplete);
    void ResetView();
    void ShowRewards(const MergeRewards* rewards, const Node& at);
    void HideRewards();

    std::vector<std::unique_ptr<RaceLane>> lanes; // the player's is the first
    std::unique_ptr<RaceName> name;
    Ref<Text> time;
    EverySecond second;
    Ref<Node> rewardTip;
    Ref<ClipPlayer> boxes;

    bool hasShowed = false; // since the board was reset
    bool needResetView = false; // once it is hidden
    int rewardRank = 0; // the last place with a prize that is taken; 5 when the next one has seen it
    int passRank = 0; // of the last one of those who have just overtaken somebody
    float rewardTipSeconds = 0; // that it still shows
    std::string boxClip; // the last one played
};
