// For drive scripts: `disturb 20 7` plays 20 songs in time and disturbs them, with the seeds 7 to 26. `disturb 20 7
// umbrella-boogie hell` plays this song each time.
#include "engine/base/Numbers.h"
#include "game/debug/disturb/Disturber.h"

#include <optional>

namespace rvx {

using namespace engine;

static Outcome Disturb(const Drive::Words& words)
{
    static std::optional<Disturber> disturber;
    if (!disturber) {
        const std::optional<int> plays = words.size() > 1 ? ParseInt(words[0]) : std::nullopt;
        const std::optional<int> seed = words.size() > 1 ? ParseInt(words[1]) : std::nullopt;
        if (!plays || !seed)
            return Error{"write it as: disturb PLAYS SEED [SONG]"};
        std::string song;
        for (size_t i = 2; i < words.size(); ++i)
            song += (i > 2 ? " " : "") + words[i];
        Drive::FailOnErrors();
        disturber.emplace(*plays, unsigned(*seed), song);
    }
    const Outcome found = disturber->Watch();
    if (const Drive::Words next = disturber->Next(); !next.empty())
        Drive::InsertLines(next);
    else
        disturber.reset();
    return found;
}

static const bool hasDriveCommand = Drive::AddCommand("disturb", Disturb);

} // namespace rvx
