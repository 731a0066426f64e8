#include "framework/tools/FPSLogger.h"

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

static constexpr double MeasuringTime = 0.1; // seconds

void FPSLogger::OnStart()
{
    windowStart = Clock::RealTime();
    ShowFPS = ShowFPS || showsAtStart;
}

void FPSLogger::OnUpdate()
{
    if (ShowFPS)
        Measure();
    if (!text)
        return;
    text->GetNode().SetActive(ShowFPS);
    if (ShowFPS)
        text->SetValue(
            fmt::format("{} / {}", static_cast<int>(framesPerSecond), Application::TargetFrameRate()));
}

void FPSLogger::Measure()
{
    ++frames;
    const double now = Clock::RealTime();
    if (now - windowStart < MeasuringTime)
        return;
    framesPerSecond = frames / (now - windowStart);
    frames = 0;
    windowStart = now;
}

void FPSLogger::Describe(Fields& field)
{
    field("text", text);
    field("showsAtStart", showsAtStart);
}
