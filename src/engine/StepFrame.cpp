/*
 * Moves the game on by one frame, in a fixed order.
 */
#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/core/Routine.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layout.h"

void StepFrame(double seconds)
{
    // First, because tweens and clips below take their DeltaTime from it.
    Clock::BeginFrame(seconds);
    Http::RunFrame();
    Input::RunFrame();
    Routine::RunFrame();
    Scene::Update();
    Tweens::RunFrame(Clock::DeltaTime());
    ClipPlayer::RunFrame(Clock::DeltaTime());
    Scene::LateUpdate();
    // Layout follows the scripts, tweens and clips, so it sees this frame's changes.
    Layout::RunFrame();
    Preferences::Save();
    Scene::FreeDestroyed();
}
