#include "engine/ui/InputField.h"

#include "engine/base/Unicode.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectMask.h"
#include "engine/view/Screen.h"

namespace engine {

DESCRIBE_ENUM(InputKind, Text, Integer, Decimal)

DESCRIBE(InputField)
{
    BASES(Control, IPointerClick)
    FIELDS(text, label, placeholder, kind, multiLine, characterLimit, changed, ended)
    CALLABLE(SetText, StartTyping, EndTyping)
}

namespace {

constexpr double BlinkSeconds = 0.5;

/// Begins of characters: all other bytes continue one.
bool IsBegin(char byte) { return (byte & 0xC0) != 0x80; }

} // namespace

size_t InputField::Before(size_t place) const
{
    while (place > 0 && !IsBegin(text[--place])) {
    }
    return place;
}

size_t InputField::After(size_t place) const
{
    while (place < text.size() && ++place < text.size() && !IsBegin(text[place])) {
    }
    return place;
}

void InputField::OnCreated()
{
    if (label) {
        label->GetObject().GetOrAdd<RectMask>();
        alignment = label->horizontal;
        label->wrap = multiLine;
    }
    ShowText();
}

void InputField::SetText(const std::string& value)
{
    if (value == text)
        return;
    text = value;
    caret = text.size();
    ShowText();
    changed(text);
}

void InputField::StartTyping()
{
    if (isTyping || !IsInteractable())
        return;
    isTyping = true;
    typingSince = Time::RealNow();
    caret = text.size();
    // Input methods open beside the field. They count from the top.
    const Rect own = GetTransform().LocalRect(), screen = Screen::Area();
    const Vec2 low = Canvas::ScreenPoint(GetObject(), {own.x, own.y});
    const Vec2 high = Canvas::ScreenPoint(GetObject(), {own.Right(), own.Top()});
    Input::Get().StartTyping({screen.x + low.x, screen.height - high.y, high.x - low.x, high.y - low.y});
    ShowText();
}

void InputField::EndTyping()
{
    if (!isTyping)
        return;
    isTyping = false;
    Input::Get().StopTyping();
    ShowText();
    ended(text);
}

bool InputField::TakesKeys() { return lastTyping >= Time::FrameCount() - 1; }

void InputField::OnPointerClick(const PointerEvent&) { StartTyping(); }

bool InputField::IsTouchedElsewhere() const
{
    for (const Touch& touch : Input::Get().Touches()) {
        if (touch.phase != TouchPhase::Began)
            continue;
        Ref<Object> target = Interface::Get().PressedBy(touch.finger);
        if (!target || !target->IsBelow(GetObject()))
            return true;
    }
    return false;
}

void InputField::OnFrame()
{
    if (!isTyping)
        return;
    lastTyping = Time::FrameCount();
    if (!IsInteractable() || IsTouchedElsewhere())
        return EndTyping();
    TakeKeys();
    const bool blinks = int((Time::RealNow() - typingSince) / BlinkSeconds) % 2 == 0;
    if (isTyping && (blinks != isCaretShown || !Input::Get().Composing().empty())) {
        isCaretShown = blinks;
        ShowText();
    }
}

void InputField::TakeKeys()
{
    const Input& input = Input::Get();
    const bool control = input.IsHeld(Key::LeftControl) || input.IsHeld(Key::RightControl);
    if (input.WentDown(Key::Left))
        caret = Before(caret);
    if (input.WentDown(Key::Right))
        caret = After(caret);
    if (input.WentDown(Key::Home))
        caret = 0;
    if (input.WentDown(Key::End))
        caret = text.size();
    if (input.WentDown(Key::Backspace) && input.Composing().empty())
        Erase(Before(caret), caret);
    if (input.WentDown(Key::Delete))
        Erase(caret, After(caret));
    if (control && input.WentDown('c'))
        Clipboard::SetText(text);
    if (control && input.WentDown('v'))
        Insert(Clipboard::Text());
    else if (!input.Typed().empty())
        Insert(input.Typed());
    if (input.WentDown(Key::Return) && multiLine)
        Insert("\n");
    else if (input.WentDown(Key::Return) || input.WentDown(Key::Escape))
        EndTyping();
    else if (input.WentDown(Key::Left) || input.WentDown(Key::Right) || input.WentDown(Key::Home) ||
             input.WentDown(Key::End))
        ShowText();
}

bool InputField::Accepts(char32_t letter) const
{
    if (letter < ' ' || letter == 127)
        return letter == '\n' && multiLine;
    if (kind == InputKind::Text)
        return true;
    const bool isDigit = letter >= '0' && letter <= '9';
    const bool isSign = letter == '-' && caret == 0 && text.find('-') == std::string::npos;
    return isDigit || isSign || (kind == InputKind::Decimal && letter == '.' && text.find('.') == std::string::npos);
}

void InputField::Insert(std::string_view typed)
{
    size_t count = size_t(std::count_if(text.begin(), text.end(), IsBegin));
    const std::string old = text;
    for (size_t place = 0; place < typed.size();) {
        const char32_t letter = NextCharacter(typed, place);
        if (!Accepts(letter) || (characterLimit > 0 && count >= size_t(characterLimit)))
            continue;
        std::string bytes;
        AppendCharacter(bytes, letter);
        text.insert(caret, bytes);
        caret += bytes.size();
        ++count;
    }
    if (text == old)
        return;
    ShowText();
    changed(text);
}

void InputField::Erase(size_t from, size_t to)
{
    if (from == to)
        return;
    text.erase(from, to - from);
    caret = from;
    ShowText();
    changed(text);
}

/// The caret is a letter of the shown text, so it stands right in any script, line and alignment.
void InputField::ShowText()
{
    const std::string& composing = Input::Get().Composing();
    if (placeholder)
        placeholder->SetActive(text.empty() && !isTyping);
    if (!label)
        return;
    if (!isTyping) {
        label->horizontal = alignment;
        return label->SetText(text);
    }
    caret = std::min(caret, text.size());
    std::string shown = text.substr(0, caret) + composing + (isCaretShown ? "|" : "<color=#0000>|</color>");
    label->SetText(shown);
    // Of a long line the part before the caret stays in view.
    const bool fits = multiLine || label->PreferredWidth() <= label->GetTransform().Size().x;
    label->SetText(fits ? shown + text.substr(caret) : shown);
    label->horizontal = fits ? alignment : HorizontalAlign::Right;
}

} // namespace engine
