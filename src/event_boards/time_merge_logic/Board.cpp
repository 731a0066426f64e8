#include "engine/core/Contains.h"
#include "engine/input/Input.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeSettingData.h"
#include "framework/GameAudioManager.h"
#include "merging/ItemGroups.h"

#include <array>
#include <cmath>
#include <utility>

// --- Touch ---

void TimeMergeLogic::OnAreaTouchBegin(const Touch& touch)
{
    if (flow != GameFlow::Playing)
        return;
    beganOnContainer = !touch.overUI && IsOnContainer(touch);
    dragUpPos = Position::UnAvailablePos;
    EventBoard::OnAreaTouchBegin(touch);
}

void TimeMergeLogic::OnAreaTouchMove(const Touch& touch)
{
    if (flow != GameFlow::Playing)
        return;
    const Position cell = GetBlockByTouch(touch.position);
    if (std::exchange(dragUpPos, cell) != cell)
        HideSameItemEffect();
    EventBoard::OnAreaTouchMove(touch);
}

void TimeMergeLogic::OnAreaTouchEnd(const Touch& touch)
{
    if (flow != GameFlow::Playing)
        return EndTouch();
    if (std::exchange(beganOnContainer, false)) {
        if (!touch.overUI && IsOnContainer(touch))
            TapContainer();
        return;
    }
    EventBoard::OnAreaTouchEnd(touch);
    // What has just been merged there may have gone to the task.
    if (!GetMergeItem(SelectPos()))
        SetSelectPos(Position::UnAvailablePos, true);
}

void TimeMergeLogic::EndTouch()
{
    beganOnContainer = false;
    EventBoard::EndTouch();
}

bool TimeMergeLogic::IsOnContainer(const Touch& touch) const
{
    const Vec2 point = Screen().ScreenToWorld(touch.position);
    const Vec3 middle = GameAreaOffset();
    constexpr float Half = BLOCK_SPRITE_SIZE + BLOCK_SPACE;
    return std::abs(point.x - middle.x) <= Half && std::abs(point.y - middle.y) <= Half;
}

// --- Producer ---

void TimeMergeLogic::TapContainer()
{
    constexpr int FeverProducts = 5;
    constexpr float SecondsBetweenDrops = 0.05f; // to the ear
    const bool isFever = feverManager.IsFeverMode();
    const auto& settings = *TimeMergeSettingData::Instance;
    const int count = isFever ? FeverProducts : settings.GetProductCount(produceIndex);
    int given = 0;
    while (given < count && ContainerProduce(ContainerPos))
        ++given;
    if (isFever)
        GameAudioManager::PlayMultipleSound("sound_timefeverdrop", given, SecondsBetweenDrops, 0);
    if (!isFever)
        ++produceIndex;
    containerTime = Clock::RealTime() + settings.productInterval;
    ResetHelpPos();
}

bool TimeMergeLogic::ContainerProduce(Position cell)
{
    if (cell != ContainerPos)
        return false;
    const Position free = GetNearestEmptyPos(ContainerPos);
    if (!free.IsAvailable()) {
        RefuseForSpace(ContainerPos);
        return false;
    }
    const int mergeId = userMergeData->ContainerProduce();
    AddMergeItem(free, ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId));
    // By the time it lands, another one may have been dropped there, and it in that one's place.
    mergeView->RefreshProduce(ContainerPos, free, [this, item = GetAreaItem(free)] {
        TryCollectItem(AreaItems().FindFirst([&item](const ItemPtr& other) { return other == item; }));
    });
    return true;
}

// --- Merging ---

void TimeMergeLogic::MergeItem(Position from, Position to, bool needReduceCount)
{
    const int level = GetAreaItem(to)->mergeLevel;
    EventBoard::MergeItem(from, to, needReduceCount);
    TryCollectItem(to);
    if (isInChain)
        return;
    feverManager.OnMerge();
    if (feverManager.IsFeverMode())
        ExtraMerge(to, level);
}

// In fever, all that lie connected with the merged two merge as well, in pairs.
void TimeMergeLogic::ExtraMerge(Position cell, int level)
{
    Cells connected = FindConnectedPoints(cell, level);
    std::erase(connected, cell);
    const std::size_t pairs = connected.size() / 2;
    isInChain = true;
    for (std::size_t i = 0; i < pairs; ++i)
        MergeItem(connected[pairs + i], connected[i], true);
    isInChain = false;
}

MergeBoard::Cells TimeMergeLogic::FindConnectedPoints(Position cell, int level) const
{
    Cells found;
    const auto search = [&](const auto& self, Position at) -> void {
        const ItemPtr item = GetAreaItem(at);
        if (!item || Contains(found, at) || (!found.empty() && item->mergeLevel != level))
            return;
        found.push_back(at);
        for (const TDirection direction :
            { TDirection::EDir_Left, TDirection::EDir_Right, TDirection::EDir_Up, TDirection::EDir_Down })
            self(self, at.GoTo(direction));
    };
    search(search, cell);
    return found;
}

// While something is dragged in fever: what would merge along with it.
MergeBoard::Cells TimeMergeLogic::GetSameMergeItemPos(Position cell) const
{
    const ItemPtr dragged = GetMergeItem(cell), target = GetMergeItem(dragUpPos);
    if (!feverManager.IsFeverMode() || !dragged || !target || dragged->mergeLevel != target->mergeLevel)
        return {};
    return FindConnectedPoints(dragUpPos, target->mergeLevel);
}

// --- The task ---

bool TimeMergeLogic::TryCollectItem(Position cell)
{
    const ItemPtr item = GetAreaItem(cell);
    const int slot = item ? userMergeData->GetIndex(item->Id()) : -1;
    if (slot < 0)
        return false;
    userMergeData->OnCollectItem(item->Id());
    ++collected;
    mergeView->PlayCollect(cell, mergeScreen->GetCollectPos(slot), [this, slot] {
        mergeScreen->OnCollected(slot);
        hasLanded = true;
    });
    RemoveMergeItem(cell);
    RefreshCell(cell);
    ResetHelpPos();
    if (IsSelectPos(cell))
        SetSelectPos(Position::UnAvailablePos, true);
    return true;
}

// The next task may want what lies there already.
void TimeMergeLogic::OnCollectFlyEnd()
{
    userMergeData->TryEnterNextTask();
    userMergeData->CheckFinish();
    mergeScreen->OnCollectFlyEnd();
    for (const Position cell : AreaItems().Cells())
        TryCollectItem(cell);
}
