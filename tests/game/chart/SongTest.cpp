/*
 * Checks the song records and the catalogue that holds them: which address, file name and value a
 * difficulty gets, what must be downloaded, which unlocks are stored, and whether the built-in
 * charts fit their songs. The tests of a single song change the fixture's record step by step, so
 * an expectation depends on the assignments above it. Results also depend on shared state beside
 * the record, such as the chosen difficulty, GameConfig, SettingController and the stored
 * settings. The catalogue tests fill a SongData by hand, load one from a package, or load the real
 * one and walk through its charts.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/content/songs/SongData.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// GoogleTest builds a new fixture for each test, so changes to the song in one test don't reach
// the next.
class Songs : public PlayTest {
protected:
    // The song starts as included in the build, so tests about downloads must clear
    // isIncludeInBuild first.
    Song song{"abc", "", "Name", "Singer", false, false, true, true};
};

// Makes a sprite with a name and no picture, which is enough because the catalogue tells icons
// apart by name.
SpriteRef Icon(std::string name)
{
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    return sprite;
}

} // namespace

// A difficulty without an entry uses the one of normal, but an entry that exists is used as it is,
// even if half of it is missing.
TEST_F(Songs, AddressesFallBackToTheNormalOnes)
{
    SongUrlCollection urls;
    EXPECT_TRUE(urls.AllUrls().empty());
    EXPECT_EQ(urls.GetAssetUrl(Difficulty::hell), "");

    // This leaves two entries: normal with only a main address and hard with only a backup. Easy
    // and hell have none.
    urls.SetAssetUrl("N", Difficulty::normal);
    urls.SetBackupAssetUrl("B", Difficulty::hard);
    const std::string bundles = GetFolders().persistent + "/bundles/";
    EXPECT_EQ(urls.GetAssetUrl(Difficulty::easy), "N");
    // The path follows the entry that is used: easy falls back to normal and gets no suffix, while
    // hard has its own file.
    EXPECT_EQ(urls.GetLocalPath("s", Difficulty::easy), bundles + "s");
    EXPECT_EQ(urls.GetAssetUrl(Difficulty::hard), "")
        << "hard has an entry of its own, so the address of normal must not replace the missing one";
    EXPECT_EQ(urls.GetBackupAssetUrl(Difficulty::hard), "B");
    EXPECT_EQ(urls.GetLocalPath("s", Difficulty::hard), bundles + "s-hard");
    EXPECT_EQ(urls.GetFileName("s", Difficulty::hell), "s");

    // Main and backup addresses together are A, B, B, C, A and an empty one. Repeated and empty
    // ones are dropped, which leaves three.
    urls.songUrls = {{Difficulty::easy, "A", "B"}, {Difficulty::hard, "B", "C"}, {Difficulty::hell, "A", ""}};
    EXPECT_EQ(urls.AllUrls(), (std::vector<std::string>{"A", "B", "C"}));
    // The fallback goes only to normal, so normal itself gets nothing from the other entries.
    EXPECT_EQ(urls.GetAssetUrl(Difficulty::normal), "");
    // Adds a fourth entry. The main addresses are now A, B, A and X, of which three are different.
    urls.SetAssetUrl("X", Difficulty::normal);
    EXPECT_EQ(urls.AssetUrls().size(), 3u);
}

// An id can come from a downloaded list, so one that climbs out of its folder must give no path at
// all, for reading as well as for deleting.
TEST_F(Songs, IdsFromOutsideStayInTheirFolder)
{
    ASSERT_TRUE(WriteFile(folder / "precious", "x"));
    song.id = "../../precious";
    song.isIncludeInBuild = false;
    // With an address and outside the build, the song is one that could have a cached file, so the
    // id is what stands in the way.
    song.SetAssetUrls("https://x", "", Difficulty::normal);
    EXPECT_EQ(song.GetCachedAssetPath(Difficulty::normal), "");
    EXPECT_FALSE(song.HasCachedAsset());
    // Clearing must do nothing without a path. The file written above shows whether anything was
    // removed.
    song.ClearCachedAsset();
    EXPECT_TRUE(FileExists(folder / "precious"));
}

TEST_F(Songs, WhatMustBeDownloaded)
{
    // Only the backup address of hard is set, so the two questions below can have different
    // answers.
    song.SetAssetUrls("", "https://backup", Difficulty::hard);
    EXPECT_FALSE(song.NeedToDownloadAsset() || song.NeedToAddDownloadLink())
        << "a song that is included in the build needs no download";
    song.isIncludeInBuild = false;
    // The chosen difficulty has no address here: there is nothing to download, but a link still
    // has to be added.
    EXPECT_TRUE(!song.NeedToDownloadAsset() && song.NeedToAddDownloadLink());
    choices.difficulty = Difficulty::hard;
    // For hard, the backup alone is enough to ask for a download, while the link still counts as
    // missing.
    EXPECT_TRUE(song.NeedToDownloadAsset() && song.NeedToAddDownloadLink());

    EXPECT_FALSE(song.HasCachedAsset());
    // Whether an asset is cached is decided by the file at this path, so writing any content there
    // is enough.
    ASSERT_TRUE(WriteFile(song.GetCachedAssetPath(Difficulty::hard), "x"));
    EXPECT_TRUE(song.HasCachedAsset());
    song.ClearCachedAsset();
    EXPECT_FALSE(song.HasCachedAsset());

    choices.difficulty = Difficulty::hell;
    // Hell has no map of its own here and shares that of hard.
    EXPECT_EQ(song.GetMapKey(), "abc-hard");
    // Only the end is compared, because the folder in front depends on where the tests run.
    EXPECT_TRUE(song.GetStreamingMapPath(Difficulty::hard).ends_with("/assets/maps/abc-hard"));
}

TEST_F(Songs, ValuesForDifficulties)
{
    song.speedMultiple = 2;
    song.speedMultipleHell = 5;
    song.numCoinBonusEasy = 7;
    EXPECT_EQ(song.GetSpeedMultiple(Difficulty::normal), 2);
    // A number without a speed of its own gets the general speed instead of failing.
    EXPECT_EQ(song.GetSpeedMultiple(Difficulty(7)), 2);
    EXPECT_EQ(song.GetSpeedMultiple(Difficulty::hell), 5);
    // An absurd speed must be limited. The test fixes only an upper bound, not the exact limit.
    song.speedMultipleHell = 1e9f;
    EXPECT_LT(song.GetSpeedMultiple(Difficulty::hell), 100);
    EXPECT_EQ(song.GetCoinBonus(Difficulty::easy), 7);
    song.numCoinBonusEasy = -500; // a list from a server may contain such mistakes
    song.speedMultipleHell = 0;
    // A negative bonus of any size comes out as -1, so -500 can't take coins away by the hundreds.
    EXPECT_EQ(song.GetCoinBonus(Difficulty::easy), -1);
    // A speed of zero becomes 1 and not the general speed of 2.
    EXPECT_EQ(song.GetSpeedMultiple(Difficulty::hell), 1);

    song.isDataSwap = true;
    song.unlockType = SongUnlockType::BY_COIN;
    // The copy for a play keeps the swap flag, the speeds and the addresses, but not the way of
    // unlocking: BY_COIN turns into BY_ADS.
    auto copy = song.PlayCopy();
    EXPECT_TRUE(copy->isDataSwap);
    EXPECT_EQ(copy->GetSpeedMultiple(Difficulty::hell), 1);
    EXPECT_EQ(copy->unlockType, SongUnlockType::BY_ADS);
    EXPECT_EQ(copy->songUrlCollection, song.songUrlCollection);

    EXPECT_EQ(song.GetCoinUnlockPrice(), 0);
    // -1 means that the song has no price of its own, so the common price applies. Zero, as above,
    // is a real price.
    song.NumCoinUnlockRuntime = -1;
    EXPECT_EQ(song.GetCoinUnlockPrice(), GameConfig::NUM_COIN_UNLOCK_EACH_SONG);
}

TEST_F(Songs, NamesOfFilesAndGroups)
{
    // Without a fileId, the names of files are built from the id.
    EXPECT_EQ(song.GetInstrumentalFileName(), "abc_Inst");
    song.fileId = "file";
    song.hasVocal = false;
    // A song without separate vocals has one file for everything, so its name gets no suffix.
    EXPECT_EQ(song.GetVoicesFileName(), "file");

    song.weekId = "week";
    EXPECT_EQ(song.ModOrWeekId(), "week");
    // The part of the id before the first underscore goes before the week: "mod_abc_d" gives
    // "mod", although weekId is still set.
    song.id = "mod_abc_d";
    EXPECT_EQ(song.ModOrWeekId(), "mod");
    // An underscore at the very start leaves an empty part in front, and that empty part is used.
    // The week doesn't step in.
    song.id = "_abc";
    EXPECT_EQ(song.ModOrWeekId(), "");
    // A modId goes before both the id and the week.
    song.modId = "own";
    EXPECT_EQ(song.ModOrWeekId(), "own");
    song.bundleFileSize = 2.5f;
    // Fields without a value keep their place between the dashes, hence the gaps between the week
    // and the mod.
    EXPECT_EQ(song.BuildDisplayLabel(), "☑1 - 2.5MB - Name - Singer - week -  -  - own");
}

TEST_F(Songs, PreviewsComeFromWhicheverAddressIsMusic)
{
    // The query behind the file name must not hide the ending ".mp3".
    song.musicPreviewAssetUrl = "https://x/a.mp3?v=1";
    song.musicPreviewAssetBackupUrl = "https://y/b.ogg";
    EXPECT_EQ(song.MusicPreviewAssetUrl(), song.musicPreviewAssetUrl);
    // With the main server switched off, the backup is preferred as long as it is music.
    SettingController::IsUseMainServer = false;
    EXPECT_EQ(song.MusicPreviewAssetUrl(), song.musicPreviewAssetBackupUrl);
    // "page" has no music ending, so the main address is used although its server is switched off.
    song.musicPreviewAssetBackupUrl = "page";
    EXPECT_EQ(song.MusicPreviewAssetUrl(), song.musicPreviewAssetUrl);
    // The ending is compared with regard to case. Now neither address counts as music, and there
    // is no preview.
    song.musicPreviewAssetUrl = "a.MP3";
    EXPECT_EQ(song.MusicPreviewAssetUrl(), "");
}

TEST_F(Songs, NewOnesAreKnownByTheirDate)
{
    EXPECT_TRUE(song.IsNew()) << "a song without a date counts as the earliest one, and so does a limit that isn't set";
    choices.newSince = *DateTime::Parse("02/01/2025");
    EXPECT_FALSE(song.IsNew());
    // The limit itself is included: a song from exactly that day is new.
    song.createdDate = "02/01/2025";
    EXPECT_TRUE(song.IsNew());
    // Without a current level state, the same song with the same date is no longer new.
    ILevelState::current = {};
    EXPECT_FALSE(song.IsNew());
    song.gameModesAvailable = {GameMode::Food};
    EXPECT_TRUE(song.IsGameModeAvailable(GameMode::Food) && !song.IsGameModeAvailable(GameMode::FreePlay));
}

TEST_F(Songs, UnlocksAreKeptForEachMode)
{
    EXPECT_FALSE(song.IsNoteUpUnlocked(GameMode::FreePlay) || song.IsSwapCharacterUnlocked());
    song.UnlockNoteUp(GameMode::StoryMode);
    EXPECT_TRUE(song.IsNoteUpUnlocked(GameMode::StoryMode) && !song.IsNoteUpUnlocked(GameMode::FreePlay));
    // The keys are spelled out because players' unlocks are stored under them: a changed key would
    // lock everything again. FreePlay is the mode whose key has no prefix.
    EXPECT_EQ(StoredSettings().GetInt("StoryMode-unlock-note_up-abc"), 1);
    song.UnlockNoteUp(GameMode::FreePlay);
    EXPECT_EQ(StoredSettings().GetInt("unlock-note_up-abc"), 1);
    song.UnlockSwapCharacter();
    // The swap of characters has one key for all modes, unlike the note unlock.
    EXPECT_EQ(StoredSettings().GetInt("IsUnlockChar2abc"), 1);
    EXPECT_TRUE(song.IsSwapCharacterUnlocked());
    // The tutorial has the swap without any stored flag.
    song.id = "tutorial";
    EXPECT_TRUE(song.IsSwapCharacterUnlocked());
}

TEST_F(Songs, IconsOfTheCatalogue)
{
    SongData catalogue;
    EXPECT_EQ(catalogue.GetCharacterIcon("x"), nullptr);
    for (const char* id : {"a", "b"})
        catalogue.AddSong("Name", "", "Singer", id);
    catalogue.listSong[0]->myCharacterIcon = Icon("pip");
    catalogue.listSong[0]->opCharacterIcon = Icon("bram");
    // Three icons are set, but "pip" appears twice, so two remain. The second song has no icon for
    // its opponent, which must be skipped.
    catalogue.listSong[1]->myCharacterIcon = Icon("pip");
    ASSERT_EQ(catalogue.CharacterIconDatas().size(), 2u);
    // An icon that several songs share is listed under the first song that has it.
    EXPECT_EQ(catalogue.CharacterIconDatas()[0].songId, "a");
    EXPECT_EQ(catalogue.GetCharacterIcon("bram")->name, "bram");
    // An unknown name gets the first icon of the list. Only an empty catalogue gives null.
    EXPECT_EQ(catalogue.GetCharacterIcon("nobody")->name, "pip");
}

TEST_F(Songs, TheCatalogueAndItsDownloads)
{
    SongData catalogue;
    catalogue.SetCloudSongDataUrls("own", "backup");
    EXPECT_EQ(catalogue.CloudSongDataUrl(), "own");
    // The address from GameConfig goes before the catalogue's own, and even a single space counts
    // as one.
    GameConfig::SONG_DATA_URL = " ";
    EXPECT_EQ(catalogue.CloudSongDataUrl(), " ");
    // GameConfig is shared by all tests, so emptying it also keeps the space from reaching later
    // ones.
    GameConfig::SONG_DATA_URL = "";
    EXPECT_EQ(catalogue.CloudSongDataBackupUrl(), "backup");
    // No separate address was set for this list, so it falls back to the common one.
    EXPECT_EQ(catalogue.CloudSongDataAdsUrl(), "own");

    // Four cases: a song in the build, one with a file, one whose file has expired and one without
    // a file.
    for (const char* id : {"built", "here", "old", "missing"}) {
        catalogue.AddSong(id, "", "", id);
        catalogue.listSong.back()->SetAssetUrls("https://x", "", Difficulty::normal);
        // One side must be a std::string, because comparing two char pointers would compare
        // addresses and not text.
        catalogue.listSong.back()->isIncludeInBuild = id == std::string("built");
    }
    auto& storage = ApplicationStorageFactory::Instance().PlayerSettingStorage;
    for (const char* id : {"here", "old"})
        ASSERT_TRUE(WriteFile(GetFolders().persistent + "/bundles/" + id, "x"));
    // An empty date is the earliest one, so this file has long expired. "here" has no stored time
    // at all and must not count as expired.
    storage.SaveSongAssetTime("old", {});
    // "built", "here" and "old" can be played offline. Clearing the expired takes "old" away, and
    // clearing everything leaves "built".
    EXPECT_EQ(catalogue.ListSongOffline().size(), 3u);
    catalogue.ClearExpiredSongAssets();
    EXPECT_EQ(catalogue.ListSongOffline().size(), 2u);
    catalogue.ClearAllSongAssets();
    EXPECT_EQ(catalogue.ListSongOffline().size(), 1u);

    // Favourites don't depend on files: "here" counts although its file has just been removed.
    PlayerDataPrefs::SetFavoriteSong("here", 1);
    EXPECT_EQ(catalogue.GetFavoriteSongs().size(), 1u);
}

TEST_F(Songs, DownloadedContentBringsSongsAndStages)
{
    // The files refer to each other by name without the ending: the catalogue names "event", and
    // the stage names "rules".
    const std::pair<const char*, const char*> files[] = {
        {"catalogue.asset",
         "SongData  listSong=[{id=new isIncludeInBuild=no songUrlCollection={songUrls=[{difficultMode="
         "normal assetUrl=\"https://x\"}]}}]  eventDataMasters=[event]"},
        {"event.asset", "EventDataMaster  eventId=summer  eventWeeksData=[{weekId=week1}]"},
        {"stage.template", "Stage\n    +MapData  myPlayer=.  noteMappingData=rules\n    +Character\n"},
        {"rules.asset", "NoteMappingData  list=[{id=1}]  listNoteTemplate=[{tag=hurt}]"},
    };
    for (const auto& [name, text] : files)
        ASSERT_TRUE(WriteFile(folder / name, text));
    // Must exist before the package is opened, so that complaints from loading are collected too.
    LogLines log;
    Package package("summer", FilesBelow(folder.path), Package::Trust::Foreign);
    auto catalogue = package.Load<SongData>("catalogue");
    EXPECT_TRUE(package.Template("stage"));
    EXPECT_EQ(log.Take(), "");
    EXPECT_TRUE(catalogue->listSong.at(0)->NeedToDownloadAsset());
    // The name "event" in the catalogue has become the loaded object, not just a reference by
    // text.
    EXPECT_EQ(catalogue->eventDataMasters.at(0)->eventId, "summer");
}

TEST_F(Songs, EveryBuiltInSongHasItsFiles)
{
    // Tests normally use another folder, so the last line of this test has to set it back for
    // those that follow.
    Resources::SetFolder(ContentFolder());
    LogLines log;
    auto catalogue = Resources::Load<SongData>("SongData");
    ASSERT_TRUE(catalogue);
    EXPECT_EQ(log.Take(), "");
    EXPECT_EQ(catalogue->listSong.at(0)->id, Song::TutorialId);
    // The setting stays at hard while charts of all three difficulties are loaded, so the counts
    // below compare the charts themselves.
    choices.difficulty = Difficulty::hard; // at lower difficulties, chords lose some of their notes
    for (const SongRef& entry : catalogue->listSong) {
        if (entry->gameType != SongGameType::RVX)
            continue; // songs without notes and web games have no chart
        EXPECT_TRUE(entry->myCharacterIcon && entry->opCharacterIcon && entry->modIcon) << entry->id;
        for (const std::string& music : {entry->GetInstrumentalFileName(), entry->GetVoicesFileName()})
            EXPECT_TRUE(FileExists(ContentFolder() + "/songs/" + entry->id + "/" + music + ".ogg")) << music;
        // Holds the number of notes in the next easier chart. It starts at zero for each song, so
        // the easy chart always passes.
        size_t fewer = 0;
        for (Difficulty difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard}) {
            // Each chart gets a new object, so no notes of the previous one are counted.
            auto data = CreateObject("Clock")->Add<LevelData>();
            data->Init(entry->GetAudioFileId() + std::string(ChartSuffix(difficulty)), {});
            EXPECT_EQ(log.Take(), "");
            ASSERT_FALSE(data->boxes.empty()) << entry->id;
            // If the last note starts at 60 seconds, the chart needs more than 30 notes.
            EXPECT_GT(float(data->boxes.size()), data->boxes.back()->start_time / 2)
                << entry->id << ": there must be at least one note for every two seconds";
            EXPECT_GE(data->boxes.size(), fewer) << entry->id << ": a harder chart has fewer notes than an easier one";
            fewer = data->boxes.size();
            // The tempo is written in the catalogue and in the chart, and the two must not drift
            // apart.
            EXPECT_EQ(data->bpm, entry->bpm) << entry->id;
        }
    }
    Resources::SetFolder(GetFolders().data);
}
