#include "game/ui/layout/LeastSize.h"

#include "engine/object/Describe.h"
#include "game/ui/layout/ScreenHalves.h"

#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(LeastSize)
{
    NEEDS_RECT()
    FIELDS(size)
}

void LeastSize::Arrange()
{
    const Rect room = GetObject().Parent()->transform.LocalRect();
    if (std::exchange(arranged, room.Size()) != room.Size())
        FitInto(room, GetObject(), size);
}

} // namespace rvx
