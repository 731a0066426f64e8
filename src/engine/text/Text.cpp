#include "engine/text/Text.h"

#include "engine/draw/Screen.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/text/FontLibrary.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"
#include "engine/widgets/Layout.h"

namespace {
constexpr Vec2 DesignSize { 1080, 2400 };

// After so many frames in one place, a text is drawn anew at the size that it has there.
constexpr int FramesToRest = 5;

// How many pixels a text on a screen usually has for each of its units.
float UsualScale()
{
    return std::min(static_cast<float>(Screen::Width()) / DesignSize.x,
        static_cast<float>(Screen::Height()) / DesignSize.y);
}

// Smaller letters are hard to read: they grow up to this size, in the text's units, if there is room.
float LegibleSize()
{
    constexpr float Pixels = 18;
    return Pixels / UsualScale();
}
constexpr float MostGrowth = 1.25f; // or small print would be as large as titles in a small window
constexpr float GrownWidth = 0.9f; // of the box, which often ends where a button's round edge begins

// No word stays alone on the last line: the lines become narrower, as long as they need no more height. Those of
// a text in the middle become alike, others only as narrow as that takes.
void ShareWords(
    TextLayout& layout, std::string_view text, const TextLayout::Options& options, bool isCentered)
{
    constexpr float ShortLine = 1 / 3.f, Narrowest = 1 / 2.f, Step = 1 / 24.f; // of the widest line
    const Vec2 size = layout.size;
    const auto endsShort = [&] { return layout.lines.back().width <= layout.size.x * ShortLine; };
    if (layout.lines.size() < 2 || !endsShort())
        return;

    TextLayout::Options narrower = options;
    narrower.breaksWords = false;
    float width = options.width;
    for (float share = 1 - Step; share > Narrowest && (isCentered || endsShort()); share -= Step) {
        narrower.width = size.x * share;
        layout.Compute(text, narrower);
        if (layout.size.x > size.x || layout.size.y > size.y)
            break;
        width = narrower.width;
    }
    narrower.width = width;
    layout.Compute(text, width < options.width ? narrower : options);
}
}

// A text moves, grows and fades much more often than it changes.
struct Text::Cache {
    bool isLaidOut = false;
    int fontsVersion = 0;
    float legibleSize = 0;
    Rect box;
    float size = 0; // of the letters
    TextLayout layout;

    bool isMeasured = false;
    int measuredFonts = 0;
    float measuredIn = 0; // the node's width
    Vec2 preferredSize;

    TextMesh mesh;
    float scale = 0; // pixels for each unit, as the letters were drawn
    Affine place; // on the screen, in the last frame
    int restingFrames = 0;

    // Letters are drawn as large as they are seen. As long as a text grows or shrinks they are only
    // stretched.
    void ChooseScale(const Affine& newPlace)
    {
        restingFrames = newPlace == place ? restingFrames + 1 : 0;
        place = newPlace;
        const float seen = std::sqrt(std::abs(place.a * place.d - place.b * place.c));
        if (scale == 0)
            scale = seen > UsualScale() * 0.6f ? seen : UsualScale();
        else if (restingFrames == FramesToRest || seen > scale * 1.5f)
            scale = seen;
    }

    // How far a resting text has to move, in its own space, to lie on whole pixels.
    Vec2 ToWholePixels() const
    {
        const bool isUpright = place.b == 0 && place.c == 0 && place.a != 0 && place.d != 0;
        if (!isUpright || restingFrames == 0)
            return {};
        return { (std::round(place.tx) - place.tx) / place.a, (std::round(place.ty) - place.ty) / place.d };
    }
};

Text::Text()
    : cache(std::make_unique<Cache>())
{
}

Text::~Text() = default;

void Text::Changed()
{
    cache->isLaidOut = cache->isMeasured = false;
    Layout::Changed(GetNode());
}

void Text::SetValue(std::string_view newValue)
{
    if (value == newValue)
        return;
    value = newValue;
    Changed();
}

