/*
 * Creates the storages at the first call of Instance, in a static local.
 */
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

ApplicationStorageFactory& ApplicationStorageFactory::Instance()
{
    static ApplicationStorageFactory instance;
    return instance;
}

} // namespace rvx
