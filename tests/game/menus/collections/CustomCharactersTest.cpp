/*
 * Tests the menu list of custom singers, from registering an id to wearing the singer in a role,
 * with a local server delivering the pictures. A test saves a singer's data, registers the id,
 * opens the list and then steps frames until the result appears. Saving has to come with
 * registering, because the list leaves out ids without files. Downloads run in real time while the
 * world runs on a stepped clock, so the waiting loops pair each round of frames with a 10 ms sleep
 * and give up after 500 rounds, at least five seconds.
 */
#include "game/content/characters/CustomCharacters.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Resources.h"
#include "game/content/characters/CharacterGif.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/collections/SelectCharacterViewUI.h"
#include "game/ui/dialogs/ToastManager.h"
#include "tests/engine/graphics/TestGif.h"
#include "tests/game/levels/TestLevels.h"
#include "tests/game/ui/PictureBook.h"
#include "tests/server/TestServer.h"

#include <thread>

using namespace engine;
using namespace rvx;
using namespace test;

// The menu is created on the first Open() and then reused, so a test can put singers and server in
// place before the menu exists. The stepped clock is global and is switched back once the scene
// has been left.
class GuestSingers : public LevelTest {
protected:
    GuestSingers()
    {
        Resources::SetFolder(ContentFolder());
        World::Get().SetStepped(true);
        Make({"a:w0"});
        // The tests count cells and compare the order of ids, so each has to start with no singer
        // registered.
        for (const std::string& id : CustomCharacters::Ids())
            CustomCharacters::RemoveCharacter(id);
    }
    ~GuestSingers() override
    {
        World::Get().SwitchScene("Next", [] {});
        Frames();
        World::Get().SetStepped(false);
    }

    // Writes the singer's file first and registers the id second. Without onlyDances the singer
    // gets "Idle" and "Sing0", otherwise just "Idle", which is what limits the roles it can take.
    // A failed assertion leaves only this helper, not the calling test.
    static void MakeSinger(const char* id, bool onlyDances = false, const std::string& icon = "")
    {
        CharacterGifData data;
        data.id = id;
        data.health_icon_url = icon;
        data.animations.push_back({.name = "Idle"});
        if (!onlyDances)
            data.animations.push_back({.name = "Sing0"});
        ASSERT_TRUE(data.Save());
        CustomCharacters::AddNewCharacter(id);
    }
    // Calling this again reopens the same list, which is how a test makes it read singers that
    // were added since. The three frames let the cells be built.
    CustomCharacterListController& Open()
    {
        if (!room)
            room = Instantiate(Resources::Template("menu/looks/Looks"))->Get<SelectCharacterViewUI>();
        room->OpenListCustomCharacter();
        Frames(3);
        return *room->listCustomCharacter;
    }

    Ref<SelectCharacterViewUI> room;
};

TEST_F(GuestSingers, AreKeptTheNewestFirst)
{
    auto ids = [] {
        std::string text;
        for (const std::string& id : CustomCharacters::Ids())
            text += id + " ";
        return text;
    };
    // The second "a" neither adds an entry nor moves the first one: the order goes a, then b a,
    // unchanged, then c b a. Had it moved to the front, the result would be c a b.
    for (const char* id : {"a", "b", "a", "c"})
        CustomCharacters::AddNewCharacter(id);
    EXPECT_EQ(ids(), "c b a ");
    CustomCharacters::RemoveCharacter("b");
    CustomCharacters::RemoveCharacter("nobody");
    EXPECT_EQ(ids(), "c a ");
    EXPECT_TRUE(CustomCharacterListController::LoadCharacterList().empty())
        << "singers without files must not be listed";
}

TEST_F(GuestSingers, HaveATabAsSoonAsThereAreAny)
{
    CustomCharacterListController& list = Open();
    EXPECT_EQ(list.GetNumberOfCells(*list.scroller), 0);
    EXPECT_FALSE(list.tabCharacter->GetObject().IsActive());
    MakeSinger("moth");
    // Opening a neighbouring list is enough to bring up the tab, but the new singer is counted
    // only after its own list is opened again.
    room->OpenListBoyfriends();
    EXPECT_TRUE(list.tabCharacter->GetObject().IsActive());
    Open();
    EXPECT_EQ(list.GetNumberOfCells(*list.scroller), 1);
    EXPECT_EQ(list.selected.characterModel, "moth");
}

TEST_F(GuestSingers, WhoOnlyDancesStaysInTheMiddle)
{
    MakeSinger("moth", true);
    // Both roles are unlocked, so a missing unlock can't be the reason why using the singer has no
    // effect.
    PlayerDataPrefs::SetUnlockFlag("", "moth", 1);
    PlayerDataPrefs::SetUnlockFlag("GF-", "moth", 1);
    CustomCharacterListController& list = Open();
    const std::string before = list.InUseId();
    list.OnPreviewUse();
    Frames(3);
    EXPECT_EQ(list.InUseId(), before);
    // The role index starts at 0 and wraps after 2, so four switches give 1, 2, 0, 1 and end on
    // the role with the prefix "GF-".
    for (int role : {1, 2, 0, 1}) {
        list.OnSwitchCharacterType();
        EXPECT_EQ(list.characterTypeIndex, role);
    }
    EXPECT_EQ(list.selectId, "GF-");
}

