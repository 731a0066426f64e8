#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string_view>

// A picture that comes from a file and not from the content. It lives as long as the node that shows it.
class LoadedPicture final : public Component {
public:
    // PNG, JPEG or WebP. Null, with what was there kept, for what is no picture.
    static Sprite* On(Node& node, std::string_view file);

private:
    std::unique_ptr<Texture> texture;
    std::unique_ptr<Sprite> sprite;
};
