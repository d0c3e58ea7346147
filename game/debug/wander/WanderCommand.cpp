// For drive scripts: `wander 300 7` presses random buttons for 300 s, with the seed 7.
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Time.h"
#include "game/debug/wander/Wanderer.h"

#include <optional>

namespace rvx {

using namespace engine;

// The walk is kept in static variables between calls. Each call before the end inserts the next
// few lines. The first one after it logs the summary and drops the walk, so that `wander` can
// start again.
static Outcome Wander(const Drive::Words& words)
{
    static std::optional<Wanderer> wanderer;
    static double end = 0;
    const std::optional<float> seconds = words.empty() ? std::nullopt : ParseFloat(words[0]);
    if (!seconds)
        return Error{"write it as: wander SECONDS [SEED]"};
    if (!wanderer) {
        Drive::FailOnErrors();
        wanderer.emplace(unsigned(words.size() > 1 ? ParseInt(words[1]).value_or(0) : 0));
        end = Time::RealNow() + double(*seconds);
    }
    if (Time::RealNow() >= end) {
        LogInfo("{}", wanderer->Summary());
        wanderer.reset();
        return Done{};
    }
    // Must come before Next, which chooses among the targets found here and loads Home if this has
    // found the walk stuck.
    const Outcome progress = wanderer->CheckProgress();
    Drive::InsertLines(wanderer->Next());
    return progress;
}

static const bool hasDriveCommand = Drive::AddCommand("wander", Wander);

} // namespace rvx
