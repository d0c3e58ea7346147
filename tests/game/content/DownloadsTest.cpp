/*
 * Runs the game's downloads against a server inside the test and checks what the player gets when
 * answers are missing, slow, cut off or of the wrong kind. A test puts files on the server with
 * Serve() or ServeBundle(), chooses its behaviour with SetMode(), for one path or for all, and
 * drives a routine with Run() or Until() while frames go by. Results depend on the file on the
 * disk and on the time stored for its address, so tests change either to make a copy new, old or
 * damaged. Several tests also set shared state, such as GameConfig values and IOtherPlay::current,
 * which has to be put back before the next test.
 */
#include "tests/game/content/Downloads.h"

#include "engine/base/Settings.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Time.h"
#include "game/chart/Song.h"
#include "game/content/CachedFilePath.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/CosmeticCollections.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/content/downloads/CachedFileLoader.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/content/downloads/ImageDownloader.h"
#include "game/content/downloads/ImageLoader.h"
#include "game/content/loading/AssetBundleDownloadResource.h"
#include "game/content/loading/CloudAssetFetcher.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/stage/PlayUnderWay.h"
#include "game/stage/characters/Character.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace rvx;
using Mode = test::TestServer::Mode;

namespace {

// Describes one wanted file with a local copy of a chosen age, and makes songs whose bundles lie
// on the test's server.
class Downloads : public test::DownloadTest {
protected:
    // Two tests set this limit to 0. The destructor restores it even if an ASSERT ends such a test
    // early.
    ~Downloads() override { GameConfig::TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER = 30; }

    // A copy is valid for one hour, so HaveCopy(0) makes a new one and HaveCopy(2) an outdated
    // one. Get() needs isLoadData, because it compares the text in the response and not the file.
    FileDownload Wanted(const std::string& backup = "")
    {
        return {.fileUrl = Url("main"),
                .absoluteLocalFilePath = Copy(),
                .cachedHours = 1,
                .isLoadData = true,
                .backupUrl = backup};
    }
    // Wanted() and HaveCopy() must name the same file, or a prepared copy would not be found.
    static std::string Copy() { return GetFolders().persistent + "/copy"; }
    // The age is the time stored for the main address and not the time of the file on the disk.
    // Both the file and this entry are needed for a copy that counts as new.
    void HaveCopy(int hoursAgo)
    {
        ASSERT_TRUE(WriteFile(Copy(), "old"));
        ApplicationStorageFactory::Instance().CloudAssetStorage.SetCachedTime(
            UtcNow() - TimeSpan{hoursAgo * TimeSpan::Hour}, Url("main"));
    }
    /// Returns the downloaded text, "failed" after an error, or "nothing" if there is neither.
    std::string Get(FileDownload wanted)
    {
        const Item last = Run(CachedFileDownloader::Instance().DownloadOrLoadCached(std::move(wanted)));
        const HttpClientResponse* response = last.As<HttpClientResponse>();
        return response ? response->Data : last.As<DownloadErrorMessage>() ? "failed" : "nothing";
    }
    // The id is also the name of the file on the server. Only the normal difficulty gets an
    // address, and the song is marked as not included in the build, so it has to be downloaded.
    SongRef Song(const std::string& id)
    {
        // Inside this class, the plain name Song means the method, so the type needs its
        // namespace.
        auto song = std::make_shared<rvx::Song>();
        song->id = id;
        song->isIncludeInBuild = false;
        song->SetAssetUrls(Url(id), "", Difficulty::normal);
        return song;
    }

    test::Choices choices;
};

// An empty play. Putting one into IOtherPlay::current is enough to make the game act as if a song
// were being sung.
struct OtherPlay : Component, IOtherPlay {
    void Describe(Describer&);
};
DESCRIBE(OtherPlay) {}

} // namespace

