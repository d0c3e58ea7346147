/// Moves a line of text through its window like news, so that one that is too long can be read. The window cuts it:
///
///     Name  size=[400 60]
///         +RectMask
///         Text  anchors=left  pivot=left
///             +Label  wrap=no
///             +TextScroller  uiText=.  auToStart=no
#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"

namespace rvx {

class TextScroller : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> uiText;
    float speed = 1;       ///< in 200 units a second
    bool moveRight = true; ///< else it comes from the right
    int numberTextDupplicate = 1;
    float offsetX = 0; ///< further away at the start, when it comes from the right
    bool auToStart = true;
    float offsetOverflow = 0; ///< this much wider than its room is no overflow yet

    /// The label has another text: scrolls from the start.
    void OnTextChange();
    void Stop();
    void Init();
    bool IsOverflow() const;

    void OnCreated() override { Init(); }
    void OnStarted() override;

private:
    void Pass();

    bool isInitialized = false;
    engine::Vec3 initialLocalPosition;
    engine::Tween pass;
};

} // namespace rvx
