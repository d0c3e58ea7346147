/// Covers the screen of the loop music and handles long presses on its icons. If the singer isn't on the stage, its
/// picture follows the finger and can be dropped on a place. If it is on the stage, it is highlighted there.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace rvx {

class LoopCharacterIcon;

class LoopCharacterIconDragAndDrop : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> iconImage; ///< the picture that follows the finger
    engine::Ref<LoopCharacterIcon> loopCharacterIcon;
    bool isDragging = false;
    engine::Ref<engine::Canvas> canvas;

    void Hide();
    engine::Routine BeginDrag(engine::Ref<LoopCharacterIcon> icon);

    void OnFrame() override;

private:
    void Drag();
    void Drop();
    void Hold();
    void LetGo();

    static constexpr float longPressDelay = 0.2f; ///< seconds
    float holdTime = 0;
    bool isLongPressHandled = false, isSlotHighlighted = false;
};

} // namespace rvx