TEST_F(Downloads, TheBestThereIsComes)
{
    Serve("main", "new");
    Serve("spare", "spare");
    struct Case {
        const char* what;
        int copyAge; ///< in hours; -1 if there is no copy
        Mode main;
        bool hasBackup;
        const char* comes;
    };
    // An example: in "half an answer over an old copy", the copy is two hours old and valid for
    // one, so the main server is asked. Its answer breaks off, there is no backup, and the text
    // "old" must come, so the broken answer must not have replaced the copy.
    for (const Case& c :
         {Case{"a new copy", 0, Mode::Error, true, "old"}, Case{"an old copy", 2, Mode::Well, true, "new"},
          Case{"no copy", -1, Mode::Well, false, "new"}, Case{"a dead main address", -1, Mode::Error, true, "spare"},
          Case{"an empty answer", -1, Mode::Nothing, true, "spare"},
          Case{"half an answer", -1, Mode::Half, true, "spare"},
          Case{"all dead, an old copy", 100000, Mode::Error, false, "old"},
          Case{"half an answer over an old copy", 2, Mode::Half, false, "old"},
          Case{"nothing at all", -1, Mode::Nothing, false, "failed"}}) {
        (void)DeleteFile(Copy());
        // For -1, the file is gone but the time that an earlier case stored for the address
        // remains. A stored time without a file must not count as a copy.
        if (c.copyAge >= 0)
            HaveCopy(c.copyAge);
        // The mode applies to the main path only, so the backup file on the same server can still
        // be fetched.
        server.SetMode(c.main, "/files/main");
        EXPECT_EQ(Get(Wanted(c.hasBackup ? Url("spare") : "")), c.comes) << c.what;
    }
}

TEST_F(Downloads, AWorkingOldCopyOutlivesBothDeadServers)
{
    HaveCopy(100000);
    // Without a path, the mode applies to both addresses. Unlike the similar case in the test
    // above, a backup is tried here too, and its failure must not cost the player the copy.
    server.SetMode(Mode::Error);
    EXPECT_EQ(Get(Wanted(Url("spare"))), "old");
    EXPECT_TRUE(FileExists(Copy()));
}

TEST_F(Downloads, WhoWaitsTooLongIsAskedOnceAndMayChangeTheServer)
{
    Serve("main", "new");
    Serve("spare", "spare");
    // With a limit of zero seconds, the question appears without a real wait.
    GameConfig::TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER = 0;
    // The first pass chooses the other server, the second one keeps waiting for the main server.
    // The copy is deleted each time, because the one from the first pass would be new enough to
    // answer the second without a download.
    for (bool isChange : {true, false}) {
        (void)DeleteFile(Copy());
        server.SetMode(Mode::Slow, "/files/main"); // no answer for three seconds, or until the mode changes
        Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached(Wanted(Url("spare")));
        // The download must still be running when the question appears, so both conditions have to
        // hold in the same step.
        Until([&] { return download.Step() && CommonPopup::ins()->IsShown(); });
        isChange ? CommonPopup::ins()->OnClickButton1() : CommonPopup::ins()->OnClickButton2();
        EXPECT_FALSE(CommonPopup::ins()->IsShown());
        // The limit is still zero, so a second question would come up within these steps if the
        // first answer weren't remembered.
        for (int i = 0; i < 5 && !isChange; ++i)
            EXPECT_TRUE(download.Step() && !CommonPopup::ins()->IsShown());
        if (!isChange) // otherwise the main server could answer first
            server.SetMode(Mode::Well, "/files/main");
        const Item last = Run(std::move(download));
        ASSERT_TRUE(last.As<HttpClientResponse>());
        EXPECT_EQ(last.As<HttpClientResponse>()->Data, isChange ? "spare" : "new");
        // After a change of server, this ends the slow answer that the main server still owes.
        server.SetMode(Mode::Well, "/files/main");
    }
}

