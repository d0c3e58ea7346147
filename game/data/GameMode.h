/// The ways to play, and how hard. Stored keys and scene names hold these names: never rename one.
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

/// As written above; "" for a value outside.
std::string_view NameOf(GameMode mode);
std::string_view NameOf(Difficulty difficulty);

} // namespace rvx
