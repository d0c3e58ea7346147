/*
 * Copies a configured number to the Renderable of its object once, at the start. Without a
 * Renderable, nothing happens.
 */
#include "game/ui/layout/AutoSetSortingOrderLayer.h"

#include "engine/object/Describe.h"
#include "engine/view/Renderable.h"

namespace rvx {

using namespace engine;

DESCRIBE(AutoSetSortingOrderLayer) { FIELDS(sortingOrder) }

void AutoSetSortingOrderLayer::OnStarted()
{
    if (const Ref<Renderable> picture = GetObject().Get<Renderable>())
        picture->sortingOrder = sortingOrder;
}

} // namespace rvx
