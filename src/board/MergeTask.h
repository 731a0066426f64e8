#pragma once

#include "merging/MergeReward.h"

#include <memory>

// The order table: what the cards above the board ask for and pay.
struct MergeTask {
    // Where an order comes from.
    enum class TaskType : int {
        None,
        Main, // main chapters
        Sub, // side order
        Infinite, // endless orders
        Elite,
        SpContainer, // special container event
    };

    // A wanted item.
    struct CollectItem {
        int mergeId = 0;
        int count = 0; // 1; an order that wants two of an item has two entries

        JSON_FIELDS(CollectItem, mergeId, count)
        bool operator==(const CollectItem&) const = default;
    };

    // One order.
    struct TaskItem {
        int id = 0; // above 0 and unique in the table, up to 9999
        std::vector<MergeReward> rewards; // 1 or 2, not counting race points
        std::vector<CollectItem> collects; // 1 to 3
        TaskType type = TaskType::None; // set when the order becomes current; tables leave it out

        JSON_FIELDS(TaskItem, id, rewards, collects, type)
    };

    // Orders that open together.
    struct TaskGroup {
        int groupId = 0;
        std::vector<int> preGroups; // groups to finish first; empty for one that opens with its chapter
        std::vector<int> tasks; // order ids

        JSON_FIELDS(TaskGroup, groupId, preGroups, tasks)
    };

    struct TaskChapter {
        int chapterId = 0; // main chapters count from 1 without gaps
        std::vector<TaskGroup> groups; // at least one without `preGroups`

        JSON_FIELDS(TaskChapter, chapterId, groups)
    };

    // How far a player is in the main chapters.
    struct UserTaskData {
        int chapterId = 0;
        std::vector<TaskGroup> groups; // open groups with the orders still to do
        std::vector<int> finishGroups; // ids of this chapter's finished groups

        JSON_FIELDS(UserTaskData, chapterId, groups, finishGroups)
    };

    std::vector<TaskItem> taskItems;
    std::vector<TaskChapter> taskChapters; // main chapters
    std::vector<TaskChapter> infiniteTaskGroupsNew; // by level
    std::vector<TaskChapter> eliteTaskGroups;
    std::vector<TaskChapter> spContainerTaskGroups;

    JSON_FIELDS(
        MergeTask, taskItems, taskChapters, infiniteTaskGroupsNew, eliteTaskGroups, spContainerTaskGroups)
};

using TaskItemPtr = std::shared_ptr<MergeTask::TaskItem>;
