#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

#include <vector>

class AlphaGroup;
class Drawable;
class Node;

// How an object lies and looks before an animation, to be brought back afterwards. Its pictures fade and
// change colour together; with an AlphaGroup on the object, that fades in their place.
class ObjectLook {
public:
    enum class Pictures { None, Color, Alpha }; // what of them is going to change
    void Save(Node& node, Pictures changes);
    bool IsSaved() const { return isSaved; }
    Vec3 Scale() const { return scale; }
    void Restore(Node& node);

    bool CanFade() const { return group || !pictures.empty(); }
    bool CanColor() const { return !pictures.empty(); }
    void SetAlpha(float alpha);
    void SetColor(const Color& color);
    void SetTint(const Color& color);

private:
    struct Picture {
        Ref<Drawable> drawable;
        float alpha;
    };

    Ref<Node> parent; // a place below another one means nothing
    Vec3 place, rotation, scale;
    std::vector<Picture> pictures;
    Ref<AlphaGroup> group;
    float groupAlpha = 1;
    bool isSaved = false;
    bool hasGroupFaded = false, havePicturesFaded = false;
};
