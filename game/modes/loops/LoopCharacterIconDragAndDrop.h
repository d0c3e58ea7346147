/// Lies over the loop music's screen. Who holds the icon of a singer off the stage can carry its picture to a place
/// there; who holds that of a placed one sees which it is.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace rvx {

class LoopCharacterIcon;

class LoopCharacterIconDragAndDrop : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> iconImage; ///< what follows the finger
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
