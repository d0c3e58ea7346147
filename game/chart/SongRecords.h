/// Small records about songs, for classes in other folders.
#pragma once

#include "engine/object/Object.h"

#include <string>
#include <vector>

namespace rvx {

/// A stage that is shown from a certain time of the song.
struct TimingMap {
    void Describe(engine::Describer&);

    float time = 0;    ///< seconds
    std::string mapId; ///< name of the template in maps/
    engine::Ref<engine::Object> map;
};

/// For one song, replaces CharacterData::commonInstOffsets of a character.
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