TEST_F(Downloads, ASignInPageIsNoSongAndTheNextTryWorks)
{
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
    ServeBundle("far", {{"far.template", "Far"}});
    const SongRef song = Song("far");
    // After each of these answers, neither a loaded song nor a map may remain. The modes follow
    // each other with the same song, so what one failure leaves behind must not spoil the next
    // try.
    for (Mode mode : {Mode::Html, Mode::Half, Mode::Nothing}) {
        server.SetMode(mode);
        Run(delivery.CheckAndDownloadMap(song, true, true));
        EXPECT_FALSE(delivery.IsLoaded(*song) || delivery.GetMap(*song));
    }
    server.SetMode(Mode::Well);
    Run(delivery.CheckAndDownloadMap(song, true, true));
    EXPECT_TRUE(delivery.GetMap(*song));

    // As in another run of the program, without a network
    delivery.UnloadAllCurrentAssets({});
    server.SetMode(Mode::Error);
    Run(delivery.CheckAndDownloadMap(song, true, true));
    EXPECT_TRUE(delivery.GetMap(*song));
    delivery.UnloadAllCurrentAssets({});

    // A copy that was damaged on the disk
    ASSERT_TRUE(WriteFile(song->GetCachedAssetPath(Difficulty::normal), "damaged"));
    Run(delivery.CheckAndDownloadMap(song, true, true));
    EXPECT_FALSE(delivery.GetMap(*song));
    server.SetMode(Mode::Well);
    Run(delivery.CheckAndDownloadMap(song, true, true));
    EXPECT_TRUE(delivery.GetMap(*song));
    delivery.UnloadAllCurrentAssets({});
}

TEST_F(Downloads, ASignInPageIsNoWebGame)
{
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
    struct Case {
        const char* page;
        bool isGame;
    };
    // The first page has no script. The second has one, but also a form that sends to an address,
    // with tags in upper case. The third mentions a form in its script and asks for a password
    // outside it. In the last, the form with an address is only text inside a script, so it must
    // not count against the game. This page comes last because all passes share one address, and a
    // kept copy could answer for a later page.
    for (const Case& c : {Case{"<title>Hotel</title><p>Please sign in", false},
                          Case{"<SCRIPT src=a.js></SCRIPT><FORM method=post ACTION='/login'><input name=room>", false},
                          Case{"<script>form</script><form><input type='password'>", false},
                          Case{"<canvas></canvas><script>'<form action=/ >'</script><form><input name=you>", true}}) {
        const SongRef song = Song("page");
        song->gameType = SongGameType::TUVO_HTML;
        Serve("page", c.page);
        Run(delivery.CheckAndDownloadMap(song, true, true));
        EXPECT_EQ(delivery.IsDownloaded(*song), c.isGame) << c.page;
    }
}

TEST_F(Downloads, TheOnlyStageOfABundleServesItsSongWhateverItsName)
{
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
    // The MapData component makes a template count as a stage. The lamp has none, so it isn't a
    // candidate in the first bundle.
    const std::string stage = "Stage\n    +MapData  noteDatas=[notes]";
    ServeBundle("one", {{"maps/other.template", stage}, {"lamp.template", "Lamp"}, {"notes.json", "{}"}});
    ServeBundle("two", {{"maps/a.template", stage}, {"maps/b.template", stage}, {"notes.json", "{}"}});
    // "one" has a single stage, named "other", which is taken. "two" has stages "a" and "b",
    // neither with the song's name, so there is no way to choose and no map comes.
    for (const auto& [id, isFound] : {std::pair("one", true), std::pair("two", false)}) {
        // Made before the load so that it catches the message, and anew in each pass so that a
        // line from the first song can't satisfy the second.
        test::LogLines log;
        const SongRef song = Song(id);
        Run(delivery.CheckAndDownloadMap(song, true, true));
        EXPECT_EQ(bool(delivery.GetMap(*song)), isFound) << id;
        // The message is expected even when the only stage is used.
        EXPECT_THAT(log.Take(), testing::HasSubstr("has no stage of its name")) << id;
    }
    delivery.UnloadAllCurrentAssets({});
}

