#pragma once

#include "common_ui/Novelty.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

class Text;

// Invites the player to the race.
class UIMergeRaceTip final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void RefreshView() const;
    void OnPlay() const;
    void OnRaceStateChange(MergeRaceManager::RaceState state);

    Ref<Text> time;
    EverySecond second;
    Novelty invitation; // may come up while fingers are busy on the board
};
