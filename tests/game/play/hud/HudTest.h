/// A play with a stage and its singers, for tests of what is shown over a song.
#pragma once

#include "engine/scene/Resources.h"
#include "game/chart/MapData.h"
#include "game/play/GameController.h"
#include "tests/engine/object/Probe.h"

namespace test {

/// Notes what the display asks of it.
class HudPlay : public rvx::GameController {
public:
    void Describe(engine::Describer&);
    void OnFrame() override {}
    void OnLateFrame() override {}
    void OnUpdateHealthBar() override { ++healthChanges; }
    int healthChanges = 0;
};

class HudTest : public WorldTest {
protected:
    HudTest() { engine::Resources::SetFolder(RVX_CONTENT_DIR); }

    static engine::Ref<engine::Object> Make(std::string_view path)
    {
        return engine::Instantiate(engine::Resources::Template(path));
    }
    engine::Ref<HudPlay> StartPlay()
    {
        engine::Ref<HudPlay> play = engine::CreateObject("Play")->Add<HudPlay>();
        play->mapData = engine::CreateObject("Stage")->Add<rvx::MapData>();
        play->mapData->myPlayer = Make("cast/pip")->Get<rvx::Character>();
        play->mapData->opPlayer = Make("cast/bram")->Get<rvx::Character>();
        return play;
    }
};

} // namespace test
