// Progress of events that the player sees on their banners, one after another.

#include "board/MergeLogic.h"
#include "board_panels/merge_item_bar/UIBattlePassItem.h"
#include "board_panels/merge_item_bar/UIMergeRaceItem.h"
#include "board_panels/merge_item_bar/UIWeeklyItem.h"
#include "common_ui/MapPopManager.h"
#include "engine/widgets/Graphic.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePass.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "framework/SafeCall.h"
#include "framework/State.h"
#include "merging/MergeDataManager.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

namespace {
constexpr float FlightTimeScale = 0.5f;
constexpr Vec3 HitScale { 100, 100, 1 };
}

// Items that are collected in quick succession fly together with the last of them.
void UIMergeItemBar::OnCollectBP(Node* from, Position cell)
{
    Node* flying = App::Instance()->CurentState()->Pool().CreatePrefab("Effect_CollectFly1", Transform());
    if (!flying)
        return;
    AppExtensions::SetSprite(flying->FindPath("Ani/GameElem")->Get<Image>(),
        MergeDataManager::Instance()->GetItemIcon(MergeLogic::Instance()->GetAreaItem(cell)->Id()));
    flying->SetPosition(ToUIWorld(from->Position()));
    ChangeType(BannerType::BP, false, false);
    waittingBpTrans.push_back(flying);
    AgileManager::Mode2("CollectElement_Before", flying)
        .SetTimeScale(FlightTimeScale)
        .OnAllComplete([this, self = shared_from_this()] {
            ++finishedBeforeCount;
            flowManager.Begin("CollectBp");
            flowManager.Charge("FlyBp").If([this] { return AllBpTransFinishBefore(); }).Then([this] {
                FlyCollectedBP();
            });
            flowManager.End();
        })
        .Play();
    SetSelectPos(Position::UnAvailablePos, false);
}

bool UIMergeItemBar::AllBpTransFinishBefore() const
{
    return !waittingBpTrans.empty() && finishedBeforeCount >= static_cast<int>(waittingBpTrans.size());
}

void UIMergeItemBar::FlyCollectedBP()
{
    ChangeType(BannerType::BP, false, true);
    finishedBeforeCount = 0;
    const auto flying = std::exchange(waittingBpTrans, {});
    auto flightsLeft = std::make_shared<int>(static_cast<int>(flying.size()));
    for (const Ref<Node>& object : flying)
        AgileManager::Mode2("CollectElement_Fly", object)
            .SetTimeScale(FlightTimeScale)
            .Sound("sound_bpcollect")
            .MoveFromTo(object->Position(), bpItem->Aim()->Position())
            .OpenEndTrigger()
            .SetTriggers("BpCollect", bpItem->Aim(), false)
            .OnAllComplete([this, self = shared_from_this(), object, flightsLeft] {
                App::Instance()->CurentState()->Pool().BackToPool(object);
                OnBPArrived([this, self, flightsLeft] {
                    if (--*flightsLeft == 0)
                        EndCollectBP();
                });
            })
            .Play();
}

void UIMergeItemBar::OnBPArrived(Action onComplete)
{
    bpItem->PlayProgress(std::move(onComplete));
    EffectManager::Instance()
        ->CreateEffect<ParticleEffect>("Effect_Plane_Collect")
        ->SetTarget(bpItem->Aim())
        .SetScale(HitScale)
        .Play();
}

// The player may have begun something else meanwhile. Then the window comes after the next ones.
void UIMergeItemBar::EndCollectBP()
{
    if (BattlePassManager::Instance()->NeedPopTipWindow() && MapPopManager::IsFree())
        CurrentUI().Pop<UIBattlePass>();
    flowManager.GoToNextFlow();
}

void UIMergeItemBar::StartRaceFlow()
{
    flowManager.Begin("PlayRace");
    flowManager.Charge("RefreshRace").Then([this] {
        ChangeType(BannerType::Race, true, curType != BannerType::Race);
        raceItem->PlayEffect([this, self = shared_from_this()] { flowManager.GoToNextFlow(); });
    });
    flowManager.End();
}

void UIMergeItemBar::RefreshMergeRaceBoard()
{
    RefreshRaceTab();
    if (MergeRaceManager::Instance()->IsRacingState())
        raceItem->Refresh();
    else
        ChangeType(BannerType::MergeItem, true, false);
}

void UIMergeItemBar::OnFinishDayChallenge(
    const WeekChallengeSettingData::ChallengeItem& challenge, Action onAllComplete)
{
    flowManager.Begin("PlayChallenge");
    flowManager.Charge("ShowChallenge").Then([this, challenge, onAllComplete] {
        ShowChallenge(challenge, onAllComplete);
    });
    flowManager.End();
}

void UIMergeItemBar::ShowChallenge(
    const WeekChallengeSettingData::ChallengeItem& challenge, Action onAllComplete)
{
    ChangeType(BannerType::WeekChallenge, true, true);
    const Action end = [this, self = shared_from_this(), onAllComplete]() mutable {
        flowManager.GoToNextFlow();
        SafeCall::Call(onAllComplete);
    };
    auto& taskBoard = weeklyItem->taskBoard;
    auto& weekBoard = weeklyItem->weekBoard;
    taskBoard.Refresh(challenge);
    const auto& week = *WeekChallengeManager::Instance();
    if (week.CollectedAllWeekGift() && !week.waittingPlayWeekGiftEffect) {
        taskBoard.ShowTaskBoard(nullptr, end);
        return;
    }
    weekBoard.ShowWeekBoard(challenge);
    taskBoard.ShowWithWeekBoard(weekBoard.GetScoreIconPos(),
        [this, self = shared_from_this(), end] { weeklyItem->weekBoard.PlayEffect(end); });
}
