/// The game modes and difficulties. Stored keys and scene names contain these names, so don't rename them.
#pragma once

#include <string_view>

namespace rvx {

enum class GameMode {
    FreePlay,
    StoryMode,
    EventMode,
    Challenge,
    BrindleFreePlay,
    FreePlayShottingGame,
    CharacterTest,
    FreePlayNoteUp,
    StoryModeNoteUp,
    TwoJivler,
    Food,
    CharacterTestV2,
    FreePlayLandscape,
    FreePlayNoteUpLandscape,
    PracticeFreePlay,
    FreePlayHtml5,
};
constexpr int GameModeCount = 16;

enum class Difficulty { easy, normal, hard, hell };

enum class NoteDirection { UP_TO_DOWN, DOWN_TO_UP };

/// Return the name as written above, or "" if the value is invalid.
std::string_view NameOf(GameMode mode);
std::string_view NameOf(Difficulty difficulty);

} // namespace rvx
