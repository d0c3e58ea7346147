/// A play with a stage and its singers, for tests of what is shown over a song.
#pragma once

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/stage/MapData.h"
#include "tests/engine/object/Probe.h"

namespace test {

/// Records what the display calls.
class HudPlay : public rvx::GameController {
public:
    void Describe(engine::Describer&);
    // The frame methods are empty, so the play does nothing by itself and only what a test or the
    // display calls has an effect.
    void OnFirstFrame() override {}
    void OnFrame() override {}
    void OnLateFrame() override {}
    // Counted rather than noted, so that changes of health do not fill the notes that tests
    // compare.
    void OnUpdateHealthBar() override { ++healthChanges; }
    void PauseGame() override { Notes().push_back("pause"); }
    void ResumeGame() override { Notes().push_back("resume"); }
    void Revival(bool half) override { Notes().push_back(half ? "half alive" : "alive"); }
    void gameOver() override { Notes().push_back("over"); }
    void GoToHome() override { Notes().push_back("home"); }
    void UpdateTapAreaPosition(float) override { Notes().push_back("taps"); }
    int healthChanges = 0;
};

/// A song's clock whose position is set by the test.
class HudMusic : public rvx::MusicController {
public:
    void Describe(engine::Describer&);
    float GetCurrentTimePlay() override { return position; }
    void SetTimePlayMusic(float time) override { position = time; }
    // Left empty so that the position stands still until a test or a skip sets it.
    void OnFrame() override {}
    float position = 0;
};

// Claims to be loaded from the start and lasts 100 s, so a position in seconds is also the
// percentage of the song.
class LoadedMusic : public rvx::MusicPlayer {
public:
    void Describe(engine::Describer&);
    LoadedMusic() { isLoadCompleted = true; }
    float GetLength() const override { return 100; }
};

class HudTest : public WorldTest {
protected:
    HudTest() { engine::Resources::SetFolder(engine::ContentFolder()); }
    // Levels is empty if a test never called StartPlay. The flag for the free revival is static
    // and would otherwise reach the next test as already spent.
    ~HudTest() override
    {
        if (levels)
            engine::DestroyNow(levels);
        rvx::PlayerDataPrefs::isFreeRevivalOffered = false;
    }

    // Returns a fresh instance, so changes to it leave the template alone.
    static engine::Ref<engine::Object> Make(std::string_view path)
    {
        return engine::Instantiate(engine::Resources::Template(path));
    }
    /// Creates a play with a stage and a song of 120 beats a minute.
    engine::Ref<HudPlay> StartPlay(std::string_view stage = "maps/street")
    {
        auto songs = std::make_shared<rvx::SongData>();
        song->id = "lamplight-strut";
        song->songName = "Lamplight Strut";
        song->singer = "Bram";
        songs->listSong = {song};
        levels = engine::CreateObject("Levels");
        // Inactive while it is put together, so that the catalogue has its songs before its
        // components start to work.
        levels->SetActive(false);
        levels->Add<rvx::SongCatalog>()->songData = songs;
        levels->Add<rvx::LevelController>();
        levels->SetActive(true);

        play = engine::CreateObject("Play")->Add<HudPlay>();
        // Both speeds are equal, so the play begins at its normal speed.
        play->boxSpeed = play->defaultBoxSpeed = 6.25f;
        play->mapData = Make(stage)->Get<rvx::MapData>();
        music = play->GetObject().Add<HudMusic>();
        music->bpm = 120;
        music->currentSong = song;
        music->musicPlayer = play->GetObject().Add<LoadedMusic>();
        play->musicController = music;
        return play;
    }
    // Needs StartPlay before it. The play must know its display and health bar before the first
    // frames pass, and Reset then fills the bar from the stage.
    engine::Ref<rvx::GameUI> ShowHud()
    {
        hud = Make("play/hud/Hud")->Get<rvx::GameUI>();
        play->gameUI = hud;
        play->healthBar = hud->GetObject().GetInChildren<rvx::HealthBar>();
        Frames();
        play->healthBar->Reset(play->mapData);
        return hud;
    }

    // The catalogue and the music share this one object, so a test that changes its start or end
    // time reaches both.
    rvx::SongRef song = std::make_shared<rvx::Song>();
    engine::Ref<engine::Object> levels;
    engine::Ref<HudPlay> play;
    engine::Ref<HudMusic> music;
    engine::Ref<rvx::GameUI> hud;
};

} // namespace test
