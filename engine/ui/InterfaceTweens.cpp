/*
 * Builds each tween from a target value and a way to read and write the current one, either a
 * pointer to a field or a pair of lambdas, so a tween starts from whatever the element shows.
 */
#include "engine/ui/InterfaceTweens.h"

#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/view/SpriteRenderer.h"

namespace engine {

namespace {

/// Changes only the alpha, because another tween may change the colour at the same time.
template<class T> Tween FadeAny(Ref<T> shown, float toAlpha, float seconds)
{
    // The lambdas capture the reference by value, because the parameter `shown` ends with this
    // call.
    return Change(
        shown, [shown] { return shown->color.a; }, toAlpha, seconds, [shown](float alpha) { shown->color.a = alpha; });
}

} // namespace

Tween Fade(Ref<Graphic> graphic, float toAlpha, float seconds) { return FadeAny(graphic, toAlpha, seconds); }

Tween Fade(Ref<SpriteRenderer> sprite, float toAlpha, float seconds) { return FadeAny(sprite, toAlpha, seconds); }

// This moves the whole colour, alpha included, so a Fade of the same graphic at the same time
// would compete for the alpha.
Tween Colorize(Ref<Graphic> graphic, Color to, float seconds) { return Change(graphic, &Graphic::color, to, seconds); }

Tween Colorize(Ref<SpriteRenderer> sprite, Color to, float seconds)
{
    return Change(sprite, &SpriteRenderer::color, to, seconds);
}

Tween FillTo(Ref<Image> image, float amount, float seconds)
{
    return Change(image, &Image::fillAmount, amount, seconds);
}

Tween SlideTo(Ref<Slider> slider, float value, float seconds)
{
    // A slider's value is read and written through its methods, not through a field.
    return Change(
        slider, [slider] { return slider->Value(); }, value, seconds, [slider](float now) { slider->SetValue(now); });
}

Tween ScrollTo(Ref<ScrollView> view, Vec2 position, float seconds)
{
    return Change(
        view, [view] { return view->Position(); }, position, seconds, [view](Vec2 now) { view->SetPosition(now); });
}

} // namespace engine
