#include "engine/ui/ReturnKey.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"
#include "engine/ui/KeyStops.h"
#include "engine/ui/List.h"
#include "engine/ui/Slider.h"

#include <algorithm>

namespace engine {

DESCRIBE(ReturnKey)
{
    FIELDS(look, prices)
    ORDER(10) // after components that use the space bar
}

void ReturnKey::OnCreated()
{
    static const auto follow = [] {
        if (const Ref<ReturnKey> way = FindFirst<ReturnKey>(); way && Input::Get().WentDown(Key::Return))
            way->Press(Key::Return);
    };
    static const InFrame inFrame(Phase::Interface, follow, 1);
}

void ReturnKey::Pause()
{
    constexpr double PauseTime = 2; // seconds
    pausedUntil = Time::RealNow() + PauseTime;
}

void ReturnKey::OnFrame()
{
    if (std::ranges::any_of(Input::Get().KeysDown(), [](int key) { return key != Key::Return && key != Key::Space; }))
        pausedUntil = 0;
    if (Input::Get().WentDown(Key::Space) && !Input::Get().IsFinger(Key::Space) && !InputField::TakesKeys())
        Press(Key::Space);
}

static Vec2 MiddleOf(const Control& control)
{
    return Canvas::ScreenPoint(control.GetObject(), control.GetTransform().LocalRect().Center());
}

/// Returns true if the middle of the button is on the screen and not covered.
static bool CanBeReached(const Button& button)
{
    const std::vector<Ref<Graphic>> hits = UiHits(MiddleOf(button));
    return !hits.empty() && hits.front()->GetObject().IsBelow(button.GetObject());
}

bool ReturnKey::HasPrice(const Control& control) const
{
    return std::ranges::any_of(control.GetObject().AllInChildren<Image>(), [this](const Ref<Image>& image) {
        return std::ranges::find(prices, image->sprite) != prices.end();
    });
}

Ref<Button> ReturnKey::BrightButton() const
{
    Ref<Button> found;
    for (const Ref<Button>& button : FindAll<Button>()) {
        const Ref<Image> image = button->Get<Image>();
        const bool isBright = image && image->sprite == look && !button->GetObject().GetInParents<CellView>();
        if (!isBright || HasPrice(*button) || !button->IsInteractable() || !CanBeReached(*button))
            continue;
        if (found)
            return {};
        found = button;
    }
    return found;
}

/// Returns true if the player chooses a value of the control with the arrow keys or by typing. Return then presses the
/// bright button, if there is one.
static bool HasValue(const Control& control)
{
    return &control == InputField::InUse().Get() || dynamic_cast<const Slider*>(&control) || control.Get<KeySteps>();
}

void ReturnKey::Press(int key)
{
    const Ref<InputField> field = InputField::InUse();
    if (isTypedElsewhere || (field && (field->multiLine || field->kind == InputKind::Search)))
        return;
    const KeyStops stops;
    const KeyStop* marked = stops.Find(ArrowKeys::Marked());
    const Ref<Button> bright = BrightButton();
    if (marked && HasValue(*marked->control) && (bright || marked->control == field))
        marked = nullptr;
    const Ref<Control> control = marked ? marked->control : Ref<Control>(bright);
    const bool isPaused = Time::RealNow() < pausedUntil;
    const bool hasEffect = control && Interface::Get().TakesClick(marked ? marked->place.Center() : MiddleOf(*control));
    if (isPaused && !hasEffect)
        Pause();
    if (isPaused || !hasEffect)
        return;
    Input::Get().HideKeyPress(key);
    if (field) {
        field->OnFrame(); // a slow frame may contain the last letters together with the return key
        field->EndTyping();
    }
    if (auto* marks = dynamic_cast<InputField*>(control.Get()))
        return marks->StartTyping();
    Interface::Click(&control->GetObject());
    // If the dialog stays open, for example because a name is too short, the player can go on typing.
    if (field && field->IsRunning() && !Interface::Get().IsCovered(*field))
        field->StartTyping();
}

} // namespace engine
