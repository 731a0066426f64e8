#include "board_view/merge_task/UITaskItem.h"

#include "board/MergeLogic.h"
#include "economy/ItemChains.h"
#include "engine/animation/Clip.h"
#include "engine/draw/Drawable.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/GameBundleManager.h"
#include "framework/MessageCenter.h"
#include "framework/ParticleEffect.h"
#include "framework/State.h"
#include "merging/MergeDataManager.h"
#include "shell/MessageName.h"
#include "ui/AgileManager.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ranges>

using RewardType = MergeReward::RewardType;
using TaskType = MergeTask::TaskType;

namespace {
constexpr int Customers = 5;
constexpr Vec2 ShortSize { 413, 237 }, LongSize { 557, 237 };
constexpr Vec3 ShortHalo { 1, 1, 1 }, LongHalo { 1.35f, 1, 1 };
constexpr float SlideSeconds = 0.35f;

const char* BackgroundOf(TaskType type)
{
    switch (type) {
    case TaskType::Sub:
        return "c_task_sub_bg";
    case TaskType::Elite:
        return "c_task_elite_bg";
    case TaskType::SpContainer:
        return "c_task_spcontainer_bg";
    default:
        return "c_task_bg";
    }
}

// Some chains have a neighbour who alone asks for them; otherwise the order's number decides.
std::string Portrait(const MergeTask::TaskItem& order)
{
    for (const MergeTask::CollectItem& wanted : order.collects)
        if (const auto* chain = MergeDataManager::Instance()->GetMergeGroup(ItemGroup::Of(wanted.mergeId)))
            if (std::string own = "npc_" + chain->resName; GameBundleManager::GetSprite(own))
                return own;
    return fmt::format("npc_{}", std::abs(order.id) % Customers);
}

// What comes from a hard chain counts for more.
int ValueOf(const MergeTask::CollectItem& wanted)
{
    const auto& items = *MergeDataManager::Instance();
    const std::vector<int> producers
        = items.GetFromList(ItemGroup::Of(wanted.mergeId), ItemGroup::LevelOf(wanted.mergeId), true);
    const float difficulty
        = producers.empty() ? 1 : ItemChains::PriceFactor(ItemGroup::Of(producers.front()));
    return static_cast<int>(
        std::ceil(difficulty * static_cast<float>(items.GetItemTaskValue(wanted.mergeId))));
}
}

UIMergeTask::UITaskItem::UITaskItem(UIMergeTask& ownStrip, Node* ownCard)
    : strip(ownStrip)
    , transform(ownCard)
    , body(Find<Node>("Body", ownCard))
    , sorting(body->Get<SortingGroup>())
    , buttonCollect(Find<Button>("ButtonCollect", ownCard))
    , DevBtn(Find<Button>("Npc", ownCard))
    , collectItems { UICollectItem(ownStrip, Find<Node>("CollectItem1", ownCard)),
        UICollectItem(ownStrip, Find<Node>("CollectItem2", ownCard)),
        UICollectItem(ownStrip, Find<Node>("CollectItem3", ownCard)) }
    , rewardItems { UIRewardItem(ownStrip, Find<Node>("RewardItem1", ownCard)),
        UIRewardItem(ownStrip, Find<Node>("RewardItem2", ownCard)) }
    , raceItem(ownStrip, Find<Node>("RaceRewardItem", ownCard))
    , bg { Find<Image>("NormalBg_0", ownCard), Find<Image>("NormalBg_1", ownCard) }
    , bglong { Find<Image>("LongBg_0", ownCard), Find<Image>("LongBg_1", ownCard) }
    , compBg { Find<Node>("FinishBg_0", ownCard), Find<Node>("FinishBg_1", ownCard) }
    , compBgLong { Find<Node>("FinishLongBg_0", ownCard), Find<Node>("FinishLongBg_1", ownCard) }
    , compTrans(Find<Node>("FinishBoard", ownCard))
    , effect(Find<Node>("Effect_TaskCompleteHalo", ownCard))
    , layout(ownCard->Get<LayoutElement>())
    , npc(Find<Image>("Npc", ownCard))
    , anim(ownCard->Get<ClipPlayer>())
{
    compTrans->SetActive(false);
    effect->SetActive(false);
    // The card may have served another order before, and gone in the middle of an animation.
    body->SetLocalScale(1);
    buttonCollect->clicked.Clear();
    DevBtn->clicked.Clear();
    strip.AddClickEvent(buttonCollect, [this] { Serve(); });
    strip.AddClickEvent(DevBtn, [this] { strip.ForceFinishTask(taskItem); });
}

