// What the player sees of a hand-in: the items fly to the card, the card pays, and the next orders move up.

#include "board/MergeLogic.h"
#include "board_panels/UIMergeMenu.h"
#include "board_view/merge_task/UISubTaskBoard.h"
#include "board_view/merge_task/UISubTaskCar.h"
#include "board_view/merge_task/UITaskItem.h"
#include "engine/device/Device.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/widgets/Graphic.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "merging/MergeDataManager.h"
#include "tutorial/FtueManager.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

using TaskType = MergeTask::TaskType;
using ContextPriority = FlowManager::ContextPriority;

namespace {
constexpr float CollectTimeScale = 0.5f; // its animation is made for twice the time

FlowManager& Flows()
{
    return App::Instance()->GlobalFlowManager();
}
}

bool UIMergeTask::Processing()
{
    return Flows().IsRunning();
}

bool UIMergeTask::FinishTask(const TaskItemPtr& order)
{
    MergeLogic& board = *MergeLogic::Instance();
    if (board.IsBagOpen()) {
        board.CloseMergeBag();
        return false;
    }
    if (Processing()) {
        tappedOrders.push_back(order);
        return false;
    }
    board.FinishTask(order);
    followsReadyCard = true; // to the next one
    return true;
}

// The player need not wait until the order before has been paid. When something else has come up meanwhile, he
// looks there.
void UIMergeTask::ServeTapped()
{
    if (tappedOrders.empty() || Processing())
        return;
    if (CurrentUI().CurrentPop() || MergeLogic::Instance()->IsBagOpen() || FtueManager::HasCharge()
        || FtueManager::IsRunning())
        return tappedOrders.clear();
    const TaskItemPtr order = tappedOrders.front();
    tappedOrders.erase(tappedOrders.begin());
    if (order->type == TaskType::Sub)
        car->Serve();
    else if (const Card card = FindCard(*order))
        card->Serve();
}

void UIMergeTask::ForceFinishTask(const TaskItemPtr& order)
{
    MergeLogic::Instance()->ForceFinishTask(order);
}

void UIMergeTask::PlayCollect(
    int collectIndex, const TaskItemPtr& order, Position from, bool fromBag, bool isLast)
{
    if (!isLast)
        return FlyItem(collectIndex, *order, from, fromBag, nullptr);
    if (const Card card = FindCard(*order))
        card->SetServed();
    Flows().Begin("CollectFly", ContextPriority::High);
    Flows()
        .Charge("FlyCollectItem")
        .Then([this, window = shared_from_this(), collectIndex, order, from, fromBag] {
            FlyItem(collectIndex, *order, from, fromBag, [this, window, order, goOn = Flows().EndOfStep()] {
                OnCollectFlyEnd(*order);
                goOn();
            });
        });
    ChargeRewards(order);
    Flows().End();
}

void UIMergeTask::FlyItem(
    int collectIndex, const MergeTask::TaskItem& order, Position from, bool fromBag, Action onArrive)
{
    auto& menu = CurrentUI().Get<UIMergeMenu>();
    if (fromBag)
        menu.OnPushToBag(true);
    const int mergeId = order.collects.at(static_cast<std::size_t>(collectIndex)).mergeId;
    Node* item = App::Instance()->CurentState()->Pool().CreatePrefab("Effect_CollectFly");
    AppExtensions::SetSprite(AppExtensions::FindComponent<SpriteRenderer>(item, "Ani/GameElem"),
        MergeDataManager::Instance()->GetItemIcon(mergeId));
    AgileManager::Mode1("CollectElement")
        .Object(item)
        .MoveFromTo(fromBag ? menu.GetBagBtnPos() : MergeLogic::Instance()->GetGridPos(from),
            order.type == TaskType::Sub ? car->GetCollectPos(collectIndex)
                                        : GetCollectPosition(order, collectIndex))
        .SetTimeScale(CollectTimeScale)
        .OnAllComplete(std::move(onArrive))
        .Play();
}

void UIMergeTask::OnCollectFlyEnd(const MergeTask::TaskItem& order)
{
    Haptics::LightImpact();
    if (order.type == TaskType::Sub)
        car->OnCollectFlyEnd();
    else if (const Card card = FindCard(order))
        card->OnCollectFlyEnd();
}

void UIMergeTask::ChargeRewards(const TaskItemPtr& order)
{
    if (order->type == TaskType::Sub)
        return ChargeCar(order);
    const Card card = FindCard(*order);
    if (!card)
        return;
    Flows().Charge("FlyStar").Then([this, window = shared_from_this(), card] {
        card->PlayTaskReward([this, window, card, goOn = Flows().EndOfStep()] {
            RemoveCard(card);
            goOn();
        });
    });
    StartPiggyFlow();
    Flows().Charge("ShowBtn").Then([this, window = shared_from_this()] {
        RefreshBuildBtn();
        Flows().GoToNextFlow();
    });
}

// The truck has been told to leave, but waits until it is loaded.
void UIMergeTask::ChargeCar(const TaskItemPtr& order)
{
    carIsLoading = true;
    Flows().Charge("PayAndLeave").Then([this, window = shared_from_this(), order] {
        carIsLoading = false;
        if (!order->rewards.empty())
            carBoard->PlayReward(*this, order->rewards.front(), nullptr);
        HideCar();
        Flows().GoToNextFlow();
    });
}

// --- The gift button ---

void UIMergeTask::OnAddReward(std::string_view sprite, Vec3 from, Action onComplete)
{
    Node& icon = giftImg->GetNode();
    if (!GiftButton()->IsActive()) {
        icon.SetActive(false);
        ShowInRow(GiftButton(), true);
    }
    rewardBtnShowed = false;
    AgileManager::Mode1("ItemFly")
        .Image(sprite)
        .MoveFromTo(from, icon.Position())
        .OpenEndTrigger()
        .SetTriggers("ItemFly_Icon", &icon, false)
        .OnAllComplete([this, window = shared_from_this(), onComplete = std::move(onComplete)] {
            RefreshGiftBtn();
            onComplete();
        })
        .Play();
}

void UIMergeTask::OnAddRewardToMergeArea(std::string_view sprite, Vec3 to, Action onComplete)
{
    giftImg->GetNode().SetActive(false);
    AgileManager::Mode1("TreasureBoxFly")
        .Image(sprite)
        .MoveFromTo(giftImg->GetNode().Position(), to)
        .OpenStartTrigger()
        .SetTriggers("ItemFly_Icon", GiftButton(), false)
        .OnSubItemComplete([this, window = shared_from_this()](int) {
            RefreshGiftBtn();
            Haptics::LightImpact();
        })
        .OnAllComplete(std::move(onComplete))
        .Play();
}
