#pragma once

#include "engine/core/Math.h"

#include <map>
#include <string>

struct EngineOptions;
struct SDL_Window;
union SDL_Event;

// The desktop's window, which stands for the phone: it shows the phone's screen as large as it fits and hands
// on what is done to it. For tools there is none to be seen, only its pixels.
class Window {
public:
    explicit Window(const EngineOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // False when there is nothing to draw with.
    bool IsReady() const { return window != nullptr; }
    // The pixels that show the phone's screen, from the lower left corner of the window's.
    Rect Viewport() const;
    // Whether what it shows is lost, or was never there.
    bool IsBlank() const { return isBlank; }
    void Present();
    // Hands touches, keys, and the player's leaving and coming back to the rest of the engine.
    void ReadEvents();

private:
    void Open();
    void Close();
    void FollowScreen();
    void Handle(const SDL_Event& event);
    void HandleWindow(const SDL_Event& event);
    Vec2 ToScreen(Vec2 windowShare) const;
    Vec2 MouseShare(int x, int y) const;
    int FingerNumber(long long systemId);

    std::string title;
    std::string icon;
    bool isOffscreen;
    bool isBlank = true;
    SDL_Window* window = nullptr;
    std::map<long long, int> fingers; // the system's numbers to our own small ones
};
