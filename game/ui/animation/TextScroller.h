/// Moves a line of text through its parent like a news ticker, so that players can read a line that is too long. The
/// parent cuts it off:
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
    float speed = 1;       ///< 1 means 200 units a second
    bool moveRight = true; ///< if false, the text moves to the left
    int numberTextDupplicate = 1;
    float offsetX = 0; ///< if it moves to the left: extra distance at the start
    bool auToStart = true;
    float offsetOverflow = 0; ///< IsOverflow ignores an excess width up to this

    /// Call this after the label's text has changed. Scrolls from the start.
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
