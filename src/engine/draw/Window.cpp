/*
 * Opens the SDL window, fits the phone's picture into it and passes the system's events on to the
 * engine. The constructor sets hints and context attributes before Open, which makes a window and,
 * the first time, the GL context that later windows share. Viewport centres the picture in the
 * window, and ToScreen reverses this for touches and the mouse. Both kinds of input go through the
 * finger map, which gives each press a small number until it ends.
 */
#include "engine/draw/Window.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

#include <SDL.h>
#include <SDL_image.h>
#include <epoxy/gl.h>
#include <malloc.h>

namespace {
constexpr float ShareOfDesktop = 0.9f;
// The mouse's key in the finger map, so that a held button is treated like a finger.
constexpr int MouseFinger = -1;

// It outlives its window: textures and letters stay when the screen changes or a tool starts a second engine.
SDL_GLContext context = nullptr;

void ChooseContext()
{
    // Held for good: SDL would end every context with the last window.
    SDL_GL_LoadLibrary(nullptr);
    // SDL reads these when it makes a window or context, so they have to be set before Open.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // Nothing uses depth, and Mesa's software renderer is faster without.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    // That renderer also takes and frees memory with every draw call, which must not go back to the system
    // each time. This also keeps textures out of the heap, where they would leave holes of 100 MB.
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
}

// As large as fits comfortably on the desktop, but no larger than the phone's screen.
Vec2 FittingSize()
{
    const Vec2 screen { static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()) };
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0)
        return screen;
    // The smaller ratio lets both sides fit. For a screen of 1000 × 2000 on a desktop of 2000 ×
    // 1000, that is 0.5 × 0.9 = 0.45, so about 450 × 900.
    const float fit
        = std::min(static_cast<float>(desktop.w) / screen.x, static_cast<float>(desktop.h) / screen.y)
        * ShareOfDesktop;
    return screen * std::min(1.f, fit);
}
}

Window::Window(const EngineOptions& options)
    : title(options.title)
    , icon(options.icon)
    , isOffscreen(options.offscreen)
{
    // SDL chooses its video driver during initialisation, so this hint has to come first.
    if (isOffscreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // Otherwise a touch would also arrive as a mouse event and press with two fingers.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // The click that brings the window to the front counts as a press, too.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        Log::Error("There is no display: {}", SDL_GetError());
        return;
    }
    ChooseContext();
    Open();
    Screen::Changed().Add({ this, &Window::FollowScreen });
}

Window::~Window()
{
    // Unregistered first, so that no change of the screen can open the window again after Close.
    Screen::Changed().Remove({ this, &Window::FollowScreen });
    Close();
}

void Window::Open()
{
    const Vec2 size = isOffscreen
        ? Vec2 { static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()) }
        : FittingSize();
    constexpr unsigned Flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
        static_cast<int>(size.x), static_cast<int>(size.y), Flags);
    // A later window takes the existing context, and with it all textures already on the card.
    if (window && !context)
        context = SDL_GL_CreateContext(window);
    // If just the context fails, Close still destroys the window, so window is null after any
    // failure.
    if (!window || !context || SDL_GL_MakeCurrent(window, context) != 0) {
        Log::Error("There is nothing to draw with: {}", SDL_GetError());
        return Close();
    }
    // A new window shows nothing yet; Present clears the flag.
    isBlank = true;
    // On a display, swapping waits for its refresh; offscreen there is nothing to wait for.
    SDL_GL_SetSwapInterval(isOffscreen ? 0 : 1);
    if (icon.empty() || isOffscreen)
        return;
    if (SDL_Surface* picture = IMG_Load(icon.c_str())) {
        SDL_SetWindowIcon(window, picture);
        SDL_FreeSurface(picture);
    } else
        Log::Error("The window has no icon: {}", IMG_GetError());
}

void Window::Close()
{
    if (!window)
        return;
    // The context is released but not deleted, so the next window can make it current.
    SDL_GL_MakeCurrent(window, nullptr);
    SDL_DestroyWindow(window);
    window = nullptr;
}

void Window::FollowScreen()
{
    if (!window)
        return;
    if (isOffscreen) {
        // Its pixels can't grow.
        Close();
        return Open();
    }
    const Vec2 size = FittingSize();
    SDL_SetWindowSize(window, static_cast<int>(size.x), static_cast<int>(size.y));
}

Rect Window::Viewport() const
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    const Vec2 room { static_cast<float>(width), static_cast<float>(height) };
    const Vec2 screen { static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()) };
    // The largest size with the phone's proportions that fits. A screen of 500 × 1000 in a
    // drawable area of 1000 × 1000 keeps its size and gets bars of 250 on either side.
    const Vec2 shown = screen * std::min(room.x / screen.x, room.y / screen.y);
    // At least one pixel each way, because ToScreen divides by this size.
    const Vec2 size { std::max(1.f, std::round(shown.x)), std::max(1.f, std::round(shown.y)) };
    return { std::floor((room.x - size.x) / 2), std::floor((room.y - size.y) / 2), size.x, size.y };
}

void Window::Present()
{
    isBlank = false;
    // Without a display nothing waits for the drawing, and frames would pile up in memory.
    if (isOffscreen)
        glFinish();
    else
        SDL_GL_SwapWindow(window);
}

