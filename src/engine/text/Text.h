#pragma once

#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"
#include "engine/widgets/Graphic.h"

#include <memory>
#include <string>

// Text in a node's rectangle, in any of the game's languages, on screens and in the worlds of boards and
// rooms. Markup: <color=#RRGGBB>…</color>, <size=N>…</size>, <b>…</b>, <i>…</i>, <sprite name=N> for a
// picture in the line.
class Text final : public Graphic {
public:
    Text();
    ~Text() override;

    enum class Align { Left, Center, Right, Start }; // it starts at the left, Arabic at the right
    enum class VerticalAlign { Top, Middle, Bottom };

    const std::string& Value() const { return value; }
    // An equal text costs nothing.
    void SetValue(std::string_view newValue);
    // What others wrote, such as a player's name, is drawn as it stands.
    void SetMarkup(bool reads);
    Font* GetFont() const { return font; }
    void SetFont(Font* newFont);
    float FontSize() const { return fontSize; }
    void SetFontSize(float size);
    void SetOutline(const Color& color, float width);
    void SetBendRadius(float radius) { bendRadius = radius; } // see TextMesh
    Align HorizontalAlign() const { return align; }
    void SetAlign(Align horizontal, VerticalAlign vertical);

    void Draw(Painter& painter, const Look& look) override;
    Rect Bounds() const override; // with what stands out of the rectangle
    // Its width on as few lines as it can have, and its height in the node's present width.
    Vec2 PreferredSize() const override;
    void Describe(Fields& field) override;
    Rect Lines() const; // where its letters are, in the node's space
    // What a reader would complain of, for tests and tools; "" when all is well.
    std::string_view Fault() const;

private:
    struct Cache;
    void Changed();
    Cache& LaidOut() const;
    float Fit(TextLayout& layout, Vec2 room) const;
    TextLayout::Options OptionsFor(float size, float width) const;

    std::string value;
    Ref<Font> font;
    float fontSize = 40;
    float minFontSize = 0; // above 0: shrinks from fontSize down to it until the text fits
    Align align = Align::Center;
    VerticalAlign verticalAlign = VerticalAlign::Middle;
    Color outlineColor { 0, 0, 0, 1 };
    float outlineWidth = 0;
    Color shadowColor { 0, 0, 0, 0 };
    Vec2 shadowOffset { 0, -3 };
    float lineSpacing = 1;
    float margin = 0; // that it leaves free at its left and right
    float bendRadius = 0;
    bool wraps = true;
    bool readsMarkup = true;
    std::unique_ptr<Cache> cache; // how the text was last laid out and drawn
};
