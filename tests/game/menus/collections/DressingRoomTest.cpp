/*
 * Tests the screen where the player looks at, buys and wears singers, touch effects, music, stages
 * and note colours. Most tests open one list, select an item, act on it and step a few frames,
 * then read the outcome from PlayerDataPrefs or InUseId(). Selecting, owning and using are
 * separate states, and many tests check that one doesn't slip into the next. Language, game
 * configuration and ComingPlay are shared by the whole program, so what a test puts there reaches
 * every list it opens.
 */
#include "engine/base/BuildFolders.h"
#include "engine/base/Settings.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Button.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/collections/SelectCharacterViewUI.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/levels/TestLevels.h"

#include <algorithm>
#include <array>
#include <thread>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Starts each test with songs "a" and "b", 500 coins and a new room. The coin totals expected
// below count down from those 500.
class DressingRoom : public LevelTest {
protected:
    DressingRoom()
    {
        Resources::SetFolder(ContentFolder());
        World::Get().SetStepped(true);
        Make({"a:w0", "b:w1"});
        PlayerDataPrefs::SetPlayerCoin(500);
        room = Instantiate(Resources::Template("menu/looks/Looks"))->Get<SelectCharacterViewUI>();
    }
    ~DressingRoom() override
    {
        EndAds();
        World::Get().SwitchScene("Next", [] {});
        Frames();
        World::Get().SetStepped(false);
    }

    // Finds the id among the touch effects, so it suits only the list that Hits() returns. The
    // three frames after the click let selection and preview settle, and also count as time
    // between two clicks.
    static void Pick(CharacterSelect& list, std::string_view id)
    {
        const IResourceCollection& looks = *SelectedTouchEffectResource::Instance().collection;
        list.OnCellClick(SelectionItem(looks.Find(id)));
        Frames(3);
    }
    // The first call only asks; the popup's first button is what pays. No frame passes between the
    // two.
    static void Buy(CharacterSelect& list)
    {
        list.OnUnlockWithCoin();
        CommonPopup::ins()->OnClickButton1();
    }
    static bool HasHit(std::string_view id) { return PlayerDataPrefs::IsUnlockFlagSet("toucheffect-", id); }

    CharacterSelect& Hits()
    {
        room->OpenListTouchEffect();
        Frames(3);
        return *room->listTouchEffect;
    }

    Ref<SelectCharacterViewUI> room;
};

} // namespace

TEST_F(DressingRoom, SpeaksThePlayersLanguageAtEachVisit)
{
    const int before = SettingController::CurrentLanguage;
    // The same room is opened twice with another language in between, so names must be read anew
    // at each visit and not just when the room is created.
    for (const auto& [language, name] : {std::pair(1, "Pip"), std::pair(5, "ピップ")}) {
        SettingController::CurrentLanguage = language;
        room->Open();
        Frames(3);
        EXPECT_EQ(room->listBoyfriends->tName->Text(), name);
        room->Close();
    }
    SettingController::CurrentLanguage = before;
}

TEST_F(DressingRoom, ShowsWhatIsInUseAlive)
{
    CharacterSelect& hits = Hits();
    EXPECT_EQ(hits.selected.characterModel, "default-touch-effect");
    EXPECT_TRUE(hits.previewObject);
    // Opening the room goes to the first list of singers, which must hide the touch effects left
    // open before.
    room->Open();
    Frames(3);
    EXPECT_FALSE(hits.GetObject().IsActive());
    ASSERT_TRUE(room->listBoyfriends->previewObject);
    EXPECT_TRUE(room->listBoyfriends->previewObject->Get<Character>());
}

TEST_F(DressingRoom, APieceIsPaidOnceHoweverOftenOnePresses)
{
    CharacterSelect& hits = Hits();
    Pick(hits, "embers");
    // "embers" costs 120, so five presses must leave 500 - 120 = 380. Paying each time would have
    // used up the coins at the fourth press.
    for (int press = 0; press < 5; ++press)
        Buy(hits);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 380);
    ReopenStoredSettings(); // as if the program was killed now
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 380);
    EXPECT_TRUE(HasHit("embers"));
}

