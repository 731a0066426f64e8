// A tap on a reward takes it, or tells what it is and why it has to wait.

#include "board/MergeLogic.h"
#include "board/MergeRewards.h"
#include "board_view/UIMergeTask.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/ScrollView.h"
#include "events/battle_pass/UIBattlePassTicket.h"
#include "events/battle_pass/ui_battle_pass/Row.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "shop/shop_view/Goods.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr std::string_view Corners[] { "LB", "LT", "RB", "RT" };
constexpr float TipsTurn = -0.5f; // cells below this height have their tip above them
constexpr int MostInLine = 4, MostInFirstLine = 3;

BattlePassManager& Pass()
{
    return *BattlePassManager::Instance();
}

bool HasCounter(const MergeReward& reward)
{
    using enum MergeReward::RewardType;
    return reward.type == Coin || reward.type == Heart || reward.type == Diamond;
}

// From its picture to the counters, or to where it waits for the board.
void Fly(const MergeReward& reward, const Node& picture)
{
    if (HasCounter(reward))
        UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(&picture, reward.type, reward.count);
    else
        ShowClaimed(picture);
}
}

void UIBattlePass::OnClickCollectBtn(int lv, bool free)
{
    const MergeRewards* box = Pass().AcceptReward(lv, free);
    if (!box)
        return TellWhyNot(lv, free);
    RefreshMidObjs();
    RefreshAround();
    ShowTaken(lv, free, *box);
    if (MergeLogic::IsPlayed())
        CurrentUI().Get<UIMergeTask>().RefreshGiftBtn(false);
    GameAudioManager::PlaySound("sound_battlepass_getitem");
}

void UIBattlePass::ShowTaken(int lv, bool free, const MergeRewards& box)
{
    auto& rewards = *GameRewardManager::Instance();
    if (box.iconId >= 1) {
        rewards.BoxId(box.iconId).BoxType(0).NeedPlayFlyEffect(false).Show(WindowMode::Normal);
        return;
    }
    const Row& row = *rows[static_cast<std::size_t>(lv)];
    for (std::size_t i = 0; i < box.mergeRewards.size(); ++i)
        if (const Node* picture = row.RewardImg(static_cast<int>(i), free); picture && (!free || i == 0))
            Fly(box.mergeRewards[i], *picture);
    rewards.Finished();
}

// --- Why it has to wait ---

void UIBattlePass::TellWhyNot(int lv, bool free)
{
    const BattlePassData* season = Pass().CurrentData();
    const MergeRewards* box = BattlePassManager::GetRewardByLv(lv, free);
    if (!season || !box)
        return;
    const Row& row = *rows[static_cast<std::size_t>(lv)];
    const bool lacksTicket = !free && !season->paid;
    if (lacksTicket && lv == 0) {
        CurrentUI().PopSub<UIBattlePassTicket>();
        return;
    }
    if (lacksTicket)
        AgileManager::Mode2("UIBattlePass_Locked", row.Lock()).Play();
    if (box->iconId >= 1)
        ShowTips_Box(box->mergeRewards, free, *row.Cell(free));
    else if (lacksTicket)
        ShowTips_Text(free, *row.Cell(free), "UIBattlePass_RewardVip");
    else
        ShowTips_Text(free, *row.Cell(free),
            season->IsCollectedReward(lv, free) ? "UIBattlePass_RewardGot" : "UIBattlePass_RewardLowLevel");
}

// Above or below the cell, whichever has room.
Ref<Node> UIBattlePass::ShowTip(std::string_view name, bool free, const Node& cell)
{
    GameAudioManager::PlaySound("sound_window_show");
    list->StopMovement();
    const Ref<Node> root = Find<Node>(fmt::format("{}Root", name));
    Find<Node>(fmt::format("{}Button", name))->SetActive(true);
    root->SetPosition(cell.Position());
    const std::string shown = fmt::format("{}{}", free ? 'L' : 'R', cell.Position().y < TipsTurn ? 'T' : 'B');
    for (const std::string_view corner : Corners)
        root->FindDeep(corner)->SetActive(corner == shown);
    return root->FindDeep(shown)->FindDeep("Root");
}

void UIBattlePass::ShowTips_Text(bool free, const Node& cell, std::string_view key)
{
    const Ref<Node> tip = ShowTip("TipsText", free, cell);
    tip->FindDeep("TipsText")->Get<Text>()->SetValue(LocalizationManager::GetLocalizationStr(key));
}

void UIBattlePass::ShowTips_Box(const std::vector<MergeReward>& rewards, bool free, const Node& cell)
{
    const Ref<Node> tip = ShowTip("Tips", free, cell);
    const int count = static_cast<int>(rewards.size());
    const bool fitsInLine = count <= MostInLine;
    const Ref<Node> oneLine = tip->FindDeep("ItemsRoot_OneLine"),
                    twoLines = tip->FindDeep("ItemsRoot_TwoLine");
    oneLine->SetActive(fitsInLine);
    twoLines->SetActive(!fitsInLine);
    if (fitsInLine) {
        AddRewardAndPlus(*oneLine->FindDeep("LineOne"), rewards, 0, count);
        return;
    }
    AddRewardAndPlus(*twoLines->FindDeep("LineOne"), rewards, 0, MostInFirstLine);
    AddRewardAndPlus(*twoLines->FindDeep("LineTwo"), rewards, MostInFirstLine, count);
}

void UIBattlePass::AddRewardAndPlus(Node& line, const std::vector<MergeReward>& rewards, int from, int to)
{
    line.DestroyChildren();
    for (int i = from; i < to; ++i) {
        if (i > from)
            Find<Node>("TipsAdd")->CopyTo(&line)->SetActive(true);
        const MergeReward& reward = rewards[static_cast<std::size_t>(i)];
        Node* copy = Find<Node>("TipsReward")->CopyTo(&line);
        copy->SetActive(true);
        AppExtensions::SetSprite(copy->FindDeep("RewardIcon")->Get<Image>(), reward.GetRewardIcon());
        copy->FindDeep("RewardCount")->Get<Text>()->SetValue(reward.GetCountStr());
    }
}
