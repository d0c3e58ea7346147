/*
 * Checks the text of the frame rate counter for players and for testers. Shown makes a new
 * counter, runs one frame of a given length and returns the text, so a test controls the rate
 * through the frame length. Later frames run on the same counter to see when its text changes.
 */
#include "game/debug/FpsCounter.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

class FpsCounterTest : public LevelTest {
protected:
    FpsCounterTest() { SettingController::IsShowFPS = true; }
    ~FpsCounterTest() override { PlayerDataPrefs::isDebugMode = false; }

    /// Returns the text of a new counter after a frame of this length.
    std::string Shown(double seconds)
    {
        Ref<Object> object = CreateObject("Counter");
        counter = object->Add<FpsCounter>();
        // The label must be in place before the frame runs, since the counter writes its text
        // there.
        counter->_fpsText = CreateObject("Text", object)->Add<Label>();
        Frames(1, seconds);
        return counter->_fpsText->Text();
    }

    Ref<FpsCounter> counter;
};

TEST_F(FpsCounterTest, ShowsVersionAndRateOncePerSecond)
{
    Set(GameConfig::GAME_VERSION_STR, "1.2");
    Frames(2); // the first frame of a loop always counts as 1/60 s
    EXPECT_EQ(Shown(0.0166), "v1.2 FPS: 60");
    // 20 frames of 0.04 s make 0.8 s, too little for a new text. Ten more pass the full second,
    // and 1 / 0.04 gives 25.
    Frames(20, 0.04);
    EXPECT_EQ(counter->_fpsText->Text(), "v1.2 FPS: 60");
    Frames(10, 0.04);
    EXPECT_EQ(counter->_fpsText->Text(), "v1.2 FPS: 25");

    Make({"a:w0"});
    ModeChoice::ins->gameMode = GameMode::FreePlayLandscape;
    // 1 / 0.017 is 58.8, which is cut to 58. In this landscape mode the rate has its own line.
    EXPECT_EQ(Shown(0.017), "v1.2\nFPS: 58");
    // The current counter is the one made last, so it is the second label that gets hidden.
    IFpsCounter::current->ShowFPS(false);
    EXPECT_FALSE(counter->_fpsText->GetObject().IsActive());
}

TEST_F(FpsCounterTest, TellsTestersOfMemoryAndSong)
{
    PlayerDataPrefs::isDebugMode = true;
    Make({"a:w0"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.PrepareListSong();
    songCatalog.listSong[0]->songName = "Tune";
    // The last line holds only the end of the song's address. It stays, but empty, when nothing is
    // left to show, as for "abc".
    const std::pair<const char*, const char*> addresses[] = {
        {"https://files.example.com/songs/a", "\nTune\nsongs/a"},
        {"https://files.example.com/", "\nTune\n"},
        {"http://here/a", "\nTune\n://here/a"},
        {"abc", "\nTune\n"},
        {"", "\nTune\n"},
    };
    for (const auto& [address, end] : addresses) {
        songCatalog.listSong[0]->SetAssetUrls(address, "", Difficulty::normal);
        const std::string text = Shown(0.02);
        // The memory figure is read after the frame that wrote the text, so that both are the same
        // measurement.
        EXPECT_TRUE(text.ends_with("UseMem: " + std::to_string(IFpsCounter::UseMem) + "MB" + end)) << text;
    }
    EXPECT_GT(IFpsCounter::availMem, 0);
    EXPECT_GT(IFpsCounter::UseMem, 0);
}
