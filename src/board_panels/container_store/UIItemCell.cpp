#include "board_panels/container_store/UIItemCell.h"

#include "board_panels/UIMergeItemInfo.h"
#include "board_panels/UIMergeMenu.h"
#include "board_view/BoardFullTip.h"
#include "common_ui/UIGameTips.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/animation/Clip.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

using ItemState = ContainerStoreManager::ItemState;
using RewardState = ContainerStoreManager::RewardState;

namespace {
constexpr Color Full { 1, 1, 1, 1 };
constexpr Color Faint { 1, 1, 1, 0.5f };

ContainerStoreManager& Store()
{
    return *ContainerStoreManager::Instance();
}
}

UIContainerStore::UIItemCell::UIItemCell(UIContainerStore& store, Node* cell)
    : imageIcon(Find<Image>("ImageIcon", cell))
    , imageReward(Find<Image>("ImageReward", cell))
    , imageUnknow(Find<Node>("ImageUnknow", cell))
    , buttonTip(Find<Node>("ButtonTip", cell))
    , imageNew(Find<Node>("ImageNew", cell))
    , buttonIn(Find<Node>("ButtonIn", cell))
    , buttonOut(Find<Node>("ImageBg", cell))
    , buttonReward(Find<Node>("ButtonReward", cell))
    , rewardAnim(buttonReward->Get<ClipPlayer>())
    , textName(Find<Text>("TextName", cell))
    , textState(Find<Text>("TextState", cell))
{
    Find<Text>("RewardCount", cell)->SetValue(fmt::format("+{}", ChainSettingData::Instance->inStoreReward));
    store.AddClickEvent(buttonTip->Get<Button>(), [this] { OpenChain(); });
    store.AddClickEvent(buttonIn->Get<Button>(), [this] { PutIn(); });
    store.AddClickEvent(buttonOut->Get<Button>(), [this] { TakeOut(); });
    store.AddClickEvent(buttonReward->Get<Button>(), [this] { ClaimReward(); });
}

void UIContainerStore::UIItemCell::Show(int group)
{
    groupId = group;
    const auto& items = *MergeDataManager::Instance();
    AppExtensions::SetSprite(imageIcon, items.GetItemIcon(group, items.GetGroupMaxLevel(group)));
    textName->SetValue(LocalizationManager::GetLocalizationStr(items.GetMergeGroup(group)->name));
    Refresh();
}

void UIContainerStore::UIItemCell::Refresh()
{
    const ItemState state = Store().GetItemState(groupId);
    const bool isKnown = state >= ItemState::NewGrid;
    imageIcon->GetNode().SetActive(isKnown);
    imageIcon->SetColor(state == ItemState::InStore ? Full : Faint);
    imageUnknow->SetActive(!isKnown);
    buttonTip->SetActive(isKnown);
    imageNew->SetActive(state == ItemState::NewGrid);
    buttonIn->SetActive(isKnown && state != ItemState::InStore);
    ShowReward();
    TellState();
}

// It moves when it can be taken.
void UIContainerStore::UIItemCell::ShowReward()
{
    const RewardState reward = Store().GetItem(groupId)->rewardState;
    const bool canClaim = reward == RewardState::WaitClaim;
    buttonReward->SetActive(canClaim || reward == RewardState::Unlock);
    imageReward->SetColor(canClaim ? Full : Faint);
    if (canClaim)
        rewardAnim->Play("Ani_Diamond _bubble");
    else
        rewardAnim->Stop();
}

void UIContainerStore::UIItemCell::TellState()
{
    const ItemState state = Store().GetItemState(groupId);
    const char* key = state == ItemState::InStore ? "UIContainerStore_InStore"
        : state == ItemState::OutStore            ? "UIContainerStore_OutStore"
        : state == ItemState::NewGrid             ? "UIContainerStore_New"
                                                  : "UIContainerStore_Using";
    textState->SetValue(LocalizationManager::GetLocalizationStr(key));
}

// --- Touch ---

void UIContainerStore::UIItemCell::OpenChain() const
{
    const int topLevel = MergeDataManager::Instance()->GetGroupMaxLevel(groupId);
    CurrentUI().Get<UIMergeItemInfo>().SetItem(groupId, topLevel, true, false);
    CurrentUI().Pop<UIMergeItemInfo>();
}

void UIContainerStore::UIItemCell::PutIn()
{
    if (!Store().MoveToStore(groupId, Position::UnAvailablePos))
        return UIGameTips::ShowLocalizationTips("UI_NotFindContainer");
    Refresh();
    CurrentUI().Get<UIMergeMenu>().RefreshContainerStore();
}

void UIContainerStore::UIItemCell::TakeOut()
{
    if (Store().MoveToArea(groupId))
        Refresh();
    else if (Store().GetItemState(groupId) == ItemState::InStore)
        ShowBoardFull(buttonOut);
}

void UIContainerStore::UIItemCell::ClaimReward()
{
    if (!Store().ClaimReward(groupId))
        return UIGameTips::ShowLocalizationTips("UIContainerStoreTip_RewardCantClaim");
    UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
        &imageReward->GetNode(), MergeReward::RewardType::Diamond, ChainSettingData::Instance->inStoreReward);
    Refresh();
}
