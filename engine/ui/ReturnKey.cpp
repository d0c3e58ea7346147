#include "engine/ui/ReturnKey.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"
#include "engine/ui/KeyStops.h"
#include "engine/ui/List.h"

#include <algorithm>

namespace engine {

DESCRIBE(ReturnKey) { FIELDS(look, prices) }

void ReturnKey::OnCreated()
{
    static const auto follow = [] {
        if (const Ref<ReturnKey> way = FindFirst<ReturnKey>(); way && Input::Get().WentDown(Key::Return))
            way->Press();
    };
    static const InFrame inFrame(Phase::Interface, follow, 1);
}

/// Returns true if the middle of the button is on the screen and not covered, and if the player has had time to see the
/// button.
static bool CanBeReached(const Button& button)
{
    const Vec2 middle = Canvas::ScreenPoint(button.GetObject(), button.GetTransform().LocalRect().Center());
    const std::vector<Ref<Graphic>> hits = UiHits(middle);
    return !hits.empty() && hits.front()->GetObject().IsBelow(button.GetObject()) &&
           Interface::Get().TakesClick(middle);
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

static Ref<Control> MarkedControl()
{
    const KeyStops stops;
    const KeyStop* marked = stops.Find(ArrowKeys::Marked());
    return marked && Interface::Get().TakesClick(marked->place.Center()) ? marked->control : Ref<Control>();
}

void ReturnKey::Press() const
{
    const Ref<InputField> field = InputField::InUse();
    if (isTypedElsewhere || (field && (field->multiLine || field->kind == InputKind::Search)))
        return;
    const Ref<Control> marked = MarkedControl();
    const Ref<Control> control = marked && marked != field ? marked : Ref<Control>(BrightButton());
    if (!control)
        return;
    Input::Get().HideKeyPress(Key::Return);
    if (field) {
        field->OnFrame(); // a slow frame may contain the last letters together with the return key
        field->EndTyping();
    }
    if (auto* marks = dynamic_cast<InputField*>(control.Get()))
        return marks->StartTyping();
    Interface::Click(&control->GetObject());
}

} // namespace engine
