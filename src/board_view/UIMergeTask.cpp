#include "board_view/UIMergeTask.h"

UIMergeTask::UIMergeTask() = default;
UIMergeTask::~UIMergeTask() = default;

void UIMergeTask::OnTaskAdd(const TaskItemPtr&, bool) { }
void UIMergeTask::OnTaskRefill() { }
void UIMergeTask::OnTaskRemoveRefreshTask(int) { }
void UIMergeTask::RefreshAllUsingTaskItem() { }
void UIMergeTask::TrySortFinishedItem() { }
Vec3 UIMergeTask::GetCollectPosition(const MergeTask::TaskItem&, int) const
{
    return {};
}
void UIMergeTask::MoveScroll(float) { }
void UIMergeTask::MoveScrollEnd() { }
void UIMergeTask::SetScrollRectToObject(const Node*) { }
void UIMergeTask::RefreshBuildBtn() { }
void UIMergeTask::RefreshGiftBtn(bool) { }
void UIMergeTask::RefreshRoomBtn() { }
Vec3 UIMergeTask::GetBuildBtnPos() const
{
    return {};
}
Vec3 UIMergeTask::GetGiftBtnPos() const
{
    return {};
}
Vec3 UIMergeTask::GetRoomBtnPos() const
{
    return {};
}
bool UIMergeTask::FinishTask(const TaskItemPtr&)
{
    return false;
}
void UIMergeTask::ForceFinishTask(const TaskItemPtr&) { }
bool UIMergeTask::Processing()
{
    return false;
}
void UIMergeTask::PlayCollect(int, const TaskItemPtr&, Position, bool, bool) { }
void UIMergeTask::OnCollectFlyEnd(const MergeTask::TaskItem&) { }
void UIMergeTask::OnAddReward(std::string_view, Vec3, Action onComplete)
{
    onComplete();
}
void UIMergeTask::OnAddRewardToMergeArea(std::string_view, Vec3, Action onComplete)
{
    onComplete();
}
void UIMergeTask::RefreshCar() { }
void UIMergeTask::RefreshCarBoard() { }
void UIMergeTask::HideCar() { }
Vec3 UIMergeTask::GetCarCollectPos(int) const
{
    return {};
}
