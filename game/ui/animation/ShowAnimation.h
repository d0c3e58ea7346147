/// Lets an element arrive whenever it is shown, in place of popping up. Also while the game is paused.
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
        ZOOM_IN,  ///< from larger
        ZOOM_OUT, ///< from smaller
        SHAKE,
        MOVE_FROM_BOTTOM,
        MOVE_FROM_TOP,
        MOVE_FROM_LEFT,
        MOVE_FROM_RIGHT,
        FADE, ///< elements with a picture only
    };

    ShowAnimType showAnimType = ShowAnimType::ZOOM_OUT;
    float timeAnim = 0.5f, delayTime = 0;    ///< seconds
    float maxZoom = 5, minZoom = 0;          ///< how large a zooming element is while it is hidden
    float maxWidth = 3000, maxHeight = 3000; ///< how far away a moving one waits

    virtual void PlayShowAnimation();
    /// Animates out. Hiding the object afterwards is up to the caller.
    void HideAnimation();
    virtual void ResetToHidden();

    /// Where a moving element comes to rest. The next animation goes there.
    engine::Vec3 DefaultPosition() const { return {defaultPosition.x, defaultPosition.y, 0}; }
    void SetDefaultPosition(engine::Vec3 place) { defaultPosition = place.XY(); }

    void OnCreated() override;
    void OnEnabled() override { PlayShowAnimation(); }
    void OnDisabled() override { ResetToHidden(); }

protected:
    engine::Vec2 HiddenOffset() const; ///< from the resting place
    float HiddenZoom() const;

    engine::Vec3 originalScale;
    engine::Vec2 defaultPosition;

private:
    engine::Tween Animate(bool isShowing);

    bool hasRect = false; ///< none until it was shown once, so that nothing moves before its place is known
};

} // namespace rvx
