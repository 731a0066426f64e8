#include "tutorial/steps/Showing.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board_panels/UIContainerBagInfo.h"
#include "board_panels/UIEnergyBoosterInfo.h"
#include "board_panels/UIGetMoreHeart.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_panels/UIUnlockContainerStore.h"
#include "board_view/UIMergeTask.h"
#include "economy/HeartManager.h"
#include "engine/core/Log.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "events/pinata/UIPinataInfo.h"
#include "home/RoomProjectSettingData.h"
#include "shell/FingerManager.h"
#include "shop/UIShop.h"
#include "tutorial/FtueFurniture.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr const char* OrderCard = "TaskItem(Clone)";

UIFtue& Overlay()
{
    return UIFtue::Get();
}

void PointAt(const std::string& path, Vec3 offset, bool isDouble)
{
    if (const Node* object = Overlay().FindObject(path))
        Overlay().PlayClickFinger(*object, offset.XY(), isDouble);
    else
        Log::Error("Lesson: there is no {} to point at", path);
}

// --- Without fields ---

void StartFtue()
{
    if (!Overlay().Activite())
        CurrentUI().Show<UIFtue>();
    FtueManager::LockClicks(true);
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
    if (auto* balloons = HotAirBalloonManager::Instance())
        balloons->HideBalloon();
}

void EndFtue()
{
    if (Overlay().Activite())
        CurrentUI().Hide<UIFtue>();
    FtueManager::LockClicks(false);
}

void HideMask()
{
    Overlay().HideFtueMask();
}

void HideFinger()
{
    Overlay().HideFinger();
}

void HideFtueDialog()
{
    Overlay().HideDialog();
}

void ShowMaskForTask()
{
    Overlay().ShowFtueMask();
    Overlay().RefreshHighLightUIItem({ OrderCard });
}

// Of the two boards in that window, the one that is shown is found first.
void FirstNoHeartShowMask()
{
    Overlay().ShowFtueMask();
    Overlay().RefreshHighLightUIItem({ "BuyBoard/FreeBtn" });
}

void FirstNoHeart()
{
    CurrentUI().Get<UIGetMoreHeart>().SetFreeChance();
}

void ChangeBoosterMode()
{
    CurrentUI().Get<UIMergeItemBar>().FTUEChangeBooster();
}

void SortUIMergeTask()
{
    CurrentUI().Get<UIMergeTask>().waittingForceRebuild = true;
}

void PopContainerBasketInfo()
{
    constexpr int Energy = 10;
    HeartManager::AddHeart(Energy, "FTUE", true);
    CurrentUI().Pop<UIContainerBagInfo>();
}

void OpenShopView()
{
    CurrentUI().Get<UIShop>().SetTop();
}

void ShowUnlockContainerStore()
{
    CurrentUI().Show<UIUnlockContainerStore>();
}

void HideUnlockContainerStore()
{
    CurrentUI().Hide<UIUnlockContainerStore>();
}

struct NamedStep {
    std::string_view kind;
    PlainStep run;
};
constexpr NamedStep PlainSteps[] {
    { "StartFtue", StartFtue },
    { "EndFtue", EndFtue },
    { "HideMask", HideMask },
    { "HideFinger", HideFinger },
    { "HideFtueDialog", HideFtueDialog },
    { "ShowMaskForTask", ShowMaskForTask },
    { "FirstNoHeartShowMask", FirstNoHeartShowMask },
    { "FirstNoHeart", FirstNoHeart },
    { "PopBoosterInfo", UIEnergyBoosterInfo::ShowFTUEMode },
    { "ChangeBoosterMode", ChangeBoosterMode },
    { "SortUIMergeTask", SortUIMergeTask },
    { "PopContainerBasketInfo", PopContainerBasketInfo },
    { "OpenShopView", OpenShopView },
    { "PopSpContainerInfo", UIPinataInfo::ShowFTUEMode },
    { "ShowUnlockContainerStore", ShowUnlockContainerStore },
    { "HideUnlockContainerStore", HideUnlockContainerStore },
};
}

PlainStep FindPlainStep(std::string_view kind)
{
    for (const NamedStep& step : PlainSteps)
        if (step.kind == kind)
            return step.run;
    return nullptr;
}

// --- Masks ---

void UpdateMask::Run() const
{
    std::vector<Position> cells;
    if (!itemMergeIdList.empty())
        cells = MergeLogic::Instance()->GetMergeBlock(itemMergeIdList);
    for (const BoardPlace& place : itemPosList)
        cells.push_back(place.Find());
    if (!cells.empty())
        Overlay().RefreshHighLightGameItems(cells);
    if (!uiItemPahtList.empty())
        Overlay().RefreshHighLightUIItem(uiItemPahtList);
}

void ShowMask::Run() const
{
    mask == MaskType::FullScreen ? Overlay().ShowFtueMask() : Overlay().ShowBoardMask();
    UpdateMask::Run();
}

void UpdateMaskFurniture::Run() const
{
    std::string path = std::to_string(GetFtueFurniture(isFirstFtue));
    for (const std::string& pattern : uiItemPahtList)
        path = fmt::format(fmt::runtime(pattern), path);
    if (!uiItemPahtList.empty())
        Overlay().RefreshHighLightUIItem({ path });
}

void ShowMaskForTaskItem::Run() const
{
    std::vector<Position> cells = pos;
    const std::vector<TaskItemPtr>& orders = MergeTaskManager::Instance()->currentTasks;
    if (!orders.empty() && !orders.front()->collects.empty())
        cells = MergeLogic::Instance()->hints.GetTipPosition(orders.front()->collects.front().mergeId);
    Overlay().ShowBoardMask();
    Overlay().RefreshHighLightGameItems(cells);
}

// --- Fingers ---

void ShowDragFinger::Run() const
{
    Overlay().PlayDragFinger(from.Find(), to.Find());
}

void ShowClickFinger::Run() const
{
    if (!forMergeArea)
        return PointAt(aimObjPath, offSet, doubleClick);
    const std::vector<Position> cells
        = id < 1 ? std::vector { pos.Find() } : MergeLogic::Instance()->GetMergeBlock({ id });
    if (!cells.empty())
        Overlay().PlayClickFinger(cells.front(), doubleClick);
}

void ShowClickFingerFurniture::Run() const
{
    PointAt(fmt::format(fmt::runtime(aimObjPath), GetFtueFurniture(isFirstFtue)), offSet, false);
}

// --- Words ---

void ShowFtueDialog::Run() const
{
    Overlay().ShowDialog(content, speaker, anchor, offset);
}

void ShowFtueDialogAB::Run() const
{
    constexpr int OtherRoom = 32;
    const auto* variant = RoomProjectSettingData::Instance->GetRoomTestItem();
    const bool isOther = variant && !variant->roomIndex.empty() && variant->roomIndex.front() == OtherRoom;
    Overlay().ShowDialog(isOther ? content + "_room32" : content, speaker, anchor, offset);
}

void PopTutorial::Run() const
{
    auto& window = CurrentUI().Get<UITutorial>();
    window.SetType(type);
    if (type == UITutorial::TutorialType::Item)
        window.SetItem(itemId);
    CurrentUI().Pop(window);
}
