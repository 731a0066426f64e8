/*
 * Keeps a colour and the pictures that take it; SetColor only stores the value, which reaches them
 * at the next late update.
 */
#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class Image;

// Gives several pictures one colour.
class RawImageColor final : public Component {
public:
    void SetColor(const Color& newColor) { color = newColor; }
    void OnLateUpdate() override;
    void Describe(Fields& field) override;

private:
    std::vector<Ref<Image>> images;
    Color color;
};
