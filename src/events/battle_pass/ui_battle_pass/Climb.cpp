// The way up since the player last looked: the bar fills level by level, then the list follows.

#include "engine/animation/Tween.h"
#include "engine/core/Math.h"
#include "engine/text/Text.h"
#include "engine/widgets/ScrollView.h"
#include "events/battle_pass/ui_battle_pass/Row.h"
#include "framework/App.h"
#include "framework/FlowManager.h"
#include "framework/GameAudioManager.h"
#include "ui/AgileManager.h"

#include <cmath>

namespace {
constexpr float FillSeconds = 0.8f, ListSeconds = 0.5f;
}

void UIBattlePass::PlayLevelUpEffect(Progress from)
{
    const BattlePassData& season = *BattlePassManager::Instance()->CurrentData();
    const Progress to { season.level, season.exp };
    auto& flows = App::Instance()->GlobalFlowManager();
    LockEvent();
    flows.Begin("LevelUpFlow", FlowManager::ContextPriority::High);
    flows.Charge("NumEffect").Then([this, self = shared_from_this(), from, to, &flows] {
        PlayNumEffect(from, to, flows.EndOfStep());
    });
    flows.Charge("RewardEffect").Then([this, self = shared_from_this(), from, &flows] {
        PlayRewardEffect(from.level, flows.EndOfStep());
    });
    flows.Charge("UnlockEffect").Then([this, self = shared_from_this(), from, to, &flows] {
        Tweens::Value(
            list.Get(), [place = list->NormalizedPosition().y] { return place; },
            [this](float place) { MoveListTo(place); }, ListPlace(to.level, false), ListSeconds);
        RefreshTopBoard();
        RefreshMidObjs();
        if (to.level < BattlePassData::Levels) {
            GameAudioManager::PlaySound("sound_battlepass_newlevel");
            AgileManager::Mode2("UIBattlePass_Line_Show", rows[static_cast<std::size_t>(to.level)]->Line())
                .Play();
        }
        PlayUnlockEffect(from.level, to.level);
        UnLockEvent();
        flows.GoToNextFlow();
    });
    flows.End();
}

void UIBattlePass::PlayNumEffect(Progress from, Progress to, Action onFinish)
{
    const int need = BattlePassData::GetNextLevelExp(from.level);
    const bool isLast = from.level >= to.level;
    const int target = isLast ? to.exp : need;
    if (!isLast)
        GameAudioManager::PlaySound("sound_battlepass_progress");
    Tweens::Value(
        lvProgress.Get(), [from] { return static_cast<float>(from.exp); },
        [this, need](float exp) { ShowExp(static_cast<int>(std::lround(exp)), need); },
        static_cast<float>(target), FillSeconds)
        .OnComplete([this, self = shared_from_this(), from, to, isLast, onFinish] {
            if (!isLast)
                ShowLevel(from.level + 1);
            if (isLast || from.level + 1 >= BattlePassData::Levels)
                onFinish();
            else
                PlayNumEffect({ from.level + 1, 0 }, to, onFinish);
        });
}

void UIBattlePass::PlayRewardEffect(int fromLevel, Action onFinish)
{
    GameAudioManager::PlaySound("sound_progress");
    GameAudioManager::PlaySound("sound_battlepass_newlevel");
    AgileManager::Mode2("UIBattlePass_Line_Hide", rows[static_cast<std::size_t>(fromLevel)]->Line())
        .OnAllComplete(std::move(onFinish))
        .Play();
}

void UIBattlePass::PlayUnlockEffect(int from, int to)
{
    for (int lv = from; lv < to; ++lv)
        for (const bool free : { true, false })
            if (Node* button = rows[static_cast<std::size_t>(lv)]->CollectBtn(free); button->IsActive())
                AgileManager::Mode2("UIBattlePass_Unlock", button).Play();
}