TEST_F(Downloads, AddressesAndIdsStayInTheirFolder)
{
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
    ServeBundle("x", {{"x.template", "X"}});
    for (const char* id : {"../../x", "a/b", ".."}) {
        // The song is made with the id "x" to get an address that works. The id is changed
        // afterwards, so a missing map is due to the id and not to a failed download.
        const SongRef song = Song("x");
        song->id = id;
        Run(delivery.CheckAndDownloadMap(song, true, true));
        EXPECT_FALSE(delivery.GetMap(*song));
        // Removing must be as careful as downloading, because it also builds a path from the id.
        delivery.RemoveDownloadedSong(*song);
    }
    // Neither a file nor the folder for bundles may have appeared, so the ids were turned down
    // before anything was written.
    EXPECT_TRUE(ListFiles(GetFolders().persistent).empty() && !FolderExists(GetFolders().persistent + "/bundles"));

    // Files with the player's progress must stay unchanged.
    const std::string points = GetFolders().persistent + "/points.dat";
    ASSERT_TRUE(WriteFile(points, "mine"));
    // Each of these addresses would lead to the player's file if its path were simply appended to
    // the folder.
    for (const char* address : {"points.dat", "/a/../points.dat", "https://example.com//points.dat"}) {
        DeleteDownloadedFile(address);
        (void)ImageDownloader::writeText(address, "yours");
    }
    EXPECT_EQ(*ReadFile(points), "mine");
}

TEST_F(Downloads, ASignInPageIsNoListEither)
{
    Serve("list", "[1]");
    std::string list;
    auto get = [&] {
        // Cleared first, so that a callback that isn't called gives an empty text and not the one
        // from the call before.
        list.clear();
        Run(CachedFileLoader::DownloadText(Url("list"), [&](const std::string& text) { list = text; }));
        return list;
    };
    EXPECT_EQ(get(), "[1]");
    // The default time makes the copy outdated, so the next call has to ask the server. It gets a
    // page instead of a list and must fall back to the copy.
    ApplicationStorageFactory::Instance().CloudAssetStorage.SetCachedTime({}, Url("list"));
    server.SetMode(Mode::Html);
    EXPECT_EQ(get(), "[1]");
}

TEST_F(Downloads, TheNamedTemplateOfABundleComes)
{
    ServeBundle("singers", {{"cast/other.template", "Other"}, {"cast/pip.template", "Pip\n    +Character"}});
    struct Case {
        const char* name;
        const char* comes;
    };
    // The name is compared without regard to case and without the folder "cast". An empty name
    // must fail too and not pick some template of the bundle.
    for (const Case& c : {Case{"PIP", "Pip "}, Case{"nobody", "failed "}, Case{"", "failed "}}) {
        AssetBundleDownloadResource singer(Url("singers"), c.name, false, true);
        Ref<Object> loaded;
        const Item last = Run(singer.Load<Character>([&](const LoadedAssetResult& result) { loaded = result.Value; }));
        EXPECT_EQ(last.As<LoadedAssetResult>() ? last.As<LoadedAssetResult>()->Value->name + " " : "failed ", c.comes);
        // Set only if a template came. Its copy must have a working Character, which the name
        // alone wouldn't show.
        if (loaded)
            EXPECT_TRUE(Instantiate(loaded)->Get<Character>());
    }
}

