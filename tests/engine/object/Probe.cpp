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
    Screen::SetOrientation(ScreenOrientation::AutoRotation); // some scenes of the game rotate the screen
    Screen::Fit(540, 960);

    // Presses a key, because screens differ for players whose last press came from a finger.
    Input::Get().InjectKey('a', true, 0);
    Input::Get().InjectKey('a', false, 0);

    // Ends all touches, so that the next test starts without them. A touch is still listed in the first of these
    // updates.
    Input::Get().ReleaseAll(0);
    for (int frame = 0; frame < 2; ++frame)
        Input::Get().Update(Screen::Height(), 1);
}

} // namespace test
