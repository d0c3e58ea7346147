/*
 * Switches an element between its usual and its narrow look when its width crosses a limit.
 */
#include "game/ui/layout/NarrowLook.h"

#include "engine/object/Describe.h"
#include "engine/ui/SizeWatch.h"

#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(NarrowLook)
{
    NEEDS_RECT()
    FIELDS(below, places, without)
}

void NarrowLook::OnCreated()
{
    SizeWatch::Of(GetObject()).Add(this, [this] { Arrange(); });
}

void NarrowLook::Arrange()
{
    // A width equal to the limit counts as wide. An element that is wide from the start keeps its
    // parts untouched, since isNarrow begins as false.
    const bool wasNarrow = std::exchange(isNarrow, GetTransform().Size().x < below);
    if (isNarrow == wasNarrow)
        return;
    for (OtherPlace& place : places)
        isNarrow ? place.Take() : place.Leave();
    for (const Ref<Object>& part : without)
        part->SetActive(!isNarrow);
}

} // namespace rvx
