/*
 * Describes the fields of a tempo section to the engine and formats them as one line of text.
 */
#include "game/chart/BPMInfo.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(BPMInfo)
{
    FIELDS(startTime, endTime, fromBpm, toBpm, curStepAtStartTime, curBeatAtStartTime, curStepAtEndTime,
           curBeatAtEndTime)
}

std::string BPMInfo::ToString() const
{
    // The numbers refer to positions in the argument list, so an inserted argument shifts the ones
    // after it.
    return engine::Format("BPMInfo: startTime = {0}, endTime = {1}, fromBpm = {2}, toBpm = {3}, "
                          "curStepAtStartTime = {4}, curBeatAtStartTime = {5}, curStepAtEndTime = {6}, "
                          "curBeatAtEndTime = {7}",
                          startTime, endTime, fromBpm, toBpm, curStepAtStartTime, curBeatAtStartTime, curStepAtEndTime,
                          curBeatAtEndTime);
}

} // namespace rvx