void UIMergeTask::UITaskItem::SetData(TaskItemPtr order)
{
    taskItem = std::move(order);
    AppExtensions::SetSprite(npc, Portrait(*taskItem));
    DevBtn->SetEnabled(App::DevelopMode());
    SetWidth();
    ShowNumbers();
}

void UIMergeTask::UITaskItem::SetWidth()
{
    const bool isLong = taskItem->collects.size() >= collectItems.size();
    for (const int i : { 0, 1 }) {
        bg[i]->GetNode().SetActive(!isLong);
        compBg[i]->SetActive(!isLong);
        bglong[i]->GetNode().SetActive(isLong);
        compBgLong[i]->SetActive(isLong);
    }
    const Vec2 size = isLong ? LongSize : ShortSize;
    layout->SetPreferredSize({ size.x, -1 });
    transform->SetSizeDelta(size);
    effect->SetLocalScale(isLong ? LongHalo : ShortHalo);
}

// For developers; only some editions have a place for them.
void UIMergeTask::UITaskItem::ShowNumbers() const
{
    const Ref<Node> numbers = Find<Node>("IDTrans", transform);
    if (!numbers)
        return;
    numbers->SetActive(App::DevelopMode());
    Find<Text>("IDText", transform)->SetValue(fmt::format("ID:{}", taskItem->id));
    const auto values = taskItem->collects | std::views::transform(ValueOf);
    Find<Text>("ValueText", transform)->SetValue(fmt::format("V:{}", fmt::join(values, "+")));
}

// --- What it shows ---

void UIMergeTask::UITaskItem::RefreshView()
{
    transform->SetActive(true);
    ShowRewards();
    ShowRacePoints();
    CheckFinished();
    finished ? ShowFinished() : ShowUnfinished();
}

void UIMergeTask::UITaskItem::ShowRewards()
{
    const std::vector<MergeReward>& rewards = taskItem->rewards;
    for (std::size_t i = 0; i < rewardItems.size(); ++i)
        if (i < rewards.size() && rewards[i].type != RewardType::RacePoint)
            rewardItems[i].Show(rewards[i], taskItem->type);
        else
            rewardItems[i].Hide();
}

// What the order counts in the merge race; without points of its own, its stars do.
void UIMergeTask::UITaskItem::ShowRacePoints()
{
    const auto* race = MergeRaceManager::Instance();
    if (!race || !race->IsRacingState())
        return raceItem.Hide();
    for (const RewardType type : { RewardType::RacePoint, RewardType::Star }) {
        const auto found = std::ranges::find(taskItem->rewards, type, &MergeReward::type);
        if (found == taskItem->rewards.end())
            continue;
        MergeReward points;
        points.type = RewardType::RacePoint;
        points.count = found->count;
        return raceItem.Show(points, taskItem->type);
    }
    raceItem.Hide();
}

// An item that is wanted twice must be there twice. Of more than there is room for, the missing ones show first.
void UIMergeTask::UITaskItem::CheckFinished()
{
    const std::vector<MergeTask::CollectItem>& wanted = taskItem->collects;
    struct Slot {
        const MergeTask::CollectItem* item;
        bool isThere;
    };
    std::vector<Slot> slots;
    for (auto item = wanted.begin(); item != wanted.end(); ++item) {
        const auto taken = std::count_if(wanted.begin(), item,
            [id = item->mergeId](const MergeTask::CollectItem& entry) { return entry.mergeId == id; });
        const int held = MergeLogic::Instance()->GetAreaItemCount(item->mergeId);
        slots.push_back({ &*item, held - taken >= item->count });
    }
    const auto finishedCount = static_cast<std::size_t>(std::ranges::count(slots, true, &Slot::isThere));
    if (slots.size() > collectItems.size())
        std::ranges::stable_partition(slots, [](const Slot& slot) { return !slot.isThere; });
    for (std::size_t i = 0; i < collectItems.size(); ++i)
        if (i < slots.size())
            collectItems[i].RefreshView(*slots[i].item, slots[i].isThere, taskItem->type);
        else
            collectItems[i].Hide();
    finished = finishedCount == wanted.size();
    finishedPercent = static_cast<float>(finishedCount) / static_cast<float>(wanted.size());
    buttonCollect->GetNode().SetActive(finished);
}

