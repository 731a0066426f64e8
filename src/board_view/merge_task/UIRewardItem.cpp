#include "board_view/merge_task/UIRewardItem.h"

#include "board_panels/UILevelUp.h"
#include "economy/ExtraStarManager.h"
#include "economy/HeartManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/MessageCenter.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "ui/AgileManager.h"
#include "ui/UIWindowManager.h"

#include <algorithm>

using RewardType = MergeReward::RewardType;
using TaskType = MergeTask::TaskType;

namespace {
constexpr int MostIcons = 7;
constexpr float IconGap = 0.1f;
constexpr Vec2 FlyingSize { 80, 80 }; // 100 is a picture's own

// "+10", or "10+2" with the extra stars in a colour of their own.
std::string CountText(const MergeReward& reward, TaskType order)
{
    const int extra = ExtraStarManager::AddCount();
    const bool hasExtra = (order == TaskType::Main || order == TaskType::Infinite)
        && (reward.type == RewardType::Star || reward.type == RewardType::RacePoint);
    if (extra < 1 || !hasExtra)
        return fmt::format("+{}", reward.count);
    return fmt::format("{}<color={}>+{}</color>", reward.count,
        ExtraStarManager::IsBpActive() ? "#FDD634" : "#F639F8", extra);
}

// The counter learns that what the player got has arrived.
void RefreshCounter(RewardType type)
{
    const LocalUser& user = LocalUser::Current();
    if (type == RewardType::Star)
        user.RefreshAddStar(0);
    else if (type == RewardType::Diamond)
        user.RefreshAddDiamond(0);
    else if (type == RewardType::Coin)
        user.RefreshAddCoin(0);
    else if (type == RewardType::Heart)
        HeartManager::RefreshHeart();
    else if (type == RewardType::Exp) {
        MessageCenter::SendMessage(MessageName::ON_EXP_CHANGE);
        UILevelUp::TryShowLevelUp();
    }
}
}

UIMergeTask::UIRewardItem::UIRewardItem(UIMergeTask& ownStrip, Node* ownSlot)
    : strip(ownStrip)
    , slot(ownSlot)
    , imageIcon(Find<Image>("ImageIcon", ownSlot))
    , textCount(Find<Text>("TextCount", ownSlot))
{
}

void UIMergeTask::UIRewardItem::Show(const MergeReward& reward, TaskType order)
{
    slot->SetActive(true);
    AppExtensions::SetSprite(imageIcon, reward.GetRewardIcon());
    textCount->SetValue(CountText(reward, order));
}

void UIMergeTask::UIRewardItem::Hide()
{
    slot->SetActive(false);
}

void UIMergeTask::UIRewardItem::PlayReward(const MergeReward& reward, Action onComplete) const
{
    const Vec3 from = imageIcon->GetNode().Position();
    const std::string icon = reward.GetRewardIcon();
    if (reward.type == RewardType::MergeItem)
        return strip.OnAddReward(icon, from, std::move(onComplete));

    const auto& counters = UIWindowManager::Instance()->Get<UIResPanel>();
    const Vec3 to = counters.GetRewardPos(reward.type);
    AgileManager::Mode1("ItemFly")
        .Image(icon, FlyingSize)
        .MoveFromTo(from, to)
        .OpenEndTrigger()
        .SetTriggers("ItemFly_Icon", counters.GetRewardObj(reward.type), false)
        .OnAllComplete([type = reward.type, onComplete = std::move(onComplete)] {
            RefreshCounter(type);
            GameAudioManager::PlaySound("sound_starhit");
            onComplete();
        })
        .Play();
    for (int i = 1; i < std::min(reward.count, MostIcons); ++i)
        AgileManager::Mode1("ItemFly")
            .Image(icon, FlyingSize)
            .MoveFromTo(from, to)
            .Delay(static_cast<float>(i) * IconGap)
            .Play();
}