TEST_F(DressingRoom, WhatIsSelectedIsBoughtAlsoWhenItsRowShowsSomethingElse)
{
    CharacterSelect& hits = Hits();
    Pick(hits, "bubbles");
    // Scrolling away and back lets the rows be reused for other items. The purchase must follow
    // the selected item and not what its former row holds, so 80 coins go to "bubbles" and 420
    // remain.
    hits.scroller->JumpTo(7);
    Frames(2);
    hits.scroller->JumpTo(0);
    Frames(2);
    Buy(hits);
    Frames(2);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 420);
    EXPECT_TRUE(HasHit("bubbles"));
    // Buying also puts the piece in use; OnPreviewUse() was not called.
    EXPECT_EQ(hits.InUseId(), "bubbles");
    EXPECT_TRUE(CustomObjectCacheManager::Instance().touchEffect.Get());
}

TEST_F(DressingRoom, WithoutEnoughCoinsNothingChanges)
{
    // One coin less than the price of 120, to test the exact limit.
    PlayerDataPrefs::SetPlayerCoin(119);
    CharacterSelect& hits = Hits();
    Pick(hits, "embers");
    Buy(hits);
    // A locked piece can't be put in use either, so the default stays.
    hits.OnPreviewUse();
    Frames(2);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 119);
    EXPECT_FALSE(HasHit("embers"));
    EXPECT_EQ(hits.InUseId(), "default-touch-effect");
}

TEST_F(DressingRoom, ADoubleClickOnlyChooses)
{
    CharacterSelect& hits = Hits();
    Pick(hits, "embers");
    Pick(hits, "embers");
    EXPECT_EQ(hits.selected.characterModel, "embers");
    EXPECT_FALSE(HasHit("embers"));
    // After 30 frames the next click no longer belongs to the double click. On an item that is
    // already selected it opens the question whether to buy.
    Frames(30);
    Pick(hits, "embers");
    EXPECT_FALSE(HasHit("embers")) << "must not be bought before the player confirms it";
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(HasHit("embers"));
}

TEST_F(DressingRoom, AnAdvertisementOpensWhatItWasWatchedFor)
{
    OfferAds(true);
    CharacterSelect& hits = Hits();
    Pick(hits, "petals");
    // The advertisement is asked for twice and the selection changes while it runs. The reward
    // must go to "petals", for which it was started, and not to what is selected when it closes.
    hits.OnPreviewUnlockWithAds();
    hits.OnPreviewUnlockWithAds();
    Pick(hits, "melody");
    CloseAd();
    EXPECT_TRUE(HasHit("petals"));
    EXPECT_FALSE(HasHit("melody"));

    // With no advertisement on offer, asking for one must not unlock "melody", which is still
    // selected.
    OfferAds(false);
    hits.OnPreviewUnlockWithAds();
    Frames(5);
    EXPECT_FALSE(HasHit("melody"));
}

TEST_F(DressingRoom, TheWayBackToTheDefaultIsOpen)
{
    CharacterSelect& hits = Hits();
    Pick(hits, "embers");
    Buy(hits);
    Frames(3);
    EXPECT_EQ(hits.InUseId(), "embers");
    // The default was never bought and no unlock flag is set for it here, yet it must be usable.
    Pick(hits, "default-touch-effect");
    hits.OnPreviewUse();
    Frames(3);
    EXPECT_EQ(hits.InUseId(), "default-touch-effect");
}