TEST_F(Downloads, ListsKeepSmallIconsAndLeaveLooksBesideThemLarge)
{
    const std::vector<std::byte> png = Bitmap(1024, 2).EncodePng();
    const std::string icon(reinterpret_cast<const char*>(png.data()), png.size());
    // Builds a bundle with a list, its icon and one more file, and returns the width of the icon
    // after loading. The result is 0 if the list or its icon is missing, which matches neither
    // expected width.
    auto widthOfIcon = [&](const std::string& name, const char* beside) {
        ServeBundle(name, {{"bars.asset", "HealthBarCollection  collection=[one]"},
                           {"one.asset", "CustomObjectResource  id=one  iconSprite=icon"},
                           {"icon.png", icon},
                           {"effects.asset", "TouchEffectCollection"},
                           {beside, "One"}});
        // Another list of the same bundle is loaded first, so the check also covers a bundle that
        // has already been read for a different collection.
        Run(CloudAssetFetcher::LoadCollection<TouchEffectCollection>(Url(name), "effects", false));
        const Item last = Run(AssetBundleDownloadResource(Url(name), "bars", false, true).Load<HealthBarCollection>());
        const LoadedAssetResult* list = last.As<LoadedAssetResult>();
        const SpriteRef shown = list ? list->Get<HealthBarCollection>()->Item(0)->Icon() : nullptr;
        return shown ? shown->texture->Width() : 0;
    };
    // With a text file beside the lists, the icon of 1024 pixels is halved to 512. With a template
    // in the bundle, it keeps its full width. The two bundles have different names, so each has
    // its own address and copy.
    EXPECT_EQ(widthOfIcon("lists", "about.txt"), 512);
    EXPECT_EQ(widthOfIcon("lists-and-looks", "one.template"), 1024);
}

TEST_F(Downloads, AListOfSingersMayNameItsCollectionsAsItLikes)
{
    // The names "mine" and "nobody" say nothing about a role. The fields of the ResourceManager
    // assign them, and opponents are not mentioned at all.
    ServeBundle("list", {{"ResourceManager.asset", "ResourceManager  boyfriends=mine  girlfriends=nobody"},
                         {"mine.asset", "CharacterResourceCollection  characterResources=[new]"},
                         {"nobody.asset", "CharacterResourceCollection"},
                         {"new.asset", "CharacterResource  id=new"}});
    SelectedCharacterResource& selected = Service<SelectedCharacterResource>();
    GameConfig::CHARACTER_CLOUD_URL = Url("list");
    Run(selected.DownloadResourceManagerCor());
    // Cleared as soon as the download has ended, because the value is shared with the other tests.
    GameConfig::CHARACTER_CLOUD_URL.clear();
    auto count = [&](const char* role) {
        const auto collection = selected.GetCollection(role);
        return collection ? collection->characterResources.size() : 0;
    };
    EXPECT_EQ(count("boyfriends"), 1u);
    StoredSettings().SetText("InUseCharacter", "odette");
    // The choice was stored behind the service's back, so a character that it already holds has to
    // be dropped first.
    selected.ResetSelectedCharacter();
    EXPECT_EQ(selected.Boyfriend()->Resource()->Id(), "odette")
        << "a chosen singer must stay chosen if the new list doesn't contain her";
    EXPECT_GE(count("girlfriends"), 4u) << "an empty collection must not replace the game's own singers";
    // A role that the downloaded list leaves out must keep the game's own singers as well.
    EXPECT_GE(count("opponents"), 4u);
}

TEST_F(Downloads, ARowShowsItsOwnPictureOrNone)
{
    ASSERT_TRUE(Bitmap(2, 2).WritePng(folder / "served/cover.png"));
    Serve("page.png", "<html>");
    Ref<Object> element = CreateObject("Picture");
    Ref<ImageLoader> loader = element->Add<ImageLoader>();
    loader->rawImage = element->Add<RawImage>();
    // The length of the address is part of the file name. That gives "cover.png" and "page.png"
    // separate copies, while loading the same address again uses the same copy.
    auto begin = [&](const std::string& url) {
        loader->LoadFromUrl(url, GetFolders().persistent + "/picture" + std::to_string(url.size()));
    };
    // A picture counts as shown only if its element is active, its image is running and it has a
    // texture.
    auto load = [&](const std::string& url) {
        begin(url);
        Until([&] { return !loader->isLoading; });
        return element->IsActive() && loader->rawImage->IsRunning() && loader->rawImage->texture;
    };
    EXPECT_TRUE(load(Url("cover.png")));
    begin(Url("cover.png"));
    EXPECT_TRUE(loader->rawImage->IsRunning())
        << "the picture must stay visible while it is loaded again, or lists flicker";
    // A row without an address must not keep the picture that was loaded before.
    EXPECT_FALSE(load(""));
    const int before = server.Requests();
    EXPECT_FALSE(load(Url("page.png")));
    // Exactly one request: the page was fetched, found not to be a picture and not asked for
    // again.
    EXPECT_EQ(server.Requests(), before + 1);
    server.SetMode(Mode::Error);
    // The server gives only errors now, so this picture comes from the copy that the first load
    // left on the disk.
    EXPECT_TRUE(load(Url("cover.png")));
}