TEST_F(GuestSingers, BringTheirIconsFromAServer)
{
    ASSERT_TRUE(Bitmap(60, 20, {255, 0, 0}).WritePng(folder.path + "/moth.png"));
    // Port 0 lets the system choose a free port, so the icon's address can be put together only
    // once the server runs.
    TestServer server({.port = 0, .folder = folder.path});
    MakeSinger("moth", false, server.Address() + "/files/moth.png");
    CustomCharacterListController& list = Open();
    // Holds on to the resource that the list selected, since the downloaded icon is set on this
    // same object. The 60 x 20 picture is cut to its left third, 20 x 20.
    const AssetRef<CharacterResource> moth = list.selected.resource;
    for (int i = 0; i < 500 && !moth->iconSprite; ++i) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    ASSERT_TRUE(moth->iconSprite);
    EXPECT_EQ(moth->iconSprite->size, (Vec2{20, 20})) << "the icon must be the first of the three faces in the picture";
    EXPECT_EQ(list.imgCharacterAvatar->sprite, moth->iconSprite);
    list.OnSwitchCharacterType();
    Frames(3);
    EXPECT_EQ(list.imgCharacterAvatar->sprite, moth->iconSprite) << "the icon must stay the same in each role";
}

TEST_F(GuestSingers, OfAServerShowTheirFacesBeforeAnyIsChosen)
{
    for (const std::string& id : {"moth-1", "moth-2", "moth-3"}) {
        // The server starts after these files are written, so its address isn't known yet and the
        // record carries the text "{server}" in its place. All three records name the id "moth"
        // and differ in folder and icon path, yet three singers are expected.
        ASSERT_TRUE(WriteFile(folder / id + "/singer.json", R"({"id": "moth", "name": "Moth", "health_icon_url": ")"
                                                            "{server}/singers/" +
                                                                id + R"(/icon.png"})"));
        ASSERT_TRUE(Bitmap(20, 20, {255, 0, 0}).WritePng(folder / id + "/icon.png"));
    }
    // A lone brace can't be parsed as JSON, which makes this the broken record.
    ASSERT_TRUE(WriteFile(folder / "broken/singer.json", "{"));
    TestServer server({.singers = folder.path});
    const HttpCallRef list = SendHttp({.url = server.Address() + "/singers.json"});
    // Running out of rounds is not reported here, so the condition has to be checked again after
    // waiting.
    auto wait = [](const std::function<bool()>& isDone) {
        for (int i = 0; i < 500 && !isDone(); ++i) {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    };
    wait([&] { return list->IsDone(); });
    ASSERT_TRUE(SelectedCharacterResource::Instance().TakeCustomCharacters(list->Text()));
    const auto& singers = SelectedCharacterResource::Instance().customCharacters;
    // This must stop the test on a wrong count, because all_of below would also be true for an
    // empty list.
    ASSERT_EQ(singers.size(), 3u) << "a broken record must not hide the other singers";

    CustomCharacterListController& guests = Open();
    // A loaded icon is not enough: the singer's cell must be visible and show that very sprite.
    // The cell is tested before use because a singer may have none on screen.
    const auto hasFace = [&](const AssetRef<CharacterResource>& singer) {
        const Ref<CharacterSelectCell> cell = guests.VisibleCell(singer->Id());
        return singer->iconSprite && cell && cell->image->sprite == singer->iconSprite;
    };
    wait([&] { return std::ranges::all_of(singers, hasFace); });
    EXPECT_TRUE(std::ranges::all_of(singers, hasFace));
    // The instance is shared by the whole program, so its singers would turn up in later tests.
    SelectedCharacterResource::Instance().customCharacters.clear();
}

TEST_F(GuestSingers, CanBeUsedThoughOnePictureIsGone)
{
    ASSERT_TRUE(WriteFile(folder.path + "/idle.gif", MakeGif(2, 1, {{.pixels = "rg"}})));
    TestServer server({.port = 0, .folder = folder.path});
    const std::string files = server.Address() + "/files/";
    // "idle.gif" is in the served folder and "gone.gif" is not, so one of the two downloads fails
    // and the singer must still come into use.
    CharacterGifData data{
        .id = "moth",
        .animations = {{.name = "Idle", .url = files + "idle.gif"}, {.name = "Sing0", .url = files + "gone.gif"}}};
    ASSERT_TRUE(data.Save());
    CustomCharacters::AddNewCharacter("moth");
    PlayerDataPrefs::SetUnlockFlag("", "moth", 1);
    CustomCharacterListController& list = Open();
    list.OnPreviewUse();
    for (int i = 0; i < 500 && list.InUseId() != "moth"; ++i) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(list.InUseId(), "moth");

    Frames(3);
    const Ref<CharacterGif> figure = CreateObject("moth")->Add<CharacterGif>();
    // The figure gets a copy of the data. The deletion below is called on the original, and the
    // slot must notice it all the same.
    figure->characterData = std::make_shared<CharacterGifData>(data);
    CustomObjectCacheManager::Slot& slot = CustomObjectCacheManager::Instance().boyfriend;
    slot.Set(&figure->GetObject(), "moth");
    EXPECT_TRUE(slot.Get());
    data.DeleteCachedAnimations();
    EXPECT_FALSE(slot.Get()) << "a singer whose pictures were deleted must not be used";
}

