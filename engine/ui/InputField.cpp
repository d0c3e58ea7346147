#include "engine/ui/InputField.h"

#include "engine/base/Unicode.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/text/Markup.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectMask.h"
#include "engine/view/Screen.h"

#include <algorithm>
#include <array>

namespace engine {

DESCRIBE_ENUM(InputKind, Text, Search, Integer, Decimal)

DESCRIBE(InputField)
{
    BASES(Control, IPointerClick)
    FIELDS(text, label, placeholder, kind, multiLine, typesAtOnce, characterLimit, selection, changed, ended)
    CALLABLE(SetText, StartTyping, EndTyping)
}

namespace {

constexpr double BlinkSeconds = 0.5;

/// Returns true for the first byte of a character.
bool IsBegin(char byte) { return (byte & 0xC0) != 0x80; }

/// Returns how many characters a label shows for this text. A letter and its accents may be one character.
int CountShown(std::string_view text)
{
    std::vector<MarkedLetter> letters;
    std::vector<MarkupColor> colors;
    ReadMarkup(text, letters, colors);
    return int(letters.size());
}

/// Returns true if a key is held or was released in this frame. For keys like Ctrl, which may be released in the same
/// frame in which the other key was pressed.
bool IsDown(int key) { return Input::Get().IsHeld(key) || Input::Get().WentUp(key); }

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

std::string InputField::Selected() const
{
    return text.substr(std::min(caret, anchor), std::max(caret, anchor) - std::min(caret, anchor));
}

void InputField::OnCreated()
{
    if (label) {
        label->GetObject().GetOrAdd<RectMask>();
        label->wrap = multiLine;
    }
    ShowText();
}

void InputField::OnEnabled()
{
    if (typesAtOnce)
        StartTyping();
}

void InputField::SetText(const std::string& value)
{
    if (value == text)
        return;
    text = value;
    caret = anchor = text.size();
    ShowText();
    changed(text);
}

void InputField::StartTyping()
{
    if (isTyping || !IsInteractable())
        return;
    if (const Ref<InputField> other = InUse())
        other->EndTyping();
    inUse = this;
    isTyping = true;
    wasTyped = false;
    shownSince = Time::RealNow();
    caret = anchor = text.size();
    // Input methods open their window beside the field. Their coordinates begin at the top.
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

Ref<InputField> InputField::InUse() { return inUse && inUse->isTyping ? inUse : Ref<InputField>(); }

bool InputField::TakesKeys() { return lastTyping >= Time::FrameCount() - 1; }

void InputField::OnPointerClick(const PointerEvent& event)
{
    const size_t place = PlaceAt(event.position); // must come before StartTyping, which scrolls to the end of the text
    StartTyping();
    if (!isTyping)
        return;
    caret = anchor = place;
    shownSince = Time::RealNow();
    ShowText();
}

/// Returns the position of the letter whose left edge is nearest to a point of the screen.
size_t InputField::PlaceAt(Vec2 point) const
{
    const int shown = label ? label->PlaceAt(Canvas::ToLocal(label->GetObject(), point)) : TextLayout::All;
    size_t place = shown == TextLayout::All ? text.size() : 0;
    while (place < text.size() && CountShown(std::string_view(text).substr(0, place)) < shown)
        place = After(place);
    return place;
}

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
    // ReturnKey may already have called this function in this frame. The keys must not be used twice.
    if (!isTyping || std::exchange(lastTyping, Time::FrameCount()) == Time::FrameCount())
        return;
    if (!IsInteractable())
        return EndTyping();
    TakeKeys(); // also those that were struck in the same frame as a tap elsewhere
    if (IsTouchedElsewhere())
        EndTyping();
    const bool blinks = int((Time::RealNow() - shownSince) / BlinkSeconds) % 2 == 0;
    if (isTyping && (blinks != isCaretShown || !Input::Get().Composing().empty())) {
        isCaretShown = blinks;
        ShowText();
    }
}

void InputField::TakeKeys()
{
    const Input& input = Input::Get();
    MoveCaret();
    if (input.WasStruck(Key::Backspace) && input.Composing().empty())
        caret == anchor ? Replace(Before(caret), caret, "") : Insert("");
    if (input.WasStruck(Key::Delete))
        caret == anchor ? Replace(caret, After(caret), "") : Insert("");
    if (IsDown(Key::LeftControl) || IsDown(Key::RightControl))
        TakeCommands();
    if (!input.Typed().empty())
        Insert(input.Typed());
    if (input.WasStruck(Key::Return) && multiLine)
        Insert("\n");
    else if (input.WentDown(Key::Return) || input.WentDown(Key::Escape))
        EndTyping();
}

void InputField::TakeCommands()
{
    const Input& input = Input::Get();
    if (input.WentDown('a')) {
        anchor = 0;
        caret = text.size();
        ShowText();
    }
    const bool cuts = input.WentDown('x');
    if ((cuts || input.WentDown('c')) && caret != anchor)
        Clipboard::SetText(Selected());
    if (cuts)
        Insert("");
    if (input.WasStruck('v'))
        Insert(Clipboard::Text());
}

void InputField::MoveCaret()
{
    const Input& input = Input::Get();
    const bool selects = IsDown(Key::LeftShift) || IsDown(Key::RightShift);
    // Without Shift, an arrow key moves the caret to that end of the selection.
    const bool leaves = caret != anchor && !selects;
    size_t place = caret;
    if (input.WasStruck(Key::Left))
        place = leaves ? std::min(caret, anchor) : Before(caret);
    if (input.WasStruck(Key::Right))
        place = leaves ? std::max(caret, anchor) : After(caret);
    if (input.WasStruck(Key::Home))
        place = caret > 0 ? text.rfind('\n', caret - 1) + 1 : 0; // npos + 1 is 0
    if (input.WasStruck(Key::End))
        place = std::min(text.find('\n', caret), text.size());
    const bool isAsked = std::ranges::any_of(std::array{Key::Left, Key::Right, Key::Home, Key::End},
                                             [&](int key) { return input.WasStruck(key); });
    if (!isAsked)
        return;
    caret = place;
    if (!selects)
        anchor = caret;
    shownSince = Time::RealNow();
    ShowText();
}

bool InputField::Accepts(char32_t letter) const
{
    if (letter < ' ' || letter == 127)
        return letter == '\n' && multiLine;
    if (kind == InputKind::Text || kind == InputKind::Search)
        return true;
    const bool isDigit = letter >= '0' && letter <= '9';
    const bool isSign = letter == '-' && caret == 0 && text.find('-') == std::string::npos;
    return isDigit || isSign || (kind == InputKind::Decimal && letter == '.' && text.find('.') == std::string::npos);
}

/// Replaces a part of the text with the typed letters that the field accepts. If it accepts none of them, the part
/// isn't deleted.
void InputField::Replace(size_t from, size_t to, std::string_view typed)
{
    const std::string old = text;
    const size_t oldCaret = std::exchange(caret, from);
    text.erase(from, to - from);
    size_t count = size_t(std::count_if(text.begin(), text.end(), IsBegin));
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
    if (caret == from && !typed.empty()) {
        text = old;
        caret = oldCaret;
        return;
    }
    anchor = caret;
    shownSince = Time::RealNow();
    ShowText();
    if (text == old)
        return;
    wasTyped = true;
    changed(text);
}

void InputField::ShowText()
{
    const std::string& composing = Input::Get().Composing();
    if (placeholder)
        placeholder->SetActive(text.empty() && composing.empty());
    if (!label)
        return;
    label->caret.reset();
    if (!isTyping)
        return label->SetText(text);
    caret = std::min(caret, text.size());
    anchor = std::min(anchor, text.size());
    const std::string before = text.substr(0, caret) + composing;
    label->SetText(before + text.substr(caret));
    const int place = CountShown(before);
    const bool selects = caret != anchor && composing.empty();
    label->caret = {place, selects ? CountShown(text.substr(0, anchor)) : place, isCaretShown, selection};
}

} // namespace engine