void Text::SetMarkup(bool reads)
{
    if (readsMarkup == reads)
        return;
    readsMarkup = reads;
    Changed();
}

void Text::SetFont(Font* newFont)
{
    if (font == newFont)
        return;
    font = newFont;
    Changed();
}

void Text::SetFontSize(float size)
{
    if (fontSize == size)
        return;
    fontSize = size;
    Changed();
}

void Text::SetOutline(const Color& color, float width)
{
    outlineColor = color;
    outlineWidth = width;
}

void Text::SetAlign(Align horizontal, VerticalAlign vertical)
{
    if (align == horizontal && verticalAlign == vertical)
        return;
    align = horizontal;
    verticalAlign = vertical;
    Changed();
}

void Text::Describe(Fields& field)
{
    Graphic::Describe(field);
    field("value", value);
    field("font", font);
    field("fontSize", fontSize);
    field("minFontSize", minFontSize);
    field("align", align, { "left", "center", "right", "start" });
    field("verticalAlign", verticalAlign, { "top", "middle", "bottom" });
    field("outlineColor", outlineColor);
    field("outlineWidth", outlineWidth);
    field("shadowColor", shadowColor);
    field("shadowOffset", shadowOffset);
    field("lineSpacing", lineSpacing);
    field("margin", margin);
    field("wraps", wraps);
    field("readsMarkup", readsMarkup);
    cache->isLaidOut = cache->isMeasured = false;
}

TextLayout::Options Text::OptionsFor(float size, float width) const
{
    return { .font = font,
        .readsMarkup = readsMarkup,
        .fontSize = fontSize,
        .lineSpacing = lineSpacing,
        .width = std::max(0.f, width / size) };
}

// Lays out at the largest size that fits into the room, and answers that size.
float Text::Fit(TextLayout& layout, Vec2 room) const
{
    const float largest = std::clamp(cache->legibleSize, fontSize, fontSize * MostGrowth);
    const float smallest = minFontSize > 0 ? std::min(minFontSize, fontSize) : fontSize;
    const auto widthAt = [&](float size) { return size > fontSize ? room.x * GrownWidth : room.x; };
    layout.lines.clear();
    const auto fitsAt = [&](float size) {
        // A line that has room is the same at every size.
        if (layout.lines.size() != 1 || layout.size.x * size > widthAt(size)) {
            TextLayout::Options options = OptionsFor(size, wraps ? widthAt(size) : 0);
            options.breaksWords = size <= smallest;
            layout.Compute(value, options);
        }
        return layout.size.x * size <= widthAt(size) + 0.5f && layout.size.y * size <= room.y + 0.5f;
    };
    if (fitsAt(largest) || smallest == largest)
        return largest;
    if (!wraps) {
        const float usual = std::min(room.x / layout.size.x, fontSize);
        const float fitting = std::max(usual, widthAt(largest) / layout.size.x);
        return std::clamp(std::min(fitting, room.y / layout.size.y), smallest, largest);
    }

    float fitting = smallest, tooLarge = largest;
    while (tooLarge - fitting > 1) {
        const float middle = std::round((fitting + tooLarge) / 2);
        (fitsAt(middle) ? fitting : tooLarge) = middle;
    }
    fitsAt(fitting);
    return fitting;
}

Text::Cache& Text::LaidOut() const
{
    Rect box = GetNode().LocalRect();
    box = Rect::Between({ box.x + margin, box.y }, { box.Max().x - margin, box.Max().y });
    const int fontsVersion = FontLibrary::Get().Version();
    const float legibleSize = LegibleSize();
    if (cache->isLaidOut && cache->box == box && cache->fontsVersion == fontsVersion
        && cache->legibleSize == legibleSize)
        return *cache;
    cache->isLaidOut = true;
    cache->legibleSize = legibleSize;
    cache->box = box;
    cache->fontsVersion = fontsVersion;

    const float size = cache->size = Fit(cache->layout, box.Size());
    if (wraps)
        ShareWords(cache->layout, value, OptionsFor(size, box.width), align == Align::Center);
    const bool startsAtRight = cache->layout.isRightToLeft;
    const Align side = align != Align::Start ? align : startsAtRight ? Align::Right : Align::Left;
    const Vec2 share { static_cast<float>(side) / 2, 1 - static_cast<float>(verticalAlign) / 2 };
    cache->layout.PlaceIn(box, share, size);
    cache->mesh.Forget();
    return *cache;
}

