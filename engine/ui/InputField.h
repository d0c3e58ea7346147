/// A text field. A tap starts the typing at the tapped position, and StartTyping at the end of the text. A tap
/// elsewhere or Escape ends it. In a field with a single line, the return key ends it, too.
/// Shift selects; Ctrl with A, C, X and V selects everything, copies, cuts and pastes.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

enum class InputKind : uint8_t {
    Text,
    Search, ///< for searching while the player types: the return key only ends the typing
    Integer,
    Decimal
};

class InputField : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Ref<TextElement> label;
    Ref<Object> placeholder; ///< shown while there is no text
    InputKind kind = InputKind::Text;
    bool multiLine = false;                   ///< the return key begins a new line
    bool typesAtOnce = false;                 ///< typing starts as soon as the field appears
    int characterLimit = 0;                   ///< 0 for no limit
    Color selection{0.35f, 0.5f, 0.9f, 0.6f}; ///< colour behind selected letters
    Event<std::string> changed;               ///< called when typing, pasting or code changes the text
    Event<std::string> ended;                 ///< called when the typing ends

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    void StartTyping();
    void EndTyping();
    bool LooksPressed() const override { return isTyping; }
    static Ref<InputField> InUse();
    /// Returns true if the typing started by itself, and the player hasn't typed anything yet.
    bool IsUntouched() const { return typesAtOnce && !wasTyped; }
    /// Returns true if the player is typing or has just stopped. The keys of this frame must then have no other effect.
    static bool TakesKeys();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { EndTyping(); }
    void OnFrame() override;
    void OnPointerClick(const PointerEvent&) override;

private:
    bool IsTouchedElsewhere() const;
    void TakeKeys();
    void TakeCommands();
    void MoveCaret();
    void Insert(std::string_view typed) { Replace(std::min(caret, anchor), std::max(caret, anchor), typed); }
    void Replace(size_t from, size_t to, std::string_view typed);
    bool Accepts(char32_t letter) const;
    void ShowText();
    std::string Selected() const;
    size_t Before(size_t place) const;
    size_t After(size_t place) const;
    size_t PlaceAt(Vec2 point) const;

    static inline constinit long lastTyping = -2; ///< the last frame in which a field was in use
    static inline constinit Ref<InputField> inUse;

    std::string text;
    size_t caret = 0, anchor = 0; ///< in bytes; the text between them is selected
    bool isTyping = false, wasTyped = false, isCaretShown = false;
    double shownSince = 0; ///< when the caret was last moved; it blinks from then on
};

} // namespace engine
