// The cards of the orders: which there are, and how they stand in their row.

#include "board/MergeTaskManager.h"
#include "board_view/merge_task/UIPiggyBankItem.h"
#include "board_view/merge_task/UISubTaskBoard.h"
#include "board_view/merge_task/UISubTaskCar.h"
#include "board_view/merge_task/UITaskItem.h"
#include "economy/SubTaskManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/ScrollView.h"
#include "framework/App.h"
#include "framework/State.h"
#include "tutorial/FtueManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
constexpr int FixedSlots = 4; // before the cards
constexpr float Near = 0.5f, FingerWidth = 40;
}

UIMergeTask::Card UIMergeTask::MakeCard(const TaskItemPtr& order)
{
    Node* object = App::Instance()->CurentState()->Pool().CreateObject(defaultItem);
    object->SetParentKeepingLocal(&contentLayout->GetNode());
    object->SetAsLastSibling();
    auto card = std::make_shared<UITaskItem>(*this, object);
    card->SetData(order);
    card->RefreshView();
    return card;
}

UIMergeTask::Card UIMergeTask::FindCard(int orderId) const
{
    const auto found = std::ranges::find_if(
        taskItems, [orderId](const Card& card) { return card->Order()->id == orderId && !card->IsServed(); });
    return found == taskItems.end() ? nullptr : *found;
}

UIMergeTask::Card UIMergeTask::FindCard(const MergeTask::TaskItem& order) const
{
    const auto found
        = std::ranges::find(taskItems, &order, [](const Card& card) { return card->Order().get(); });
    return found == taskItems.end() ? nullptr : *found;
}

// The orders may have been replaced, with a save from the cloud. The side order has its truck.
void UIMergeTask::MatchOrders()
{
    const std::vector<TaskItemPtr>& orders = MergeTaskManager::Instance()->GetCurrentTasks();
    std::erase_if(taskItems, [&orders](const Card& card) {
        const auto current = std::ranges::find(orders, card->Order()->id, &MergeTask::TaskItem::id);
        if (card->IsServed())
            return false;
        if (current == orders.end())
            card->Release();
        else if (*current != card->Order())
            card->SetData(*current);
        return current == orders.end();
    });
    for (const TaskItemPtr& order : orders)
        if (order->type != MergeTask::TaskType::Sub && !FindCard(order->id))
            taskItems.push_back(MakeCard(order));
    RefreshAllUsingTaskItem();
    SortCards();
}

void UIMergeTask::OnTaskAdd(const TaskItemPtr& order)
{
    if (FindCard(order->id))
        return;
    const Card card = MakeCard(order);
    taskItems.insert(taskItems.begin(), card);
    card->Appear();
    TrySortFinishedItem();
}

void UIMergeTask::OnTaskRemoveRefreshTask(int orderId)
{
    if (const Card card = FindCard(orderId))
        RemoveCard(card);
}

void UIMergeTask::RemoveCard(const Card& card)
{
    card->SetServed();
    card->Vanish([this, window = shared_from_this(), card] {
        std::erase(taskItems, card);
        ChangeRow([card] { card->Release(); });
        TrySortFinishedItem();
    });
}

void UIMergeTask::RefreshAllUsingTaskItem()
{
    if (Processing())
        return;
    for (const Card& card : taskItems)
        if (!card->IsServed())
            card->RefreshView();
    if (const auto* feed = SubTaskManager::Instance(); feed && feed->HasTask())
        car->CheckFinished(); // a loaded truck keeps its ticks
}

void UIMergeTask::TrySortFinishedItem()
{
    waittingSortItem = true;
}

// The more complete an order, the further to the front it stands; new ones stand behind older ones.
void UIMergeTask::SortCards()
{
    std::ranges::stable_sort(taskItems, {}, [](const Card& card) { return card->FinishedPercent(); });
    PlaceInRow();
}

void UIMergeTask::PlaceInRow()
{
    ChangeRow([this] {
        int place = FixedSlots;
        if (car->IsHere())
            carBoard->Transform()->SetSiblingIndex(place++);
        else
            carBoard->Transform()->SetAsLastSibling();
        for (std::size_t i = taskItems.size(); i-- > 0;)
            taskItems[i]->Transform()->SetSiblingIndex(place++);
        if (piggyBankBoard)
            piggyBankBoard->Transform()->SetAsLastSibling();
    });
}

