#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

#include <vector>

// Looks straight at the plane of the scene and draws the layers that it sees. Cameras draw by `order`.
class Camera final : public Component {
public:
    // Enabled cameras on active nodes, in drawing order.
    static const std::vector<Camera*>& All();

    struct Layers {
        unsigned bits = ~0u;
    };

    // Half the height of what it sees, in units.
    float Size() const { return size; }
    void SetSize(float newSize) { size = newSize; }
    bool Sees(Layer layer) const { return layers.bits >> static_cast<int>(layer) & 1; }
    void SetLayers(std::initializer_list<Layer> seen);
    int Order() const { return order; }

    // Screen points are pixels from the lower left corner, viewport points shares of the screen.
    // z is the distance in front of the camera.
    Vec3 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec3 WorldToViewport(Vec3 world) const;
    Rect SeenArea() const; // in the world

    // After everything of this camera is drawn.
    Event<> afterRender;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& field) override;

private:
    float size = 5;
    Layers layers; // in a template, a list of their names
    int order = 0;
};
