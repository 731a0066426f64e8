/*
 * Puts the open orders and the board into plain text, with item names in the loaded language. Both
 * functions read the managers' present state, so these must exist.
 */
#include "soak/InWords.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"

#include <fmt/format.h>

namespace {
std::string NameOf(int mergeId)
{
    return LocalizationManager::GetLocalizationStr(
        MergeDataManager::Instance()->GetItemName(ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId)));
}
}

std::string OrderText()
{
    std::string text;
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks) {
        if (order->type == MergeTask::TaskType::Sub)
            continue;
        text += text.empty() ? "" : "; ";
        // Comparing addresses finds the first item even where two are alike.
        for (const MergeTask::CollectItem& wanted : order->collects)
            text += (&wanted == &order->collects.front() ? "" : " and ") + NameOf(wanted.mergeId);
    }
    return text;
}

std::string BoardText()
{
    std::string text;
    for (int y = 0; y < Position::RowCount; ++y) {
        for (int x = 0; x < Position::ColumnCount; ++x) {
            const auto item = MergeLogic::Instance()->GetAreaItem({ x, y });
            std::string name = !item ? "" : item->groupId < 0 ? "(bubble)" : NameOf(item->Id());
            if (item && item->lockLevel > 0)
                name.insert(0, item->lockLevel == 1 ? "~" : "#");
            // Cut to 16 characters, mark included, and filled up to 17, so that a blank stays
            // between columns.
            text += fmt::format("{:<17.16}", name);
        }
        text += '\n';
    }
    return text;
}