void UIMergeTask::ChangeRow(const Action& change)
{
    std::vector<float> oldPlaces; // in the window
    for (const Card& card : taskItems)
        oldPlaces.push_back(scroll->ContentRect().x + card->Transform()->LocalPosition().x);
    change();
    Layout::Settle(&contentLayout->GetNode());
    KeepSight();
    if (!Activite())
        return;
    for (std::size_t i = 0; i < taskItems.size(); ++i)
        taskItems[i]->SlideFrom(oldPlaces[i] - scroll->ContentRect().x);
}

// A button or the truck may have come or gone before the cards. Away from its start, the row shows the same as before.
void UIMergeTask::KeepSight()
{
    if (taskItems.empty())
        return;
    const auto place = [](const Card& card) { return card->Transform()->LocalPosition().x; };
    const float start = place(*std::ranges::min_element(taskItems, {}, place));
    const float longer = start - std::exchange(cardsStart, start);
    const float hidden = scroll->GetNode().LocalRect().x - scroll->ContentRect().x;
    const float kept = hidden > Near ? std::max(longer, -hidden) : 0;
    scroll->MoveContent({ -kept, 0 });
    if (std::abs(longer - kept) > FingerWidth)
        rowPlace.Begin();
}

void UIMergeTask::ShowInRow(Node* button, bool isShown)
{
    if (button->IsActive() != isShown)
        ChangeRow([button, isShown] { button->SetActive(isShown); });
}

Vec3 UIMergeTask::GetCollectPosition(const MergeTask::TaskItem& order, int collectIndex) const
{
    const Card card = FindCard(order);
    return card ? card->GetCollectPos(collectIndex) : Vec3 {};
}

Node* UIMergeTask::FinishedTaskButton() const
{
    const auto found = std::find_if(taskItems.rbegin(), taskItems.rend(),
        [](const Card& card) { return card->IsFinished() && !card->IsServed(); });
    return found == taskItems.rend() ? nullptr : &(*found)->ButtonCollect()->GetNode();
}

// --- Scrolling ---

void UIMergeTask::MoveScroll(float position)
{
    followsReadyCard = false;
    scroll->SetMovement(ScrollView::Movement::Clamped);
    scroll->SetNormalizedPosition({ position, 0 });
}

void UIMergeTask::MoveScrollEnd()
{
    scroll->SetMovement(ScrollView::Movement::Elastic);
}

void UIMergeTask::ShowStart()
{
    MoveScroll(0);
    MoveScrollEnd();
}

bool UIMergeTask::SeesReadyCard() const
{
    return std::ranges::any_of(taskItems, [this](const Card& card) {
        return card->IsFinished() && !card->IsServed()
            && std::abs(scroll->WayIntoSight(*card->Transform()).x) < Near;
    });
}

// Where no order that can be handed in is seen whole, the row goes to the first of them, near its start: buttons and
// the truck stand before it. Without one it goes to its start. It does not leave presents that the player can take, and
// stays while an order is served and leaves, and while a lesson points at something.
void UIMergeTask::FollowReadyCard()
{
    constexpr float Rate = 12;
    const bool isOnItsWay = std::exchange(isFollowing, false);
    if (scroll->IsDragged())
        followsReadyCard = false;
    const Card first = taskItems.empty() ? nullptr : taskItems.back();
    const bool isServing
        = carIsLoading || Processing() || std::ranges::any_of(taskItems, &UITaskItem::IsServed);
    if (!followsReadyCard || !first || isServing || FtueManager::IsRunning())
        return;
    const Node& place = *first->Transform();
    const Rect window = scroll->GetNode().LocalRect();
    const float end = place.LocalPosition().x + place.LocalRect().Max().x - scroll->Content()->LocalRect().x;
    const float hidden
        = first->IsFinished() ? std::max(0.f, end - window.width) : 0; // of what stands before it
    const float way = window.x - hidden - scroll->ContentRect().x;
    if (std::abs(way) < Near || (way < 0 && SeesPresents()) || (!isOnItsWay && SeesReadyCard()))
        return;
    isFollowing = true;
    if (std::abs(way) > FingerWidth)
        rowPlace.Begin();
    scroll->StopMovement();
    scroll->MoveContent({ way * (1 - std::exp(-Rate * Clock::DeltaTime())), 0 });
}
