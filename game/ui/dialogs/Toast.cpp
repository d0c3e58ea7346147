#include "game/ui/dialogs/Toast.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

namespace rvx {

using namespace engine;

DESCRIBE(Toast)
{
    FIELDS(startPosition)
    RUNTIME(infoText)
}

void Toast::showToast(Ref<IToastCache> takesBack, std::string_view text, OwnedCall whenDone)
{
    constexpr float Rise = 50, RiseTime = 2.5f;
    onDone = std::move(whenDone);
    cache = takesBack;
    infoText = text;
    label = GetObject().GetInChildren<Label>(true);
    RectShape shape = *GetTransform().Shape();
    shape.anchoredPosition = {0, startPosition};
    GetTransform().SetShape(shape);
    label->SetText(text);

    // The label's own fitter needs a layout first. Also in pause, when the toast stands still.
    CallLater(this, 2 * Time::FixedStep, [this] { FitToText(); }).Unscaled();
    GetObject().SetLastSibling();
    KillTweens(&GetObject());
    MoveAnchoredY(&GetObject(), startPosition + Rise, RiseTime).Ease(Ease::OutQuad).OnComplete([this] {
        OnComplete();
    });
}

void Toast::FitToText()
{
    constexpr Vec2 Margin{10, 10};
    GetTransform().SetSize(label->GetTransform().Size() + Margin);
}

void Toast::OnComplete()
{
    GetObject().SetActive(false);
    cache->backToCache(&GetObject());
    OwnedCall(std::move(onDone))();
}

} // namespace rvx
