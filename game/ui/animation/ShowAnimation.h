/// Animates an element each time it is shown, instead of letting it appear suddenly. Also works while the game is
/// paused.
///
///     Window
///         +ShowAnimation  showAnimType=MOVE_FROM_BOTTOM  timeAnim=0.25  maxHeight=200
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Component.h"

namespace rvx {

class ShowAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    enum class ShowAnimType {
        ZOOM_IN,  ///< begins larger
        ZOOM_OUT, ///< begins smaller
        SHAKE,
        MOVE_FROM_BOTTOM,
        MOVE_FROM_TOP,
        MOVE_FROM_LEFT,
        MOVE_FROM_RIGHT,
        FADE, ///< only for elements with an Image
    };

    ShowAnimType showAnimType = ShowAnimType::ZOOM_OUT;
    float timeAnim = 0.5f, delayTime = 0;    ///< seconds
    float maxZoom = 5, minZoom = 0;          ///< scale of a hidden element: max for ZOOM_IN, min for ZOOM_OUT
    float maxWidth = 3000, maxHeight = 3000; ///< distance of a hidden element that moves

    virtual void PlayShowAnimation();
    /// Plays the animation in the other direction. The caller has to hide the object afterwards.
    void HideAnimation();
    virtual void ResetToHidden();

    /// The position at which a moving element ends. SetDefaultPosition applies to the next animation.
    engine::Vec3 DefaultPosition() const { return {defaultPosition.x, defaultPosition.y, 0}; }
    void SetDefaultPosition(engine::Vec3 place) { defaultPosition = place.XY(); }

    void OnCreated() override;
    void OnEnabled() override { PlayShowAnimation(); }
    void OnDisabled() override { ResetToHidden(); }

protected:
    engine::Vec2 HiddenOffset() const; ///< relative to its final position
    float HiddenZoom() const;

    engine::Vec3 originalScale;
    engine::Vec2 defaultPosition;

private:
    engine::Tween Animate(bool isShowing);

    bool hasRect = false; ///< false before it was shown once, so that nothing moves before the position is known
};

} // namespace rvx
