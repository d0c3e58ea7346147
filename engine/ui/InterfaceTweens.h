/// Tweens that change how elements and sprites look, and that move sliders and scroll views.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace engine {

class ScrollView;
class Slider;
class SpriteRenderer;

Tween Fade(Ref<Graphic> graphic, float toAlpha, float seconds);
Tween Fade(Ref<SpriteRenderer> sprite, float toAlpha, float seconds);
Tween Colorize(Ref<Graphic> graphic, Color to, float seconds);
Tween Colorize(Ref<SpriteRenderer> sprite, Color to, float seconds);
Tween FillTo(Ref<Image> image, float amount, float seconds);
Tween SlideTo(Ref<Slider> slider, float value, float seconds);
/// Positions as in ScrollView::Position.
Tween ScrollTo(Ref<ScrollView> view, Vec2 position, float seconds);

} // namespace engine
