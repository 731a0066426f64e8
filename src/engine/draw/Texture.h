#pragma once

#include "engine/core/Object.h"
#include "engine/draw/PackedPixels.h"
#include "engine/draw/SolidMap.h"
#include "engine/draw/TextureSheet.h"

#include <cstdint>
#include <span>
#include <vector>

// A picture for the graphics card, with a copy of half its size for drawing it small. Colours are premultiplied.
class Texture final : public Object {
public:
    // Empty.
    Texture(int width, int height);
    // RGBA, rows from the top. Kept in memory until the first frame that draws it, so that it can be made
    // without a window.
    Texture(int width, int height, std::vector<std::uint8_t> rgba);
    // Stays packed, too: it comes to the card when it is first drawn, and leaves when others need the room.
    Texture(int width, int height, PackedPixels pixels);
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    // Replaces a part, for pages that grow, such as a font's. x and y count from the top left and are even,
    // for the sake of the small copy.
    void Write(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> rgba);

    // Where its pixels are on the card: the GL name of their storage, which may hold others, too, and the share
    // of it that is theirs, counted from the top left.
    struct Place {
        unsigned storage = 0; // none: too large for this device
        Rect part { 0, 0, 1, 1 };
    };
    // The present picture shows it. All that is new is uploaded now.
    const Place& Show();

    // Whether it is packed and has never been seen.
    bool CanLoadAhead() const { return lastUse == 0 && !packed.IsEmpty(); }
    // Uploads as much of such a one as a frame has time for, if there is free room. Answers whether there was.
    bool LoadAhead();
    // What the last picture did not show leaves the card as if it had never been seen: the game goes on elsewhere.
    static void SendAwayUnseen();
    // Grows whenever a packed one leaves the card, so that others may find room.
    static unsigned Departures() { return departures; }

    // While there is one of these, a loading screen covers the others, which may take their time: they come little by
    // little, and are shown when they are whole.
    class Patience {
    public:
        Patience() { isPatient = true; }
        ~Patience() { isPatient = false; }
        Patience(const Patience&) = delete;
        static bool HasAll() { return !isIncomplete; } // the last picture lacked none
    };

    // Part of a rectangle of it that hides all behind it, both in pixels from the top left.
    Rect SolidPart(const Rect& part) const { return solid.Within(part); }

    // Grows with every texture that comes or goes and every write to one.
    static unsigned Changes() { return changes; }
    static void BeginPicture();

    // A plain white one, for areas of one colour.
    static Texture& White();

private:
    bool IsLarge() const;
    bool IsUnseen() const; // by the last picture and the present one
    void EnterCard();
    bool TakePlace(std::size_t room);
    static unsigned MakeStorage(int width, int height);
    void UploadPixels();
    void UploadNextRows();
    bool UploadRows(bool inHurry);
    void LeaveCard();
    static bool SendAwayOldest(bool onlyLarge);

    static inline unsigned changes = 0, departures = 0;
    static inline bool isPatient = false, isIncomplete = false;
    int width, height;
    std::vector<std::uint8_t> pixels; // not uploaded yet; blue before red, as the card takes them
    PackedPixels packed;
    int nextRow = 0; // of those packed, the first that is not on the card
    SolidMap solid;
    Place place;
    TextureSheet* sheet = nullptr; // null when the storage is its own
    TextureSheet::Spot spot { 0, 0 }; // in the storage
    bool isNew = true; // has to come to the card when it is seen
    unsigned lastUse = 0;
};
