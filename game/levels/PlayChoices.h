/// The choices that hold for one play only. A replay counts as the same play and keeps them.
#pragma once

#include "engine/audio/AudioClip.h"
#include "game/data/BoostItemType.h"
#include "game/data/GameMode.h"

#include <optional>
#include <string>
#include <vector>

namespace rvx {

struct PlayChoices {
    bool isSwapCharacter = false; ///< the player sings the opponent's part
    bool isBotPlay = false;
    int startTimeCustom = 0, endTimeCustom = 0; ///< seconds; below 1: the song's own start and end
    bool isCustomSong = false;                  ///< an option of the song was changed, other than its difficulty
    engine::AudioClipRef customAudioClip;       ///< in place of the song's music
    std::string otherStage, otherMusic;         ///< ids of the songs whose stage and music are used instead
    std::optional<GameMode> practisedFor;       ///< the mode in which the song was lost; practice returns to it
    /// The boosts that can have an effect in this play: the chosen ones that the player saw when starting it.
    std::vector<BoostItemType> boosts;
};

} // namespace rvx
