/// Presses a key of the keyboard in one frame and releases it in the next.
#pragma once

#include "engine/input/Input.h"
#include "engine/view/Screen.h"
#include "tests/engine/object/Probe.h"

namespace test {

inline void PressKey(int key)
{
    for (const bool isDown : {true, false}) {
        engine::Input::Get().InjectKey(key, isDown);
        engine::Input::Get().Update(engine::Screen::Height(), 1);
        Frames();
    }
}

} // namespace test
