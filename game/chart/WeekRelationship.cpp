/*
 * Names the fields that link a week to its neighbours.
 */
#include "game/chart/WeekRelationship.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(WeekRelationship) { FIELDS(weekId, nextWeeksId, previousWeeksId, nextWeeksIdCanUnlock) }

} // namespace rvx
