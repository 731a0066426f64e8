#include "board_panels/merge_item_bar/UIBattlePassItem.h"

#include "common_ui/RemindDotManager.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePass.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

using AppExtensions::FindComponent;

namespace {
constexpr float FillSeconds = 0.8f; // for a whole level

const BattlePassManager& Pass()
{
    return *BattlePassManager::Instance();
}

Ticks EndOfSeason()
{
    const BattlePassData* season = Pass().CurrentData();
    return season ? season->finishTicks : 0;
}
}

UIMergeItemBar::UIBattlePassItem::UIBattlePassItem(Node* banner, UIMergeItemBar& newBar)
    : bar(newBar)
    , transform(banner)
    , aim(banner->FindDeep("Aim"))
    , redDot(banner->FindDeep("RedDot"))
    , progress(FindComponent<Image>(banner, "Progress"))
    , progressText(FindComponent<Text>(banner, "ProgressText"))
    , timeText(FindComponent<Text>(banner, "TimeText"))
    , levelText(FindComponent<Text>(banner, "LvText"))
{
    bar.AddClickEvent(FindComponent<Button>(banner, "Button").Get(), [] { CurrentUI().Pop<UIBattlePass>(); });
}

void UIMergeItemBar::UIBattlePassItem::SetActive(bool isActive)
{
    transform->SetActive(isActive);
    second.StartAnew();
}

void UIMergeItemBar::UIBattlePassItem::Refresh()
{
    shownSeason = EndOfSeason();
    const BattlePassData* season = Pass().CurrentData();
    if (!season || !Pass().IsActive())
        return;
    levelText->SetValue(std::to_string(season->level));
    if (season->IsFinished())
        progressText->SetValue(LocalizationManager::GetLocalizationStr("UI_Max"));
    else
        progressText->SetValue(
            fmt::format("{}/{}", season->exp, BattlePassData::GetNextLevelExp(season->level)));
    progress->SetFillAmount(Pass().GetLevelProgress());
    bar.RefreshBpTab();
}

void UIMergeItemBar::UIBattlePassItem::RefreshDot()
{
    RemindDotManager::Instance()->Show(redDot, Pass().WaittingCollectRewardCount());
}

bool UIMergeItemBar::UIBattlePassItem::IsOfThisSeason() const
{
    return shownSeason == EndOfSeason();
}

void UIMergeItemBar::UIBattlePassItem::Update()
{
    if (transform->IsActive() && second.IsDue())
        timeText->SetValue(Pass().GetDeltaTime(true));
}

// A new level fills the bar to its end first, however many there were.
void UIMergeItemBar::UIBattlePassItem::PlayProgress(Action onComplete)
{
    const BattlePassData* season = Pass().CurrentData();
    const float from = Pass().GetTmpProgress(), to = Pass().GetLevelProgress();
    const int levelBefore = Pass().BeforeLastPoints().level;
    const bool isNewLevel = season && levelBefore < season->level;
    if (levelBefore > 0)
        levelText->SetValue(std::to_string(levelBefore));
    progress->SetFillAmount(from);
    const bool beginsAnew = isNewLevel && !season->IsFinished();
    const float way = beginsAnew ? 1 - from + to : std::max(to - from, 0.f);
    Tweens::KillAllOf(progress.Get(), true);
    Tweens::Value(
        progress.Get(), [from] { return from; },
        [this](float share) { progress->SetFillAmount(share > 1 ? share - 1 : share); }, from + way,
        way * FillSeconds)
        .OnComplete([this, self = bar.shared_from_this(), onComplete = std::move(onComplete)] {
            onComplete();
            Refresh();
        });
}
