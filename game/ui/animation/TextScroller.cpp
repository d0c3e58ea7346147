/*
 * Repeats the label's text if wanted, then moves it from one edge of the parent to the other in
 * endless passes. Init saves the resting position once, and Stop returns the text to it.
 */
#include "game/ui/animation/TextScroller.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/view/Screen.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(TextScroller)
{
    FIELDS(uiText, speed, moveRight, numberTextDupplicate, offsetX, auToStart, offsetOverflow)
    CALLABLE(OnTextChange, Stop)
}

void TextScroller::OnStarted()
{
    if (auToStart)
        OnTextChange();
}

void TextScroller::Init()
{
    if (!std::exchange(isInitialized, true))
        initialLocalPosition = uiText->GetTransform().LocalPosition();
}

void TextScroller::Stop()
{
    pass.Kill();
    uiText->GetTransform().SetLocalPosition(initialLocalPosition);
}

bool TextScroller::IsOverflow() const
{
    return uiText->PreferredWidth() > uiText->GetTransform().Size().x + offsetOverflow;
}

void TextScroller::OnTextChange()
{
    pass.Kill();
    const std::string once = uiText->Text();
    std::string text = once;
    // The loop starts at 1 because the text already holds one copy: a count of 3 turns "La" into
    // "La La La".
    for (int i = 1; i < numberTextDupplicate; ++i)
        text += " " + once;
    uiText->SetText(text);
    if (speed > 0)
        Pass();
}

void TextScroller::Pass()
{
    const float width = uiText->PreferredWidth();
    const Ref<Object> window = uiText->GetObject().Parent();
    const float room = window && window->transform.Shape() ? window->transform.Size().x : float(Screen::Width());
    const float start = moveRight ? -width : room + offsetX, end = moveRight ? room : -width;
    RectShape shape = *uiText->GetTransform().Shape();
    shape.anchoredPosition.x = start;
    uiText->GetTransform().SetShape(shape);
    // Moving left with a room of 400, a width of 600 and no offset, the text goes from 400 to
    // -600. At speed 1 these 1000 units take 5 seconds.
    pass = MoveAnchoredX(uiText, end, std::abs(end - start) / speed / 200);
    // Each pass starts the next one, which measures the text and the parent again.
    pass.Ease(Ease::Linear).OnComplete([this] { Pass(); });
}

} // namespace rvx
