/*
 * Decides by weighted chance whether a merge drops a bubble and what that bubble holds. Both
 * questions take the same path: purchase history picks a group of tables, the player's level picks
 * one config in it, the item's value picks a band, and a random draw settles the rest. The level
 * and value steps share one lookup, which relies on the entries standing in rising order. Test
 * switches can force a drop or run the same draws many times for a log, and while the module
 * switch is off a simpler rule by item level decides about drops.
 */
#include "board/NewBubbleSettingData.h"

#include "economy/MergeBaseSettingData.h"
#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "merging/GameRandom.h"
#include "sdk/DebugSwitch.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shop/purchases/PurchaseManager.h"

#include <algorithm>
#include <array>

namespace {
constexpr int TestRuns = 10000;
constexpr int LowestBubbleLevel = 4; // without the tables

// The first entry that reaches as far as the value, else the last one; null without any.
template <class Entry> const Entry* FindBand(const std::vector<Entry>& entries, int Entry::*limit, int value)
{
    if (entries.empty())
        return nullptr;
    const auto found
        = std::ranges::find_if(entries, [=](const Entry& entry) { return entry.*limit >= value; });
    return found == entries.end() ? &entries.back() : &*found;
}

bool IsTesting(bool DebugSwitch::*test)
{
    return DebugSwitch::Instance && (*DebugSwitch::Instance).*test;
}
}

void NewBubbleSettingData::Load()
{
    Instance = RuntimeLoad<NewBubbleSettingData>();
}

bool NewBubbleSettingData::GenProbability::NeedGenBubble() const
{
    return GameRandom::Range(0, 100) < probability;
}

NewBubbleSettingData::BubbleType NewBubbleSettingData::TypeProbability::ProbabilityItem::GetBubbleType() const
{
    const std::array<std::pair<BubbleType, int>, 5> weights { { { BubbleType::MergeObject, itemProbability },
        { BubbleType::Add40Item, add40Probability }, { BubbleType::CameraItem, cameraProbability },
        { BubbleType::InfiniteHeart, infiniteHeartProbability }, { BubbleType::Enengy, heartProbability } } };
    int total = 0;
    for (const auto& [type, weight] : weights)
        total += weight;
    // Each weight covers a stretch of the total as long as itself. With item 50, add40 20 and the
    // other three 10 each, a draw of 55 falls to 5 after the item and to -15 after add40, so it
    // gives Add40Item. Weights need not add up to 100.
    int drawn = GameRandom::Range(0, total);
    for (const auto& [type, weight] : weights)
        if ((drawn -= weight) < 0)
            return type;
    return BubbleType::MergeObject;
}

bool NewBubbleSettingData::BubbleConfig::NeedGenBubble(int itemValue) const
{
    // Without a band there is no bubble, whereas the type lookup below falls back to a copy of the
    // item. The two lists may cut the values at different limits.
    const auto* band = FindBand(genProbability, &GenProbability::maxValue, itemValue);
    return band && band->NeedGenBubble();
}

NewBubbleSettingData::BubbleType NewBubbleSettingData::BubbleConfig::GetBubbleType(int itemValue) const
{
    const auto* band = FindBand(typeProbability, &TypeProbability::maxValue, itemValue);
    return band ? band->probability.GetBubbleType() : BubbleType::MergeObject;
}

const NewBubbleSettingData::BubbleConfig* NewBubbleSettingData::BubbleConfigGroup::GetConfig() const
{
    return FindBand(configs, &BubbleConfig::levelRange, LocalUser::Current().mergeLevel);
}

bool NewBubbleSettingData::BubbleConfigGroup::NeedGenBubble(int itemValue) const
{
    const BubbleConfig* config = GetConfig();
    return config && config->NeedGenBubble(itemValue);
}

NewBubbleSettingData::BubbleType NewBubbleSettingData::BubbleConfigGroup::GetBubbleType(int itemValue) const
{
    const BubbleConfig* config = GetConfig();
    return config ? config->GetBubbleType(itemValue) : BubbleType::MergeObject;
}