TEST_F(Downloads, TheQueueGoesOnWhateverBecomesOfItsItems)
{
    // The result isn't needed. The call has the fixture destroy the service that the downloads
    // use.
    Service<AssetDeliveryDownload>();
    ServeBundle("good", {{"good.template", "Good"}});
    ServeBundle("dusty", {{"dusty.template", "Dusty\n    +Character"}});
    CreateObject("Downloads")->Add<DownloadManager>();
    DownloadManager& manager = *DownloadManager::Instance;
    std::string ends;
    // The text is captured by value because the parameter is gone when the callback runs. The
    // string "ends" outlives all callbacks and is shared by them, so it records their order.
    auto end = [&](const char* how) { return [&ends, how](const SongRef& song) { ends += song->id + how; }; };
    const SongRef bad = Song("bad"), good = Song("good"), nowhere = Song("nowhere");
    nowhere->SetAssetUrls("", "", Difficulty::normal);
    // The second request for "good" is made while the first is still waiting. One download answers
    // both, so its two callbacks run together, before that of "nowhere". A failure, for lack of a
    // file or of an address, must not stop the queue.
    for (const SongRef& song : {bad, good, nowhere, good})
        manager.DownloadSong(song, end("+ "), end("- "));
    auto dusty = std::make_shared<CharacterResource>();
    dusty->id = "dusty";
    dusty->cloudAssetUrl = Url("dusty");
    manager.DownloadCharacter(dusty, [&](const auto&) { ends += "singer"; }, {});
    EXPECT_TRUE(manager.IsDownloadingSong(*good) && manager.IsDownloadingCharacter(*dusty));
    // The singer was added last, so the songs have been dealt with when this ends.
    Until([&] { return !manager.IsDownloadingCharacter(*dusty); });
    EXPECT_EQ(ends, "bad- good+ good+ nowhere- singer") << "each request must be answered once";
    EXPECT_TRUE(dusty->IsDownloaded());

    // Downloads the song again without a server: the old copy must stay, and the request must fail.
    ApplicationStorageFactory::Instance().CloudAssetStorage.SetCachedTime({}, Url("good"));
    server.SetMode(Mode::Error);
    // Both callbacks are given again, so a false success would show as "good+ " at the end. The
    // old text ends with "singer", which gives "singergood-" after a failure.
    manager.DownloadSong(good, end("+ "), end("-"));
    Until([&] { return !manager.IsDownloadingSong(*good); });
    EXPECT_TRUE(ends.ends_with("singergood-") && FileExists(good->GetCachedAssetPath(Difficulty::normal))) << ends;
}

TEST_F(Downloads, WhatIsOnItsWayIsAskedForOnce)
{
    Serve("main", "new");
    server.SetMode(Mode::Slow, "/files/main"); // no answer for three seconds, or until the mode changes
    const int before = server.Requests();
    // Both routines want the same address and the same local file.
    Routine first = CachedFileDownloader::Instance().DownloadOrLoadCached(Wanted()),
            second = CachedFileDownloader::Instance().DownloadOrLoadCached(Wanted());
    // Waits until a request has reached the server. Both routines are stepped in each round, so
    // the second one had its chance to send a request too.
    Until([&] { return first.Step() && second.Step() && server.Requests() > before; });
    EXPECT_EQ(server.Requests(), before + 1);

    first = {}; // cancels the first request; the second one must go on
    server.SetMode(Mode::Well);
    // The second routine must get the complete text, although the request that it joined was begun
    // by the first.
    const Item last = Run(std::move(second));
    ASSERT_TRUE(last.As<HttpClientResponse>());
    EXPECT_EQ(last.As<HttpClientResponse>()->Data, "new");
}