void UIMergeTask::UITaskItem::ShowFinished()
{
    effect->SetActive(true);
    if (compTrans->IsActive()) { // its animation may have been cut short
        compTrans->SetLocalScale(1);
        buttonCollect->GetNode().SetLocalScale(1);
        return;
    }
    if (!MergeLogic::IsPlayed())
        return compTrans->SetActive(true);
    AgileManager::Mode2("UIMergeTask_Complete", body).Sound("sound_collect_finished").Play();
    EffectManager::Instance()
        ->CreateEffect<ParticleEffect>("Effect_TaskComplete")
        ->SetTarget(body)
        .SetScale({ 100, 100, 1 })
        .Play();
    MessageCenter::SendMessage(MessageName::ON_FINISH_TASK);
}

void UIMergeTask::UITaskItem::ShowUnfinished()
{
    compTrans->SetActive(false);
    effect->SetActive(false);
    for (const auto& pictures : { bg, bglong })
        for (const Ref<Image>& picture : pictures)
            AppExtensions::SetSprite(picture, BackgroundOf(taskItem->type));
}

Vec3 UIMergeTask::UITaskItem::GetCollectPos(int collectIndex) const
{
    const auto slot = std::min(static_cast<std::size_t>(collectIndex), collectItems.size() - 1);
    return collectItems[slot].GetIconPos();
}

// --- Coming and going ---

void UIMergeTask::UITaskItem::Appear()
{
    AgileManager::Mode2("UI_Btn_Show", body).Play();
}

void UIMergeTask::UITaskItem::Vanish(Action onComplete)
{
    AgileManager::Mode2("UI_Btn_Hide", body)
        .OnAllComplete([self = shared_from_this(), onComplete = std::move(onComplete)] {
            if (self->transform)
                self->transform->SetActive(false);
            onComplete();
        })
        .Play();
}

void UIMergeTask::UITaskItem::Release()
{
    if (transform)
        App::Instance()->CurentState()->Pool().BackToPool(transform);
}

void UIMergeTask::UITaskItem::SlideFrom(float oldPlace)
{
    const float way = oldPlace - transform->LocalPosition().x;
    if (way == 0)
        return;
    slide.Kill();
    // One that can be served passes in front of the others, where it can be tapped.
    sorting->SetSortingOrder(finished ? 1 : 0);
    body->SetAnchoredPosition({ body->AnchoredPosition().x + way, 0 });
    slide
        = Tweens::MoveAnchoredTo(body, {}, SlideSeconds).SetEase(Ease::OutBack).OnComplete([group = sorting] {
              if (group)
                  group->SetSortingOrder(0);
          });
}

// --- Handing in ---

void UIMergeTask::UITaskItem::Serve()
{
    if (!finished || !strip.FinishTask(taskItem))
        return;
    finished = false;
    AgileManager::Mode2("UI_Btn_Hide", &buttonCollect->GetNode())
        .Sound("sound_collect_finish")
        .OnAllComplete([button = buttonCollect] {
            if (button)
                button->GetNode().SetActive(false);
        })
        .Play();
}

void UIMergeTask::UITaskItem::OnCollectFlyEnd()
{
    anim->Play("Ani_TaskItemHit");
    GameAudioManager::PlaySound("sound_hittaskboard");
    for (UICollectItem& item : collectItems)
        item.OnCollectFlyEnd();
}

// All fly together, and it is over when the last of the list has arrived.
void UIMergeTask::UITaskItem::PlayTaskReward(Action onComplete)
{
    std::size_t last = rewardItems.size();
    for (std::size_t i = 0; i < std::min(rewardItems.size(), taskItem->rewards.size()); ++i)
        if (taskItem->rewards[i].type != RewardType::RacePoint)
            last = i;
    if (last == rewardItems.size())
        return onComplete();
    for (std::size_t i = 0; i <= last; ++i)
        if (taskItem->rewards[i].type != RewardType::RacePoint)
            rewardItems[i].PlayReward(taskItem->rewards[i], i == last ? onComplete : Action());
}
