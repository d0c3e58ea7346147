/// A play with a stage and its singers, for tests of what is shown over a song.
#pragma once

#include "engine/scene/Resources.h"
#include "game/chart/MapData.h"
#include "game/menus/levels/LevelController.h"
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
    /// With a song at 120 beats a minute.
    engine::Ref<HudPlay> StartPlay(std::string_view stage = "maps/street")
    {
        auto songs = std::make_shared<rvx::SongData>();
        song->id = "lamplight-strut";
        song->songName = "Lamplight Strut";
        song->singer = "Bram";
        songs->listSong = {song};
        levels = engine::CreateObject("Levels");
        levels->SetActive(false);
        levels->Add<rvx::LevelController>()->songData = songs;
        levels->SetActive(true);

        engine::Ref<HudPlay> play = engine::CreateObject("Play")->Add<HudPlay>();
        play->mapData = Make(stage)->Get<rvx::MapData>();
        play->musicController = play->GetObject().Add<rvx::MusicController>();
        play->musicController->bpm = 120;
        return play;
    }
    ~HudTest() override
    {
        if (levels)
            engine::DestroyNow(levels);
    }

    rvx::SongRef song = std::make_shared<rvx::Song>();
    engine::Ref<engine::Object> levels;
};

} // namespace test
