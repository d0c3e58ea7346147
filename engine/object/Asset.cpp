/*
 * Describes the base of data assets, whose one field is its name.
 */
#include "engine/object/Asset.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(Asset) { RUNTIME(name) }

} // namespace engine