Rect Text::Bounds() const
{
    const Rect box = Graphic::Bounds();
    const Rect lines = LaidOut().layout.place;
    const float edge = outlineWidth + 2 * shadowOffset.Length() + fontSize / 2;
    const float sag = bendRadius > 0 ? lines.width * lines.width / (8 * bendRadius) : 0;
    const Vec2 margin { edge, edge + sag };
    const Vec2 min = lines.Min() - margin, max = lines.Max() + margin;
    return Rect::Between({ std::min(min.x, box.x), std::min(min.y, box.y) },
        { std::max(max.x, box.Max().x), std::max(max.y, box.Max().y) });
}

Vec2 Text::PreferredSize() const
{
    const float width = GetNode().LocalRect().width;
    const int fontsVersion = FontLibrary::Get().Version();
    if (cache->isMeasured && cache->measuredIn == width && cache->measuredFonts == fontsVersion)
        return cache->preferredSize;
    cache->isMeasured = true;
    cache->measuredIn = width;
    cache->measuredFonts = fontsVersion;

    static TextLayout layout;
    layout.Compute(value, OptionsFor(fontSize, 0));
    cache->preferredSize = layout.size * fontSize;
    if (wraps && width > 0 && cache->preferredSize.x > width) {
        layout.Compute(value, OptionsFor(fontSize, width));
        cache->preferredSize.y = layout.size.y * fontSize;
    }
    return cache->preferredSize;
}

Rect Text::Lines() const
{
    return LaidOut().layout.place;
}

std::string_view Text::Fault() const
{
    constexpr float Slack = 1.02f, SmallestShare = 0.6f;
    const Cache& text = LaidOut();
    const TextLayout& shown = text.layout;
    if (std::ranges::count(shown.letters, 0u, &TextLayout::Letter::glyph) > 0)
        return "has letters that no font has";
    if (shown.size.x > text.box.width * Slack)
        return "is wider than its place";
    if (shown.size.y > text.box.height * Slack && text.box.height > 0)
        return "is higher than its place";
    if (text.size < fontSize * SmallestShare)
        return "is much smaller than it should be";
    if (!wraps || shown.lines.size() < 2)
        return "";
    TextLayout whole;
    TextLayout::Options options = OptionsFor(text.size, text.box.width);
    options.breaksWords = false;
    whole.Compute(value, options);
    return whole.size.x * text.size > text.box.width * Slack ? "ends a line inside a word" : "";
}

void Text::Draw(Painter& painter, const Look& look)
{
    if (value.empty())
        return;
    Cache& text = LaidOut();
    text.ChooseScale(painter.ToPixels());
    if (text.scale == 0)
        return;
    text.mesh.Update(text.layout,
        { GetColor().WithAlpha(1), outlineColor, outlineWidth, shadowColor, shadowOffset, look.grey > 0,
            bendRadius },
        text.scale);

    const Vec2 shift = text.ToWholePixels();
    if (shift != Vec2 {})
        painter.SetSpace(GetNode().ToWorld() * Affine { 1, 0, 0, 1, shift.x, shift.y });
    // The letters and what lies behind them have their own colours.
    Look whole = look;
    whole.color = Tint().WithAlpha(look.color.a);
    text.mesh.Draw(painter, whole);
    for (const TextLayout::Picture& picture : text.layout.pictures)
        if (picture.sprite)
            painter.Sprite(*picture.sprite, picture.place, whole);
}
