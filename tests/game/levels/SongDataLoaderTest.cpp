/*
 * These tests run the loader of the song lists against a local server and check which list the
 * catalogue ends up with. The loader waits for the configuration, then handles the songs, the
 * promoted songs and the web games, and sets a flag when each is done. State turns these flags
 * into text, and Restart clears those of the two song lists so that they are loaded again. Copies
 * of downloaded lists outlive a restart, which several tests depend on.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "tests/game/content/Downloads.h"

using namespace engine;
using namespace rvx;
using Mode = test::TestServer::Mode;

namespace {

class SongDataLoader : public test::DownloadTest {
protected:
    SongDataLoader()
    {
        World::Get().SwitchScene("Home", [] {}); // where new lists are used at once
        test::Frames();
        loader->defaultSongData = loader->defaultSongDataAds = std::make_shared<SongData>();
        // With the component switched off and isLoad set by hand, the test alone decides when the
        // configuration counts as there.
        config->SetEnabled(false);
        config->isLoad = true;
        CreateObject("Levels")->Add<LevelController>();
        loader->onDownloadedSongData.Add([this] { ++applied; });
    }
    // The settings are static, so they are cleared by hand. The objects are destroyed at once, so
    // that the next test can create its own loader, configuration and LevelController.
    ~SongDataLoader() override
    {
        GameConfig::IS_CALL_API_REQUEST = 0;
        GameConfig::SONG_DATA_URL.clear();
        GameConfig::SONG_DATA_BACKUP_URL.clear();
        GameConfig::SONG_DATA_ADS_URL.clear();
        for (Ref<Component> one :
             {Ref<Component>(loader), Ref<Component>(config), Ref<Component>(LevelController::ins)})
            DestroyNow(&one->GetObject());
    }

    std::string State() const
    {
        return std::string(loader->isDownloadedSongData ? "songs " : "") +
               (loader->isDownloadedSongDataAds ? "ads " : "") + (loader->isDownloadedListSongsHtml5 ? "games" : "");
    }
    // Puts the text into the asset as it stands, so a test can also serve entries that can't be
    // read.
    void ServeSongs(const std::string& name, const std::string& songs)
    {
        ServeBundle(name, {{"SongData.asset", "SongData  listSong=[" + songs + "]"}});
    }
    /// Loads the lists again, as after a restart. Returns the id of the last song.
    std::string Restart()
    {
        // Both kinds of flag must go: one says that a list is done, the other that its loading has
        // begun. The flag for the web games stays, so State still names them if they were loaded
        // before.
        loader->isDownloadedSongData = loader->isDownloadedSongDataAds = false;
        loader->isStartDownloadSongData = loader->isStartDownloadSongDataAds = false;
        Until([&] { return State() == "songs ads games"; });
        return SongCatalog::ins->listAllSongs.back()->id;
    }

    Ref<RemoteConfig> config = CreateObject("Config")->Add<RemoteConfig>();
    Ref<SongDataLoaderController> loader = CreateObject("Loader")->Add<SongDataLoaderController>();
    int applied = 0;
};

} // namespace

TEST_F(SongDataLoader, HoldsTheStartUntilTheConfigurationIsThere)
{
    config->isLoad = false;
    test::Frames(10);
    EXPECT_EQ(State(), "");
    config->isLoad = true;
    test::Frames();
    // The space at the end belongs to "ads ", and it shows that the web games aren't there yet.
    EXPECT_EQ(State(), "songs ads ");
}

TEST_F(SongDataLoader, EveryStepEndsWhateverIsConfigured)
{
    GameConfig::IS_CALL_API_REQUEST = 1;
    const std::string builtIn = SongCatalog::ins->listAllSongs.back()->id;
    // The first round has no address at all, and the second names a file that the server doesn't
    // have. Restart waits for all three flags, so a failed step must set its flag too, or the
    // start would never end.
    for (const std::string& url : {std::string(), Url("missing")}) {
        GameConfig::SONG_DATA_URL = url;
        EXPECT_EQ(Restart(), builtIn) << url;
    }
    EXPECT_EQ(applied, 0);
}

TEST_F(SongDataLoader, TheNewestGoodListCounts)
{
    // What a song outside the build needs to be accepted: an address for its files.
    const std::string far = "songUrlCollection={songUrls=[{difficultMode=normal assetUrl=x}]} isIncludeInBuild=no";
    GameConfig::IS_CALL_API_REQUEST = 1;
    GameConfig::SONG_DATA_URL = Url("songs");
    ServeSongs("songs", "{id=a " + far + "}");
    EXPECT_EQ(Restart(), "a");
    ServeSongs("songs", "{id=b " + far + "}");
    EXPECT_EQ(Restart(), "a") << "a list that is new enough must not be downloaded again";
    // The second restart counts as well, although its list came from the saved copy.
    EXPECT_EQ(applied, 2);

    // A new address, for which no recent copy exists, so the loader really has to ask the server.
    GameConfig::SONG_DATA_URL = Url("others");
    // These lists must be refused: a song outside the build without an address, ids with a comma
    // or with path characters, an entry of none and an empty list are among them. After each one
    // the last good list, the one with a, stays in use.
    for (const std::string& broken :
         {std::string("{id=c isIncludeInBuild=no}"), std::string("{id=nowhere}"), std::string("{id=\"c,d\"}"),
          "{id=\"../../c\" " + far + "}", std::string("none"), std::string(), std::string("{id=\"\\q\"}")}) {
        ServeSongs("others", broken);
        EXPECT_EQ(Restart(), "a") << broken;
    }
    server.SetMode(Mode::Html);
    EXPECT_EQ(Restart(), "a");
    server.SetMode(Mode::Well);
    ServeSongs("others", "{id=c " + far + "}");
    EXPECT_EQ(Restart(), "c");

    // The next run of the program starts with this list, even without a network.
    DestroyNow(&LevelController::ins->GetObject());
    // No frame runs before the check, so the saved list has to be read while the controller is
    // being created.
    CreateObject("Levels")->Add<LevelController>();
    EXPECT_EQ(SongCatalog::ins->listAllSongs.back()->id, "c");
}

TEST_F(SongDataLoader, PromotedSongsNeedNoFiles)
{
    GameConfig::IS_CALL_API_REQUEST = 1;
    GameConfig::SONG_DATA_ADS_URL = Url("promoted");
    // The main list refuses a song that is neither in the build nor has an address for its files.
    // Here it is accepted, as a promoted song just leads to a page.
    ServeSongs("promoted", "{id=far isIncludeInBuild=no songAdsUrl=\"https://example.com\"}");
    Restart();
    EXPECT_EQ(SongCatalog::ins->songDataAds->listSong.back()->id, "far");

    Resources::SetFolder(ContentFolder());
    const Ref<Object> services = Resources::Template("Services");
    EXPECT_TRUE(services->GetInChildren<SongDataLoaderController>(true)->defaultSongDataAds);
}

TEST_F(SongDataLoader, BoughtLooksAreThereWhileAServerIsSilent)
{
    auto& hits = Service<SelectedTouchEffectResource>();
    auto& bars = Service<SelectedHealthBarResource>();
    ServeBundle("hits", {{"TouchEffectResourceCollection.asset", "TouchEffectCollection  collection=[spark]"},
                         {"spark.asset", "TouchEffectResource  id=spark"}});
    ServeBundle("bars", {{"HealthBarResourceCollection.asset", "HealthBarCollection  collection=[rail]"},
                         {"rail.asset", "CustomObjectResource  id=rail"}});
    GameConfig::TOUCH_EFFECT_CLOUD_URL = Url("hits");
    GameConfig::HEALTHBAR_CLOUD_URL = Url("bars");
    // A copy from an earlier download.
    ASSERT_TRUE(WriteFile(CachedFilePath(Url("hits")), *ReadFile(folder / "served/hits")));
    // Just this one path hangs. The touch effect must therefore come from the copy saved above,
    // while the health bar has no copy and must be downloaded although the other request gets no
    // answer.
    server.SetMode(Mode::Stalled, "/files/hits");
    GameConfig::IS_CALL_API_REQUEST = 1;
    Until([&] { return hits.collection->Find("spark") && bars.collection->Find("rail"); });
    GameConfig::TOUCH_EFFECT_CLOUD_URL.clear();
    GameConfig::HEALTHBAR_CLOUD_URL.clear();
}

TEST_F(SongDataLoader, OnlyTheFirstStays)
{
    Ref<SongDataLoaderController> second = CreateObject("Second")->Add<SongDataLoaderController>();
    test::Frames();
    // The second loader removes itself within a frame, after which its reference counts as empty.
    // The shared pointer must still name the first.
    EXPECT_FALSE(second);
    EXPECT_EQ(SongDataLoaderController::ins, loader);
}
