// Tests the dialogs in which players change their name and picture and see their best songs.
#include "engine/base/Json.h"
#include "engine/graphics/Bitmap.h"
#include "engine/object/RecordJson.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/profile/NormalPlayerUI.h"
#include "game/menus/profile/PlayerAvatarRowItem.h"
#include "game/menus/profile/PlayerNameButtonController.h"
#include "game/menus/profile/PlayerStatisticsUI.h"
#include "game/menus/profile/ProfilePosts.h"
#include "game/menus/settings/LanguageSettingPopup.h"
#include "game/online/PlayerInfoClient.h"
#include "game/online/PlayerPPManager.h"
#include "tests/game/menus/MenuTest.h"

#include <limits>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Prepares five songs that share their own character pip and have a different opponent each, which
// makes six pictures to choose from. The choices land in the stored settings, where the tests read
// them back.
class PlayerWindowsTest : public MenuTest {
protected:
    PlayerWindowsTest()
    {
        Make({"a:week0", "b:week0", "c:week0", "d:week0", "e:week0"});
        const char* icons[] = {"bram", "odette", "tamsin", "gale", "juno"};
        for (size_t i = 0; i < 5; ++i) {
            SongCatalog::ins->songData->listSong[i]->songName = "Song " + SongCatalog::ins->songData->listSong[i]->id;
            SongCatalog::ins->songData->listSong[i]->myCharacterIcon = Icon("pip");
            SongCatalog::ins->songData->listSong[i]->opCharacterIcon = Icon(icons[i]);
        }
        // The list is static, so pictures from an earlier test would still be in it.
        NormalPlayerUI::avatarSprites.clear();
        Open("Home");
    }

    // Has a name and a size but no image, because the tests compare names, and the name is what is
    // stored as the id of the chosen picture.
    static SpriteRef Icon(const std::string& name)
    {
        auto sprite = std::make_shared<Sprite>();
        sprite->name = name;
        sprite->size = {100, 100};
        return sprite;
    }
    static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }
    static PlayerNameButtonController& Button() { return *FindFirst<PlayerNameButtonController>(); }
};

TEST_F(PlayerWindowsTest, ANameIsCleanedWhileItIsTyped)
{
    EXPECT_EQ(Button().playerName->Text(), "Anonymous");
    FindFirst<LanguageSettingPopupSmall>(true)->OnSelectLanguage(0);
    EXPECT_EQ(Button().playerName->Text(), "Namenlos");
    Button().OnPlayerNameEdittingButtonClicked();
    Frames(2);
    PlayerNamePopup& window = *Button().playerNamePopup;
    // Accents are dropped from their letters, Cyrillic letters and punctuation vanish, digits and
    // spaces stay, and the rest is cut at 15 characters: of 20 typed letters, a to o are kept.
    const std::pair<const char*, const char*> cases[] = {{"Ab-c! é1", "Abc e1"},
                                                         {"Zoë Đỗ", "Zoe Do"},
                                                         {"Жук1", "1"},
                                                         {"abcdefghijklmnopqrst", "abcdefghijklmno"},
                                                         {"!!!", ""},
                                                         {"abc", "abc"}};
    for (auto [typed, kept] : cases) {
        window.nameField->SetText(typed);
        EXPECT_EQ(window.nameField->Text(), kept);
    }
    // Spaces at the end don't help to reach the length: abc with two spaces is refused like abc.
    for (const char* tooShort : {"abc", "abc  ", "     "}) {
        window.nameField->SetText(tooShort);
        window.SaveName();
        EXPECT_TRUE(window.GetObject().IsActive()) << "a name with three letters must be refused";
    }
    EXPECT_FALSE(Stored().HasPlayerName());

    // The order of the notes matters: closing is reported before the new name.
    window.onClose.Add([] { Notes().push_back("closed"); });
    window.ChangePlayerNameEvent.Add([](const std::string& name) { Notes().push_back(name); });
    window.nameField->SetText("Wick 1");
    window.SaveName();
    EXPECT_EQ(TakeNotes(), "closed Wick 1");
    EXPECT_EQ(Stored().GetPlayerName(), "Wick 1");
    EXPECT_EQ(Button().playerName->Text(), "Wick 1");
}

