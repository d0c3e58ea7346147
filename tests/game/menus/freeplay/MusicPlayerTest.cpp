/*
 * Checks the player for song previews: which song comes next, how repeating works, what happens
 * when a preview fails to load, and that the menu's music doesn't sound over a preview. The
 * fixture lists the songs as a, d, b, c, broken and gives them local preview files, except d. The
 * tests work the MusicPlayerScreen by its methods, let time pass, and read the current song, where
 * "-" means none.
 */
#include "game/levels/SongCatalog.h"
#include "game/menus/freeplay/MusicPlayerScreen.h"
#include "game/sound/AudioManager2.h"
#include "tests/game/menus/MenuTest.h"
#include "tests/game/online/Online.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Songs a, b and c have previews, "broken" names a file that isn't there, d has none.
class MusicPlayerTest : public MenuTest {
protected:
    MusicPlayerTest()
    {
        Make({"a:w", "d:w", "b:w", "c:w", "broken:w"});
        const std::string preview = "file://" + ContentFolder() + "/streaming/previews/";
        for (const SongRef& song : SongCatalog::ins->songData->listSong) {
            song->songName = song->id;
            if (song->id != "d")
                song->musicPreviewAssetUrl = preview + (song->id == "broken" ? "none.ogg" : "tutorial.ogg");
        }
        OpenSongs();
    }

    static MusicPlayerScreen& Player() { return *MusicPlayerScreen::ins; }
    static SongRef Song(const std::string& id) { return SongCatalog::ins->GetSong(id); }
    static std::string Current() { return Player().currentSong ? Player().currentSong->id : "-"; }
};

TEST_F(MusicPlayerTest, GoesThroughTheSongsWithPreviews)
{
    Player().Open(Song("a"));
    Seconds(1);
    EXPECT_TRUE(Player().IsPlaying());
    EXPECT_EQ(Player().songNameTxt->Text(), "a");
    EXPECT_GT(Player().songPlayProgress->Value(), 0.3f);
    std::string order;
    // From a, two steps forward pass over d to b and then reach c; the step back gives b, so the
    // order is bcb.
    for (int i = 0; i < 2; ++i) {
        Player().OnClickButtonNext(false);
        order += Current();
    }
    Player().OnClickButtonPrevious();
    order += Current();
    EXPECT_EQ(order, "bcb");

    Seconds(0.5);
    const double length = Player().audioSource->Clip()->Length();
    Player().songPlayProgress->SetValue(float(length)); // moves the slider to the very end
    // The slider stops 0.4 seconds before the end of the song, so it still runs out by itself
    // within the second that follows.
    EXPECT_NEAR(Player().audioSource->Time(), length - 0.4, 0.05);
    Seconds(1);
    EXPECT_EQ(Current(), "c") << "the next song must start by itself";
    Player().Hide();
    EXPECT_EQ(Current(), "-");
}

TEST_F(MusicPlayerTest, ANewListKeepsThePlace)
{
    Player().Open(Song("b"));
    Seconds(0.5);
    auto list = std::make_shared<SongData>(*SongCatalog::ins->songData);
    // Each song becomes a copy with the same id, so the player has to compare ids, not pointers.
    // The type needs rvx:: because the fixture's function Song hides it.
    for (SongRef& song : list->listSong)
        song = std::make_shared<rvx::Song>(*song);
    SongCatalog::ins->PrepareListSong(list);
    Player().Play(Song("b"));
    EXPECT_TRUE(Player().IsPlaying()) << "the preview must not start again";
    Player().OnClickButtonNext(false);
    EXPECT_EQ(Current(), "c");
}

TEST_F(MusicPlayerTest, RepeatsAsTheSwitchSays)
{
    std::string kinds;
    // The switch goes ALL, off, ONE and back to ALL; the fourth press ends on off, whose text is
    // empty.
    for (int i = 0; i < 4; ++i) {
        kinds += Player().repeatTypeTxt->Text() + ",";
        Player().OnClickButtonRepeatMusic();
    }
    EXPECT_EQ(kinds, "ALL,,ONE,ALL,");
    Player().Play(Song("a")); // repeat is off now
    Seconds(0.5);
    // Jumps to 0.3 seconds before the end, so the half second below goes past it.
    Player().audioSource->SetTime(Player().audioSource->Clip()->Length() - 0.3);
    Seconds(0.5);
    EXPECT_FALSE(Player().IsPlaying());
    EXPECT_TRUE(Player().btnPlay->IsActive());
    Player().OnClickButtonPlay();
    Seconds(0.5);
    EXPECT_TRUE(Player().IsPlaying());
}

TEST_F(MusicPlayerTest, ABrokenPreviewCanBeTriedAgain)
{
    AudioManager2& audio = AudioManager2::Instance();
    audio.PlayBGMusic("menu");
    Player().Open(Song("a"));
    Seconds(0.5);
    EXPECT_FALSE(audio.IsPlayingBGM());
    Player().Play(Song("broken"));
    Seconds(0.5);
    // A preview that can't be loaded leaves no song selected and lets the menu's music return.
    EXPECT_EQ(Current(), "-");
    EXPECT_FALSE(Player().IsPlaying());
    EXPECT_TRUE(Player().btnPlay->IsActive());
    EXPECT_TRUE(audio.IsPlayingBGM());
}

TEST_F(MusicPlayerTest, TheMusicOfTheMenuNeverComesBackOverAPreview)
{
    AudioManager2& audio = AudioManager2::Instance();
    Player().Open(Song("a"));
    audio.PlayBGMusic("menu"); // requested while the preview is being loaded
    audio.OnSceneLoaded("ModeSelect5");
    Seconds(1.2);
    EXPECT_TRUE(Player().IsPlaying());
    EXPECT_FALSE(audio.IsPlayingBGM());
}

TEST_F(MusicPlayerTest, PreviewsComeFromAServer)
{
    Online online;
    std::filesystem::copy(ContentFolder() + "/streaming/previews/tutorial.ogg", online.folder.path);
    Song("b")->musicPreviewAssetUrl = online.server.Address() + "/files/tutorial.ogg";
    Player().Open(Song("b"));
    EXPECT_TRUE(online.WaitUntil([] { return Player().IsPlaying(); }));
    for (const TestServer::Mode fault : Faults) {
        online.server.SetMode(fault);
        // Hide forgets the song, so Open has to load it again, now from a failing server. The song
        // is current at first and is dropped once the failure is noticed.
        Player().Hide();
        Player().Open(Song("b"));
        EXPECT_EQ(Current(), "b");
        EXPECT_TRUE(online.WaitUntil([] { return Current() == "-"; })) << "TestServer::Mode " << int(fault);
        EXPECT_TRUE(Player().btnPlay->IsActive());
    }
}

TEST_F(MusicPlayerTest, ASongThatBeginsEndsAllMusicOfTheMenu)
{
    AudioManager2& audio = AudioManager2::Instance();
    audio.PlayBGMusic("menu");
    Player().Open(Song("a"));
    Seconds(0.5);
    Row(0).Play();
    Seconds(3);
    EXPECT_EQ(Scene(), "Game");
    // The player goes away with the menu's scene.
    EXPECT_FALSE(MusicPlayerScreen::ins);
    EXPECT_FALSE(audio.IsPlayingBGM());
}

} // namespace
