/*
 * Remembers in the save which chains, containers and items were reported, and reports each new one
 * once. Each check asks a ReportedIds to add the number, and only a successful Add leads to a
 * report. The lists are read on first use and again whenever the stored text differs from the one
 * last seen.
 */
#include "sdk/ThinkingAnalyticsUtils.h"

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "merging/MergeDataManager.h"
#include "sdk/TAAnalytics.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"

#include <set>

namespace {
// Numbers that were reported, in the save. They are read again when the save is another one.
class ReportedIds {
public:
    ReportedIds(const char* key_, const char* field_)
        : key(key_)
        , field(field_)
    {
    }

    // False when it is there already.
    bool Add(int id)
    {
        Read();
        if (!ids.insert(id).second)
            return false;
        // The set finds duplicates, while the vector keeps the order in which the numbers are
        // written, as in {"m_unlockChainList":[7,3]}.
        order.push_back(id);
        // The copy is renewed along with the save, so the next Read finds them equal and does not
        // parse.
        text = Json { { field, order } }.dump();
        DB::SetString(key, text);
        return true;
    }
    int Count()
    {
        // Read comes first because the save may have changed since the last call.
        Read();
        return static_cast<int>(ids.size());
    }

private:
    void Read()
    {
        std::string stored = DB::GetString(key);
        if (stored == text)
            return;
        // Taken over before parsing, so a broken text is logged once and not parsed again until it
        // changes.
        text = std::move(stored);
        order.clear();
        try {
            if (!text.empty())
                ParseJson(text).at(field).get_to(order);
        } catch (const std::exception& e) {
            GameDebug::LogError(key, e.what());
        }
        ids = { order.begin(), order.end() };
    }

    const char* key;
    const char* field;
    std::string text;
    std::vector<int> order;
    std::set<int> ids;
};

ReportedIds chains { "UnlockChainData", "m_unlockChainList" };
ReportedIds producers { "UnlockContainer", "m_unlockContainerList" };
ReportedIds items { "UnlockBook", "m_unlockBookList" };
}

void ThinkingAnalyticsUtils::CheckUnlockChain(int group)
{
    // The group is tested before Add, so one that is not normal is never recorded.
    if (!Contains(MergeDataManager::Instance()->GetNormalGroups(), group) || !chains.Add(group))
        return;
    ZazazEderidezIduvarive::Track_Unlock_chain(std::to_string(group));
    // Add has already run, so CN includes this chain: the third one reports 3.
    TAAnalytics::TraceDictionary("T0_CHAIN_UNLOCK",
        { { "U", "" }, { "CHAIN_ID", std::to_string(group) }, { "CN", std::to_string(chains.Count()) },
            { "L", std::to_string(LocalUser::Current().mergeLevel) } });
}

void ThinkingAnalyticsUtils::CheckUnlockContainer(int mergeId)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    // The whole mergeId is recorded, not the group, so two levels of one container are reported
    // separately.
    if (Contains(MergeDataManager::Instance()->GetContainerGroups(), group) && producers.Add(mergeId))
        ZazazEderidezIduvarive::Track_Unlock_container(group, level);
}

void ThinkingAnalyticsUtils::CheckUnlockBook(int mergeId)
{
    if (items.Add(mergeId))
        ZazazEderidezIduvarive::Track_Unlock_book(mergeId);
}

int ThinkingAnalyticsUtils::GetUnlockChainCount()
{
    return chains.Count();
}