TEST_F(PlayerWindowsTest, APictureIsFoundAndChosen)
{
    Screen::Fit(1600, 900);
    Button().OpenSelectPlayerAvatarPopup();
    Frames(3);
    SelectPlayerAvatarPopup& window = *SelectPlayerAvatarPopup::ins;
    const auto row = [&](int index) { return window.scroller->ViewOf(index).As<PlayerAvatarRowItem>(); };
    ASSERT_EQ(window.shownRows.size(), 2u); // two rows for six singers
    // Four pictures fit in a row, so the second row holds 6 - 4 = 2: items 0 and 1 are shown and
    // item 2 is hidden.
    EXPECT_TRUE(row(1)->playerAvatarItems[1]->GetObject().IsActive());
    EXPECT_FALSE(row(1)->playerAvatarItems[2]->GetObject().IsActive());

    // The search goes by song name and ignores case. Song c leads to its opponent tamsin alone,
    // although pip belongs to that song too.
    window.searchInputField->SetText("SONG C");
    ASSERT_EQ(window.shownRows.size(), 1u);
    ASSERT_EQ(window.shownRows[0].entries.size(), 1u);
    Frames();
    row(0)->playerAvatarItems[0]->OnClickSelectAvatar();
    EXPECT_EQ(Stored().GetAvatarId(), "tamsin");
    EXPECT_FALSE(window.GetObject().IsActive());
    EXPECT_EQ(Button().playerAvatarImg->sprite->name, "tamsin");

    // The search text outlives closing: row 0 still starts with tamsin, and its button is hidden
    // because that picture is already chosen.
    window.Open();
    Frames();
    EXPECT_FALSE(row(0)->playerAvatarItems[0]->selectButton->IsActive());
    window.searchInputField->SetText("");
    EXPECT_EQ(window.shownRows.size(), 2u);
}

TEST_F(PlayerWindowsTest, TheSmallListChoosesToo)
{
    Stored().SetAvatarId("gale");
    Button().OnPlayerNameEdittingButtonClicked();
    Frames(2);
    NormalPlayerUI& small = *FindFirst<NormalPlayerUI>();
    EXPECT_EQ(NormalPlayerUI::avatarSprites[size_t(small.dropdownAvatar->Value())]->name, "gale");
    small.dropdownAvatar->SetValue(0);
    EXPECT_EQ(Stored().GetAvatarId(), NormalPlayerUI::avatarSprites[0]->name);

    Button().playerNamePopup->GetObject().SetActive(false);
    Stored().SetAvatarId("gale"); // as if chosen in the other dialog
    // Opening the dialog again must read the stored picture anew and not keep index 0 from the
    // choice above.
    Button().OnPlayerNameEdittingButtonClicked();
    EXPECT_EQ(NormalPlayerUI::avatarSprites[size_t(small.dropdownAvatar->Value())]->name, "gale");
}

// Stands in for the server and notes each request. Profile requests are held back, so a test
// decides when and in which order they are answered; posts and requests for points are answered
// before the call returns.
struct InfoClient : Managed, IPlayerInfoClient {
    void GetPlayerInfo(const std::string& playerId, std::function<void(const Rows&)> onSuccess,
                       std::function<void()> onFailed) override
    {
        Notes().push_back(playerId);
        answers.push_back(std::move(onSuccess));
        failures.push_back(std::move(onFailed));
    }
    void PostPlayerInfo(const PlayerInfoRowData& row, std::function<void()> onSuccess,
                        std::function<void()> onFailed) override
    {
        Notes().push_back(row.UserKey() + "=" + std::to_string(row.Score()));
        (accepts ? onSuccess : onFailed)();
    }
    void GetSongPoints(const std::string&, std::function<void(const ListPlayerPPData&)> onSuccess,
                       std::function<void()> onFailed) override
    {
        Notes().push_back("points");
        // Without points the request fails, unless isNewHere is set, which turns it into a success
        // with an empty list.
        points.empty() && !isNewHere ? onFailed() : onSuccess({points});
    }
    // Decides about posted values: while it is false, each post fails.
    bool accepts = false;
    bool isNewHere = false; ///< the server answers that it has no points of this player
    std::vector<PlayerPPData> points;

