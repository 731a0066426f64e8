#include "board_view/merge_task/UISubTaskBoard.h"

#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "economy/SubTaskManager.h"
#include "economy/SubTaskSettingData.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "framework/CountDownManager.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

UIMergeTask::UISubTaskBoard::UISubTaskBoard(UIMergeTask& strip, Node* panel)
    : trans(panel)
    , firstItem(Find<Image>("ItemAward", panel))
    , waitItem(Find<Node>("Next", panel))
    , coinItem(Find<Node>("CoinAward", panel))
    , time(Find<Text>("Time", panel))
    , coinCount(Find<Text>("Count", panel))
{
    strip.AddClickEvent(Find<Button>("Pay", panel), [this] { Explain(); });
}

void UIMergeTask::UISubTaskBoard::Refresh()
{
    const SubTaskManager& feed = *SubTaskManager::Instance();
    const auto& data = feed.subTaskData;
    const Type type = !feed.HasTask() ? Type::Next : data.finishedCount > 0 ? Type::Coin : Type::First;
    if (type == curType)
        return;
    Show(type);
    if (type == Type::Coin)
        coinCount->SetValue(NumberEffect::ToText(data.taskItem->rewards.at(0).count));
    else if (type == Type::First)
        AppExtensions::SetSprite(firstItem,
            MergeDataManager::Instance()->GetItemIcon(SubTaskSettingData::Instance->firstReward.mergeId));
}

void UIMergeTask::UISubTaskBoard::Show(Type type)
{
    curType = type;
    firstItem->GetNode().SetActive(type == Type::First);
    waitItem->SetActive(type == Type::Next);
    coinItem->SetActive(type == Type::Coin);
}

void UIMergeTask::UISubTaskBoard::Update()
{
    if (curType == Type::Next)
        time->SetValue(TimeToNext());
}

const std::string& UIMergeTask::UISubTaskBoard::TimeToNext()
{
    return CountDownManager::Instance()->GetCountDownStandardStr(
        SubTaskManager::KEY_REFRESH, CountDownManager::CountDownType::Local);
}

void UIMergeTask::UISubTaskBoard::Explain() const
{
    const std::string text = LocalizationManager::GetLocalizationStr(
        curType == Type::Next ? "UIMergeTask_NextTruck" : "UIMergeTask_LoadTruck");
    UIGameTips::ShowTextTips(fmt::format(fmt::runtime(text), TimeToNext()));
}

void UIMergeTask::UISubTaskBoard::PlayReward(
    UIMergeTask& strip, const MergeReward& reward, Action onComplete) const
{
    if (reward.type == MergeReward::RewardType::MergeItem)
        strip.OnAddReward(reward.GetRewardIcon(), firstItem->GetNode().Position(), std::move(onComplete));
    else
        UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
            coinItem, reward.type, reward.count, std::move(onComplete));
}
