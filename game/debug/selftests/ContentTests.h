/// Checks of the content from inside the game: each runs once, when its scene starts, and tells the log what it has
/// found. `load SelfTests` in a drive script runs them all.
#pragma once

#include "game/content/songs/SongData.h"
#include "game/stage/MapData.h"

namespace rvx {

/// Stages have music, and their own.
class MapDataUnitTest : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<MapData>> listMap;
    engine::AssetRef<SongData> songData; ///< the stages of its songs join the list

    void TestAllMusicFileInMapData();
    void OnStarted() override;
};

/// Songs have a stage, and charts that can be read.
class SongDataUnitTest : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<SongData> songData;

    void OnStarted() override;
};

/// Characters have all that a stage needs.
class CharacterDataUnitTest : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> listCharacters;

    void CheckAllCharacters();
    void OnStarted() override { CheckAllCharacters(); }
};

} // namespace rvx
