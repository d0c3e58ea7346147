/// Plays a song as the game does: with the whole scene, on the stepped clock. The song "click" has a clap on every
/// beat, so that tests can compare its notes with its sound.
#pragma once

#include "engine/audio/SceneSound.h"
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/LevelController.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/play/GameController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/stage/MapData.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

namespace test {

// Prepares the world for a real play and puts it back afterwards. The constructor switches to the
// stepped clock and lists the song "click", Start opens a song through the game's own scene and
// keeps its controller in `play`, and Play and Until let time pass frame by frame. UseNotes
// changes the package from which Start takes the song, so it has to be called first. Choices made
// in ComingPlay before Start reach the play.
class SongPlay : public WorldTest {
protected:
    SongPlay()
    {
        using namespace engine;
        Resources::SetFolder(ContentFolder());
        // From here on time passes only through the frames that a test runs, so results don't
        // depend on how fast the machine is.
        World::Get().SetStepped(true);
        rvx::GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;
        rvx::GameConfig::DELAY_TIME_PLAY_MUSIC = rvx::GameConfig::DELAY_TIME_CUSTOM_DEFAULT = 0;
        if (!rvx::LevelController::ins)
            CreateObject("LevelController")->Add<rvx::LevelController>();
        AddSong("click");
    }
    ~SongPlay() override
    {
        // The play's scene is left first, and two frames let it go, before the LevelController is
        // destroyed below.
        engine::World::Get().SwitchScene("Next", [] {});
        Frames(2);
        if (rvx::LevelController::ins)
            engine::DestroyNow(&rvx::LevelController::ins->GetObject());
        engine::World::Get().SetStepped(false);
        engine::SceneSound::Get().mixer.onBlock = {};
    }

    /// Opens the play of a song, and waits until it has begun.
    engine::Ref<rvx::GameController> Start(const char* song, rvx::Difficulty difficulty = rvx::Difficulty::normal,
                                           rvx::GameMode mode = rvx::GameMode::FreePlay)
    {
        // Songs with a template in the test package are listed and delivered by this method.
        // Others must already be known to the game. "click" is skipped below because the
        // constructor has listed it.
        const bool isOurs = clicks->Files().Has(song + std::string(".template"));
        if (isOurs && song != std::string_view("click"))
            AddSong(song);
        rvx::ModeChoice::ins->gameDifficultMode = difficulty;
        // Copied before StartGame and written back after it, so that StartGame can't undo what the
        // test has set. Another stage or other music is not carried over.
        rvx::PlayChoices chosen = *rvx::ComingPlay::ins; // what the test has chosen
        chosen.otherStage = chosen.otherMusic = "";
        rvx::SongRun::ins->StartGame(mode, song, false);
        // Assigns only the PlayChoices part. The other members of ComingPlay stay as StartGame
        // left them.
        static_cast<rvx::PlayChoices&>(*rvx::ComingPlay::ins) = chosen;
        if (isOurs)
            rvx::AssetDeliveryDownload::Instance().TakeMapBundle(rvx::SongCatalog::ins->GetSong(song), clicks);
        engine::LoadScene(rvx::SongRun::ins->GetSceneGameName());
        // Gives the scene time to open, since the controller can be found only then.
        Frames(2);
        play = engine::FindFirst<rvx::GameController>();
        EXPECT_TRUE(Until([this] { return play->isPlaying(); }, 10)) << "the play doesn't begin";
        return play;
    }

    /// Replaces the notes of the song "click" for the player and the opponent: `[milliseconds,lane,length],...`
    void UseNotes(const std::string& notes, int bpm = 120, const std::string& opponents = "")
    {
        // The first section belongs to the player and the second to the opponent.
        // "[1000,0,0],[1000,2,0]" is a chord in lanes 0 and 2 after one second.
        const std::string chart = R"({"song":{"bpm":)" + std::to_string(bpm) +
                                  R"(,"speed":1,"notes":[{"mustHitSection":true,"sectionNotes":[)" + notes +
                                  R"(]},{"mustHitSection":false,"sectionNotes":[)" + opponents + "]}]}}";
        // All three entries share one chart, so it doesn't matter which of them a play picks. The
        // template itself is changed, so the notes stay for later starts in the same test.
        clicks->Template("click")->Get<rvx::MapData>()->noteDatas.assign(
            3, std::make_shared<engine::TextAsset>("chart", chart));
    }

    // Tests the condition before each frame and once more after the last, so no frame runs if it
    // holds already. Returns false if the time runs out.
    template<class F> bool Until(F holds, double seconds, double step = 1 / 60.0)
    {
        for (double time = 0; time < seconds; time += step) {
            if (holds())
                return true;
            Frames(1, step);
        }
        return holds();
    }
    void Play(double seconds, double step = 1 / 60.0)
    {
        // Runs whole frames only, so it may go beyond the given time by up to one step.
        for (double time = 0; time < seconds; time += step)
            Frames(1, step);
    }

    engine::Ref<rvx::GameController> play;

    static void AddSong(const char* id, rvx::SongGameType type = rvx::SongGameType::RVX)
    {
        using namespace engine;
        auto song = std::make_shared<rvx::Song>();
        song->id = id;
        song->songName = "Click";
        song->gameType = type;
        // The song isn't part of the build, so Start hands its files to AssetDeliveryDownload.
        song->isIncludeInBuild = false;
        song->hasVocal = false;
        rvx::SongCatalog::ins->listAllSongs.push_back(song);
        rvx::SongCatalog::ins->listSong.push_back(song);
    }

    // As a member it exists before the constructor's body runs and until the destructor's body is
    // done.
    TestFolder folder;
    // Each test has its own package, so notes replaced by one test don't reach another.
    std::shared_ptr<engine::Package> clicks = std::make_shared<engine::Package>(
        "click", engine::FilesBelow(engine::SourceFolder() + "/tests/data/songs/click"), engine::Package::Trust::Ours);
};

} // namespace test
