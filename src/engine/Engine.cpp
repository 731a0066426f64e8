#include "engine/Engine.h"

#include "engine/Application.h"
#include "engine/RegisterComponents.h"
#include "engine/audio/Audio.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/device/Notifications.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Foresight.h"
#include "engine/draw/GlPainter.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"

#include <SDL.h>
#include <SDL_image.h>
#include <epoxy/gl.h>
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

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// A view of these pixels, without a copy.
Surface AsSurface(std::vector<unsigned char>& rgba, int width, int height)
{
    return Surface(SDL_CreateRGBSurfaceWithFormatFrom(
        rgba.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32));
}

std::vector<unsigned char> ReadPixels(int x, int y, int width, int height)
{
    const auto rowSize = static_cast<std::ptrdiff_t>(width) * 4;
    std::vector<unsigned char> rgba(static_cast<std::size_t>(rowSize * height));
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
    // OpenGL begins at the bottom.
    for (auto top = rgba.begin(), bottom = rgba.end() - rowSize; top < bottom;
         top += rowSize, bottom -= rowSize)
        std::swap_ranges(top, top + rowSize, bottom);
    return rgba;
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
        return !Application::IsQuitting();
    }
    StepFrame(seconds);
    return !Application::IsQuitting();
}

bool Engine::RunFrame(double seconds)
{
    const bool goesOn = SkipFrame(seconds);
    if (!parts->CanDraw() || Application::IsPaused())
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
    parts->foresight.Update();
    return goesOn;
}

// Draws once more: the window may have shown and forgotten its pixels, or the last frame was skipped.
std::vector<unsigned char> Engine::ReadScreen() const
{
    if (!parts->CanDraw())
        return {};
    parts->Paint();
    parts->Draw();
    const Rect shown = parts->window.Viewport();
    const int width = static_cast<int>(shown.width), height = static_cast<int>(shown.height);
    std::vector<unsigned char> seen
        = ReadPixels(static_cast<int>(shown.x), static_cast<int>(shown.y), width, height);
    parts->window.Present();
    if (width == Screen::Width() && height == Screen::Height())
        return seen;
    std::vector<unsigned char> scaled(static_cast<std::size_t>(Screen::Width() * Screen::Height()) * 4);
    SDL_SoftStretchLinear(AsSurface(seen, width, height).get(), nullptr,
        AsSurface(scaled, Screen::Width(), Screen::Height()).get(), nullptr);
    return scaled;
}

bool Engine::SaveScreen(const std::string& pngFile) const
{
    std::vector<unsigned char> rgba = ReadScreen();
    if (rgba.empty())
        return false;
    if (IMG_SavePNG(AsSurface(rgba, Screen::Width(), Screen::Height()).get(), pngFile.c_str()) == 0)
        return true;
    Log::Error("{} can't be written: {}", pngFile, IMG_GetError());
    return false;
}

const Engine::Stats& Engine::LastFrame() const
{
    return parts->stats;
}
