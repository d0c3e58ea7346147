/*
 * Turns touches on a lane into animator triggers, and controls the drawing order, transparency and
 * scale of two sprite layers. The sorting orders are recorded at creation, and later offsets are
 * added to these records instead of the current values, so they don't accumulate. Scaling is
 * relative instead: it relies on noteScale matching the scale that the sprites already have.
 */
#include "game/play/field/TapAreaController.h"

#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"

#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(TapAreaController)
{
    FIELDS(animator, sNotesLayer1, sNotesLayer2, noteScale)
    OPEN_CLASS()
}

void TapAreaController::OnCreated()
{
    PrepareSortingOrderLayer();
    ApplyNoteScale();
}

void TapAreaController::OnStarted()
{
    if (!animator)
        animator = Get<Animator>();
}

// Reactions to touches

void TapAreaController::Trigger(std::string_view action, int lane, bool isNoteUp)
{
    // Builds the trigger's name: "Touch" in lane 6 with isNoteUp gives "NoteUpTouch2", because 6 &
    // 3 is 2.
    if (animator)
        animator->SetTrigger(fmt::format("{}{}{}", isNoteUp ? "NoteUp" : "", action, lane & 3));
}

void TapAreaController::StartLongTouchAnim(int lane, bool isNoteUp)
{
    ResetLongTouchTriggers(lane);
    Trigger("LongTouch", lane, isNoteUp);
}

void TapAreaController::EndLongTouchAnim(int lane, bool isNoteUp)
{
    ResetLongTouchTriggers(lane);
    Trigger("EndLongTouch", lane, isNoteUp);
}

/// Clears triggers that the animator hasn't used yet. Otherwise a hold could begin after its end.
void TapAreaController::ResetLongTouchTriggers(int lane)
{
    if (animator)
        for (std::string_view action : {"LongTouch", "EndLongTouch", "NoteUpLongTouch", "NoteUpEndLongTouch"})
            animator->ResetTrigger(fmt::format("{}{}", action, lane));
}

// Sprites

static std::vector<int> OrdersOf(const TapAreaController::Sprites& sprites)
{
    std::vector<int> orders;
    for (const auto& sprite : sprites)
        orders.push_back(sprite->sortingOrder);
    return orders;
}

// Calling this after a shift would make the shifted orders the new base.
void TapAreaController::PrepareSortingOrderLayer()
{
    baseSortingOrders1 = OrdersOf(sNotesLayer1);
    baseSortingOrders2 = OrdersOf(sNotesLayer2);
}

int TapAreaController::Lowest(const Orders& orders)
{
    return orders.empty() ? 0 : *std::min_element(orders.begin(), orders.end());
}

void TapAreaController::Shift(const Sprites& sprites, const Orders& orders, int offset)
{
    // Stops at the shorter list. Recorded orders 3 and 5 with offset 10 always give 13 and 15.
    for (size_t i = 0; i < std::min(sprites.size(), orders.size()); ++i)
        sprites[i]->sortingOrder = offset + orders[i];
}

void TapAreaController::ChangeLayer1(int order)
{
    for (const auto& sprite : sNotesLayer1)
        sprite->sortingOrder = order;
}

void TapAreaController::ChangeLayer2(int order)
{
    for (const auto& sprite : sNotesLayer2)
        sprite->sortingOrder = order;
}

void TapAreaController::UpdateTransparent(float alpha)
{
    for (const Sprites* layer : {&sNotesLayer1, &sNotesLayer2})
        for (const auto& sprite : *layer)
            sprite->SetAlpha(alpha);
}

void TapAreaController::ApplyNoteScale()
{
    // The lower limit keeps the next call from dividing by zero.
    const float wanted = std::max(GameConfig::NOTE_SCALE_RATIO, 0.01f);
    // Stores the new scale and divides by the old one. From 1 to 1.2 the ratio is 1.2; a copy that
    // already has 1.2 gets 1, so it isn't enlarged twice.
    const float ratio = wanted / std::exchange(noteScale, wanted);
    for (const Sprites* layer : {&sNotesLayer1, &sNotesLayer2})
        for (const auto& sprite : *layer) {
            Vec3 scale = sprite->GetTransform().LocalScale();
            sprite->GetTransform().SetLocalScale({scale.x * ratio, scale.y * ratio, scale.z});
        }
}

} // namespace rvx
