#include "engine/Engine.h"

#include "engine/Application.h"
#include "engine/RegisterComponents.h"
#include "engine/audio/Audio.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/device/Notifications.h"
#include "engine/draw/CalmScreen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Foresight.h"
#include "engine/draw/GlPainter.h"
#include "engine/draw/RenderTex.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Snapshot.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"

#include <SDL.h>
#include <optional>

namespace {
constexpr double LongestFrame = 1.0 / 3; // after a hitch the game goes on where it was
constexpr unsigned PauseMilliseconds = 50;

void OpenFolders(const EngineOptions& options)
{
    Application::SetFolders(options.dataFolder.empty() ? "." : options.dataFolder,
        options.contentFolder.empty() ? "." : options.contentFolder);
    Application::SetServer(options.server);
    Preferences::Open(Application::DataFolder() + "/preferences.json");
    SecureStore::Open(Application::DataFolder() + "/secrets.json");
}

void UseVirtualTime()
{
    const Ticks utc = Clock::UtcNow();
    Clock::UseVirtualTime(utc, Clock::LocalNow() - utc);
}
}

struct Engine::Parts {
    explicit Parts(const EngineOptions& options)
        : window(options)
    {
        if (window.IsReady())
            painter.emplace();
    }

    bool CanDraw() const { return painter && window.IsReady(); }

    // Collects what there is to be seen.
    void Paint()
    {
        stats.drawnItems = 0;
        painter->BeginFrame(window.Viewport());
        order.Update();
        for (const Camera* camera : Camera::All()) {
            painter->SetView(camera->SeenArea());
            stats.drawnItems += order.Draw(*camera, *painter);
        }
    }

    void Draw()
    {
        painter->Draw();
        stats.drawCalls = painter->DrawCalls();
    }

    Window window;
    std::optional<GlPainter> painter;
    DrawOrder order;
    Foresight foresight;
    CalmScreen calm;
    Stats stats {};
};

Engine::Engine(const EngineOptions& options)
{
    RegisterEngineComponents();
    Application::Start();
    OpenFolders(options);
    if (options.offscreen && !Clock::IsVirtual())
        UseVirtualTime();
    if (options.sound)
        Audio::Open();
    Screen::SetSize(options.screenWidth, options.screenHeight);
    parts = std::make_unique<Parts>(options);
}

Engine::~Engine()
{
    Scene::SendQuit();
    Scene::Clear();
    Routine::StopAll();
    Audio::Close();
    Preferences::Save();
    BackgroundWork::WaitForAll(); // the last save may still be on its way to the disk
}

void Engine::Run()
{
    double last = Clock::RealTime();
    while (true) {
        const double start = Clock::RealTime();
        if (!parts->CanDraw() || !RunFrame(std::min(start - last, LongestFrame)))
            return;
        last = start;
        // The display sets the pace; this is for a slower rate, and for displays that don't wait.
        const double rest = start + 1.0 / Application::TargetFrameRate() - Clock::RealTime();
        if (Application::IsPaused())
            SDL_Delay(PauseMilliseconds);
        else if (rest > 0.001)
            SDL_Delay(static_cast<unsigned>(rest * 1000));
    }
}

bool Engine::SkipFrame(double seconds)
{
    parts->window.ReadEvents();
    Audio::Update();
    Notifications::RunFrame(); // above all while the game is left
    if (Application::IsPaused()) {
        // Only the clocks that a pause does not stop go on.
        const float scale = Clock::TimeScale();
        Clock::SetTimeScale(0);
        Clock::BeginFrame(seconds);
        Clock::SetTimeScale(scale);
    } else
        StepFrame(seconds);
    return !Application::IsQuitting();
}

bool Engine::RunFrame(double seconds)
{
    const bool goesOn = SkipFrame(seconds);
    if (!parts->CanDraw() || Application::IsPaused() || parts->calm.LeavesOutPicture())
        return goesOn;
    parts->Paint();
    // A picture that has not changed stays where it is.
    const bool isNew = parts->window.IsBlank() || !parts->painter->IsSameAsDrawn();
    if (isNew)
        parts->Draw();
    for (std::size_t i = 0; i < Camera::All().size(); ++i)
        Guarded("After drawing", [i] { Camera::All()[i]->afterRender(); });
    if (isNew)
        parts->window.Present();
    RenderTex::TakeAll(parts->order, *parts->painter);
    parts->foresight.Update();
    return goesOn;
}

// Draws once more: the window may have shown and forgotten its pixels, or the last frame was skipped.
std::vector<unsigned char> Engine::ReadScreen() const
{
    if (!parts->CanDraw())
        return {};
    do // textures that come little by little may have had no frames for it
        parts->Paint();
    while (!Texture::Patience::HasAll());
    parts->Draw();
    const Rect shown = parts->window.Viewport();
    Snapshot seen = Snapshot::Read(static_cast<int>(shown.x), static_cast<int>(shown.y),
        static_cast<int>(shown.width), static_cast<int>(shown.height));
    parts->window.Present();
    return std::move(seen).ScaledTo(Screen::Width(), Screen::Height()).rgba;
}

bool Engine::SaveScreen(const std::string& pngFile) const
{
    const Snapshot seen { Screen::Width(), Screen::Height(), ReadScreen() };
    return !seen.rgba.empty() && seen.Save(pngFile);
}

const Engine::Stats& Engine::LastFrame() const
{
    return parts->stats;
}
