/*
 * Chooses the stage to try out when the object is created, and later hands out copies of it or
 * starts a play. OnCreated fills `testMap`, which ContainerStage returns, and `mapData`, from
 * which CopyOfMap instantiates. Test is a separate way in: it clears expired song files and then
 * starts EnterGameCor with the chosen difficulty.
 */
#include "game/debug/scenes/TestMap.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/modes/battle/MusicBattleGameController.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(TestMap)
{
    BASES(SceneController, ITestStage)
    FIELDS(testSong, mapData, youtubeVideoPlayer, gameDifficultMode, testMap)
    OVERLOADED(Test)
}

void TestMap::OnCreated()
{
    Instance = this;
    current = this;
    KeepAcrossScenes(&GetObject());
    if (!testSong.empty())
        return;
    // A battle controller goes before MapData. If one is found, `mapData` is neither searched nor
    // hidden.
    if (!testMap)
        if (Ref<MusicBattleGameController> battle = FindFirst<MusicBattleGameController>()) {
            testMap = &battle->GetObject();
            return;
        }
    // An assigned `mapData` is kept and leaves `testMap` as it is; one that is found here also
    // becomes `testMap`.
    if (!mapData) {
        mapData = FindFirst<MapData>();
        if (mapData)
            testMap = &mapData->GetObject();
    }
    // Hides the stage itself, since it serves as the template for CopyOfMap.
    if (mapData)
        mapData->GetObject().SetActive(false);
}

void TestMap::Test(SongRef song)
{
    if (!song)
        return;
    // Must be set before ClearExpiredSongAssets. The value is global and is not restored
    // afterwards.
    GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA = -1;
    if (SongCatalog::ins->songData)
        SongCatalog::ins->songData->ClearExpiredSongAssets();
    Start(this, EnterGameCor(song, ModeChoice::ins->gameMode, gameDifficultMode, false, true, true, {}, true));
}

void TestMap::Test(const std::string& songId) { Test(SongCatalog::ins->GetSong(songId)); }

/// Returns a copy of the stage, so that the stage itself is kept for the next play.
Ref<MapData> TestMap::CopyOfMap()
{
    if (!mapData)
        return {};
    // With a linked film the player begins to move after a delay of 5 and arrives at 6. Without
    // one, its whole object is destroyed.
    if (youtubeVideoPlayer && !mapData->youtubeUrl.empty())
        MoveY(youtubeVideoPlayer, -3.5f, 1).Delay(5);
    else if (youtubeVideoPlayer)
        Destroy(&youtubeVideoPlayer->GetObject());
    return Instantiate(mapData);
}

} // namespace rvx
