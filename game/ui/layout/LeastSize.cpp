#include "game/ui/layout/LeastSize.h"

#include "engine/object/Describe.h"
#include "game/ui/layout/BannerArea.h"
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
    Rect room = GetObject().Parent()->transform.LocalRect();
    if (BannerArea::heightDevideWidth > 0) {
        const float banner = BannerArea::HeightOn(GetObject());
        room.y += banner;
        room.height -= banner;
    }
    if (std::exchange(arranged, room.Size()) != room.Size())
        FitInto(room, GetObject(), size);
}

} // namespace rvx
