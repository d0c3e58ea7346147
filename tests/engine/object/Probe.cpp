#include "tests/engine/object/Probe.h"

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
}

} // namespace test
