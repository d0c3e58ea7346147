/// Base of panels that jump onto the screen and off it again, between two marks of the same parent.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class Popup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> hidePos, showPos; ///< elements whose places it takes
    engine::Ref<engine::Object> popup;            ///< activated when it is shown; none: its own object

    void init() { showing = false; }
    void showPopup();
    void hidePopup();
    /// Away and back, for another question.
    void ReShow();
    bool isShow() const { return showing; }
    void MoveGuiElement(engine::Vec2 place);

    void OnStarted() override;

private:
    engine::Routine ReShowRoutine();

    bool showing = false;
};

} // namespace rvx
