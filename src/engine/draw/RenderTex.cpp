/*
 * Draws a camera's view into an offscreen buffer and reads it back as a Snapshot. Clip notes the
 * size and callback, wakes the node and puts the component in a shared waiting list. TakeAll
 * empties that list after a frame, and Take draws, reads, puts the node to sleep and calls back.
 * The pixels last only until the callback has returned.
 */
#include "engine/draw/RenderTex.h"

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/GlPainter.h"
#include "engine/scene/Fields.h"

#include <SDL.h>
#include <epoxy/gl.h>

namespace {
std::vector<Ref<RenderTex>> waiting;

// While it lives, OpenGL draws into it instead of the window.
class Target {
public:
    Target(int width, int height)
    {
        // The window's framebuffer need not be number 0, so the destructor binds again what was
        // bound here.
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);
        glGenFramebuffers(1, &buffer);
        glGenRenderbuffers(1, &colors);
        glBindFramebuffer(GL_FRAMEBUFFER, buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, colors);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colors);
    }
    ~Target()
    {
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(window));
        glDeleteFramebuffers(1, &buffer);
        glDeleteRenderbuffers(1, &colors);
    }
    // A copy would delete the same OpenGL objects twice.
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

private:
    int window = 0;
    unsigned buffer = 0, colors = 0;
};
}

bool RenderTex::IsSuppoort()
{
    return SDL_GL_GetCurrentContext() != nullptr;
}

void RenderTex::OnCreate()
{
    // Take still draws with the disabled camera. The node must have one.
    GetNode().Get<Camera>()->SetEnabled(false);
}

void RenderTex::Clip(int width, int height, Action newCallback)
{
    textureWidth = width;
    textureHeight = height;
    callback = std::move(newCallback);
    GetNode().SetActive(true);
    // One entry is enough: a second Clip before the picture replaces size and callback, and a
    // second Take would find the callback gone.
    if (std::find(waiting.begin(), waiting.end(), this) == waiting.end())
        waiting.emplace_back(this);
}

void RenderTex::TakeAll(DrawOrder& order, GlPainter& painter)
{
    // The list is emptied first, so a Clip from a callback waits for the next round and doesn't
    // disturb this loop.
    for (const Ref<RenderTex>& each : std::exchange(waiting, {}))
        if (each)
            Guarded("Taking a picture", [&] { each->Take(order, painter); });
}

void RenderTex::Take(DrawOrder& order, GlPainter& painter)
{
    const Camera& camera = *GetNode().Get<Camera>();
    const auto width = static_cast<float>(textureWidth), height = static_cast<float>(textureHeight);
    // The camera's size is half the height it sees: size 5 in a picture of 200 × 100 shows 20 × 10
    // units.
    const Vec2 center = GetNode().Position().XY(), half { camera.Size() * width / height, camera.Size() };
    {
        const Target target(textureWidth, textureHeight);
        painter.BeginFrame({ 0, 0, width, height });
        painter.SetView(Rect::Between(center - half, center + half));
        order.Draw(camera, painter);
        painter.Draw();
        // Must come after Draw and while the target is still bound.
        screen = Snapshot::Read(0, 0, textureWidth, textureHeight);
    }
    // Before the callback, as a Clip in there turns the node on again.
    GetNode().SetActive(false);
    // The callback may destroy this component; then no member may be touched any more.
    const Ref<RenderTex> self = this;
    std::exchange(callback, nullptr)(); // may ask for the next one
    if (!self)
        return;
    if (screenShot)
        ScreenShot();
    screen = {};
}

void RenderTex::ScreenShot() const
{
    // The name is fixed, so each picture replaces the last one.
    screen.Save(Application::DataFolder() + "/Screenshot.png");
}

void RenderTex::Describe(Fields& field)
{
    field("screenShot", screenShot);
}