TEST_F(DressingRoom, MusicIsInUseOnlyWhenItIsThere)
{
    SongCatalog::ins->GetSong("b")->isIncludeInBuild = false; // and it can't be downloaded
    room->OpenListSongs();
    Frames(3);
    CharacterSelect& songs = *room->listSongs;
    // Unlocks a song, selects it and tries to use it, then returns the id in use afterwards. As
    // the song is unlocked, only its missing files can keep it from being used: "a" succeeds, and
    // "b" leaves "a" in place with an empty description.
    auto use = [&songs](const char* id) {
        PlayerDataPrefs::SetUnlockFlag("SONG-", id, 1);
        SelectionItem song;
        song.characterModel = id;
        song.characterDescription = "It is used!";
        songs.OnCellClick(song);
        Frames();
        EXPECT_EQ(songs.tDescription->Text(), "") << "must not be shown before the song is in use";
        songs.OnPreviewUse();
        Frames(5);
        return songs.InUseId();
    };
    EXPECT_EQ(use("a"), "a");
    EXPECT_EQ(songs.tDescription->Text(), "It is used!");
    EXPECT_EQ(use("b"), "a");
    EXPECT_EQ(songs.tDescription->Text(), "");
}

TEST_F(DressingRoom, AStageThatDidNotComeCanBeLookedAtAgain)
{
    const SongRef song = SongCatalog::ins->GetSong("b");
    // The catalog hands out a shared song, so the new id and the flag below change what the stage
    // list sees.
    song->id = "lamplight-strut";
    song->isIncludeInBuild = false; // and it can't be downloaded
    room->OpenListMaps();
    Frames(3);
    MapSelect& stages = *room->listMaps;
    SelectionItem stage;
    stage.characterModel = song->id;
    stages.OnCellClick(stage);
    // The first round fails and must bring the preview button back, or the player couldn't try
    // again. The second round finds the stage, shows it and hides the button.
    for (const bool isThere : {false, true}) {
        song->isIncludeInBuild = isThere;
        stages.PreviewMap(0);
        Frames(20);
        EXPECT_EQ(bool(stages.previewObject), isThere);
        EXPECT_NE(stages.buttonPreview->IsActive(), isThere);
    }
}

TEST_F(DressingRoom, AStageIsInUseAlsoForWhoLeavesAtOnce)
{
    const char* id = "lamplight-strut";
    SongCatalog::ins->GetSong("b")->id = id;
    PlayerDataPrefs::SetUnlockFlag("MAP-", id, 1);
    room->OpenListMaps();
    Frames(3);
    SelectionItem stage;
    stage.characterModel = id;
    room->listMaps->OnCellClick(stage);
    room->listMaps->OnPreviewUse();
    // No frame runs between choosing and closing, so the choice must not depend on the list
    // staying open.
    room->Close();
    EXPECT_EQ(room->listMaps->InUseId(), id);
}

TEST_F(DressingRoom, OnlyASongWithNotesCanBeTheMusicOfOthers)
{
    // Both songs would otherwise be listed, making three rows with the entry for each song's own
    // music.
    SongCatalog::ins->GetSong("b")->gameType = SongGameType::TUVO;
    room->OpenListSongs();
    Frames(3);
    EXPECT_EQ(room->listSongs->scroller->Count(), 2) << "must list \"each song's own music\" and song a";
}

TEST_F(DressingRoom, WhatOnlyAnEventGivesIsGivenByIt)
{
    const IResourceCollection& looks = *SelectedTouchEffectResource::Instance().collection;
    // Counts the pieces tied to an event, so that the test can't pass by finding none.
    int found = 0;
    for (size_t i = 0; i < looks.Count(); ++i) {
        const std::string event = looks.Item(i)->avaiableInEventId, id = looks.Item(i)->Id();
        if (event.empty())
            continue;
        ++found;
        EXPECT_FALSE(HasHit(id));
        // Hands over the rewards of all weeks of the event, as the piece may come in any of them.
        // It must be locked before and unlocked after.
        for (const EventWeekData& week : Resources::Load<EventDataMaster>("events/" + event)->eventWeeksData)
            RewardSystem::ins()->HandleReceivedRewards(week.rewards);
        EXPECT_TRUE(HasHit(id)) << id;
    }
    EXPECT_GT(found, 0);
}

