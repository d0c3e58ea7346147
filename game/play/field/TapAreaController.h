/// The tap area: a row of four targets at which notes are hit. Its animator reacts to touches. The transparency and the
/// drawing order of its sprites are changed together.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/view/SpriteRenderer.h"

#include <array>
#include <string_view>
#include <vector>

namespace rvx {

class TapAreaController : public engine::Component {
public:
    using Sprites = std::vector<engine::Ref<engine::SpriteRenderer>>;

    void Describe(engine::Describer&);

    static constexpr std::array<std::string_view, 4> keyList{"left", "down", "up", "right"}; ///< the lanes

    engine::Ref<engine::Animator> animator;
    /// Each layer has one sprite for each lane. The layers have different places in the drawing order.
    Sprites sNotesLayer1, sNotesLayer2;
    float noteScale = 1; ///< scale that the sprites already have; copies take it over

    // `isNoteUp` is true for the tap area of notes that move upwards
    void PlayTouchAnim(int lane, bool isNoteUp) { Trigger("Touch", lane, isNoteUp); }
    void PlayMissAnim(int lane, bool isNoteUp) { Trigger("Miss", lane, isNoteUp); }
    void StartLongTouchAnim(int lane, bool isNoteUp);
    void EndLongTouchAnim(int lane, bool isNoteUp);

    void PrepareSortingOrderLayer();
    int SortingOrderLayer1() const { return Lowest(baseSortingOrders1); }
    int SortingOrderLayer2() const { return Lowest(baseSortingOrders2); }
    void ChangeSortingOrderLayer1ByOffset(int offset) { Shift(sNotesLayer1, baseSortingOrders1, offset); }
    void ChangeSortingOrderLayer2ByOffset(int offset) { Shift(sNotesLayer2, baseSortingOrders2, offset); }
    void ChangeLayer1(int order);
    void ChangeLayer2(int order);
    void UpdateTransparent(float alpha);

    void OnCreated() override;
    void OnStarted() override;

private:
    using Orders = std::vector<int>;

    void Trigger(std::string_view action, int lane, bool isNoteUp);
    void ResetLongTouchTriggers(int lane);
    void ApplyNoteScale();
    static int Lowest(const Orders& orders);
    static void Shift(const Sprites& sprites, const Orders& orders, int offset);

    Orders baseSortingOrders1, baseSortingOrders2;
};

} // namespace rvx
