/// The rules of all game modes, as a table. `ModeChoice` reads the rules of the chosen mode from it.
#pragma once

#include "game/data/GameMode.h"

#include <string_view>

namespace rvx {

/// The way in which the player gets from song to song. It decides what the result screen offers.
enum class ModeKind {
    Songs,      ///< the player chooses a song; the next one of the list follows
    Weeks,      ///< the songs of a story week follow each other
    Practice,   ///< like Songs, but songs don't have to be won
    SingerTest, ///< a singer is tried out; the notes wait for the player
    Own         ///< the mode has its own screens for this
};

/// The songs that a mode lists.
enum class ModeSongs { All, OfStory, Upward, OfEvent, OfSingerTest, WebGames };

/// The rules of one mode. Fields that a row of the table leaves out are as in free play.
struct GameModeRules {
    enum Difference : unsigned {
        Lying = 1 << 0,     ///< played in landscape
        OwnHealth = 1 << 1, ///< animations of the stage can't change the health
        NoOtherSingers = 1 << 2,
        NoSongOptions = 1 << 3,
        NoOwnMusic = 1 << 4, ///< the player can't replace the song's music
        NoRecommendations = 1 << 5,
        NoLatencyAdvice = 1 << 6,
        NoGhostTapping = 1 << 7, // this boost and the next one aren't offered
        NoLuckyStar = 1 << 8,
        SellsNoSongs = 1 << 9, ///< unlocked songs count for this mode only; all other modes share theirs
        NoHearts = 1 << 10,    ///< songs can't be lost by running out of hearts
        NotesWait = 1 << 11,   ///< notes wait until they are hit
        SongsInPart = 1 << 12,
    };

    GameMode mode = GameMode::FreePlay;
    ModeKind kind = ModeKind::Songs;
    ModeSongs songs = ModeSongs::All;
    std::string_view panel; ///< the panel of the mode selection that offers the mode
    std::string_view scene; ///< the play scene; if empty, it depends on the song
    unsigned differences = 0;

    bool Has(Difference difference) const { return differences & difference; }
};

/// Returns the rules of a mode, or those of free play if the table has no row for it.
const GameModeRules& RulesOf(GameMode mode);
/// Returns the mode that this panel offers, or null if it offers none.
const GameModeRules* FindModeOfPanel(std::string_view panel);

} // namespace rvx
