#include "game/ui/controls/PressArea.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "game/core/SetShown.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(PressArea)
{
    BASES(IPointerDown)
    FIELDS(keys, keyName, pressed)
}

/// Sets the places of the keys again in each frame, because the element moves when the window changes its size. Runs
/// late in the frame, so that it replaces what others have set for the same keys.
void PressArea::OnLateFrame()
{
    SetShown(keyName, !Input::Get().UsesFingers());
    OnDisabled();
    const Vec2 place = Canvas::ScreenPoint(GetObject(), GetTransform().LocalRect().Center());
    for (const std::string& key : keys)
        Input::Get().keyFingers.push_back({Input::KeyFromName(key), place});
}

void PressArea::OnDisabled()
{
    std::erase_if(Input::Get().keyFingers, [this](const Input::KeyFinger& finger) {
        return std::ranges::any_of(keys, [&](const std::string& key) { return Input::KeyFromName(key) == finger.key; });
    });
}

} // namespace rvx
