#pragma once

#include "board/MergeTask.h"

// Chapters 1 to 3 once had fewer groups, of several orders each. Saves from then go on with the same orders.
namespace FormerOrders {
bool IsFormer(const MergeTask::UserTaskData& saved, const MergeTask::TaskChapter& chapter);
MergeTask::UserTaskData InGroupsOfToday(
    const MergeTask::UserTaskData& saved, const MergeTask::TaskChapter& chapter);
}
