/// What is chosen for one play, and ends with it. A replay is the same play once more.
#pragma once

#include "engine/audio/AudioClip.h"
#include "game/data/GameMode.h"

#include <optional>
#include <string>

namespace rvx {

struct PlayChoices {
    bool isSwapCharacter = false; ///< the player sings the opponent's part
    bool isBotPlay = false;
    int startTimeCustom = 0, endTimeCustom = 0; ///< seconds; below 1 the song's own
    bool isCustomSong = false;                  ///< with any of the song's options but its difficulty
    engine::AudioClipRef customAudioClip;       ///< in place of the song's music
    std::string otherStage, otherMusic;         ///< ids of other songs, from which the play has taken them
    std::optional<GameMode> practisedFor;       ///< where the song was lost, to which practice leads back
};

} // namespace rvx
