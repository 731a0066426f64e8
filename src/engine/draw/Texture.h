#pragma once

#include "engine/core/Object.h"
#include "engine/draw/PackedPixels.h"
#include "engine/draw/SolidMap.h"

#include <cstdint>
#include <span>
#include <vector>

// Pixels on the graphics card, with a copy of half their size for drawing them small: an atlas page or a
// single picture. Colours are premultiplied.
class Texture final : public Object {
public:
    // Empty.
    Texture(int width, int height);
    // RGBA, rows from the top. Kept in memory until the first frame that draws it, so that it can be made
    // without a window.
    Texture(int width, int height, std::vector<std::uint8_t> rgba);
    // Stays packed, too, so that it can leave the card when it has not been drawn for long.
    Texture(int width, int height, PackedPixels pixels);
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    // Replaces a part, for pages that grow, such as a font's. x and y count from the top left and are even,
    // for the sake of the small copy.
    void Write(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> rgba);
    unsigned Handle(); // the GL name; uploads what is new

    // Part of a rectangle of it that hides all behind it, both in pixels from the top left.
    Rect SolidPart(const Rect& part) const { return solid.Within(part); }

    // Grows with every new texture and every write to one.
    static unsigned Changes();
    static void BeginDrawing();
    void Keep(); // on the card: the present picture shows it
    // Unpacks a little of what will be drawn soon, as long as there is room, so that no frame has to unpack a
    // whole atlas.
    static void UploadAhead();

    // A plain white one, for areas of one colour.
    static Texture& White();

private:
    bool IsWaiting() const { return !packed.IsAtEnd() && (handle || isNew); }
    std::size_t BytesOnCard() const;
    void EnterCard();
    void MakeStorage();
    void UploadPixels();
    std::size_t UploadNextRows();
    void LeaveCard();
    static bool MakeRoom(std::size_t bytes, unsigned idle);

    int width, height;
    std::vector<std::uint8_t> pixels; // not uploaded yet
    PackedPixels packed;
    int nextRow = 0; // of those packed, the first that is not on the card
    SolidMap solid;
    unsigned handle = 0;
    bool isNew = true; // has never been on the card
    unsigned lastUse = 0;
};
