#include "shell/AdaptationGameCamera.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "framework/ScreenAdaption.h"

#include <algorithm>

namespace {
constexpr float SeenWidth = 1040; // at least
}

void AdaptationGameCamera::OnScreenChange()
{
    const ScreenAdaption& screen = ScreenAdaption::Instance();
    if (screen.Aspect() > 0)
        GetNode().Get<Camera>()->SetSize(
            0.5f * SeenWidth / std::min(screen.Aspect(), screen.DefaultAspect()));
}
