#include "game/modes/loops/LoopGestureHints.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/SizeWatch.h"
#include "engine/view/Screen.h"
#include "game/data/StoredValue.h"
#include "game/modes/loops/MusicLoopGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(LoopGestureHints) { FIELDS(panel, lines, tape, besideStage, aboveStage) }

/// The gestures that the player has used, one bit for each.
static constexpr StoredValue<int> known{"LOOP_GESTURES_KNOWN", 0};

static constexpr int BitOf(std::size_t gesture) { return 1 << gesture; }

void LoopGestureHints::OnStarted()
{
    SizeWatch::Of(*GetObject().Parent()).Add(this, [this] { Place(); });
    Refresh();
}

/// In a wide window, moves the hints to a place where they don't cover the singers' heads.
void LoopGestureHints::Place()
{
    constexpr float BroadAspect = 1.6f, Scale = 0.8f;
    const float aspect = float(Screen::Width()) / float(Screen::Height());
    if (aspect <= 1)
        return; // upright windows keep the position from the scene
    RectShape shape = *GetTransform().Shape();
    shape.anchorMin = shape.anchorMax = shape.pivot = {0, 1};
    shape.anchoredPosition = aspect < BroadAspect ? aboveStage : besideStage;
    GetTransform().SetShape(shape);
    GetTransform().SetLocalScale({Scale, Scale, 1});
}

void LoopGestureHints::OnDone(LoopGesture gesture)
{
    known = known | BitOf(std::size_t(gesture));
    if (const Ref<LoopGestureHints> hints = FindFirst<LoopGestureHints>())
        hints->Refresh();
}

void LoopGestureHints::Refresh()
{
    isAnyNew = false;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const bool isNew = (known & BitOf(i)) == 0;
        lines[i]->SetActive(isNew);
        isAnyNew |= isNew;
    }
}

void LoopGestureHints::OnFrame()
{
    panel->SetActive(isAnyNew && !tape->IsActive() && MusicLoopGameController::instance->GetNumCharacterOnSlot() > 0);
}

} // namespace rvx
