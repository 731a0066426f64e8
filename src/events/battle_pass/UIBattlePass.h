#pragma once

#include "events/battle_pass/BattlePassManager.h"
#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

#include <memory>

class Image;
class ScrollView;
class Text;

// The levels of the season with their rewards. When the player has risen since he last looked, it shows the
// way up first (ui_battle_pass/Climb.cpp).
class UIBattlePass final : public UIPopUp {
public:
    UIBattlePass();
    ~UIBattlePass() override;

private:
    class Row; // a level with its two rewards
    using Progress = BattlePassManager::Progress;

    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;
    void OnHideOver() override;
    void OnUpdate() override;

    void OnTimeUp() { OnBackKey(); }
    void RefreshTopBoard(); // level, way to the next one, ticket
    void RefreshMidBoard(); // turns to the present level
    void RefreshMidObjs(); // the rewards
    void RefreshAround(); // what else shows them
    void ShowLevel(int level);
    void ShowExp(int exp, int need);
    float ListPlace(int level, bool hasRewards) const; // that shows this level, from 0 to 1
    void MoveListTo(float place);

    // --- Climb.cpp ---
    void PlayLevelUpEffect(Progress from);
    void PlayNumEffect(Progress from, Progress to, Action onFinish);
    void PlayRewardEffect(int fromLevel, Action onFinish);
    void PlayUnlockEffect(int from, int to);

    // --- Taking.cpp ---
    void OnClickCollectBtn(int lv, bool free);
    void ShowTaken(int lv, bool free, const MergeRewards& box);
    void TellWhyNot(int lv, bool free);
    void ShowTips_Box(const std::vector<MergeReward>& rewards, bool free, const Node& cell);
    void ShowTips_Text(bool free, const Node& cell, std::string_view key);
    Ref<Node> ShowTip(std::string_view name, bool free, const Node& cell); // answers the corner that shows
    void AddRewardAndPlus(Node& line, const std::vector<MergeReward>& rewards, int from, int to);

    std::vector<std::unique_ptr<Row>> rows; // by level
    Ref<Text> timeText, lvText, expText;
    EverySecond second;
    Ref<Image> lvProgress;
    Ref<Node> content;
    Ref<ScrollView> list;
};
