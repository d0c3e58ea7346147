/// A text that the player types. A tap starts the typing where it falls, code at the end; a tap elsewhere, the return
/// key or escape ends it.
/// Shift selects; Ctrl with A, C, X and V does what it does everywhere.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

enum class InputKind : uint8_t {
    Text,
    Search, ///< finds while one types: the return key sends nothing
    Integer,
    Decimal
};

class InputField : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Ref<TextElement> label;
    Ref<Object> placeholder; ///< shown while there is no text
    InputKind kind = InputKind::Text;
    bool multiLine = false;                   ///< the return key starts a line
    bool typesAtOnce = false;                 ///< takes letters as soon as its window is there
    int characterLimit = 0;                   ///< 0: none
    Color selection{0.35f, 0.5f, 0.9f, 0.6f}; ///< behind the letters
    Event<std::string> changed;               ///< by typing, pasting or code, never for the same text
    Event<std::string> ended;                 ///< the player has finished

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    void StartTyping();
    void EndTyping();
    bool LooksPressed() const override { return isTyping; }
    static Ref<InputField> InUse();
    /// It takes letters by itself, and nobody has typed any.
    bool IsUntouched() const { return typesAtOnce && !wasTyped; }
    /// Whether somebody types, or has just ended it: the keys of this frame mean nothing else.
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

    static inline constinit long lastTyping = -2; ///< frame
    static inline constinit Ref<InputField> inUse;

    std::string text;
    size_t caret = 0, anchor = 0; ///< bytes; what lies between them is selected
    bool isTyping = false, wasTyped = false, isCaretShown = false;
    double shownSince = 0; ///< the caret: it blinks while nothing happens
};

} // namespace engine
