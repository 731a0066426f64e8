// How packed textures come to the graphics card and leave it.

#include "engine/draw/Texture.h"

#include <SDL.h>
#include <algorithm>
#include <epoxy/gl.h>
#include <limits>

namespace {
// What packed textures take on the card before those that nobody sees have to go. In use, they may take more.
constexpr std::size_t RoomOnCard = 40 << 20;
constexpr std::size_t AnyRoom = std::numeric_limits<std::size_t>::max();
constexpr std::size_t BytesWithoutHurry = 1 << 20; // that come in a frame; the last piece may go beyond
constexpr int LargestOnSheet = TextureSheet::Side / 2; // larger ones would leave no room beside them

std::vector<Texture*> packedTextures;
std::vector<std::unique_ptr<TextureSheet>> sheets;
std::size_t bytesOnCard = 0;
std::size_t bytesInFrame = 0; // that have come in the present one
unsigned picture = 1; // the number of the present one

std::size_t BytesFor(int width, int height)
{
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 5; // the copy is a quarter
}
constexpr std::size_t SheetBytes = std::size_t { TextureSheet::Side } * TextureSheet::Side * 5;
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
    ++changes;
}

void Texture::BeginPicture()
{
    ++picture;
    bytesInFrame = 0;
    isIncomplete = false;
}

// Those have storage of their own.
bool Texture::IsLarge() const
{
    return width > LargestOnSheet || height > LargestOnSheet;
}

const Texture::Place& Texture::Show()
{
    static const Place Nowhere;
    lastUse = picture;
    if (isNew)
        EnterCard();
    if (UploadRows(!isPatient))
        return place;
    isIncomplete = true;
    return Nowhere;
}

bool Texture::LoadAhead()
{
    if (isNew && !TakePlace(RoomOnCard))
        return false;
    isNew = false;
    if (UploadRows(false))
        lastUse = 1; // the first to go if it is not needed after all
    return true;
}

// Without hurry, only as many as the present frame has time for. Answers whether all are there.
bool Texture::UploadRows(bool inHurry)
{
    while (place.storage && !packed.IsAtEnd()) {
        if (!inHurry && bytesInFrame >= BytesWithoutHurry)
            return false;
        const int first = nextRow;
        UploadNextRows();
        bytesInFrame += static_cast<std::size_t>(width) * static_cast<std::size_t>(nextRow - first) * 4;
    }
    return true;
}

bool Texture::IsUnseen() const
{
    return place.storage && lastUse + 2 <= picture;
}

void Texture::SendAwayUnseen()
{
    for (Texture* texture : packedTextures)
        if (texture->IsUnseen()) {
            texture->LeaveCard();
            texture->lastUse = 0;
        }
}

void Texture::EnterCard()
{
    isNew = false;
    if (packed.IsEmpty()) {
        place.storage = MakeStorage(width, height);
        if (place.storage)
            UploadPixels();
        return;
    }
    while (!TakePlace(RoomOnCard))
        if (!SendAwayOldest(IsLarge()) && !SendAwayOldest(false)) {
            TakePlace(AnyRoom);
            return;
        }
}

// Answers whether there was one without taking more of the card.
bool Texture::TakePlace(std::size_t room)
{
    if (IsLarge()) {
        if (bytesOnCard + BytesFor(width, height) > room)
            return false;
        place.storage = MakeStorage(width, height);
        if (place.storage)
            bytesOnCard += BytesFor(width, height);
        return true;
    }
    const auto takeFrom = [this](TextureSheet& from) {
        const auto found = from.Take(width, height);
        if (!found)
            return false;
        constexpr float Side = TextureSheet::Side;
        sheet = &from;
        spot = *found;
        place = { from.Storage(),
            { static_cast<float>(spot.x) / Side, static_cast<float>(spot.y) / Side,
                static_cast<float>(width) / Side, static_cast<float>(height) / Side } };
        return true;
    };
    if (std::ranges::any_of(sheets, [&](const auto& each) { return takeFrom(*each); }))
        return true;
    if (bytesOnCard + SheetBytes > room)
        return false;
    bytesOnCard += SheetBytes;
    sheets.push_back(std::make_unique<TextureSheet>(MakeStorage(TextureSheet::Side, TextureSheet::Side)));
    return takeFrom(*sheets.back());
}

void Texture::LeaveCard()
{
    if (!place.storage)
        return;
    departures += !packed.IsEmpty();
    if (sheet)
        sheet->GiveBack(spot, width, height);
    if (!sheet || sheet->IsEmpty()) {
        if (SDL_GL_GetCurrentContext())
            glDeleteTextures(1, &place.storage);
        if (!packed.IsEmpty())
            bytesOnCard -= sheet ? SheetBytes : BytesFor(width, height);
        std::erase_if(sheets, [this](const auto& each) { return each.get() == sheet; });
    }
    place = {};
    sheet = nullptr;
    spot = { 0, 0 };
    packed.Rewind();
    nextRow = 0;
    isNew = true;
}

// Takes away what has not been seen for longest, unless the last picture or the present one shows it. A large one
// makes room at once, small ones only when a whole sheet is empty.
bool Texture::SendAwayOldest(bool onlyLarge)
{
    Texture* oldest = nullptr;
    for (Texture* texture : packedTextures)
        if (texture->IsUnseen() && (texture->IsLarge() || !onlyLarge)
            && (!oldest || texture->lastUse < oldest->lastUse))
            oldest = texture;
    if (oldest)
        oldest->LeaveCard();
    return oldest;
}
