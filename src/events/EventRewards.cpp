#include "events/EventRewards.h"

#include "common_ui/MapPopManager.h"
#include "economy/GameRewardManager.h"
#include "engine/core/JsonRecords.h"
#include "engine/scene/Node.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

void ShowEventRewards(const Node& content, std::span<const MergeReward> rewards)
{
    const Ref<Node> origin = content.FindDeep("RewardObj");
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const std::string name = fmt::format("RewardObj{}", i + 1);
        Ref<Node> cell = content.FindDeep(name);
        if (!cell) {
            cell = origin->CopyTo(origin->Parent());
            cell->SetName(name);
        }
        cell->SetActive(true);
        AppExtensions::SetSprite(cell->FindDeep("RewardImg")->Get<Image>(), rewards[i].GetRewardIcon());
        cell->FindDeep("RewardCount")->Get<Text>()->SetValue(rewards[i].GetCountStr());
    }
    origin->SetActive(false);
    for (std::size_t i = rewards.size();; ++i) {
        const Ref<Node> spare = content.FindDeep(fmt::format("RewardObj{}", i + 1));
        if (!spare)
            break;
        spare->SetActive(false);
    }
}

void ShowGrantedRewards(Action onComplete)
{
    constexpr int Present = 3;
    GameRewardManager& rewards = *GameRewardManager::Instance();
    if (rewards.HasReward())
        return rewards.BoxType(0)
            .BoxId(Present)
            .NeedPlayFlyEffect(false)
            .OnAllComplete(std::move(onComplete))
            .Show(WindowMode::Pop);
    CurrentUI().ClosePop();
    onComplete();
}

void KeepForLater(const std::string& play, const std::vector<MergeReward>& rewards)
{
    DB::SetList(play + "_Kept", rewards);
    LocalUser::Current().SaveUserData();
}

std::vector<MergeReward> KeptForLater(const std::string& play)
{
    return DB::GetList<MergeReward>(play + "_Kept");
}

void GiveWhatWasLeft(const std::string& play)
{
    const std::string key = play + "_Left"; // of plays that ended so
    auto left = DB::GetList<MergeReward>(key);
    for (const MergeReward& reward : KeptForLater(play))
        left.push_back(reward);
    if (left.empty())
        return;
    DB::SetList(key, left);
    KeepForLater(play, {});
    MapPopManager::Add("Pop" + key)
        .SetPriority(MapPopManager::PopPriority::High)
        .SetCondition([] { return true; })
        .SetPop([play, key] {
            for (const MergeReward& reward : DB::GetList<MergeReward>(key))
                reward.Accept(play);
            DB::DeleteKey(key);
            GameRewardManager::Instance()->Show(WindowMode::Pop);
        });
    MapPopManager::CheckPopWindow();
}

void PlayArrival(Node& place)
{
    constexpr Vec3 Scale { 100, 100, 1 };
    EffectManager::Instance()
        ->CreateEffect<ParticleEffect>("UIEffect_Time_hecheng")
        ->SetTarget(&place)
        .SetScale(Scale)
        .Play();
}
