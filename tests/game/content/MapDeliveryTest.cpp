/*
 * Checks how the stage of a song is found, loaded, kept and removed, for songs in the build, songs
 * from bundles and songs with downloaded files. Check runs a load and turns its progress reports
 * into one word, and GetMap, IsLoaded and IsDownloaded then tell what the service holds. The
 * service chooses the template by the difficulty in choices. Bundles are made in the test folder
 * and handed over directly, so no server takes part.
 */
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/stage/MapData.h"
#include "tests/game/content/ContentTest.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace rvx;

namespace {

class MapDelivery : public test::ContentTest {
protected:
    // The song has no addresses yet; tests that need them call SetAssetUrls.
    static SongRef Make(const std::string& id, bool isBuiltIn)
    {
        auto song = std::make_shared<Song>();
        song->id = id;
        song->weekId = "week9";
        song->isIncludeInBuild = isBuiltIn;
        return song;
    }

    /// Makes a bundle with these templates and opens it.
    AssetDeliveryDownload::Bundle Bundle(const std::string& name, const std::vector<std::string>& templates)
    {
        // Each file holds its own name as text, which makes the template's object recognizable by
        // name later.
        for (const std::string& one : templates)
            EXPECT_TRUE(WriteFile(folder / name + "/" + one + ".template", one));
        // The division binds tighter than the plus, so the archive for "moon" is moon.bundle
        // beside the packed folder, not inside it.
        EXPECT_TRUE(WriteArchive(folder / name, name, folder / name + ".bundle"));
        return *Bundles::Open(folder / name + ".bundle");
    }

    /// Loads the song's stage. Returns "at once" if progress was reported once only, "loaded" if the last report was 1,
    /// or "unfinished".
    std::string Check(SongRef song, bool unload = false)
    {
        // Starts below any real progress, so that a first report of 0 passes the check that
        // progress never falls.
        float last = -1;
        int calls = 0;
        EXPECT_EQ(Outcome(delivery.CheckAndDownloadMap(song, unload, unload,
                                                       [&](float progress) {
                                                           EXPECT_GE(progress, last);
                                                           last = progress;
                                                           ++calls;
                                                       }))
                      .find("failed"),
                  std::string::npos);
        // The number of calls is looked at first: a single report gives "at once" whatever its
        // value, and "loaded" takes at least two. Without any report, last is still -1 and the
        // answer is "unfinished".
        return calls == 1 ? "at once" : last == 1 ? "loaded" : "unfinished";
    }

    // Sets the difficulty that GetMap goes by.
    test::Choices choices;
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
};

} // namespace

TEST_F(MapDelivery, BuiltInSongsHaveTheirStage)
{
    for (Difficulty difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard, Difficulty::hell}) {
        choices.difficulty = difficulty;
        SongRef song = Make("lamplight-strut", true);
        EXPECT_EQ(Check(song), "loaded");
        Ref<Object> map = delivery.GetMap(*song);
        ASSERT_TRUE(map);
        EXPECT_TRUE(map->Get<MapData>());
        EXPECT_TRUE(delivery.IsLoaded(*song));
        // A stage from the build counts as loaded but not as downloaded.
        EXPECT_FALSE(delivery.IsDownloaded(*song));
    }
    // A song marked as built in without a stage still ends, with one report and no failure; just
    // the map is absent.
    EXPECT_EQ(Check(Make("nowhere", true)), "at once");
    EXPECT_FALSE(delivery.GetMap(*Make("nowhere", true)));
}

TEST_F(MapDelivery, WhatCantBeHadEndsToo)
{
    // Not in the build and without an address, so there is nowhere to get it from.
    SongRef song = Make("far", false);
    EXPECT_EQ(Check(song), "at once");
    EXPECT_FALSE(delivery.IsLoaded(*song) || delivery.GetMap(*song));

    std::string answers;
    // The word is copied into the returned function, which outlives this call. The answers are
    // shared by reference.
    auto answer = [&](const char* word) { return [&answers, word] { answers += word; }; };
    Outcome(delivery.DownloadMap(song, true, answer("yes"), answer("no")));
    EXPECT_EQ(std::exchange(answers, ""), "no");
    // A built-in song is answered with "yes" although it has no address either.
    Outcome(delivery.DownloadMap(Make("tutorial", true), true, answer("yes"), answer("no")));
    EXPECT_EQ(answers, "yes");
}

