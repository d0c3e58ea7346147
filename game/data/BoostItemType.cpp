/*
 * Finds an item's name in the enum's description; a value that isn't in it gives an empty name.
 */
#include "game/data/BoostItemType.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE_ENUM(BoostItemType, Health, SpeedDown, SpeedUp, GhostTap, DuzorAvoz, Speed)

std::string_view NameOf(BoostItemType type)
{
    const engine::EnumInfo::Entry* entry = engine::TypeOf<BoostItemType>().enumInfo().Find(int64_t(type));
    return entry ? entry->name : std::string_view();
}

} // namespace rvx
