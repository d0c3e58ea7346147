#include "tests/engine/object/Probe.h"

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
}

} // namespace test
