/// Somebody who plays songs in time and is disturbed in every way that players are. However often that happens, each
/// play comes to its end and counts its notes as it does without. Decides in lines of a drive script, from a seed.
#pragma once

#include "engine/app/Drive.h"
#include "engine/base/Random.h"

#include <map>
#include <string>

namespace rvx {

class Disturber {
public:
    /// So many plays, each with a seed of its own. Without a song (as `play` takes it) the seed chooses one.
    Disturber(int plays, unsigned seed, std::string song);

    /// Fails when the play is stuck, or was counted otherwise than without disturbances.
    engine::Outcome Watch();
    /// What comes next, waits included. Nothing when all plays are over.
    engine::Drive::Words Next();

private:
    struct Count {
        std::string hits, mistakes;
    };

    void Begin();
    void LetPlay(std::string_view player);
    std::string AnySong();
    engine::Outcome Finish();
    engine::Outcome CheckProgress();
    void Disturb();
    void GoOn();
    template<class Play> Count CountOf(const Play& play) const;
    Count Counted() const;

    template<class List> const auto& OneOf(const List& list) { return list[random.Index(std::size(list))]; }
    template<class... A> void Say(fmt::format_string<A...> format, A&&... arguments)
    {
        lines.push_back(fmt::format(format, std::forward<A>(arguments)...));
    }

    const std::string wantedSong;
    int playsLeft;
    unsigned seed;
    std::map<std::string, Count> undisturbed; ///< by song
    engine::Random random;
    engine::Drive::Words lines;

    // The play that runs
    std::string song;
    bool isUnderWay = false, hasField = false, isInKitchen = false;
    bool needsPreparation = false; ///< which a replay would undo
    bool isCalm = true;            ///< the player does what lets the song go on
    bool hasDied = false, hasJumped = false;
    long hungIn = -2; ///< the frame before a long one, whose lines are told with the next
    int deedsLeft = 0;
    int combo = 0;
    Count seen; ///< in the last frame of the play
    double nextDeed = 0;
    std::string picture; ///< what tells whether anything has changed
    double begun = 0, lastChange = 0;
};

} // namespace rvx
