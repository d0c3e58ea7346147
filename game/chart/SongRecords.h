/// Small records about songs that other subjects keep.
#pragma once

#include "engine/object/Object.h"

#include <string>
#include <vector>

namespace rvx {

/// A stage that is shown from some time of the song on.
struct TimingMap {
    void Describe(engine::Describer&);

    float time = 0;    ///< seconds
    std::string mapId; ///< the template maps/mapId
    engine::Ref<engine::Object> map;
};

/// What a character sings differently in one song.
struct CharacterSongData {
    void Describe(engine::Describer&);

    std::string songId;
    std::vector<int> instOffsets;
};

struct SongMusicPath {
    void Describe(engine::Describer&);

    std::string musicPreviewPath;
    std::string musicInstPath;
    std::string musicVoicesPath;
    std::string extension;
};

} // namespace rvx
