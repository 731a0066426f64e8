#pragma once

#include "engine/animation/Clip.h"
#include "engine/core/Action.h"

#include <string>
#include <string_view>

// Plays and poses clips by name:
//     AnimationExtensions::CustomPlay(player, "Ani_Open").SetDelay(0.5f).OnComplete([] { … }).Start();
namespace AnimationExtensions {
// One play of a clip, followed to its end. Each object has one at a time: a new one replaces it, and the
// callbacks of the old one never run. They do run when the object is destroyed before the end.
class AnimationItem {
public:
    // Throws when there is no player.
    AnimationItem(ClipPlayer* player, std::string_view clipName, float clipLength);

    AnimationItem& SetDelay(float seconds); // the object holds still until then
    AnimationItem& OnStart(Action callback);
    AnimationItem& OnComplete(Action callback); // one frame after the end
    void Start();

private:
    friend void Update();
    void PlayClip();
    bool IsOver() const;
    bool IsDueToStart() const;

    Ref<ClipPlayer> player;
    std::string clip;
    float duration;
    float delay = 0;
    float startTime = 0;
    Action onStart, onComplete;
    bool isPlaying = false;
};

// Takes the clip from the player or else from the loaded bundles. One that exists nowhere is logged and has
// no length: its callbacks run all the same.
AnimationItem CustomPlay(ClipPlayer* player, std::string_view clipName);
// Forgets what is followed for the player's object.
void ClearPlayCallback(const ClipPlayer* player);
// Follows all plays; the application calls it every frame.
void Update();
void Clear(); // it ends; nothing is called back any more

// --- Poses. Nothing happens for a clip that the player does not have ---
void ResetAnimation(ClipPlayer* player, std::string_view clipName); // at its start
float GetTime(const ClipPlayer* player, std::string_view clipName);
void SetToTime(ClipPlayer* player, std::string_view clipName, float time);
void SetToFrame(ClipPlayer* player, std::string_view clipName, int frame); // 60 a second
void SetToEnd(ClipPlayer* player, std::string_view clipName);
// Everything that does this moves in step.
void SyncPlayTime(ClipPlayer* player);
}
