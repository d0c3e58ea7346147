/// What sets each way to play apart, as a table. The level controller's questions about the mode read it.
#pragma once

#include "game/data/GameMode.h"

#include <string_view>

namespace rvx {

/// How the player gets from song to song, and so what a result offers.
enum class ModeKind {
    Songs,      ///< a chosen one, then the next of the list
    Weeks,      ///< of the story
    Practice,   ///< as with songs, but nothing has to be won
    SingerTest, ///< notes wait for the player
    Own         ///< as screens of its own say
};

/// Which songs it lists.
enum class ModeSongs { All, OfStory, Upward, OfEvent, OfSingerTest, WebGames };

/// What a row leaves out is as in free play.
struct GameModeRules {
    enum Difference : unsigned {
        Lying = 1 << 0,     ///< in a lying window
        OwnHealth = 1 << 1, ///< which no item changes
        NoOtherSingers = 1 << 2,
        NoSongOptions = 1 << 3,
        NoOwnMusic = 1 << 4, ///< of the player, in place of the song's
        NoRecommendations = 1 << 5,
        NoLatencyAdvice = 1 << 6,
        NoGhostTapping = 1 << 7, // items that help in a song
        NoLuckyStar = 1 << 8,
        SellsNoSongs = 1 << 9, ///< what is open in one of the others is open in all of them
        NoHearts = 1 << 10,    ///< to lose for good, so none are sold
        NotesWait = 1 << 11,   ///< until they are hit
        SongsInPart = 1 << 12,
    };

    GameMode mode = GameMode::FreePlay;
    ModeKind kind = ModeKind::Songs;
    ModeSongs songs = ModeSongs::All;
    std::string_view panel; ///< of the mode selection, in which it is chosen
    std::string_view scene; ///< of its plays; without one the song decides
    unsigned differences = 0;

    bool Has(Difference difference) const { return differences & difference; }
};

/// Those of free play for a mode without a row.
const GameModeRules& RulesOf(GameMode mode);
/// None when nothing to play is chosen there.
const GameModeRules* FindModeOfPanel(std::string_view panel);

} // namespace rvx
