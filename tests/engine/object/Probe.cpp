#include "tests/engine/object/Probe.h"

#include "engine/input/Input.h"
#include "engine/view/Screen.h"

using namespace engine;

namespace test {

DESCRIBE(Probe)
{
    FIELDS(friendly, others, number, event)
    RUNTIME(secret)
    CALLABLE(Note)
}

WorldTest::~WorldTest()
{
    for (const Ref<Probe>& probe : FindAll<Probe>(true))
        probe->react = nullptr;
    Screen::SetOrientation(ScreenOrientation::AutoRotation); // scenes of the game turn it
    Screen::Fit(540, 960);

    // No finger of this test lies on the screen of the next one. It is lifted in one frame, and gone in another.
    Input::Get().ReleaseAll(0);
    for (int frame = 0; frame < 2; ++frame)
        Input::Get().Update(Screen::Height(), 1);
}

} // namespace test