bool NewBubbleSettingData::CanGenBubbleGroup::CanGen(int group) const
{
    return Contains(groups, group);
}

const NewBubbleSettingData::BubbleConfigGroup& NewBubbleSettingData::PlayerTables() const
{
    const auto& purchases = QuillvanePlugin::purchase;
    // Purchases are counted first, so the early or late question matters only for players who
    // bought something.
    if (purchases.PurchaseCount() < 1)
        return normalUser;
    return purchases.IsEarlyPurchaseUser() ? earlyPurchaseUser : latePurchaseUser;
}

// The chain list in canGenBubbleGroup plays no part in this answer; CanGen has to be asked
// separately.
bool NewBubbleSettingData::NeedGenBubble(int itemValue, int level, bool test) const
{
    // The statistics call this method again with `test` set, which keeps them from starting
    // themselves without end.
    if (!test && IsTesting(&DebugSwitch::TestRepeatBubble))
        LogDropRate(itemValue, level);
    if (App::DevelopMode() && IsTesting(&DebugSwitch::OpenBubbleTest))
        return true;
    if (!ModuleSwitch::Instance->NewBubbleGenerate.IsActive()) {
        const auto& base = *MergeBaseSettingData::Instance;
        // Here the item's level counts and its value does not. With an initial 5 and a step of 2,
        // level 6 gives 5 + 2 * 2 = 9. Levels under the lowest return false before drawing.
        const int chance
            = base.bubbleInitialProbability + (level - LowestBubbleLevel) * base.bubbleProbabilityStep;
        return level >= LowestBubbleLevel && GameRandom::Range(0, 100) <= chance;
    }
    // Both limits are inclusive. Leaving here logs nothing; the event below is for items that
    // passed these limits and still got no bubble.
    if (LocalUser::Current().mergeLevel < openLevel || itemValue < generateValueLine)
        return false;
    if (PlayerTables().NeedGenBubble(itemValue))
        return true;
    QuillvanePlugin::GA.LogEvent("Bubble:Gen:RandomFail");
    return false;
}

NewBubbleSettingData::BubbleType NewBubbleSettingData::GetBubbleType(int itemValue, bool test) const
{
    if (!test && IsTesting(&DebugSwitch::TestRepeatBubble))
        LogTypeRates(itemValue);
    return PlayerTables().GetBubbleType(itemValue);
}

void NewBubbleSettingData::LogDropRate(int itemValue, int level) const
{
    int drops = 0;
    for (int i = 0; i < TestRuns; ++i)
        drops += NeedGenBubble(itemValue, level, true) ? 1 : 0;
    GameDebug::Log("GenBubbleTest", "当前物件价值:{},生成{}次,未生成{}次,生成概率{}%", itemValue, drops,
        TestRuns - drops, drops * 100.0 / TestRuns);
}

void NewBubbleSettingData::LogTypeRates(int itemValue) const
{
    // Indexed by the value of BubbleType, so a further kind needs a larger array here as well as
    // an entry in the list that prints them.
    std::array<int, 5> counts {};
    for (int i = 0; i < TestRuns; ++i)
        ++counts[static_cast<std::size_t>(GetBubbleType(itemValue, true))];
    std::string line = fmt::format("当前物件价值:{}", itemValue);
    for (const auto& [name, type] : { std::pair { "MergeObject", BubbleType::MergeObject },
             { "Add40Item", BubbleType::Add40Item }, { "Enengy", BubbleType::Enengy },
             { "CameraItem", BubbleType::CameraItem }, { "InfiniteHeart", BubbleType::InfiniteHeart } }) {
        const int count = counts[static_cast<std::size_t>(type)];
        line += fmt::format(",{}:{}次,{}%", name, count, count * 100.0 / TestRuns);
    }
    GameDebug::Log("GenBubbleTest", line);
}
