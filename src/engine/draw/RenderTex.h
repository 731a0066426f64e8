#pragma once

#include "engine/core/Action.h"
#include "engine/draw/Snapshot.h"
#include "engine/scene/Component.h"

class DrawOrder;
class GlPainter;

// Takes pictures of what the camera beside it sees. That camera never draws on the screen, and its node is
// active only until the picture is taken.
class RenderTex final : public Component {
public:
    static bool IsSuppoort(); // there is something to draw with
    // The picture is taken at the end of this frame. The callback finds it in Screen().
    void Clip(int width, int height, Action callback);
    const Snapshot& Screen() const { return screen; } // empty again after the callback

    void OnCreate() override;
    void Describe(Fields& field) override;

    // The engine calls it when a frame has been drawn.
    static void TakeAll(DrawOrder& order, GlPainter& painter);

private:
    void Take(DrawOrder& order, GlPainter& painter);
    void ScreenShot() const;

    bool screenShot = false; // each picture becomes a file in the data folder, too
    int textureWidth = 0, textureHeight = 0;
    Action callback;
    Snapshot screen;
};
