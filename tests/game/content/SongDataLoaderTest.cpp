/*
 * Checks that the loader of song lists waits for the configuration, finishes its steps whatever is
 * configured, and exists once. State turns the loader's three flags into text, in the order songs,
 * ads, games. The tests set the configuration's flag by hand and let frames pass, in which the
 * loader does its work.
 */
#include "game/content/songs/SongDataLoaderController.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "tests/game/content/ContentTest.h"

using namespace engine;
using namespace rvx;

namespace {

class SongDataLoader : public test::ContentTest {
protected:
    // Both default lists are the same empty object, so the loader has lists to fall back on but no
    // songs in them.
    SongDataLoader() { loader->defaultSongData = loader->defaultSongDataAds = std::make_shared<SongData>(); }
    ~SongDataLoader() override
    {
        GameConfig::IS_CALL_API_REQUEST = 0;
        GameConfig::SONG_DATA_URL.clear();
        // The loader is known through a static, and a second one is removed, so this one must be
        // gone at once, before the next test makes its own.
        DestroyNow(&loader->GetObject());
        DestroyNow(&config->GetObject());
    }

    std::string State() const
    {
        return std::string(loader->isDownloadedSongData ? "songs " : "") +
               (loader->isDownloadedSongDataAds ? "ads " : "") + (loader->isDownloadedListSongsHtml5 ? "games" : "");
    }

    Ref<RemoteConfig> config = CreateObject("Config")->Add<RemoteConfig>();
    Ref<SongDataLoaderController> loader = CreateObject("Loader")->Add<SongDataLoaderController>();
};

} // namespace

TEST_F(SongDataLoader, HoldsTheStartUntilTheConfigurationIsThere)
{
    // Disabled, so that isLoad changes only when the test sets it.
    config->SetEnabled(false);
    config->isLoad = false;
    test::Frames(10);
    EXPECT_EQ(State(), "");
    config->isLoad = true;
    test::Frames();
    EXPECT_EQ(State(), "songs ads ");
}

TEST_F(SongDataLoader, EveryStepEndsWhateverIsConfigured)
{
    config->SetEnabled(false);
    config->isLoad = true;
    GameConfig::IS_CALL_API_REQUEST = 1;
    int applied = 0;
    loader->onDownloadedSongData.Add([&] { ++applied; });
    for (const char* url : {"", "https://example.com/songs"}) {
        GameConfig::SONG_DATA_URL = url;
        loader->isDownloadedSongData = loader->isDownloadedSongDataAds = false; // as a restart does
        test::Frames(2);
        EXPECT_EQ(State(), "songs ads games") << url;
    }
    // Neither round brought a list, so the event wasn't raised although the steps count as
    // finished.
    EXPECT_EQ(applied, 0);
}

TEST_F(SongDataLoader, OnlyTheFirstStays)
{
    Ref<SongDataLoaderController> second = CreateObject("Second")->Add<SongDataLoaderController>();
    test::Frames();
    // The reference turns empty once its object is destroyed, which takes no more than a frame
    // here.
    EXPECT_FALSE(second);
    EXPECT_EQ(SongDataLoaderController::ins, loader);
}
