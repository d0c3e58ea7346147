/// Plays songs in time and disturbs them in the ways that players know. Each play must still come to its end and count
/// its notes as without disturbances. Returns its actions as lines of a drive script, which depend on a seed.
#pragma once

#include "engine/app/Drive.h"
#include "engine/base/Random.h"

#include <map>
#include <string>

namespace rvx {

class Disturber {
public:
    /// Each play has a seed of its own, beginning with `seed`. `song` is written as for `play`. If it is empty, the
    /// seeds choose the songs.
    Disturber(int plays, unsigned seed, std::string song);

    /// Fails if the play is stuck or was left, or if it was counted differently than without disturbances.
    engine::Outcome Watch();
    /// Returns the next lines of the script, including waits. Returns no lines if all plays are over.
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
    void Hang(float seconds);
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

    // The current play
    std::string song;
    bool isUnderWay = false, hasField = false, isInKitchen = false;
    bool needsPreparation = false; ///< a replay would undo the preparation
    bool isCalm = true;            ///< the player continues the song, without a disturbance
    bool hasDied = false, hasJumped = false;
    long hungIn = -2; ///< the frame in which `stall` ran; the next one is long
    int deedsLeft = 0;
    int combo = 0;
    Count seen; ///< counts in the last frame of the play
    double nextDeed = 0;
    std::string picture; ///< state of the play, to notice when nothing changes
    double begun = 0, lastChange = 0;
};

} // namespace rvx
