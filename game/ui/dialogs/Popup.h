/// Base class of panels that jump onto the screen and off it again. Two objects with the same parent mark both
/// positions.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class Popup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> hidePos, showPos; ///< elements that mark the two positions
    engine::Ref<engine::Object> popup;            ///< activated when it is shown; null: its own object

    void init() { showing = false; }
    void showPopup();
    void hidePopup();
    /// Hides the panel and shows it again, for another question.
    void ReShow();
    bool isShow() const { return showing; }
    void MoveGuiElement(engine::Vec2 place);

    void OnStarted() override;

private:
    engine::Routine ReShowRoutine();

    bool showing = false;
};

} // namespace rvx
