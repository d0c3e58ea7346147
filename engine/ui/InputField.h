/// A text that the player types. A tap or code starts the typing; a tap elsewhere, the return key or escape ends it.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

enum class InputKind : uint8_t { Text, Integer, Decimal };

class InputField : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Ref<TextElement> label;
    Ref<Object> placeholder; ///< shown while there is no text
    InputKind kind = InputKind::Text;
    bool multiLine = false;     ///< the return key starts a line
    int characterLimit = 0;     ///< 0: none
    Event<std::string> changed; ///< by typing, pasting or code, never for the same text
    Event<std::string> ended;   ///< the player has finished

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    void StartTyping();
    void EndTyping();
    bool LooksPressed() const override { return isTyping; }
    /// Whether somebody types, or has just ended it: the keys of this frame mean nothing else.
    static bool TakesKeys();

    void OnCreated() override;
    void OnDisabled() override { EndTyping(); }
    void OnFrame() override;
    void OnPointerClick(const PointerEvent&) override;

private:
    bool IsTouchedElsewhere() const;
    void TakeKeys();
    void Insert(std::string_view typed);
    bool Accepts(char32_t letter) const;
    void Erase(size_t from, size_t to);
    void ShowText();
    size_t Before(size_t place) const;
    size_t After(size_t place) const;

    static inline constinit long lastTyping = -2; ///< frame

    std::string text;
    size_t caret = 0; ///< byte
    bool isTyping = false, isCaretShown = false;
    double typingSince = 0;
    HorizontalAlign alignment = HorizontalAlign::Left; ///< of the label while the text fits
};

} // namespace engine
