/// Texts of the interface. Label and RichLabel have the same functions, and both understand `<color=#FF8800>`. They are
/// two classes because each has its own fonts when the language changes.
#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutContent.h"

#include <optional>

namespace engine {

/// The caret and the selection in the text of a field that is in use.
struct TextCaret {
    int place = 0, anchor = 0; ///< in characters; the text between them is selected
    bool isShown = true;       ///< false in the pauses while it blinks
    Color selection;
};

class TextElement : public Graphic, public ILayoutContent {
public:
    void Describe(Describer&);
    TextElement() { touchable = false; }

    std::string font; ///< its resource name; "" for the text font
    float size = 40;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;
    float lineSpacing = 1;
    bool wrap = true;
    bool shorten = false; ///< text that doesn't fit is cut and ends with three dots

    bool bestFit = false; ///< uses the largest size from `smallestSize` to `largestSize` at which the text fits
    float smallestSize = 16, largestSize = 40;

    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow; ///< offset; there is no shadow if this is (0, 0) and the softness is 0
    float shadowSoftness = 0;
    Color shadowColor{0, 0, 0, 0.5f};

    std::optional<TextCaret> caret; ///< if the text is larger than its box, the part around the caret is shown

    const std::string& Text() const { return text; }
    void SetText(std::string_view value);
    void SetFont(std::string name) { font = std::move(name); }
    /// Shows only the first characters, at their positions in the whole text. TextLayout::All shows the whole text.
    void SetRevealed(int characters);
    int Characters();
    /// Returns the position between two characters that is nearest to a point of the element, or TextLayout::All if the
    /// text hasn't been drawn yet.
    int PlaceAt(Vec2 point) const;

    float PreferredWidth() const; ///< without wrapping
    float PreferredHeight() const;

    void Draw(Painter& painter) override;
    float ContentSize(int axis) const override;

private:
    TextStyle Style() const;
    TextLayout& Layout() const;
    Vec2 ScrollToCaret(const Rect& box) const;
    void DrawCaret(Painter& painter, const Affine& toWorld) const;
    float ScaleOfLetters(float scale);

    std::string text;
    int revealed = TextLayout::All;
    mutable TextLayout layout;
    mutable std::string foundName; ///< the name for which `foundFont` was found
    mutable Font* foundFont = nullptr;
    unsigned drawnVersion = 0;
    float drawnScale = 0, restingScale = 0; ///< relative to the canvas; 0: not known yet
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