void Window::ReadEvents()
{
    if (!window)
        return;
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Handle(event);
}

// From a share of the window, counted from its top left, to the phone's pixels.
Vec2 Window::ToScreen(Vec2 windowShare) const
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    const Rect shown = Viewport();
    // The window counts y from the top, the viewport and the phone's pixels from the bottom.
    const Vec2 pixel { windowShare.x * static_cast<float>(width),
        (1 - windowShare.y) * static_cast<float>(height) };
    // In a drawable width of 1000 with the picture from 250 to 750, pixel 500 gives (500 - 250) /
    // 500 = 0.5. Points on the bars give shares below 0 or above 1, which are passed on as they
    // are.
    const Vec2 share { (pixel.x - shown.x) / shown.width, (pixel.y - shown.y) / shown.height };
    return share * Vec2 { static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()) };
}

Vec2 Window::MouseShare(int x, int y) const
{
    // Mouse positions come in window units, which on high-density displays are larger than
    // drawable pixels. A share fits both.
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // Half is added to hit the middle of the unit: x 0 in a width of 100 becomes 0.005.
    return { (static_cast<float>(x) + 0.5f) / static_cast<float>(width),
        (static_cast<float>(y) + 0.5f) / static_cast<float>(height) };
}

int Window::FingerNumber(long long systemId)
{
    // A finger that is already down keeps its number.
    if (auto known = fingers.find(systemId); known != fingers.end())
        return known->second;
    auto isTaken = [this](int number) {
        return std::any_of(
            fingers.begin(), fingers.end(), [number](const auto& finger) { return finger.second == number; });
    };
    // The lowest free number is taken: with 0 and 2 in use, the next finger gets 1.
    int number = 0;
    while (isTaken(number))
        ++number;
    return fingers[systemId] = number;
}

void Window::Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        return Application::Quit();
    case SDL_APP_WILLENTERBACKGROUND:
        return Application::SetPaused(true);
    case SDL_APP_DIDENTERFOREGROUND:
        return Application::SetPaused(false);
    case SDL_WINDOWEVENT:
        return HandleWindow(event);

    case SDL_FINGERDOWN:
        return Input::FingerDown(
            FingerNumber(event.tfinger.fingerId), ToScreen({ event.tfinger.x, event.tfinger.y }));
    case SDL_FINGERMOTION:
        return Input::FingerMove(
            FingerNumber(event.tfinger.fingerId), ToScreen({ event.tfinger.x, event.tfinger.y }));
    case SDL_FINGERUP:
        // The number must be looked up before it is erased, or FingerNumber would enter the finger
        // again and leave it there. Erasing frees the number for the next touch.
        Input::FingerUp(FingerNumber(event.tfinger.fingerId), ToScreen({ event.tfinger.x, event.tfinger.y }));
        fingers.erase(event.tfinger.fingerId);
        return;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) {
            SDL_CaptureMouse(SDL_TRUE); // a drag may leave the window and come back
            Input::FingerDown(
                FingerNumber(MouseFinger), ToScreen(MouseShare(event.button.x, event.button.y)));
        }
        return;
    case SDL_MOUSEMOTION:
        // Without a held button there is no finger to move, and FingerNumber would create one just
        // from hovering.
        if (fingers.contains(MouseFinger))
            Input::FingerMove(
                FingerNumber(MouseFinger), ToScreen(MouseShare(event.motion.x, event.motion.y)));
        return;
    case SDL_MOUSEBUTTONUP:
        // A press that was dropped when the window lost focus has no finger any more, so its
        // release is ignored.
        if (event.button.button == SDL_BUTTON_LEFT && fingers.contains(MouseFinger)) {
            SDL_CaptureMouse(SDL_FALSE);
            Input::FingerUp(FingerNumber(MouseFinger), ToScreen(MouseShare(event.button.x, event.button.y)));
            fingers.erase(MouseFinger);
        }
        return;

    case SDL_TEXTINPUT:
        return Input::TypeText(event.text.text);
    case SDL_KEYDOWN:
        switch (event.key.keysym.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            // Holding the key down counts as a single press. Backspace and Return below do repeat.
            return event.key.repeat ? void() : Input::PressKey(Key::Back);
        case SDLK_TAB:
            return Input::PressKey(Key::Tab);
        case SDLK_BACKSPACE:
            // SDL sends no text event for Backspace or Return, so they join the typed text as
            // control characters.
            return Input::TypeText("\b");
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Input::TypeText("\n");
        }
    }
}

// A minimised window is a game that the player has left.
void Window::HandleWindow(const SDL_Event& event)
{
    switch (event.window.event) {
    case SDL_WINDOWEVENT_EXPOSED:
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        // The old content may be lost or have the wrong size, so the window counts as blank until
        // the next Present.
        isBlank = true;
        return;
    case SDL_WINDOWEVENT_MINIMIZED:
        return Application::SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
        return Application::SetPaused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return Scene::SendFocus(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        // The release may go to another window, so no finger may stay down. The numbers here and
        // the fingers in Input are dropped together, before the scene hears of the lost focus.
        fingers.clear();
        Input::CancelFingers();
        return Scene::SendFocus(false);
    }
}
