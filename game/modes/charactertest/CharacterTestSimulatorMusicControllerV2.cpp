/*
 * Picks the part of the song to play and stores its limits in currentSong, moving each limit to
 * the start of a note if one is found.
 */
#include "game/modes/charactertest/CharacterTestSimulatorMusicControllerV2.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CharacterTestSimulatorMusicControllerV2) { BASES(MusicController) }

void CharacterTestSimulatorMusicControllerV2::ChooseExcerpt()
{
    const float length = musicPlayer->GetLength(), last = length - GameConfig::TIME_CHARACTER_TEST_SONG;
    // With a 100 s song and a 30 s excerpt, start lies between 0 and 70. A 20 s song gives -10 to
    // 0, and the limits below then cut the excerpt to the whole song unless a note moves them.
    float start = SharedRandom().Float(std::min(0.0f, last), std::max(0.0f, last));
    if (const BoxRef note = GetNoteByTime(start, OpponentSide))
        start = note->start_time;
    float end = start + GameConfig::TIME_CHARACTER_TEST_SONG;
    if (const BoxRef note = GetNoteByTime(end, AnySide))
        end = note->start_time;
    currentSong->startTime = std::max(0.0f, start);
    currentSong->endTime = std::min(end, length);
}

} // namespace rvx