TEST_F(DressingRoom, WhoeverOpensAListCanSayWhatComesNext)
{
    CharacterSelect& hits = Hits();
    EXPECT_FALSE(hits.nextButton->GetObject().IsActive());
    int steps = 0;
    // The button for the next step appears only when the caller passes an action for it, and one
    // click runs that action once.
    hits.Open({&hits, [&steps] { ++steps; }});
    ASSERT_TRUE(hits.nextButton->GetObject().IsActive());
    hits.nextButton->Click();
    EXPECT_EQ(steps, 1);
}

TEST_F(DressingRoom, ABannerLeadsToItsSinger)
{
    // A reference to the shared request, so the test sees it being emptied when the room has used
    // it. A request that stayed would select the same singer again at the next visit.
    std::string& wanted = ComingPlay::ins->screenId;
    for (const char* id : {"tamsin", "gale", "pip"}) { // the singer with the id "pip" exists only as an opponent
        wanted = id;
        room->Open();
        Frames(3);
        // Comparing with a std::string compares the text and not the two pointers. Both lists are
        // cast to their common type because the two branches must agree.
        const Ref<CharacterSelect> list = id == std::string("pip") ? room->listOpponents.As<CharacterSelect>()
                                                                   : room->listBoyfriends.As<CharacterSelect>();
        EXPECT_TRUE(list->GetObject().IsActiveInTree());
        EXPECT_EQ(list->selected.characterModel, id);
        EXPECT_EQ(wanted, "") << "the singer must only be selected at the first visit";
        room->Close();
    }
}

TEST_F(DressingRoom, EachListShowsADownloadThatAnotherHasBegun)
{
    CreateObject("Downloads")->Add<DownloadManager>();
    auto singer = std::make_shared<CharacterResource>();
    singer->id = "dusty";
    singer->cloudAssetUrl = "http://127.0.0.1:1/dusty"; // nothing answers at this address
    std::array<Ref<CharacterSelectCell>, 2> cells;
    for (Ref<CharacterSelectCell>& cell : cells) {
        cell = Instantiate(Resources::Template("menu/looks/Cell"))->Get<CharacterSelectCell>();
        // Both cells share one resource but only the first is clicked. The second must learn of
        // the download from the manager when it refreshes.
        cell->resource = singer;
    }
    cells[0]->OnClickDownloadButton();
    cells[1]->RefreshCellView();
    const auto isShown = [](const Ref<CharacterSelectCell>& cell) { return cell->iconLoading->IsActive(); };
    EXPECT_TRUE(std::ranges::all_of(cells, isShown));
    for (int i = 0; i < 5000 && DownloadManager::Instance->IsDownloadingCharacter(*singer); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // frames on the stepped clock don't wait for servers
        Frames();
    }
    // Nobody refreshes the cells here: when the download fails, both must take down their loading
    // icon by themselves.
    EXPECT_TRUE(std::ranges::none_of(cells, isShown));
}

TEST_F(DressingRoom, SomeSingersCostCoinsAndEachMoreThanTheLast)
{
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 1);
    Set(GameConfig::NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN, 3);
    Set(GameConfig::NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK, 100);
    Set(GameConfig::NUM_COIN_UNLOCK_CHARACTER_DEFAULT, 180);
    // A maximum of 0 means no limit, as prices up to 380 pass.
    Set(GameConfig::MAX_COIN_NEED_TO_UNLOCK_CHARACTER, 0);
    CharacterResource singer;
    std::vector<int> prices;
    for (int place = 0; place < 10; ++place)
        prices.push_back(CharacterResourceCollectionController::CoinPrice(singer, place));
    // The first three places are free, then every third one costs coins: place 3 costs 180, place
    // 6 costs 180 + 100 and place 9 costs 180 + 2 * 100.
    EXPECT_EQ(prices, (std::vector{0, 0, 0, 180, 0, 0, 280, 0, 0, 380}));
    GameConfig::NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK = 2'000'000'000; // a wrong value from a server
    // 180 + 2 * 2,000,000,000 doesn't fit in a 32-bit int, so the sum must be limited to 99999999
    // without wrapping round.
    EXPECT_EQ(CharacterResourceCollectionController::CoinPrice(singer, 9), 99999999);
    GameConfig::NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK = -200;
    // 180 - 2 * 200 would be -220.
    EXPECT_EQ(CharacterResourceCollectionController::CoinPrice(singer, 9), 0) << "a price must not be negative";
    GameConfig::NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN = 0;
    // With a spacing of 0 there is no paid place, so the singer is free.
    EXPECT_EQ(CharacterResourceCollectionController::CoinPrice(singer, 3), 0);
}

