#include "board_view/merge_task/UISubTaskCar.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "economy/SubTaskManager.h"
#include "engine/animation/Clip.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/FingerManager.h"
#include "tutorial/FtueManager.h"
#include "tutorial/steps/TapSteps.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <algorithm>

UIMergeTask::UISubTaskCar::Item::Item(Node* slot)
    : trans(slot)
    , icon(Find<Image>("ImageIcon", slot))
    , bg(Find<Image>("ImageBg", slot))
    , checkMark(Find<Node>("CheckMark", slot))
    , effect(Find<Node>("Effect_CollectItem", slot))
    , anim(slot->Get<ClipPlayer>())
{
    Find<Node>("SelectFrame", slot)->SetActive(false);
    effect->SetActive(false);
}

// Shows it, too.
bool UIMergeTask::UISubTaskCar::Item::CheckFinish() const
{
    const bool isThere = trans->IsActive() && MergeLogic::Instance()->HasMergeItem(id);
    AppExtensions::SetSprite(bg, isThere ? "c_subtask_insidefinish" : "c_subtask_inside");
    checkMark->SetActive(isThere);
    return isThere;
}

UIMergeTask::UISubTaskCar::LineTrans::LineTrans(Node* row)
    : trans(row)
    , items { Item(Find<Node>("Item_0", row)), Item(Find<Node>("Item_1", row)),
        Item(Find<Node>("Item_2", row)) }
{
}

void UIMergeTask::UISubTaskCar::LineTrans::SetItem(std::span<const MergeTask::CollectItem> wanted)
{
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i].trans->SetActive(i < wanted.size());
        if (i >= wanted.size())
            continue;
        items[i].id = wanted[i].mergeId;
        AppExtensions::SetSprite(items[i].icon, MergeDataManager::Instance()->GetItemIcon(items[i].id));
    }
}

UIMergeTask::UISubTaskCar::UISubTaskCar(UIMergeTask& ownStrip, Node* truck)
    : strip(ownStrip)
    , trans(truck)
    , cover(Find<Node>("Cover", truck))
    , body(Find<Node>("Body", truck))
    , btn(Find<Button>("ButtonCollect", truck))
    , lineTrans { LineTrans(Find<Node>("Line_1", truck)), LineTrans(Find<Node>("Line_2", truck)) }
{
    strip.AddMeantClick(btn, [this] { Serve(); });
    strip.AddMeantClick(Find<Button>("SkipBtn", truck), [] { SubTaskManager::Instance()->SkipTask(); });
    for (LineTrans& line : lineTrans)
        for (Item& item : line.items)
            strip.AddMeantClick(item.bg->GetNode().Get<Button>(), [this, &item] { OnClickItem(item.id); });
}

// --- What it wants ---

int UIMergeTask::UISubTaskCar::UpperCount() const
{
    const int count = static_cast<int>(taskItem->collects.size());
    return count <= RowSize ? count : (count + 1) / 2;
}

void UIMergeTask::UISubTaskCar::SetData(TaskItemPtr order)
{
    taskItem = std::move(order);
    btn->GetNode().SetActive(false);
    const std::span<const MergeTask::CollectItem> wanted = taskItem->collects;
    const auto upper = static_cast<std::size_t>(UpperCount());
    lineTrans[0].SetItem(wanted.first(upper));
    lineTrans[1].SetItem(wanted.subspan(upper));
    lineTrans[1].trans->SetActive(upper < wanted.size());
}

void UIMergeTask::UISubTaskCar::CheckFinished()
{
    if (!trans->IsActive())
        return;
    std::size_t count = 0;
    for (const LineTrans& line : lineTrans)
        if (line.trans->IsActive())
            count += static_cast<std::size_t>(std::ranges::count_if(line.items, &Item::CheckFinish));
    const bool finished = count == taskItem->collects.size();
    if (finished == btn->GetNode().IsActive())
        return;
    btn->GetNode().SetActive(finished);
    if (!finished)
        return;
    GameAudioManager::PlaySound("sound_truckfinish");
    body->Get<ClipPlayer>()->Play("Ani_TaskBtnShow");
}

