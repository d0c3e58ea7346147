/// Tries a stage in a play before it is published: the stage stands below this one in the scene MapTest, and takes the
/// place of every song's own from then on.
#pragma once

#include "game/levels/SceneController.h"
#include "game/play/start/ITestStage.h"
#include "game/play/video/YoutubeVideoPlayer.h"

namespace rvx {

class TestMap : public SceneController, public ITestStage {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<TestMap> Instance; ///< the newest

    std::string testSong; ///< when there is one, no stage is looked for
    engine::Ref<MapData> mapData;
    engine::Ref<YoutubeVideoPlayer> youtubeVideoPlayer; ///< slides into view for a stage with a linked film
    Difficulty gameDifficultMode = Difficulty::normal;
    engine::Ref<engine::Object> testMap; ///< for stages that bring their own game

    void Test(SongRef song); ///< everything that it needs is downloaded anew
    void Test(const std::string& songId);

    engine::Ref<MapData> CopyOfMap() override;
    engine::Ref<engine::Object> ContainerStage() const override { return testMap; }

    void OnCreated() override;
    void OnStarted() override {}
};

} // namespace rvx
