#pragma once

#include "engine/core/Math.h"

#include <string>
#include <string_view>
#include <vector>

// A text and what its markup said about parts of it. Offsets are bytes of `text`.
struct MarkedText {
    struct Span {
        enum Kind { Coloured, Sized, Bold, Italic } kind;
        std::size_t start, end;
        Color color {};
        float size = 0;
    };
    struct Picture {
        std::size_t at;
        std::string name;
    };
    // Stands in the text where a picture is.
    static constexpr std::string_view PictureMark = "\uFFFC";

    std::string text;
    std::vector<Span> spans; // outer ones before those inside them
    std::vector<Picture> pictures;
};

// Takes <color=#RRGGBB>, <size=N>, <b>, <i>, their ends and <sprite name=N> out of a text. What never ends
// lasts to the end of the text; anything else between < and > is ordinary text.
MarkedText ReadMarkup(std::string_view source);
