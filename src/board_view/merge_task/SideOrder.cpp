// The side order: its truck, and the board that tells what it pays.

#include "board_view/merge_task/UISubTaskBoard.h"
#include "board_view/merge_task/UISubTaskCar.h"
#include "economy/SubTaskManager.h"
#include "framework/CountDownManager.h"

void UIMergeTask::RefreshCar()
{
    const auto* feed = SubTaskManager::Instance();
    const bool hasOrder = feed && SubTaskManager::IsActive() && feed->HasTask();
    car->SetActive(hasOrder);
    if (!hasOrder)
        return;
    car->SetData(feed->subTaskData.taskItem);
    if (Activite() && !feed->subTaskData.PlayedEnter)
        return car->PlayShow();
    car->CheckFinished();
    if (Activite())
        car->PlayIdle();
}

void UIMergeTask::RefreshCarBoard()
{
    // When there was nothing to ask for, nothing is known of the next one.
    const auto* feed = SubTaskManager::Instance();
    const bool isShown = feed && SubTaskManager::IsActive()
        && (feed->HasTask()
            || CountDownManager::Instance()->GetCountDownTimeSpan(
                   SubTaskManager::KEY_REFRESH, CountDownManager::CountDownType::Local)
                > 0);
    carBoard->Transform()->SetActive(isShown);
    if (isShown)
        carBoard->Refresh();
    PlaceInRow();
}

void UIMergeTask::HideCar()
{
    if (carIsLoading)
        return;
    car->PlayHide([this, window = shared_from_this()] { RefreshCarBoard(); });
}

bool UIMergeTask::IsCarShowing() const
{
    return car->IsShowing;
}

Vec3 UIMergeTask::GetCarCollectPos(int collectIndex) const
{
    return car->GetCollectPos(collectIndex);
}
