#pragma once

// The fever of a timed game: quick merges heat it up, pauses cool it down, and at the top it breaks out for a
// while.
class FeverManager {
public:
    void OnMerge();
    void OnUpdate(); // every frame that is played
    void OnGamePause();
    void OnGameResume();

    bool IsFeverMode() const { return inFeverMode; }
    // From 0 to 1.
    float GetFeverProgress() const; // how hot it is
    float GetFeverColdProgress() const; // how near the next cooling is
    float GetFeverEndProgress() const; // how much of the fever is over

private:
    void EnterFeverMode();
    void EndFeverMode();

    float feverPoint = 0; // of 100
    bool inFeverMode = false;
    // Times of the clock.
    double lastGetFPTime = 0; // the last merge, or the end of the last fever
    double lastReduceTime = 0;
    double endFeverTime = 0;
    double pauseTime = 0;
};