TEST_F(GuestSingers, ComeInTheRoleThatTheyWereChosenFor)
{
    ASSERT_TRUE(WriteFile(folder.path + "/idle.gif", MakeGif(2, 1, {{.pixels = "rg"}})));
    TestServer server({.port = 0, .folder = folder.path});
    CharacterGifData data{.id = "moth", .animations = {{.name = "Idle", .url = server.Address() + "/files/idle.gif"}}};
    data.animations.push_back({.name = "Sing0"});
    ASSERT_TRUE(data.Save());
    CustomCharacters::AddNewCharacter("moth");
    PlayerDataPrefs::SetUnlockFlag("", "moth", 1);
    CustomCharacterListController& list = Open();
    list.OnPreviewUse();
    list.OnSwitchCharacterType(); // while the pictures are being downloaded
    // Asks for the role "" by name, because the list has moved on to "GF-" and InUseId() without
    // an argument follows the current role.
    for (int i = 0; i < 500 && list.InUseId("") != "moth"; ++i) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(list.InUseId(""), "moth");
    EXPECT_NE(list.InUseId("GF-"), "moth");
}

TEST_F(GuestSingers, AreInUseAlsoWhenTheListWasLeftMeanwhile)
{
    ASSERT_TRUE(WriteFile(folder.path + "/idle.gif", MakeGif(2, 1, {{.pixels = "rg"}})));
    TestServer server({.port = 0, .folder = folder.path});
    CharacterGifData data{.id = "moth", .animations = {{.name = "Idle", .url = server.Address() + "/files/idle.gif"}}};
    ASSERT_TRUE(data.Save());
    CustomCharacters::AddNewCharacter("moth");
    PlayerDataPrefs::SetUnlockFlag("GF-", "moth", 1);
    // Leaving the list must not end the download, so the scene needs a manager that carries it on.
    CreateObject("Downloads")->Add<DownloadManager>();
    CustomCharacterListController& list = Open();
    list.OnSwitchCharacterType();
    list.OnPreviewUse();
    EXPECT_NE(list.InUseId("GF-"), "moth") << "must not be in use before the pictures are downloaded";
    room->OpenListNotes();
    for (int i = 0; i < 500 && list.InUseId("GF-") != "moth"; ++i) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(list.InUseId("GF-"), "moth");
}

TEST_F(GuestSingers, WhoWasChosenLastIsInUseAlsoWithoutOnePicture)
{
    ASSERT_TRUE(WriteFile(folder.path + "/idle.gif", MakeGif(2, 1, {{.pixels = "rg"}})));
    TestServer server({.port = 0, .folder = folder.path});
    const std::string files = server.Address() + "/files/";
    CreateObject("Downloads")->Add<DownloadManager>();
    for (const char* id : {"moth", "owl"}) {
        // The query makes the two "Idle" addresses differ while the same file answers both. No
        // file is called "moth" or "owl", so each singer lacks its "Sing0" picture.
        CharacterGifData data{
            .id = id,
            .animations = {{.name = "Idle", .url = files + "idle.gif?" + id}, {.name = "Sing0", .url = files + id}}};
        ASSERT_TRUE(data.Save());
        CustomCharacters::AddNewCharacter(id);
        PlayerDataPrefs::SetUnlockFlag("", id, 1);
    }
    // Both singers are chosen one after the other without waiting for the first, so their
    // downloads can overlap. The later choice, "owl", has to win.
    for (const char* id : {"moth", "owl"}) {
        CustomCharacterListController& list = Open();
        for (const AssetRef<CharacterResource>& one : CustomCharacterListController::LoadCharacterList())
            if (one->Id() == id)
                list.OnCellClick(SelectionItem(one));
        list.OnPreviewUse();
        room->OpenListNotes();
    }
    const CustomCharacterListController& list = *room->listCustomCharacter;
    for (int i = 0; i < 500 && list.InUseId("") != "owl"; ++i) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(list.InUseId(""), "owl");
}

// Takes one picture of the list for each entry of Looks. It shows a singer with both animations
// beside one who only dances.
class GuestSingerPictures : public GuestSingers, public testing::WithParamInterface<Look> {};

TEST_P(GuestSingerPictures, ShowTheirList)
{
    PictureBook book("guests", GetParam());
    MakeSinger("moth");
    MakeSinger("night-postman", true);
    PlayerDataPrefs::SetUnlockFlag("", "moth", 0);
    Open();
    Frames(20);
    book.Take("list");
}
INSTANTIATE_TEST_SUITE_P(, GuestSingerPictures, testing::ValuesIn(Looks));
