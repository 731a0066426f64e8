#include "economy/TaskValue.h"

#include "board/MergeLogic.h"
#include "engine/core/Contains.h"
#include "merging/GameRandom.h"
#include "merging/MergeDataManager.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using OverType = MergeData::ContainerItem::OverType;

namespace {
constexpr int EnoughEmptyCells = 13;
constexpr float CheapShare = 0.5f; // of what the order asks for otherwise

template <class Visit> void ForEachHeldItem(Visit visit)
{
    const MergeLogic& board = *MergeLogic::Instance();
    for (const Position cell : BoardCells)
        for (const bool inBag : { false, true })
            if (const auto item = board.GetMergeItem(cell, inBag))
                visit(*item);
}

// Producers that are used up in making the group, and their own producers, with the items of the group that
// each stands for. A weight goes on from one producer to the next.
void AddProducers(int group, float weight, OrderedMap<int, float>& weights)
{
    const auto& items = *MergeDataManager::Instance();
    for (const int producer : items.GetFromGroupList(group)) {
        const int topLevel = items.GetGroupMaxLevel(producer);
        const auto* config = items.GetContainerConfig(producer, topLevel);
        if (!config || config->overType == OverType::CD)
            continue;
        const auto& products = config->products;
        const int sum = std::accumulate(products.begin(), products.end(), 0,
            [](int total, const MergeData::ProductItem& product) { return total + product.value; });
        const auto made = std::ranges::find_if(products, [group](const MergeData::ProductItem& product) {
            return ItemGroup::Of(product.mergeId) == group;
        });
        if (made == products.end() || sum <= 0)
            continue;
        weight *= std::ldexp(
            static_cast<float>(config->times) / static_cast<float>(sum) * static_cast<float>(made->value),
            -topLevel);
        if (config->overType == OverType::BecomeNew)
            weight *= 2;
        if (weights.Contains(producer))
            continue;
        weights[producer] = weight;
        AddProducers(producer, weight, weights);
    }
}

// One that is used up counts only while it is full.
int FullCharges(const UserMergeData::MergeItem& producer)
{
    const auto* config
        = MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel);
    if (!config || config->overType == OverType::CD)
        return 1;
    return static_cast<int>(producer.products.size()) / std::max(config->times, 1);
}

// Something that the player has lying about, or else something easy to make. -1 for nothing.
int FindCheapItem(float maxValue, int wantedGroup, const TaskValue::Groups& others)
{
    const auto& items = *MergeDataManager::Instance();
    std::vector<int> held;
    ForEachHeldItem([&](const UserMergeData::MergeItem& item) {
        if (item.groupId >= 0 && item.groupId != wantedGroup && others.include(item.groupId)
            && static_cast<float>(items.GetItemTaskValue(item.Id())) < maxValue)
            held.push_back(item.Id());
    });
    if (!held.empty())
        return held[GameRandom::Range(0, static_cast<int>(held.size()))];
    const std::vector<int> drawn = others.drawOne();
    return drawn.empty()
        ? -1
        : items.GetNearTaskValueItem(drawn.front(), static_cast<int>(std::ceil(maxValue)), false);
}
}

std::vector<int> TaskValue::DrawGroups(int count, std::vector<int>& pool, const std::function<void()>& refill)
{
    std::vector<int> groups;
    for (int pick = 0; pick < count; ++pick) {
        if (pool.empty())
            refill();
        const auto next
            = std::ranges::find_if(pool, [&groups](int group) { return !Contains(groups, group); });
        if (next == pool.end())
            continue;
        groups.push_back(*next);
        pool.erase(next);
    }
    return groups;
}

int TaskValue::GetHeldValue(int group, int limit)
{
    const auto& items = *MergeDataManager::Instance();
    OrderedMap<int, float> producers;
    AddProducers(group, 1, producers);
    const auto valueOfLevel0
        = static_cast<float>(items.GetItemTaskValue(MergeDataManager::GetMergeId(group, 0)));
    int held = 0;
    ForEachHeldItem([&](const UserMergeData::MergeItem& item) {
        if (item.groupId == group)
            if (const int value = items.GetItemTaskValue(item.Id()); value < limit)
                held += value;
        if (const float* weight = producers.Find(item.groupId)) {
            const float value = static_cast<float>(FullCharges(item)) * *weight * valueOfLevel0;
            held += static_cast<int>(std::ceil(std::ldexp(value, item.mergeLevel)));
        }
    });
    return held;
}

std::vector<MergeTask::CollectItem> TaskValue::GetWantedItems(
    int group, int heldValue, NewInfiniteTaskSettingData::ValueBand band, const Groups& others)
{
    const auto& items = *MergeDataManager::Instance();
    std::vector<MergeTask::CollectItem> wanted;
    const auto add = [&](int mergeId) {
        if (items.IsAvailableItem(mergeId))
            wanted.push_back({ mergeId, 1 });
    };
    if (band.low < heldValue && band.high >= heldValue)
        add(items.GetNearTaskValueItem(group, heldValue, true));
    else if (band.low < heldValue || MergeLogic::Instance()->GetEmptyAreaCount() >= EnoughEmptyCells)
        add(items.GetNearTaskValueItem(group, band.high, false));
    else {
        add(items.GetNearTaskValueItem(group, band.low, true));
        add(FindCheapItem(static_cast<float>(band.low) * CheapShare, group, others));
    }
    return wanted;
}

int TaskValue::DivideUp(int value, float divisor)
{
    return static_cast<int>(std::ceil(static_cast<float>(value) / divisor));
}
