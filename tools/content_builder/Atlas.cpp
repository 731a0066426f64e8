#include "Atlas.h"

#include "Bitmap.h"
#include "Parallel.h"
#include "engine/core/JsonRecords.h"
#include "engine/draw/PackedPixels.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleWriter.h"

#include <cmath>
#include <cstring>
#include <map>

#include <fmt/format.h>
#include <zstd.h>

namespace {
// Around each picture; its edge pixels are repeated there, so that smoothing finds no others.
constexpr int Gap = 2;

struct Box {
    int x = 0, y = 0, width = 0, height = 0;
};

// What is left of a picture without its empty edges.
Box VisibleBox(const Bitmap& bitmap)
{
    int left = bitmap.width, right = 0, top = bitmap.height, bottom = 0;
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x)
            if (bitmap.At(x, y)[3] > 0) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    return left < right ? Box { left, top, right - left, bottom - top } : Box { 0, 0, 1, 1 };
}

void Copy(const Bitmap& from, const Box& box, Bitmap& to, int toX, int toY)
{
    for (int y = -Gap; y < box.height + Gap; ++y)
        for (int x = -Gap; x < box.width + Gap; ++x) {
            const int fromX = box.x + std::clamp(x, 0, box.width - 1);
            const int fromY = box.y + std::clamp(y, 0, box.height - 1);
            std::memcpy(to.At(toX + x, toY + y), from.At(fromX, fromY), 4);
        }
}

struct Layout {
    AtlasTable table;
    std::vector<Bitmap> pages;
};

Layout LayOut(const std::vector<NamedDrawing>& drawings, const std::vector<Bitmap>& bitmaps)
{
    auto number = [](int value) { return static_cast<float>(value); };
    Layout layout;
    for (std::size_t i = 0; i < drawings.size(); ++i) {
        const auto& [name, drawing] = drawings[i];
        const Bitmap& bitmap = bitmaps[i];
        const Box box
            = drawing.borders.empty() ? VisibleBox(bitmap) : Box { 0, 0, bitmap.width, bitmap.height };
        // Even, for the sake of the small copy.
        const int width = (box.width + 2 * Gap + 1) / 2 * 2, height = (box.height + 2 * Gap + 1) / 2 * 2;
        layout.pages.emplace_back(width, height);
        layout.table.pages.push_back({ width, height });
        Copy(bitmap, box, layout.pages.back(), Gap, Gap);
        layout.table.pictures.push_back(
            { name, static_cast<int>(i), { Gap, Gap, number(box.width), number(box.height) },
                { number(bitmap.width), number(bitmap.height) },
                { number(box.x), number(bitmap.height - box.y - box.height), number(box.width),
                    number(box.height) },
                drawing.pivot, drawing.borders });
    }
    return layout;
}

// Drawings that are the same share their place. The second list has the names of copies and of their
// originals.
std::pair<std::vector<NamedDrawing>, std::vector<std::pair<std::string, std::string>>> SortOutCopies(
    const std::vector<NamedDrawing>& drawings)
{
    std::vector<NamedDrawing> different;
    std::vector<std::pair<std::string, std::string>> copies;
    std::map<std::tuple<std::string, float, float>, std::string> names;
    for (const NamedDrawing& drawing : drawings) {
        const Drawing& drawn = drawing.drawing;
        const auto [original, isNew]
            = names.try_emplace({ drawn.svg, drawn.width, drawn.height }, drawing.name);
        if (isNew)
            different.push_back(drawing);
        else
            copies.emplace_back(drawing.name, original->second);
    }
    return { different, copies };
}

std::string Shrink(const std::vector<std::uint8_t>& pixels)
{
    constexpr int Fast = 1;
    std::string packed(ZSTD_compressBound(pixels.size()), '\0');
    packed.resize(ZSTD_compress(packed.data(), packed.size(), pixels.data(), pixels.size(), Fast));
    return packed;
}

Bitmap Draw(const Drawing& drawing, const Cache& pictures)
{
    const int margin = drawing.margin;
    Bitmap bitmap { static_cast<int>(std::ceil(drawing.width)) + 2 * margin,
        static_cast<int>(std::ceil(drawing.height)) + 2 * margin };
    const std::string inputs = fmt::format("picture {} {}\n{}", bitmap.width, bitmap.height, drawing.svg);
    const std::string packed = pictures.Get(inputs, [&] {
        return Cache::Parts { Shrink(Bitmap::FromSvg(drawing.svg, bitmap.width, bitmap.height).pixels) };
    })[0];
    if (ZSTD_decompress(bitmap.pixels.data(), bitmap.pixels.size(), packed.data(), packed.size())
        != bitmap.pixels.size())
        throw std::runtime_error("a picture in the cache is damaged");
    return margin == 0 ? bitmap : bitmap.Without(margin);
}

// Works on all at once. What goes wrong with any of them is thrown.
template <class T> void ForAll(const std::vector<T>& things, const std::function<void(std::size_t)>& job)
{
    const std::vector<std::string> errors = RunParallel(things.size(), job);
    if (!errors.empty())
        throw std::runtime_error(errors.front());
}

void Halve(Layout& layout)
{
    for (std::size_t i = 0; i < layout.pages.size(); ++i) {
        layout.pages[i] = layout.pages[i].HalfSize();
        layout.table.pages[i] = { layout.pages[i].width, layout.pages[i].height };
    }
    for (AtlasTable::Picture& picture : layout.table.pictures)
        for (float& value : picture.place)
            value /= 2;
}
}

std::vector<std::string> MakeAtlas(const std::vector<NamedDrawing>& all, bool low, const Cache& pictures)
{
    const auto [drawings, copies] = SortOutCopies(all);
    std::vector<Bitmap> bitmaps(drawings.size());
    ForAll(drawings, [&](std::size_t i) { bitmaps[i] = Draw(drawings[i].drawing, pictures); });

    Layout layout = LayOut(drawings, bitmaps);
    for (const auto& [name, original] : copies) {
        layout.table.pictures.push_back(
            *std::ranges::find(layout.table.pictures, original, &AtlasTable::Picture::name));
        layout.table.pictures.back().name = name;
    }
    if (low)
        Halve(layout);
    std::vector<std::string> parts(1 + layout.pages.size());
    parts[0] = BundleWriter::Pack(RecordText(layout.table));
    ForAll(layout.pages, [&](std::size_t i) {
        const Bitmap& page = layout.pages[i];
        parts[1 + i] = PackedPixels::Pack(page.width, page.height, page.pixels);
    });
    return parts;
}
