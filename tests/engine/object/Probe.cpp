#include "tests/engine/object/Probe.h"

namespace test {

DESCRIBE(Probe)
{
    FIELDS(friendly, others, number, event)
    RUNTIME(secret)
    CALLABLE(Note)
}

} // namespace test