TEST_F(MapDelivery, BundlesServeTheirSongUntilTheyAreUnloaded)
{
    SongRef moon = Make("moon", false), sun = Make("sun", false);
    // The order matters: moon is handed over last and takes the place of sun, which is why sun has
    // no map further down.
    delivery.TakeMapBundle(sun, Bundle("sun", {"sun"}));
    delivery.TakeMapBundle(moon, Bundle("moon", {"moon", "moon-hard"}));
    EXPECT_EQ(Check(moon), "at once");

    struct Case {
        Difficulty difficulty;
        const char* map;
    };
    // Easy and normal take the template named like the song, hard and hell the one with "-hard"
    // added.
    for (const Case& c : {Case{Difficulty::easy, "moon"}, Case{Difficulty::normal, "moon"},
                          Case{Difficulty::hard, "moon-hard"}, Case{Difficulty::hell, "moon-hard"}}) {
        choices.difficulty = c.difficulty;
        EXPECT_EQ(delivery.GetMap(*moon)->name, c.map);
        EXPECT_TRUE(delivery.IsLoaded(*moon)); // songs without addresses have one file for all difficulties
    }
    EXPECT_FALSE(delivery.IsLoaded(*sun) || delivery.GetMap(*sun));

    // The copy is made while the bundle is held, to show at the end that unloading leaves objects
    // in the scene alone.
    Ref<Object> stage = Instantiate(delivery.GetMap(*moon));
    // The list names the songs to keep: with "moon" in it the map stays, with an empty list it
    // goes.
    delivery.UnloadAllCurrentAssets({"moon"});
    EXPECT_TRUE(delivery.GetMap(*moon));
    delivery.UnloadAllCurrentAssets({});
    EXPECT_FALSE(delivery.GetMap(*moon) || delivery.IsLoaded(*moon));
    EXPECT_TRUE(stage);
}

TEST_F(MapDelivery, TheNextSongTakesTheBundlesPlace)
{
    SongRef moon = Make("moon", false);
    delivery.TakeMapBundle(moon, Bundle("moon", {"moon"}));
    // Without the unload flags, asking for another song leaves moon's bundle in place. With them
    // it goes, even though "far" itself can't be had.
    Check(Make("far", false), false);
    EXPECT_TRUE(delivery.GetMap(*moon));
    Check(Make("far", false), true);
    EXPECT_FALSE(delivery.GetMap(*moon));
}

TEST_F(MapDelivery, DownloadedFilesAreFoundAndRemoved)
{
    SongRef map = Make("far", false), web = Make("web", false);
    web->gameType = SongGameType::TUVO_HTML;
    map->SetAssetUrls("https://example.com/far", "", Difficulty::normal);
    // A web game can come from either of two addresses, and each has a file of its own, below a
    // folder named after the address's host. A map's file is named by the song's id instead.
    web->SetAssetUrls("https://example.com/games/web.zip", "https://other.example.com/web.zip", Difficulty::normal);
    const std::string& files = GetFolders().persistent;
    struct Case {
        SongRef song;
        std::string file;
    };
    // Both web cases use the same song, so the second one starts clean only because
    // RemoveDownloadedSong deleted the file of the first.
    for (const Case& c :
         {Case{map, files + "/bundles/far"}, Case{web, files + "/html5-games/example.com/games/web.zip"},
          Case{web, files + "/html5-games/other.example.com/web.zip"}}) {
        EXPECT_FALSE(delivery.IsDownloaded(*c.song)) << c.file;
        // The text is no archive, yet the song then counts as downloaded and loaded: the presence
        // of the file is enough for both.
        ASSERT_TRUE(WriteFile(c.file, "bundle"));
        EXPECT_TRUE(delivery.IsDownloaded(*c.song) && delivery.IsLoaded(*c.song)) << c.file;
        delivery.RemoveDownloadedSong(*c.song);
        EXPECT_FALSE(FileExists(c.file));
    }
}
