#pragma once

#include "framework/State.h"
#include "framework/tools/EverySecond.h"

// The state in which the game is played: the home with one room to be seen, the board and the events. Another
// room, or a save from the cloud, loads it anew.
class MapState final : public State {
public:
    explicit MapState(int newRoomIndex); // -1 for the room that the player saw last

    int GetCurrentRoomIndex() const { return roomIndex; }
    // Brings the content of features that the player's level will open soon.
    static void TryLoadBundle();

protected:
    // --- In map_state/Bundles.cpp ---
    void OnFirstLoadStart() override;
    void OnSecondLoadStart() override;
    void OnLoadStateParameters(State& newState) override;
    void OnUnLoad() override;

    // --- In map_state/Completing.cpp ---
    Routine OnReloadComplete() override;
    Routine OnLoadComplete() override;
    void OnAfterComplete() override;

    void OnUpdate() override;

private:
    void SubscribeBundles();
    void ShowLoading(bool isFirst);
    void StartLoading(bool isFirst);
    void LeaveOldRoom() const;

    static void LoadMergeGame();
    static void StartFeatures();
    void EnterHome() const;
    void EnterHomeAgain() const;
    static Routine BringPictures();
    void FinishLoading() const;

    void UpdateEvents();
    void CheckEnterRoomDialog();
    std::string_view WhatComesFirst() const; // empty when windows and lessons may come
    void TryPopOrTeach();
    static void BeginDay();
    void ShowNewLevel();

    EverySecond second; // of which events are told
    int roomIndex = 0;
    int oldRoomIndex = 0; // seen before the last change
    bool isReload = false; // it has been loaded anew at least once
    bool needCheckEnterRoomDialog = false; // the story may go on in this room
    float levelWait = 0; // seconds since the player has reached a level that he doesn't know of
};
