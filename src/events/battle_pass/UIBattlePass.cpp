#include "events/battle_pass/UIBattlePass.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/ScrollUtils.h"
#include "engine/widgets/ScrollView.h"
#include "events/battle_pass/UIBattlePassInfo.h"
#include "events/battle_pass/UIBattlePassTicket.h"
#include "events/battle_pass/ui_battle_pass/Row.h"
#include "framework/LocalizationManager.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "shell/MessageName.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
// Where the present level stands below the list's upper edge; lower when the one before has something to take.
constexpr float LevelPlace = 490, LevelPlaceWithRewards = 740;

BattlePassManager& Pass()
{
    return *BattlePassManager::Instance();
}

void OpenInfo()
{
    CurrentUI().PopSub<UIBattlePassInfo>();
}
void OpenTicket()
{
    if (!Pass().IsPaidUser())
        CurrentUI().PopSub<UIBattlePassTicket>();
}
}

UIBattlePass::UIBattlePass() = default;
UIBattlePass::~UIBattlePass() = default;

void UIBattlePass::OnCreate()
{
    timeText = Find<Text>("TimeText");
    lvText = Find<Text>("LvText");
    expText = Find<Text>("ExpText");
    lvProgress = Find<Image>("LvProgress");
    content = Find<Node>("Content");
    list = Find<ScrollView>("ScrollRect");

    const Ref<Node> origin = Find<Node>("RewardObj");
    for (int lv = 0; lv < BattlePassData::Levels; ++lv) {
        Node* row = origin->CopyTo(content);
        row->SetName(fmt::format("RewardObj{}", lv));
        rows.push_back(std::make_unique<Row>(row, lv));
        for (const bool free : { true, false })
            AddClickEvent(
                rows.back()->Cell(free)->Get<Button>(), [this, lv, free] { OnClickCollectBtn(lv, free); });
    }
    origin->SetActive(false);

    for (const char* button : { "ButtonHelp", "LevelBarBg" })
        AddClickEvent(button, OpenInfo);
    for (const char* button : { "ButtonPurchase", "Premium" })
        AddClickEvent(button, OpenTicket);
    for (const char* tip : { "TipsButton", "TipsTextButton" })
        AddClickEvent(tip, [this, tip] { Find<Node>(tip)->SetActive(false); });
}

// --- Showing and hiding ---

void UIBattlePass::OnPreShow()
{
    BattlePassManager::OnPopTipWindow();
    RefreshTopBoard();
    RefreshMidObjs();
    RefreshMidBoard();
    Find<Node>("Effect_UIBattlePassGlow")->SetActive(true);
    MessageCenter::AddListener(MessageName::ON_BATTLEPASS_TIMEUP, Action(this, &UIBattlePass::OnTimeUp));
}

void UIBattlePass::OnShowOver()
{
    Find<Node>("Effect_Battle_Show")->SetActive(true);
    if (!Pass().WaittingPlayLevelUpEffect())
        return;
    const Progress from = Pass().ShownProgress();
    Pass().OnPlayLevelUpEffect();
    PlayLevelUpEffect(from);
}

void UIBattlePass::OnPreHide()
{
    MessageCenter::RemoveListener(MessageName::ON_BATTLEPASS_TIMEUP, Action(this, &UIBattlePass::OnTimeUp));
    Find<Node>("Effect_Battle_Show")->SetActive(false);
    Find<Node>("Effect_UIBattlePassGlow")->SetActive(false);
    RefreshAround();
    HudManager::RefreshData();
}

void UIBattlePass::OnHideOver()
{
    for (const char* tip : { "TipsButton", "TipsTextButton" })
        Find<Node>(tip)->SetActive(false);
}

void UIBattlePass::OnUpdate()
{
    if (second.IsDue())
        timeText->SetValue(Pass().GetDeltaTime(true));
}

// --- What it shows ---

void UIBattlePass::RefreshTopBoard()
{
    const Progress shown = Pass().ShownProgress();
    ShowLevel(shown.level);
    if (shown.level >= BattlePassData::Levels) {
        expText->SetValue(LocalizationManager::GetLocalizationStr("UI_Max"));
        lvProgress->SetFillAmount(1);
    } else
        ShowExp(shown.exp, BattlePassData::GetNextLevelExp(shown.level));
    Find<Node>("ButtonPurchase")->SetActive(!Pass().IsPaidUser());
    Find<Node>("Purchased")->SetActive(Pass().IsPaidUser());
}

// The one that the player is working for.
void UIBattlePass::ShowLevel(int level)
{
    lvText->SetValue(level >= BattlePassData::Levels ? LocalizationManager::GetLocalizationStr("UI_Max")
                                                     : std::to_string(level + 1));
}

void UIBattlePass::ShowExp(int exp, int need)
{
    expText->SetValue(fmt::format("{}/{}", exp, need));
    lvProgress->SetFillAmount(static_cast<float>(exp) / static_cast<float>(need));
}

void UIBattlePass::RefreshMidBoard()
{
    const int level = Pass().ShownProgress().level;
    const bool hasRewards = !Pass().WaittingPlayLevelUpEffect() && Pass().WaittingCollectRewardCount() > 0;
    MoveListTo(ListPlace(level, hasRewards));
}

float UIBattlePass::ListPlace(int level, bool hasRewards) const
{
    Layout::Settle(content);
    return ScrollUtils::GetScrollViewNormalizedPosition(
        *list, level, true, hasRewards ? -LevelPlaceWithRewards : -LevelPlace);
}

void UIBattlePass::MoveListTo(float place)
{
    list->SetNormalizedPosition({ 0, place });
}

void UIBattlePass::RefreshMidObjs()
{
    const Progress shown = Pass().ShownProgress();
    for (int lv = 0; lv < BattlePassData::Levels; ++lv) {
        rows[static_cast<std::size_t>(lv)]->Refresh(
            shown.level, shown.Share(), Pass().WaittingPlayLevelUpEffect() && lv >= shown.level);
        rows[static_cast<std::size_t>(lv)]->RefreshPaidRewardEffect();
    }
}

void UIBattlePass::RefreshAround()
{
    HudManager::RefreshBPBtn();
    if (MergeLogic::IsPlayed())
        CurrentUI().Get<UIMergeItemBar>().RefreshBpTab();
}
