/*
 * Lays drawings out on a grid and saves it as one PNG. The ground and all names are rendered
 * first, as a single SVG; then each drawing is rendered by itself, shrunk if it is too big, and
 * drawn into the middle of its cell.
 */
#include "Sheet.h"

#include "Bitmap.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr int Columns = 12, Cell = 180, Label = 26;

std::string Escape(std::string text)
{
    // Steps over the five letters just written, or it would find their "&" again without end.
    for (std::size_t at = 0; (at = text.find('&', at)) != std::string::npos; at += 5)
        text.replace(at, 1, "&amp;");
    return text;
}
}

void SaveSheet(const std::vector<NamedDrawing>& drawings, const std::string& pngFile)
{
    // Rounds up: 13 drawings take two rows.
    const int rows = (static_cast<int>(drawings.size()) + Columns - 1) / Columns;
    const int width = Columns * Cell, height = rows * (Cell + Label);
    std::string labels = fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{0}\" height=\"{1}\">"
                                     "<rect width=\"{0}\" height=\"{1}\" fill=\"#F9D9B0\"/>"
                                     "<g font-family=\"Fredoka\" text-anchor=\"middle\" fill=\"#6B3F1D\">",
        width, height);
    for (std::size_t i = 0; i < drawings.size(); ++i)
        labels += fmt::format("<text x=\"{}\" y=\"{}\" font-size=\"{}\">{}</text>",
            int(i) % Columns * Cell + Cell / 2, (int(i) / Columns + 1) * (Cell + Label) - 9,
            std::min<std::size_t>(17, 300 / (drawings[i].name.size() + 1)), Escape(drawings[i].name));
    Bitmap sheet = Bitmap::FromSvg(labels + "</g></svg>", width, height);

    for (std::size_t i = 0; i < drawings.size(); ++i) {
        const Drawing& drawing = drawings[i].drawing;
        // Never enlarges. 336 x 120 gets the scale 0.5 and becomes 168 x 60, which leaves 6 pixels
        // free at each side.
        const float scale = std::min(1.f, (Cell - 12) / std::max(drawing.width, drawing.height));
        const Bitmap picture
            = Bitmap::FromSvg(drawing.svg, static_cast<int>(std::ceil(drawing.width * scale)),
                static_cast<int>(std::ceil(drawing.height * scale)));
        sheet.Draw(picture, int(i) % Columns * Cell + (Cell - picture.width) / 2,
            int(i) / Columns * (Cell + Label) + (Cell - picture.height) / 2);
    }
    sheet.SavePng(pngFile);
}