Vec3 UIMergeTask::UISubTaskCar::GetCollectPos(int collectIndex) const
{
    const int upper = UpperCount();
    const bool isLower = collectIndex >= upper;
    const auto slot = static_cast<std::size_t>(isLower ? collectIndex - upper : collectIndex);
    return lineTrans[isLower].items.at(slot).trans->Position();
}

void UIMergeTask::UISubTaskCar::OnCollectFlyEnd()
{
    for (const LineTrans& line : lineTrans)
        for (const Item& item : line.items)
            if (line.trans->IsActive() && item.trans->IsActive()) {
                item.effect->SetActive(true);
                item.anim->Play("Ani_TaskItem");
            }
}

// --- Coming and going ---

void UIMergeTask::UISubTaskCar::SetActive(bool isActive)
{
    cover->SetActive(false);
    trans->SetActive(isActive);
}

void UIMergeTask::UISubTaskCar::PlayShow()
{
    IsShowing = true;
    cover->SetActive(true);
    btn->GetNode().SetActive(false);
    SubTaskManager::Instance()->OnPlayedShow();
    AgileManager::Mode2("SubTaskCar_Enter", body)
        .Sound("sound_truckcoming")
        .OnAllComplete([this, window = strip.shared_from_this()] {
            IsShowing = false;
            if (!trans)
                return;
            CheckFinished();
            PlayIdle();
            cover->SetActive(false);
            MergeLogic::Instance()->OnItemCountChange();
        })
        .Play();
}

void UIMergeTask::UISubTaskCar::PlayIdle()
{
    AgileManager::Mode2("SubTaskCar_Idle", body).Play();
}

void UIMergeTask::UISubTaskCar::PlayHide(Action onComplete)
{
    cover->SetActive(true);
    AgileManager::Mode2("SubTaskCar_Leave", body)
        .Sound("sound_truckleaving")
        .OnAllComplete([this, window = strip.shared_from_this(), onComplete = std::move(onComplete)] {
            if (trans)
                trans->SetActive(false);
            onComplete();
        })
        .Play();
}

// --- Touch ---

void UIMergeTask::UISubTaskCar::Serve()
{
    if (!btn->GetNode().IsActive() || !strip.FinishTask(taskItem))
        return;
    AgileManager::Mode2("UI_Btn_Hide", &btn->GetNode())
        .OnAllComplete([button = btn] {
            if (button)
                button->GetNode().SetActive(false);
        })
        .Play();
}

// The board points out the producers that make it; when there is none, its chain is shown.
void UIMergeTask::UISubTaskCar::OnClickItem(int mergeId)
{
    if (FtueManager::IsRunning())
        return PointOutForLesson(mergeId);
    MergeLogic& board = *MergeLogic::Instance();
    const std::vector<Position> producers
        = board.IsBagOpen() ? std::vector<Position>() : board.hints.GetTipPosition(mergeId);
    for (const Position cell : producers)
        board.PlayContainerHelp(cell, false);
    CurrentUI().Get<UIMergeItemBar>().SetSelectItem(mergeId);
    if (producers.empty())
        PopItemInfo(mergeId);
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
}

// A lesson about it waits for this tap, and lets the producers rest later.
void UIMergeTask::UISubTaskCar::PointOutForLesson(int mergeId)
{
    auto* lesson = dynamic_cast<WaitingClickTask*>(&FtueManager::GetCurrentBehaviour());
    if (!lesson)
        return;
    MergeLogic& board = *MergeLogic::Instance();
    lesson->pos = board.hints.GetTipPosition(mergeId);
    for (const Position cell : lesson->pos)
        board.PlayContainerHelp(cell, true);
    FtueManager::Instance()->SetFtueDynamicParameter(*lesson);
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
    QuillvanePlugin::GA.LogEvent("ClickTip");
    QuillvanePlugin::Firebase.LogEvent("ClickTip");
}
