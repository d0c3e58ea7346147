/*
 * Moves a panel by copying the anchored position of one of two marker objects into its own shape.
 * Hiding only moves the panel away and leaves it active.
 */
#include "game/ui/dialogs/Popup.h"

#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(Popup)
{
    FIELDS(hidePos, showPos, popup)
    RUNTIME(showing)
    CALLABLE(showPopup, hidePopup, ReShow)
}

void Popup::OnStarted()
{
    init();
    if (!popup)
        popup = &GetObject();
}

void Popup::MoveGuiElement(Vec2 place)
{
    RectShape shape = *GetTransform().Shape();
    shape.anchoredPosition = place;
    GetTransform().SetShape(shape);
}

void Popup::showPopup()
{
    if (popup)
        popup->SetActive(true);
    // The position is copied without conversion, so it fits only if marker and panel have matching
    // anchors.
    MoveGuiElement(showPos->transform.Shape()->anchoredPosition);
    showing = true;
}

void Popup::hidePopup()
{
    MoveGuiElement(hidePos->transform.Shape()->anchoredPosition);
    showing = false;
}

void Popup::ReShow() { Start(this, ReShowRoutine()); }

Routine Popup::ReShowRoutine()
{
    hidePopup();
    co_await Seconds(0.2f);
    showPopup();
}

} // namespace rvx
