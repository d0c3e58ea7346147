/*
 * Holds the table of modes and searches it in two ways: by mode, and by the panel that offers a
 * mode. Both searches hand out rows of the constant table itself, so callers may keep the result
 * for as long as the program runs. No mode and no panel name occurs twice, apart from the empty
 * name, so the order of the rows doesn't affect the results.
 */
#include "game/levels/GameModes.h"

#include "game/ui/SceneNames.h"

#include <algorithm>

namespace rvx {

using enum GameMode;
using enum GameModeRules::Difference;
using Kind = ModeKind;
using Of = ModeSongs;
using Scenes = SceneNames;

/// Mode, kind, songs, panel, scene, differences from free play.
static constexpr GameModeRules Modes[] = {
    {FreePlay, Kind::Songs, Of::All, "FreePlay"},
    {FreePlayNoteUp, Kind::Songs, Of::Upward, "", Scenes::SCENE_GAME_NOTE_UP},
    {FreePlayLandscape, Kind::Songs, Of::All, "", "", Lying | NoSongOptions | NoLatencyAdvice},
    {FreePlayNoteUpLandscape, Kind::Songs, Of::All, "", Scenes::SCENE_GAME_NOTE_UP_LANDSCAPE,
     Lying | NoSongOptions | NoRecommendations | NoLatencyAdvice},
    {FreePlayShottingGame, Kind::Songs, Of::All, "FreePlayShotting", Scenes::SCENE_GAME_SHOTTING_GAME,
     OwnHealth | NoSongOptions | NoGhostTapping},
    // Not playable: it has no scene, and no card in the menus. The row is needed for its keys and leaderboards in
    // stored files.
    {BrindleFreePlay, Kind::Songs, Of::All, "BrindleFreePlay", Scenes::SCENE_GAME_BRINDLE,
     OwnHealth | NoSongOptions | NoRecommendations | NoGhostTapping | NoLuckyStar},
    {StoryMode, Kind::Weeks, Of::OfStory, "StoryMode", "", NoOwnMusic | SellsNoSongs},
    {StoryModeNoteUp, Kind::Weeks, Of::Upward, "StoryModeNoteUp", Scenes::SCENE_GAME_NOTE_UP,
     NoOwnMusic | SellsNoSongs},
    {PracticeFreePlay, Kind::Practice, Of::All, "PracticeFreePlay", "", NoHearts | NoGhostTapping | NoLuckyStar},
    {CharacterTest, Kind::SingerTest, Of::OfSingerTest, "", Scenes::SCENE_GAME_CHARACTER_TEST,
     OwnHealth | NoOwnMusic | SellsNoSongs | NotesWait},
    {CharacterTestV2, Kind::SingerTest, Of::All, "CharacterTest", Scenes::SCENE_GAME_CHARACTER_TEST_V2,
     OwnHealth | NotesWait},
    {EventMode, Kind::Own, Of::OfEvent, "", "", SellsNoSongs},
    {Challenge, Kind::Own, Of::All, "Challenge", "", NoOwnMusic | SellsNoSongs},
    {TwoJivler, Kind::Own, Of::All, "TwoJivler", Scenes::SCENE_GAME_TWO_JIVLER,
     OwnHealth | NoHearts | NoGhostTapping | NoLuckyStar},
    {Food, Kind::Own, Of::All, "", Scenes::SCENE_GAME_FOOD,
     OwnHealth | NoOtherSingers | NoOwnMusic | NoLatencyAdvice | SellsNoSongs | SongsInPart},
    {FreePlayHtml5, Kind::Own, Of::WebGames, "", "", SellsNoSongs},
};

const GameModeRules& RulesOf(GameMode mode)
{
    // Static, because a reference to it is returned. Its rules equal those of the FreePlay row,
    // but its panel is empty, and its mode says FreePlay whatever mode was asked for.
    static constexpr GameModeRules OfFreePlay;
    auto row = std::ranges::find(Modes, mode, &GameModeRules::mode);
    return row == std::end(Modes) ? OfFreePlay : *row;
}

// The panel's name can differ from the mode's: "CharacterTest" leads to the row of
// CharacterTestV2, since the row of CharacterTest has no panel.
const GameModeRules* FindModeOfPanel(std::string_view panel)
{
    auto row = std::ranges::find(Modes, panel, &GameModeRules::panel);
    // Several rows have an empty panel. Without the first check, an empty name would find the
    // first of them, FreePlayNoteUp.
    return panel.empty() || row == std::end(Modes) ? nullptr : row;
}

} // namespace rvx
