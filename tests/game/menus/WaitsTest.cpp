// Tests what players wait for while the server fails or is silent, and while they click twice or cancel.
#include "engine/base/Random.h"
#include "engine/scene/Archive.h"
#include "game/ads/AdForDownload.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/collections/SelectCharacterViewUI.h"
#include "game/menus/collections/SongLists.h"
#include "game/menus/freeplay/SongOptionPopup.h"
#include "game/menus/weeks/WeekSelect.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/Toast.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SmallLoadingUI.h"
#include "tests/game/menus/MenuTest.h"
#include "tests/server/TestServer.h"

#include <thread>

using namespace engine;
using namespace rvx;
using namespace test;
using Mode = test::TestServer::Mode;

namespace {

// Tries the same click against a server that fails, breaks off or stays silent, and then against
// one that works. Time in the game passes by frames, but the server answers in real time, so tests
// wait for answers with Until and not with Seconds.
class Waits : public MenuTest {
protected:
    Waits() { SmallLoadingUI::Instance()->HideLoading(); }

    struct Thing {
        const char* what;
        std::function<void()> press;
        // Must be false until the download has succeeded, since Try checks that after each
        // failure.
        std::function<bool()> isThere;
    };

    /// Clicks while the server fails in different ways, then while it works.
    void Try(const Thing& thing)
    {
        for (const Mode trouble : {Mode::Error, Mode::Half, Mode::Stalled}) {
            SCOPED_TRACE(std::string(thing.what) + " " + std::to_string(int(trouble)));
            server.SetMode(trouble, "/files");
            // The second click comes while the first still waits; it must neither lock the screen
            // nor start something that goes on later.
            thing.press();
            thing.press();
            if (trouble == Mode::Stalled)
                GiveUp();
            else
                Until([] { return IsTold(); });
            Seconds(0.5);
            EXPECT_FALSE(IsLocked() || thing.isThere());
            CommonPopup::ins()->Hide();
            // Long enough for a late answer or another attempt to show itself: 40 seconds are 2400
            // frames.
            Seconds(40);
            EXPECT_FALSE(IsLocked() || IsTold() || thing.isThere())
                << "nothing may go on after the player was told about the failure";
        }
        server.SetMode(Mode::Well, "/files");
        thing.press();
        Until(thing.isThere);
        Until([] { return !IsTold(); });
        EXPECT_FALSE(SmallLoadingUI::Instance()->GetObject().IsActive()) << thing.what;
    }

    /// Cancels with the button if the loading screen is shown. Otherwise lets the server fail and waits for the
    /// message.
    void GiveUp()
    {
        // After these 660 frames the loading screen, if it is used, must offer its button to
        // cancel.
        Seconds(11);
        if (SceneLoading::Instance()->content->IsActive()) {
            ASSERT_TRUE(SceneLoading::Instance()->btnSkip->IsActive());
            return SceneLoading::Instance()->OnClickSkip();
        }
        EXPECT_FALSE(IsLocked());
        // A silent server gives no reason for a message, so it begins to fail here.
        server.SetMode(Mode::Error, "/files");
        Until([] { return IsTold(); });
    }

    static bool IsTold() { return CommonPopup::ins()->IsShown() || FindFirst<Toast>(); }
    static bool IsLocked() { return SceneLoading::Instance()->content->IsActive(); }
    static void Until(const std::function<bool()>& holds)
    {
        // Each round sleeps for at least a millisecond to give the server real time, then runs the
        // game. The test therefore gives up after 3 seconds at the earliest. `holds` is asked once
        // more at the end, so it must not change anything.
        for (int i = 0; i < 3000 && !holds(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frames();
        }
        EXPECT_TRUE(holds()) << "the test waited too long for this condition";
    }

    // Writes the file, packs its folder into an archive and returns the address. Serve("a",
    // "maps/a.template", "Stage") fills source-a and packs it as served/a. Files that were put
    // into source-a before are packed as well.
    std::string Serve(const std::string& name, const std::string& file, const std::string& text)
    {
        EXPECT_TRUE(WriteFile(folder / "source-" + name + "/" + file, text));
        EXPECT_TRUE(WriteArchive(folder / "source-" + name, name, folder / "served/" + name));
        return server.Address() + "/files/" + name;
    }
    /// Makes songs that must be downloaded.
    LevelController& MakeFar(const std::vector<std::string>& songs)
    {
        LevelController& levels = Make(songs);
        for (const SongRef& song : SongCatalog::ins->listSong) {
            song->isIncludeInBuild = false;
            song->SetAssetUrls(Serve(song->id, "maps/" + song->id + ".template", "Stage"), "", Difficulty::normal);
        }
        return levels;
    }

    // Members of this class are destroyed before those of its bases, so the server stops before
    // `folder`, from which it serves, is gone.
    test::TestServer server{{.folder = folder / "served"}};
};

} // namespace

TEST_F(Waits, ASongOfTheListComesOrTheListStaysInUse)
{
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "row", 1);
    MakeFar({"row:week1"});
    OpenSongs();
    Try({"row", [] { Row(0).Play(); }, [] { return Scene() == "Game"; }});
}

