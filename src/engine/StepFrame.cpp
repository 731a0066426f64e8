#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"

void StepFrame(double seconds)
{
    Clock::BeginFrame(seconds);
    Routine::RunFrame();
    Scene::Update();
    Tweens::RunFrame(Clock::DeltaTime());
    Scene::LateUpdate();
    Scene::FreeDestroyed();
}
