#include "game/data/GameMode.h"

#include "engine/object/Describe.h"

namespace rvx {

// Each mode with the name that players read
DESCRIBE_ENUM_TEXTS(GameMode, (FreePlay, "FREE PLAY"), (StoryMode, "STORY"), (EventMode, "EVENT"),
                    (Challenge, "CHALLENGE"), (BrindleFreePlay, "BRINDLE"), (FreePlayShottingGame, "SHOOTING"),
                    (CharacterTest, "SINGER TEST"), (FreePlayNoteUp, "NOTE UP"), (StoryModeNoteUp, "STORY NOTE UP"),
                    (TwoJivler, "TWO PLAYERS"), (Food, "FOOD"), (CharacterTestV2, "SINGER TEST"),
                    (FreePlayLandscape, "EIGHT LANES"), (FreePlayNoteUpLandscape, "EIGHT LANES NOTE UP"),
                    (PracticeFreePlay, "PRACTICE"), (FreePlayHtml5, "WEB SONGS"))
DESCRIBE_ENUM(Difficulty, easy, normal, hard, hell)
DESCRIBE_ENUM(NoteDirection, UP_TO_DOWN, DOWN_TO_UP)

/// Returns the name of the value. Stored keys need thousands of names, so this avoids EnumOf, which would search for
/// the type each time.
template<class E> static std::string_view DescribedName(E value)
{
    const engine::EnumInfo::Entry* entry = engine::TypeOf<E>().enumInfo().Find(int64_t(value));
    return entry ? entry->name : std::string_view();
}

std::string_view NameOf(GameMode mode) { return DescribedName(mode); }
std::string_view NameOf(Difficulty difficulty) { return DescribedName(difficulty); }

} // namespace rvx