TEST_F(Downloads, ACopyFromTheSecondServerIsAsNewAsOneFromTheFirst)
{
    Serve("spare", "spare");
    server.SetMode(Mode::Error, "/files/main");
    EXPECT_EQ(Get(Wanted(Url("spare"))), "spare");
    // Both calls give the text "spare", so only the number of requests shows whether the second
    // one used the copy.
    const int before = server.Requests();
    EXPECT_EQ(Get(Wanted(Url("spare"))), "spare");
    EXPECT_EQ(server.Requests(), before)
        << "the copy from the backup server must be used without asking the main server again";
}

TEST_F(Downloads, NobodyIsAskedForAnotherServerWhileSinging)
{
    GameConfig::TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER = 0;
    server.SetMode(Mode::Slow, "/files/main");
    // The loading screen is hidden because the question is allowed during a play while this screen
    // is shown. The last part of the test relies on that.
    SceneLoading::Instance()->content->SetActive(false);
    Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached(Wanted(Url("spare")));
    // Lets five frames pass before looking, so that the question has time to open or close. The
    // download must be unfinished throughout, or a missing question would prove nothing.
    auto isAsked = [&] {
        for (int i = 0; i < 5; ++i, test::Frames())
            EXPECT_TRUE(download.Step());
        return CommonPopup::ins()->IsShown();
    };
    EXPECT_TRUE(isAsked());
    IOtherPlay::current = CreateObject("Play")->Add<OtherPlay>();
    // The question was open a moment ago, so it must also close by itself when a play begins.
    EXPECT_FALSE(isAsked());
    SceneLoading::Instance()->content->SetActive(true); // the play itself waits for the download
    EXPECT_TRUE(isAsked());
    download = {};
    EXPECT_FALSE(CommonPopup::ins()->IsShown()) << "the question must close if its download is cancelled";
    // The current play is shared, and the next test must not start in the middle of a song.
    IOtherPlay::current.Reset();
}

/// Earlier versions stored downloads in the folder that also holds the player's files, so an address can name either.
TEST_F(Downloads, EarlierDownloadsStayUsableAndSavesStayUntouched)
{
    ServeBundle("singer", {{"singer.template", "Singer"}});
    const std::string bundle = *ReadFile(folder / "served/singer"), files = GetFolders().persistent;
    struct Case {
        const char* path;
        std::string bytes;
        bool isKnown, isThere, moves;
    };
    // The bundle has a stored time and real content, so it is found by its address and moved out
    // of the old place. The list is found too but stays where it is, and doesn't count as a valid
    // copy. The save has no stored time, so its address finds nothing and the file stays.
    for (const Case& c :
         {Case{"/mods/singer.bundle", bundle, true, true, true}, Case{"/guests.json", "[]", true, true, false},
          Case{"/web-game-storage/tower/save.json", "{}", false, false, false}}) {
        const std::string url = std::string("https://example.com") + c.path;
        ASSERT_TRUE(WriteFile(files + c.path, c.bytes));
        if (c.isKnown)
            ApplicationStorageFactory::Instance().CloudAssetStorage.SetCachedTime(UtcNow(), url);
        EXPECT_EQ(FileExists(CachedFilePath(url)), c.isThere) << c.path;
        EXPECT_EQ(CachedFileLoader::HasValidCache(url, 1), c.moves) << c.path;
        // Looked at after both questions about the copy, because asking is what moves an old
        // bundle.
        EXPECT_EQ(FileExists(files + c.path), !c.moves) << c.path;
        DeleteDownloadedFile(url);
        EXPECT_FALSE(FileExists(CachedFilePath(url))) << c.path;
    }
    // The same path on two hosts must not share one copy. A host named ".." gives no path at all,
    // since it would lead out of the folder.
    EXPECT_NE(CachedFilePath("https://example.com/lists"), CachedFilePath("https://example.org/lists"));
    EXPECT_EQ(CachedPagePath("https://../points.dat"), "");
}

