/// Texts of the interface. Both kinds can do the same and understand `<color=#FF8800>`; they are told apart because
/// each has its own fonts when the language changes.
#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutContent.h"

#include <optional>

namespace engine {

/// What the text of a field in use shows besides its letters.
struct TextCaret {
    int place = 0, anchor = 0; ///< in characters; what lies between them is selected
    bool isShown = true;       ///< it blinks
    Color selection;
};

class TextElement : public Graphic, public ILayoutContent {
public:
    void Describe(Describer&);
    TextElement() { touchable = false; }

    std::string font; ///< its resource name; "" is the text face
    float size = 40;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;
    float lineSpacing = 1;
    bool wrap = true;
    bool shorten = false; ///< what doesn't fit ends with three dots

    bool bestFit = false; ///< as large as fits, between the two
    float smallestSize = 16, largestSize = 40;

    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow; ///< distance; (0, 0) is none
    float shadowSoftness = 0;
    Color shadowColor{0, 0, 0, 0.5f};

    std::optional<TextCaret> caret; ///< of a text larger than its box, the part around it is shown

    const std::string& Text() const { return text; }
    void SetText(std::string_view value);
    void SetFont(std::string name) { font = std::move(name); }
    /// Shows only the first characters, where they stand in the whole text; TextLayout::All shows them all.
    void SetRevealed(int characters);
    int Characters();
    /// Before which character a point of the element lies; TextLayout::All while the text hasn't been drawn.
    int PlaceAt(Vec2 point) const;

    float PreferredWidth() const; ///< on one line
    float PreferredHeight() const;

    void Draw(Painter& painter) override;
    float ContentSize(int axis) const override;

private:
    TextStyle Style() const;
    TextLayout& Layout() const;
    Vec2 WayIntoView(const Rect& box) const;
    void DrawCaret(Painter& painter, const Affine& toWorld) const;

    std::string text;
    int revealed = TextLayout::All;
    mutable TextLayout layout;
    mutable std::string foundName; ///< of the font below
    mutable Font* foundFont = nullptr;
    unsigned drawnVersion = 0;
};

class Label : public TextElement {
public:
    void Describe(Describer&);
};

class RichLabel : public TextElement {
public:
    void Describe(Describer&);
};

} // namespace engine