/// The configuration can switch off each kind of look, and all coins.
TEST_F(DressingRoom, SellsNothingInVain)
{
    for (const int isOn : {1, 0}) {
        StoredSettings().SetText("CHEALTHBARE", std::to_string(isOn));
        Set(GameConfig::IS_COIN_SYSTEM_ENABLED, isOn);
        // The room is created again after each change, so that it starts out with the new
        // settings.
        room = Instantiate(Resources::Template("menu/looks/Looks"))->Get<SelectCharacterViewUI>();
        // Leads the list to "embers", a piece with a price, so the selected item has to show 0
        // coins once they are switched off. The tab of the touch effects serves as a check that
        // only the health bars disappear.
        ComingPlay::ins->screenId = "embers";
        EXPECT_EQ(Hits().selected.coin > 0, isOn);
        EXPECT_EQ(room->listHealthBars->tabCharacter->GetObject().IsActive(), isOn);
        EXPECT_TRUE(room->listTouchEffect->tabCharacter->GetObject().IsActive());
    }
}

TEST_F(DressingRoom, WhoHasAVoiceIsAskedToSingOrNot)
{
    CharacterResourceCollectionController& singers = *room->listBoyfriends;
    for (const char* id : {"juno", "bram", "gale"})
        PlayerDataPrefs::SetUnlockFlag("", id, 1);
    room->OpenListBoyfriends();
    Frames(3);
    const CharacterVoiceButton& voice = *singers.gButtonVoice;
    // Selects a singer and tells whether the voice button is visible. The preview is checked
    // before any frame is stepped, so it must be made during the click.
    auto select = [&](const char* id) {
        singers.OnCellClick(SelectionItem(Resources::Load<CharacterResource>(std::string("characters/") + id)));
        EXPECT_TRUE(singers.previewObject) << id << " must be ready before the next frame is drawn";
        Frames(3);
        return voice.GetObject().IsActive();
    };
    // Exactly one of the two signs may be visible, whichever state the voice is in.
    auto isShownOn = [&] {
        EXPECT_NE(voice.gEnable->IsActive(), voice.gDisable->IsActive());
        return voice.gEnable->IsActive();
    };
    auto press = [&] { voice.GetObject().Get<Button>()->Click(); };
    EXPECT_FALSE(voice.GetObject().IsActive())
        << "the song's own singer uses the recorded voice, so there must be no button";
    ASSERT_TRUE(select("juno"));
    EXPECT_TRUE(isShownOn());
    press();
    EXPECT_FALSE(isShownOn());
    // The fallback of -1 tells a stored "off" from a setting that was never written.
    EXPECT_EQ(StoredSettings().GetInt("CharacterVoicejuno", -1), 0);
    EXPECT_FALSE(select("gale"));
    ASSERT_TRUE(select("bram"));
    EXPECT_TRUE(isShownOn()) << "each singer must have a setting of its own";
    ASSERT_TRUE(select("juno"));
    EXPECT_FALSE(isShownOn());
    press();
    EXPECT_TRUE(isShownOn());
    EXPECT_EQ(StoredSettings().GetInt("CharacterVoicejuno", -1), 1);
}