    std::vector<std::function<void(const Rows&)>> answers;
    std::vector<std::function<void()>> failures;
};

TEST_F(PlayerWindowsTest, StatisticsBelongToWhoIsShown)
{
    PlayerInfoController::CountTimePlaySong("b");
    PlayerStatisticsUI& window = *FindFirst<PlayerStatisticsUI>(true);
    window.OpenOwn();
    EXPECT_EQ(window.favoriteSongTxt->Text(), "Song b");
    EXPECT_EQ(window.totalPPTxt->Text(), "???");

    InfoClient client;
    IPlayerInfoClient::current = &client;
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    // The second visit to Ann sends nothing, so request 0 is for Ann and request 1 for Ben, and
    // Cleo below gets index 2.
    window.Open("1", "Ann", nullptr);
    window.Open("1", "Ann", nullptr);
    window.Open("2", "Ben", nullptr);
    EXPECT_EQ(TakeNotes(), "1 2");
    EXPECT_EQ(window.favoriteSongTxt->Text(), "???");
    std::vector<PlayerInfoRowData> rows(1);
    FromJson(*Json::Parse(R"({"playerId":"FavoriteSong_c","score":3})"), rows[0]);
    // Both answers carry the same row, so what is displayed depends on whose answer it is and not
    // on its content.
    client.answers[0](rows);
    EXPECT_EQ(window.favoriteSongTxt->Text(), "???") << "the late answer for Ann must not be shown for Ben";
    client.answers[1](rows);
    EXPECT_EQ(window.favoriteSongTxt->Text(), "Song c");
    EXPECT_EQ(window.playerNameTxt->Text(), "Ben");

    window.Open("3", "Cleo", nullptr);
    client.failures[2]();
    window.Open("3", "Cleo", nullptr);
    EXPECT_EQ(TakeNotes(), "3 3") << "after a failure, the next visit must send the request again";
}

TEST_F(PlayerWindowsTest, TheServerHearsOfNewBestsOnceARun)
{
    InfoClient client;
    IPlayerInfoClient::current = &client;
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    PlayerInfoController::CountTimePlaySong("b");
    EXPECT_TRUE(PlayerPPManager::SaveAllSongPPList({{{"a", 40}, {"b", 70}}}));
    // Each call stands for a new start of the program with a new ProfilePosts. The second Update
    // must add no notes, or the text would hold more than one round of posts.
    const auto run = [&](bool accepts) {
        client.accepts = accepts;
        Ref<ProfilePosts> posts = CreateObject("posts")->Add<ProfilePosts>();
        posts->Update();
        posts->Update();
        return TakeNotes();
    };
    // The total is 40 + 70, the best is b with 70, and b is also the one song that was played.
    const char* all = "TotalPP_=110 MaxPPOfSong_b=70 FavoriteSong_b=1";
    EXPECT_EQ(run(false), all);
    EXPECT_EQ(run(true), all) << "values that didn't arrive must be sent again";
    EXPECT_EQ(run(true), "");
}

