#include "game/ui/dialogs/Toast.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

constexpr float Rise = 50, RiseTime = 2.5f;

DESCRIBE(Toast)
{
    FIELDS(startPosition)
    RUNTIME(infoText)
}

void Toast::showToast(Ref<IToastCache> takesBack, std::string_view text, OwnedCall whenDone)
{
    onDone = std::move(whenDone);
    cache = takesBack;
    infoText = text;
    label = GetObject().GetInChildren<Label>(true);
    label->SetText(text);
    FitToText();
    place = FindPlace();
    RectShape shape = *GetTransform().Shape();
    shape.anchoredPosition = {0, place};
    GetTransform().SetShape(shape);
    GetObject().SetLastSibling();
    KillTweens(&GetObject());
    MoveAnchoredY(&GetObject(), place + Rise, RiseTime)
        .Ease(Ease::OutQuad)
        .Unscaled() // also moves while the game is paused
        .OnComplete([this] { OnComplete(); });
}

void Toast::FitToText()
{
    constexpr Vec2 Margin{10, 10};
    GetTransform().SetSize(label->GetTransform().Size() + Margin);
}

/// Returns the lowest start from which this toast doesn't meet another one on its way.
float Toast::FindPlace() const
{
    constexpr float Gap = 50; // the background of a toast is a little larger than its element
    std::vector<Ref<Toast>> others = GetObject().Parent()->AllInChildren<Toast>();
    std::ranges::sort(others, {}, [](const Ref<Toast>& toast) { return toast->place; });
    float free = startPosition;
    for (const Ref<Toast>& other : others) {
        const float distance = (GetTransform().Size().y + other->GetTransform().Size().y) / 2 + Rise + Gap;
        if (&*other != this && std::abs(other->place - free) < distance)
            free = other->place + distance;
    }
    return free;
}

void Toast::OnComplete()
{
    GetObject().SetActive(false);
    cache->backToCache(&GetObject());
    OwnedCall(std::move(onDone))();
}

} // namespace rvx
