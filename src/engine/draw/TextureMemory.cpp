// How packed textures come to the graphics card and leave it.

#include "engine/draw/Texture.h"

#include <SDL.h>
#include <algorithm>
#include <epoxy/gl.h>

namespace {
// What packed textures take on the card before those that nobody sees have to go. In use, they may take more.
constexpr std::size_t RoomOnCard = 56 << 20;
constexpr std::size_t BytesAhead = 1 << 20; // in a frame
constexpr unsigned Soon = ~0u; // the last use of what waits for its first one: it does not have to go

std::vector<Texture*> packedTextures; // the oldest first
std::size_t bytesOnCard = 0;
unsigned drawing = 1; // the number of the present one
}

Texture::Texture(int width_, int height_, PackedPixels pixels_)
    : Texture(width_, height_)
{
    packed = std::move(pixels_);
    packedTextures.push_back(this);
}

Texture::~Texture()
{
    if (!packed.IsEmpty())
        std::erase(packedTextures, this);
    LeaveCard();
}

void Texture::BeginDrawing()
{
    ++drawing;
}

unsigned Texture::Handle()
{
    lastUse = drawing;
    if (!handle && (isNew || !packed.IsEmpty()))
        EnterCard();
    while (handle && !packed.IsAtEnd())
        UploadNextRows();
    return handle;
}

void Texture::UploadAhead()
{
    const auto next = std::ranges::find_if(packedTextures, &Texture::IsWaiting);
    if (next == packedTextures.end())
        return;
    Texture& texture = **next;
    if (!texture.handle) {
        if (!MakeRoom(texture.BytesOnCard()))
            return;
        texture.EnterCard();
        texture.lastUse = Soon;
    }
    for (std::size_t bytes = 0; texture.handle && !texture.packed.IsAtEnd() && bytes < BytesAhead;)
        bytes += texture.UploadNextRows();
}

void Texture::EnterCard()
{
    if (!packed.IsEmpty()) {
        MakeRoom(BytesOnCard());
        bytesOnCard += BytesOnCard();
    }
    MakeStorage();
    if (packed.IsEmpty() && handle)
        UploadPixels();
}

void Texture::LeaveCard()
{
    if (!handle)
        return;
    if (SDL_GL_GetCurrentContext())
        glDeleteTextures(1, &handle);
    handle = 0;
    if (packed.IsEmpty())
        return;
    bytesOnCard -= BytesOnCard();
    packed.Rewind();
    nextRow = 0;
}

std::size_t Texture::BytesOnCard() const
{
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 5; // the copy is a quarter
}

// Takes away what is not in the present picture, first what has not been seen for longest. False when the
// others leave too little room.
bool Texture::MakeRoom(std::size_t bytes)
{
    while (bytesOnCard + bytes > RoomOnCard) {
        Texture* unseen = nullptr;
        for (Texture* texture : packedTextures)
            if (texture->handle && texture->lastUse < (unseen ? unseen->lastUse : drawing))
                unseen = texture;
        if (!unseen)
            return false;
        unseen->LeaveCard();
    }
    return true;
}
