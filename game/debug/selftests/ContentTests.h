/// Checks of the content from inside the game. Each check runs once, when its scene starts, and logs what it has found.
/// `load SelfTests` in a drive script runs all of them.
#pragma once

#include "game/content/songs/SongData.h"
#include "game/stage/MapData.h"

namespace rvx {

/// Checks that each stage has music, and that this music belongs to it.
class MapDataUnitTest : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<MapData>> listMap;
    engine::AssetRef<SongData> songData; ///< the stages of its songs are added to the list

    void TestAllMusicFileInMapData();
    void OnStarted() override;
};

/// Checks that songs have a stage, and charts that can be read.
class SongDataUnitTest : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<SongData> songData;

    void OnStarted() override;
};

/// Checks that characters have all that a stage needs.
class CharacterDataUnitTest : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> listCharacters;

    void CheckAllCharacters();
    void OnStarted() override { CheckAllCharacters(); }
};

} // namespace rvx