TEST_F(Waits, ASongWithOptionsToo)
{
    // Two songs are needed, because the first one is already downloaded when playing is tried.
    MakeFar({"later:week1", "options:week1"});
    CreateObject("Downloads")->Add<DownloadManager>();
    screen = Instantiate(Resources::Template("ui/Screen"));
    const Ref<SongOptionPopup> popup =
        Instantiate(Resources::Template("menu/SongOptions"), screen)->Get<SongOptionPopup>();
    popup->Show(SongCatalog::ins->listSong[0], GameMode::FreePlay);
    Try({"download", [&] { popup->ReDownloadSong(); }, [&] { return popup->redownloadButton->IsActive(); }});
    popup->Show(SongCatalog::ins->listSong[1], GameMode::FreePlay);
    Try({"play", [&] { popup->Play(); }, [] { return Scene() == "Game"; }});
}

TEST_F(Waits, AWeekComesWithAllItsSongs)
{
    MakeFar({"a:w0", "b:w0"});
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickStoryMode();
    Seconds(1);
    auto press = [] {
        if (SceneLoading::Instance()->content->IsActive())
            return;
        // The first click pays with an advertisement. The payment outlasts the failures, so a
        // later click finds the week paid and starts the download without a dialog. It must be
        // read before DownloadWeekData, which decides by it whether to ask.
        OfferAds(true);
        const bool isPaid = IsDownloadPaid("w0"); // a watched advertisement counts until the songs are downloaded
        WeekSelect::ins->DownloadWeekData();
        if (isPaid)
            return;
        CommonPopup::ins()->OnClickButton1();
        CloseAd();
    };
    Try({"week", press, [&] { return Weeks::ins->IsWeekDownloaded("w0"); }});
    EXPECT_FALSE(IsDownloadPaid("w0"));
}

TEST_F(Waits, AWeekThatNobodyPaidForIsForgotten)
{
    MakeFar({"a:w0", "b:w1"});
    std::string noise(8 << 20, ' '); // so that the download takes a while
    // Random bytes can't be compressed, so the archive stays at about 8 MiB.
    std::ranges::generate(noise, [] { return char(SharedRandom().Int(0, 256)); });
    EXPECT_TRUE(WriteFile(folder / "source-large/noise.bin", noise));
    SongCatalog::ins->GetSong("b")->SetAssetUrls(Serve("large", "maps/b.template", "Stage"), "", Difficulty::normal);
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickStoryMode();
    Seconds(1);
    WeekSelect::ins->SelectWeek(1);
    ModeSelectController::ins->OnClickTryWeekWithAds(); // there are no advertisements
    Until([] { return bool(FindFirst<Toast>()); });
    WeekSelect::ins->SelectWeek(0);
    // Gives the download of week 1 time to arrive after the player has gone back; it must not
    // select that week again.
    for (int i = 0; i < 300; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Frames();
    }
    EXPECT_EQ(Weeks::ins->currentWeek, 0);
}

TEST_F(Waits, ASingerALookAndAStageAreInUseWhenTheyAreThere)
{
    Resources::SetFolder(ContentFolder());
    MakeFar({"stage:w0"});
    SongCatalog::ins->listSong[0]->isSelectBackground = true;
    const Ref<SelectCharacterViewUI> room =
        Instantiate(Resources::Template("menu/looks/Looks"))->Get<SelectCharacterViewUI>();
    auto tryLook = [&](Ref<CharacterSelect> list, const std::string& id, const std::string& url) {
        Seconds(0.2);
        // Unlocked, so that the click puts the look in use instead of offering to unlock it.
        PlayerDataPrefs::SetUnlockFlag(list->selectId, id, 1);
        auto look = std::make_shared<CharacterResource>();
        look->id = id;
        look->cloudAssetUrl = url;
        list->selected = SelectionItem(look);
        Try({id.c_str(), [list] { list->OnPreviewUse(); }, [list, id] { return list->InUseId() == id; }});
    };
    room->OpenListOpponents();
    tryLook(room->listOpponents, "dusty", Serve("dusty", "dusty.template", "Dusty\n    +Character"));
    room->OpenListTouchEffect();
    tryLook(room->listTouchEffect, "sparks", Serve("sparks", "sparks.template", "Sparks\n    +Character"));
    room->OpenListMaps();
    // No address is given, because the stage comes from the song "stage", whose archive MakeFar
    // has served.
    tryLook(room->listMaps, "stage", "");
}

TEST_F(Waits, ASingerWhoDoesNotComeLeavesTheOneInUse)
{
    // The folder that MenuTest has filled lacks "characters", from which odette is loaded below.
    Resources::SetFolder(ContentFolder());
    MakeFar({"a:w0"});
    const Ref<SelectCharacterViewUI> room =
        Instantiate(Resources::Template("menu/looks/Looks"))->Get<SelectCharacterViewUI>();
    room->OpenListOpponents();
    Seconds(0.2);
    CharacterSelect& list = *room->listOpponents;
    auto use = [&list](AssetRef<CharacterResource> singer) {
        PlayerDataPrefs::SetUnlockFlag(list.selectId, singer->Id(), 1);
        list.selected = SelectionItem(std::move(singer));
        list.OnPreviewUse();
    };
    use(Resources::Load<CharacterResource>("characters/odette"));
    Until([&] { return list.InUseId() == "odette"; });
    auto far = std::make_shared<CharacterResource>();
    far->id = "dusty";
    // Nothing was served under this name, so the download fails although the server works.
    far->cloudAssetUrl = server.Address() + "/files/nobody";
    use(far);
    Until([] { return IsTold(); });
    EXPECT_EQ(SelectedCharacterResource::Instance().Opponent()->Resource()->Id(), "odette");
}