TEST_F(PlayerWindowsTest, EarlierPointsAreTakenOverOnce)
{
    auto visit = [] { CreateObject("posts")->Add<ProfilePosts>()->Update(); };
    auto all = [] {
        return ToJson(PlayerPPManager::GetAllSongPPList()) + ToJson(PlayerInfoController::GetNumTimePlaySongData());
    };
    // Taking over earlier points also gives each song one play, which is what the last of these
    // texts holds.
    const std::string nothing = R"({"listPlayerPP":[]})", old = R"({"listPlayerPP":[{"songId":"a","pp":40}]})",
                      once = R"({"listPlayerPP":[{"songId":"a","pp":1}]})";
    PlayerDataPrefs::SetPlayerPPList("{broken");
    visit();
    EXPECT_EQ(all(), nothing + nothing);

    PlayerDataPrefs::SetPlayerPPList(old);
    Set(GameConfig::PLAYER_INFO_CLOUD_ENABLE, 0);
    visit();
    EXPECT_EQ(all(), nothing + nothing);
    GameConfig::PLAYER_INFO_CLOUD_ENABLE = 1;
    visit();
    EXPECT_EQ(all(), old + once);
    PlayerInfoController::CountTimePlaySong("a");
    // Must not take the old points over again, because that could put the play count of a back
    // from 2 to 1.
    visit();
    EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->pp, 2);
}

TEST_F(PlayerWindowsTest, TheServerKnowsEarlierPointsToo)
{
    InfoClient client;
    IPlayerInfoClient::current = &client;
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    auto run = [] {
        CreateObject("posts")->Add<ProfilePosts>()->Update();
        return TakeNotes();
    };
    EXPECT_EQ(run(), "points");
    // Both songs get one play from the takeover, and a wins the tie. The posts are refused in this
    // run, so the next one sends them again, but without asking for points.
    client.points = {{"a", 40}, {"b", 70}};
    EXPECT_EQ(run(), "points TotalPP_=110 MaxPPOfSong_b=70 FavoriteSong_a=1")
        << "must ask the server again after a failure";
    client.accepts = true;
    EXPECT_EQ(run(), "TotalPP_=110 MaxPPOfSong_b=70 FavoriteSong_a=1");
    EXPECT_EQ(PlayerPPManager::GetAllSongTotalPP(), 110);

    // Adding the 70 of song b to the largest int would overflow, so the total has to stop at that
    // value.
    constexpr int Most = std::numeric_limits<int>::max();
    PlayerPPManager::SetBestSongPP("a", Most); // a server may send such a value
    EXPECT_EQ(PlayerPPManager::GetAllSongTotalPP(), Most);
}

TEST_F(PlayerWindowsTest, AServerThatKnowsNothingTakesNothingAway)
{
    InfoClient client;
    client.isNewHere = client.accepts = true;
    IPlayerInfoClient::current = &client;
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    for (const char* song : {"a", "b", "b"})
        PlayerInfoController::CountTimePlaySong(song);
    // The empty answer must be remembered as an answer: the second run neither asks for points nor
    // posts, and both play counts stay.
    for (const char* heard : {"points FavoriteSong_b=2", ""}) {
        CreateObject("posts")->Add<ProfilePosts>()->Update();
        EXPECT_EQ(TakeNotes(), heard);
        EXPECT_EQ(PlayerInfoController::GetNumTimePlaySongData().listPlayerPP.size(), 2u);
    }
}

TEST_F(PlayerWindowsTest, OwnPicturesComeFromTheirFile)
{
    PlayerInfoController& profile = PlayerInfoController::Instance();
    const auto ask = [&](const std::string& id) {
        std::string answer;
        // The callbacks write into a local string, so the answer has to come within the three
        // frames below. A picture from a file has no name, which is reported as own.
        profile.GetAvatarIcon(
            id, [&](SpriteRef icon) { answer = icon->name.empty() ? "own" : icon->name; }, [&] { answer = "failed"; });
        Frames(3);
        return answer;
    };
    EXPECT_EQ(ask("custom_1"), "failed");
    EXPECT_EQ(ask("custom/../../x"), "pip") << "an id with a path must get the default picture";
    const std::string path = PlayerInfoController::MakeCustomAvatarPath("custom_1");
    // The folder is made first, from the path up to its last slash. The id that failed above must
    // work afterwards, so a failure must not be remembered.
    EXPECT_TRUE(CreateFolder(path.substr(0, path.rfind('/'))));
    EXPECT_TRUE(Bitmap(2, 2).WritePng(path));
    EXPECT_EQ(ask("custom_1"), "own");
}

} // namespace
