#include "economy/FormerOrders.h"

#include "engine/core/Contains.h"

#include <algorithm>
#include <array>

using TaskChapter = MergeTask::TaskChapter;
using TaskGroup = MergeTask::TaskGroup;
using UserTaskData = MergeTask::UserTaskData;

namespace {
// By chapter: the former id of the one order that each group has today.
constexpr std::array<std::array<int, 20>, 3> FormerIds { {
    { 1010, 1011, 1020, 1030, 1031, 1040, 1060, 1041, 1050, 1061, //
        1051, 1070, 1091, 1072, 1100, 1101, 1090, 1071, 1080, 1081 },
    { 2010, 2020, 2030, 2021, 2011, 2051, 2050, 2041, 2040, 2061, //
        2081, 2070, 2110, 2090, 2101, 2091, 2071, 2100, 2080, 2060 },
    { 3010, 3020, 3030, 3041, 3011, 3060, 3051, 3040, 3070, 3081, //
        3080, 3090, 3082, 3100, 3120, 3091, 3061, 3050, 3071, 3110 },
} };

int FormerGroup(int orderId)
{
    return orderId % 1000 / 10;
}

bool IsAsToday(const TaskGroup& open, const TaskChapter& chapter)
{
    const auto today = std::ranges::find(chapter.groups, open.groupId, &TaskGroup::groupId);
    return today != chapter.groups.end() && today->preGroups == open.preGroups && today->tasks == open.tasks;
}
}

bool FormerOrders::IsFormer(const UserTaskData& saved, const TaskChapter& chapter)
{
    if (saved.chapterId < 1 || saved.chapterId > std::ssize(FormerIds))
        return false;
    const auto& ids = FormerIds[saved.chapterId - 1];
    const auto isKnown = [&ids](const TaskGroup& open) {
        return std::ranges::all_of(open.tasks, [&ids](int id) { return Contains(ids, id); });
    };
    return chapter.groups.size() == ids.size() && std::ranges::all_of(saved.groups, isKnown)
        && !std::ranges::all_of(
            saved.groups, [&](const TaskGroup& open) { return IsAsToday(open, chapter); });
}

UserTaskData FormerOrders::InGroupsOfToday(const UserTaskData& saved, const TaskChapter& chapter)
{
    UserTaskData today { .chapterId = saved.chapterId };
    for (std::size_t i = 0; i < chapter.groups.size(); ++i) {
        const int id = FormerIds[saved.chapterId - 1][i];
        const auto group = std::ranges::find(saved.groups, FormerGroup(id), &TaskGroup::groupId);
        const bool wasOpened = group != saved.groups.end();
        if (wasOpened && Contains(group->tasks, id))
            today.groups.push_back(chapter.groups[i]);
        else if (wasOpened || Contains(saved.finishGroups, FormerGroup(id)))
            today.finishGroups.push_back(chapter.groups[i].groupId);
    }
    return today;
}