TEST_F(Downloads, AnOldCopyServesWhoWaitsForASilentServer)
{
    Serve("main", "new");
    // Two hours old with a validity of one, so the server is asked first and the copy serves only
    // as a fallback.
    HaveCopy(2);
    server.SetMode(Mode::Stalled);
    FileDownload wanted = Wanted();
    // Marks the file as one that somebody is waiting for, which is the case whose waiting time is
    // limited here.
    wanted.isAwaited = true;
    for (const double longest : {4.5, 0.5}) { // in seconds. The second time, the server is known to be silent
        const double start = Time::RealNow();
        EXPECT_EQ(Get(wanted), "old");
        EXPECT_LT(Time::RealNow() - start, longest);
    }
    server.SetMode(Mode::Well);
    // With this value the old copy may not answer, so the text "new" also proves that a server
    // once found silent is asked again.
    wanted.cachedHours = FileDownload::Never;
    EXPECT_EQ(Get(wanted), "new") << "the file must be downloaded again if copies are never valid";
}

/// Players can press "Download again" and start the song at once.
TEST_F(Downloads, ANewerFileLeavesThePlayItsTemplates)
{
    ServeBundle("far", {{"far.template", "Far"}});
    const SongRef song = Song("far");
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
    // During a play, the stage in use must survive the download of a newer file. Without a play,
    // it must be gone. In both cases GetMap() gives nothing afterwards, and the next pass opens
    // the file anew.
    for (const bool isSung : {true, false}) {
        Run(delivery.CheckAndDownloadMap(song, true, true));
        // This reference doesn't keep the stage alive. It becomes empty when the template is
        // destroyed, which is what the test looks for below.
        const Ref<Object> stage = delivery.GetMap(*song);
        ASSERT_TRUE(stage);
        if (isSung)
            IOtherPlay::current = CreateObject("Play")->Add<OtherPlay>();
        Run(delivery.DownloadMap(song, true, {}, {}));
        // Reset before the checks, so that the second pass begins without a play.
        IOtherPlay::current.Reset();
        EXPECT_EQ(bool(stage), isSung);
        EXPECT_FALSE(delivery.GetMap(*song)) << "the next play must open the new file";
    }
}

TEST_F(Downloads, ASongDoesntWaitForASilentServersSinger)
{
    using Cache = CustomObjectCacheManager;
    Cache& cache = Service<Cache>();
    auto dusty = std::make_shared<CharacterResource>();
    dusty->id = "dusty";
    // No such file is served, and the server is about to fall silent, so the singer can't arrive
    // in either pass.
    dusty->cloudAssetUrl = Url("dusty");
    Service<SelectedCharacterResource>().SetOpponent(CharacterResourceLoader::ForOpponent(dusty));
    server.SetMode(Mode::Stalled);
    for (const int longest : {6 * 60, 1}) { // in frames. The second time, the server is known to be silent
        int frames = 0;
        // The bound of 1000 frames ends a load that would go on forever, and the check below then
        // fails because 1000 is more than 360. The routine belongs to the loop, so each pass
        // starts a new load.
        for (Routine load = cache.Preload(&Cache::opponent); load.Step() && frames < 1000; ++frames)
            test::Frames();
        EXPECT_LE(frames, longest);
        // The load ends without a singer and leaves the slot empty, so the song can begin without
        // waiting further.
        EXPECT_FALSE(cache.opponent.Get());
    }
}
