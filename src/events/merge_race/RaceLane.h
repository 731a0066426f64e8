#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Node.h"

class Button;
class ClipPlayer;

// One of the five lanes of the race's window: who drives there, how far he has come and what he makes of it.
class RaceLane {
public:
    RaceLane(Node& lane, int racer);

    void Refresh(std::string_view face); // "" to show his score instead
    void ShowWaiting(); // for a racer
    int Index() const { return index; }
    int LastRank() const { return lastRank; } // at the last refresh; 0 for none
    Button* RewardButton() const;

private:
    void ShowRacing(int rank);
    void PlayFinish(int rank);
    void ShowFinished(int rank);
    void ShowFace(std::string_view face);
    void ShowParts(std::initializer_list<std::string_view> names) const; // and hides the others
    void DrawMedal(std::string_view picture, std::string_view text, int rank) const;
    void DrawPrize(int rank) const;
    void DriveTo(Vec3 place, float seconds, float delay);

    Ref<Node> Part(std::string_view name) const { return lane->FindDeep(name); }

    Ref<Node> lane, car;
    Ref<ClipPlayer> carAnimation;
    int index;
    int lastRank = 0;
    bool needPlayFinish = false; // he was seen racing
    Tween move;
};
