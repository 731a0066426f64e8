#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Sprite.h"

#include <string_view>
#include <vector>

class Font;

// Where each letter of a text goes. Compute answers all lengths as shares of the font size, so that one
// layout serves every size at which the text breaks into the same lines; PlaceIn turns them into lengths of
// the node's space. y grows upwards, from the top of the first line.
struct TextLayout {
    struct Letter {
        Vec2 pen; // where the letter's own origin lies, on the baseline
        float size;
        int face; // in the FontLibrary
        unsigned glyph;
        Color color;
        bool hasColor, isBold, isItalic;
    };
    struct Picture {
        Rect place;
        Ref<Sprite> sprite;
    };
    struct Line {
        float width;
        std::size_t letters, pictures; // how many there are up to its end
    };
    std::vector<Letter> letters; // each line's begin at x = 0
    std::vector<Picture> pictures;
    std::vector<Line> lines;
    Vec2 size; // the widest line's width, and from the top of the first line to the bottom of the last
    Rect place; // of all lines, once placed
    bool isRightToLeft = false; // then lines that would begin at the left end together at the right instead

    struct Options {
        const Font* font = nullptr;
        bool readsMarkup = true;
        float fontSize = 1; // what <size=N> is measured by
        float lineSpacing = 1;
        float width = 0; // where lines are broken; 0: nowhere
        bool breaksWords = true; // those that are wider than a line
    };
    // Lays `text` out anew, in the memory that is there already.
    void Compute(std::string_view text, const Options& options);
    // `align` says how much of the room that is left lies to the left of the lines, and below them.
    void PlaceIn(const Rect& box, Vec2 align, float fontSize);
};
