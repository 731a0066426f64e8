#include "board_view/merge_task/UICollectItem.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "engine/animation/Clip.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "shell/Edition.h"
#include "shell/FingerManager.h"
#include "shop/FlashSalesManager.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

using TaskType = MergeTask::TaskType;

namespace {
const char* SpriteOfMissing(TaskType order)
{
    return order == TaskType::Elite      ? "c_props_elite_bg"
        : order == TaskType::SpContainer ? "c_props_spcontainer_bg"
                                         : "c_props_bg";
}
}

UIMergeTask::UICollectItem::UICollectItem(UIMergeTask& ownStrip, Node* ownSlot)
    : strip(ownStrip)
    , slot(ownSlot)
    , imageBg(Find<Image>("ImageBg", ownSlot))
    , imageIcon(Find<Image>("ImageIcon", ownSlot))
    , button(Find<Button>("ImageBg", ownSlot))
    , anim(ownSlot->Get<ClipPlayer>())
    , effect(Find<Node>("Effect_CollectItem", ownSlot))
    , frame(Find<Node>("SelectFrame", ownSlot))
    , finishIcon(Find<Node>("FinishIcon", ownSlot))
    , flashSaleIcon(Find<Node>("FlashSaleBtn", ownSlot))
{
    effect->SetActive(false);
    frame->SetActive(false);
    button->clicked.Clear();
    strip.AddMeantClick(button, [this] { OnClick(); });
}

void UIMergeTask::UICollectItem::RefreshView(
    const MergeTask::CollectItem& wanted, bool isThere, TaskType order)
{
    slot->SetActive(true);
    frame->SetActive(false);
    mergeId = wanted.mergeId;
    AppExtensions::SetSprite(imageIcon, MergeDataManager::Instance()->GetItemIcon(mergeId));
    AppExtensions::SetSprite(imageBg, isThere ? "c_props_bg1" : SpriteOfMissing(order));
    if (Edition::HidesSlotOfMissing())
        imageBg->SetAlpha(isThere ? 1 : 0);
    finishIcon->SetActive(isThere);
    RefreshFlashSale(isThere);
}

// The shop sells it just now.
void UIMergeTask::UICollectItem::RefreshFlashSale(bool finished)
{
    flashSaleIcon->SetActive(!finished && FlashSalesManager::Inited() && FlashSalesManager::IsActive()
        && !MergeLogic::Instance()->HasRewardItem(mergeId)
        && (FlashSalesManager::HasCollectItem(mergeId) || FlashSalesManager::HasCollectSubItem(mergeId)));
}

void UIMergeTask::UICollectItem::Hide()
{
    slot->SetActive(false);
}

Vec3 UIMergeTask::UICollectItem::GetIconPos() const
{
    return imageIcon->GetNode().Position();
}

void UIMergeTask::UICollectItem::OnCollectFlyEnd()
{
    if (!slot->IsActive())
        return;
    effect->SetActive(true);
    anim->Play("Ani_TaskItem");
}

void UIMergeTask::UICollectItem::OnClick()
{
    if (FtueManager::IsRunning())
        return;
    PopItemInfo(mergeId);
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
    CurrentUI().Get<UIMergeItemBar>().SetSelectItem(mergeId);
    frame->SetActive(true);
}
