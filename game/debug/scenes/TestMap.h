/// Tries a stage in a play before it is published. Put the stage below this object in the scene MapTest. From then on,
/// plays show it in place of the song's own stage.
#pragma once

#include "game/levels/SceneController.h"
#include "game/play/start/ITestStage.h"
#include "game/play/video/YoutubeVideoPlayer.h"

namespace rvx {

class TestMap : public SceneController, public ITestStage {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<TestMap> Instance; ///< the newest

    std::string testSong; ///< if this is set, no stage is searched
    engine::Ref<MapData> mapData;
    engine::Ref<YoutubeVideoPlayer> youtubeVideoPlayer; ///< moves into view for a stage with a linked film
    Difficulty gameDifficultMode = Difficulty::normal;
    engine::Ref<engine::Object> testMap; ///< the stage for GameContainerController

    void Test(SongRef song); ///< downloads again everything that the song needs
    void Test(const std::string& songId);

    engine::Ref<MapData> CopyOfMap() override;
    engine::Ref<engine::Object> ContainerStage() const override { return testMap; }

    void OnCreated() override;
    void OnStarted() override {}
};

} // namespace rvx
