#pragma once

#include "framework/State.h"

// The state in which the game is played: the home with one room to be seen, the board and the events. Another
// room, or a save from the cloud, loads it anew.
class MapState final : public State {
public:
    explicit MapState(int newRoomIndex); // -1 for the room that the player saw last

    int GetCurrentRoomIndex() const { return roomIndex; }
    // Brings the content of features that the player's level will open soon.
    static void TryLoadBundle();

protected:
    void OnFirstLoadStart() override;
    void OnSecondLoadStart() override;
    void OnLoadStateParameters(State& newState) override;
    Routine OnReloadComplete() override;
    Routine OnLoadComplete() override;
    void OnAfterComplete() override;
    void OnUpdate() override;
    void OnUnLoad() override;

private:
    void SubscribeBundles();
    void OnMapStateStart(bool isFirst);
    void StartLoading(bool isFirst);
    void OnStateReload();

    void LoadMergeGame();
    void StartBoard();
    void StartFeatures();
    void EnterHome();
    void EnterHomeAgain();
    void FinishFirstLoad();
    void ShowLoaded(float share) const;

    void UpdateBoards() const;
    void CheckEnterRoomDialog();
    void TryPopOrTeach() const;
    void UpdateEvents() const;

    int roomIndex = 0;
    int oldRoomIndex = 0; // seen before the last change
    bool isReload = false; // it has been loaded anew at least once
    bool needCheckEnterRoomDialog = false;
};
