// How packed textures come to the graphics card and leave it.

#include "engine/draw/Texture.h"

#include <SDL.h>
#include <algorithm>
#include <epoxy/gl.h>

namespace {
// What packed textures take on the card before those that nobody sees have to go. In use, they may take more.
constexpr std::size_t RoomOnCard = 56 << 20;
constexpr std::size_t BytesAhead = 1 << 20; // in a frame
constexpr unsigned LongIdle = 600; // pictures; what is loaded ahead takes the place of nothing else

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

void Texture::Keep()
{
    lastUse = drawing;
}

unsigned Texture::Handle()
{
    Keep();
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
        if (!MakeRoom(texture.BytesOnCard(), LongIdle))
            return;
        texture.EnterCard();
        texture.lastUse = drawing;
    }
    for (std::size_t bytes = 0; texture.handle && !texture.packed.IsAtEnd() && bytes < BytesAhead;)
        bytes += texture.UploadNextRows();
}

void Texture::EnterCard()
{
    if (!packed.IsEmpty()) {
        MakeRoom(BytesOnCard(), 1);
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

// Takes away what no picture has shown for as long as `idle`, first what has not been seen for longest. When that
// would leave too little room, nothing goes.
bool Texture::MakeRoom(std::size_t bytes, unsigned idle)
{
    if (bytesOnCard + bytes <= RoomOnCard)
        return true;
    std::vector<Texture*> unseen;
    std::size_t unseenBytes = 0;
    for (Texture* texture : packedTextures)
        if (texture->handle && texture->lastUse + idle <= drawing) {
            unseen.push_back(texture);
            unseenBytes += texture->BytesOnCard();
        }
    if (bytesOnCard + bytes > RoomOnCard + unseenBytes && idle > 1)
        return false;
    std::ranges::stable_sort(unseen, {}, &Texture::lastUse);
    for (Texture* texture : unseen) {
        if (bytesOnCard + bytes <= RoomOnCard)
            break;
        texture->LeaveCard();
    }
    return true;
}