TEST_F(DressingRoom, MusicIsFoundByItsSinger)
{
    room->OpenListSongs();
    Frames(3);
    CharacterSelect& music = *room->listSongs;
    EXPECT_EQ(music.GetNumberOfCells(*music.scroller), 3) << "must list \"each song's own music\" and two songs";
    // Song "b" was made with "w1", so the search must look at the singer as well as the title, and
    // ignore upper and lower case.
    music.searchInputField->SetText("OF W1");
    EXPECT_EQ(music.GetNumberOfCells(*music.scroller), 1);
    room->OpenListMaps();
    room->OpenListSongs();
    EXPECT_EQ(music.GetNumberOfCells(*music.scroller), 3)
        << "the search must be cleared when the player leaves the list";
}

TEST_F(DressingRoom, NamesAreFoundWithoutTheirMarks)
{
    const int before = SettingController::CurrentLanguage;
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    // The language is stored as its position in the list of codes, so it is looked up and not
    // written as a fixed number.
    SettingController::CurrentLanguage = int(std::ranges::find(codes, "vi") - codes.begin());
    room->OpenListSongs();
    Frames(3);
    CharacterSelect& music = *room->listSongs;
    // Typed with or without its marks, the text must find the same single row, the entry for each
    // song's own music.
    for (const char* typed : {"nhạc gốc", "nhac goc"}) {
        music.searchInputField->SetText(typed);
        EXPECT_EQ(music.GetNumberOfCells(*music.scroller), 1) << typed;
    }
    SettingController::CurrentLanguage = before;
}

TEST_F(DressingRoom, EachSetOfColoursIsKept)
{
    PlayerDataPrefs::SetUnlockFlag("NOTE-", "glass", 1);
    room->OpenListNotes();
    Frames(3);
    room->listNotes->OnCellClick(SelectionItem(SelectedNoteResource::Instance().collection->Find("glass")));
    Frames(3);
    ColorPicker& picker = *room->listNotes->colorPicker;
    ASSERT_TRUE(picker.container->IsActive());
    EXPECT_EQ(picker.rValueText->Text(), "255");
    // Slot 2 and note 1 are different numbers on purpose of the check below: the colour is stored
    // under "glass_1" with slot 2, so mixing them up would show.
    picker.OnSelectSlot(2);
    picker.OnSelectNote(1);
    struct Case {
        const char *typed, *shown;
        float stored;
    };
    // The text is limited to 0 to 255 and stored as a fraction, so 51 becomes 51 / 255 = 0.2 and
    // 300 becomes 1. Spaces and a plus sign are dropped, and an empty field counts as 0.
    for (const Case& one :
         {Case{"51", "51", 0.2f}, {"300", "255", 1}, {"-5", "0", 0}, {" +51 ", "51", 0.2f}, {"", "0", 0}}) {
        picker.gValueText->SetText(one.typed);
        picker.OnColorGChangedInputField();
        EXPECT_EQ(picker.gValueText->Text(), one.shown);
        EXPECT_FLOAT_EQ(PlayerDataPrefs::GetNoteColor("glass_1", 2).g, one.stored) << one.typed;
    }
    picker.bSlider->SetValue(0.5f);
    // 0.5 * 255 is 127.5, which is cut to 127 for display while the stored value stays exactly
    // 0.5.
    EXPECT_EQ(picker.bValueText->Text(), "127");
    EXPECT_FLOAT_EQ(PlayerDataPrefs::GetNoteColor("glass_1", 2).b, 0.5f);
    picker.OnSelectSlot(0);
    // The last case left green at 0 in slot 2. Slot 0 still shows 255, so the slots don't share
    // their colours.
    EXPECT_EQ(picker.gValueText->Text(), "255");
    EXPECT_EQ(PlayerDataPrefs::GetNoteColorSlot("glass"), 0);
}
