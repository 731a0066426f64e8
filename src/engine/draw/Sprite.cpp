/*
 * Keeps a sprite's texture and shape; its name goes to Asset.
 */
#include "engine/draw/Sprite.h"

Sprite::Sprite(std::string_view name, Texture* itsTexture, const Shape& itsShape)
    : Asset(name)
    , texture(itsTexture)
    , shape(itsShape)
{
}
