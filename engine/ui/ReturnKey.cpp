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
#include "engine/ui/List.h"

#include <algorithm>

namespace engine {

DESCRIBE(ReturnKey) { FIELDS(look, prices) }

void ReturnKey::OnCreated()
{
    static const bool once = [] {
        World::Get().On(
            Phase::Interface,
            [] {
                if (const Ref<ReturnKey> way = FindFirst<ReturnKey>(); way && Input::Get().WentDown(Key::Return))
                    way->Press();
            },
            1);
        return true;
    }();
    (void)once;
}

/// Nothing lies over its middle, it is on the screen, and the player can have seen it.
static bool CanBeReached(const Button& button)
{
    const Vec2 middle = Canvas::ScreenPoint(button.GetObject(), button.GetTransform().LocalRect().Center());
    const std::vector<Ref<Graphic>> hits = UiHits(middle);
    return !hits.empty() && hits.front()->GetObject().IsBelow(button.GetObject()) &&
           Interface::Get().TakesClick(middle);
}

bool ReturnKey::HasPrice(const Button& button) const
{
    return std::ranges::any_of(button.GetObject().AllInChildren<Image>(), [this](const Ref<Image>& image) {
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

void ReturnKey::Press() const
{
    const Ref<InputField> field = InputField::InUse();
    if (isTypedElsewhere || (field && (field->multiLine || field->kind == InputKind::Search)))
        return;
    const Ref<KeyStop> marked = ArrowKeys::Marked();
    Ref<Button> button = marked ? marked->Get<Button>() : Ref<Button>();
    if (!button || !CanBeReached(*button))
        button = BrightButton();
    if (!button)
        return;
    Input::Get().UseUp(Key::Return);
    if (field) {
        field->OnFrame(); // a slow frame brings the last letters together with the key
        field->EndTyping();
    }
    Interface::Click(&button->GetObject());
}

} // namespace engine
