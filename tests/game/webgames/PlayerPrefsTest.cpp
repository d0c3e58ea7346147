/*
 * Sends JSON requests to BridgePlayerPrefsHandler as a web page would, and compares its replies
 * and the stored settings. A reply is either JSON or an error code followed by a message, so one
 * text comparison covers both. The tests cover how values are converted, how much pages may store,
 * which keys are closed to them, and how games are kept apart. Values go to the global
 * StoredSettings, which some tests also read or write directly to act as the game itself.
 */
#include "engine/base/BuildFolders.h"
#include "engine/base/Settings.h"
#include "engine/scene/Resources.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/webgames/services/BridgePlayerPrefsHandler.h"
#include "tests/game/webgames/Asking.h"

using namespace engine;
using namespace rvx;

namespace {

class BridgePlayerPrefsTest : public test::WorldTest {
protected:
    std::string Get(const std::string& payload) const
    {
        return test::Ask([this](const Json& p, const BridgeReply& r) { values.GetPlayerPref(p, r); }, payload);
    }
    std::string Set(const std::string& payload) const
    {
        return test::Ask([this](const Json& p, const BridgeReply& r) { values.SetPlayerPref(p, r); }, payload);
    }

    BridgePlayerPrefsHandler values;
    TestFolder folder;
};

} // namespace

TEST_F(BridgePlayerPrefsTest, ValuesHaveTheKindThatIsAskedForOrTheirOwn)
{
    struct Case {
        const char *written, *answer;
    };
    // Types and numbers may have spaces around them, and the case of a type does not matter. A
    // number with a fraction is not rounded for "int" but gives 0. Without a type the value
    // decides: 2.5 is a float and 7 an int. What is neither becomes text, so true is stored as
    // "True" and an object as compact JSON. 3000000000 exceeds the largest 32-bit int, 2147483647,
    // and must fail instead of wrapping round.
    const Case cases[] = {
        {R"("value": " 42 ", "type": " Int ")", R"("type":"int","value":42})"},
        {R"("value": 3.7, "type": "int")", R"("type":"int","value":0})"},
        {R"("value": "1,234.5", "type": "float")", R"("type":"float","value":1234.5})"},
        {R"("value": 2.5)", R"("type":"float","value":2.5})"},
        {R"("value": 7)", R"("type":"int","value":7})"},
        {R"("value": true, "type": "bool")", R"("type":"string","value":"True"})"},
        {R"("value": null)", R"("type":"string","value":""})"},
        {R"("value": {"a": 1})", R"("type":"string","value":"{\"a\":1}"})"},
        {R"("value": 3000000000, "type": "int")", "PLAYER_PREF_WRITE_FAILED: 3000000000 is too large"},
        {R"("type": "int")", "INVALID_REQUEST: PlayerPref write requires value."},
    };
    // Replies begin with the key, so only their ends are compared.
    for (const Case& each : cases)
        EXPECT_THAT(Set(R"({"key": "k", )" + std::string(each.written) + "}"), testing::EndsWith(each.answer));
    // A default given as text is converted to the requested type, and hasValue still says that
    // nothing is stored.
    EXPECT_EQ(Get(R"({"key": "none", "type": "int", "defaultValue": "15"})"),
              R"({"key":"none","type":"int","hasValue":false,"value":15})");
    EXPECT_EQ(Get(R"({"key": "none"})"), R"({"key":"none","type":"string","hasValue":false,"value":""})");
    EXPECT_EQ(Get(R"({"key": "  "})"), "INVALID_REQUEST: PlayerPref key is required.");
    Set(R"({"key": "k", "value": 5})");
    ReopenStoredSettings(); // the value must be on the disk
    EXPECT_EQ(Get(R"({"key": "k", "type": "int"})"), R"({"key":"k","type":"int","hasValue":true,"value":5})");
}

TEST_F(BridgePlayerPrefsTest, PagesCannotFillTheSettings)
{
    // Returns the first 24 characters, exactly the length of "PLAYER_PREF_WRITE_FAILED" and enough
    // of a good reply to recognise it, so that a failure does not print megabytes.
    auto write = [this](const std::string& key, size_t length) {
        return Set(R"({"key": ")" + key + R"(", "value": ")" + std::string(length, 'x') + "\"}").substr(0, 24);
    };
    // 3 MiB fit, but 2 more do not. Once "a" shrinks to 1000 characters the same write to "b"
    // succeeds, so a replaced value must no longer count.
    EXPECT_EQ(write("a", 3 << 20), R"({"key":"a","type":"strin)");
    EXPECT_EQ(write("b", 2 << 20), "PLAYER_PREF_WRITE_FAILED");
    EXPECT_EQ(write("a", 1000), R"({"key":"a","type":"strin)");
    EXPECT_EQ(write("b", 2 << 20), R"({"key":"b","type":"strin)");
    StoredSettings().SetText("records of the game", std::string(5 << 20, 'x'));
    EXPECT_EQ(write("c", 1000), R"({"key":"c","type":"strin)")
        << "records of the game must not count for the limit of pages";
    // "b" and "d" would make 4 MiB, and the two short values push the sum just above it.
    EXPECT_EQ(write("d", 2 << 20), "PLAYER_PREF_WRITE_FAILED");
}

TEST_F(BridgePlayerPrefsTest, CoinsUnlocksAndAccountsBelongToTheGame)
{
    PlayerDataPrefs::SetPlayerCoin(10);
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "song", 1);
    PlayerDataPrefs::SetBoostItemCount(BoostItemType::Health, 1);
    PlayerDataPrefs::SetGachaItemCount("note", 1);
    // These keys can be neither written nor read by pages. The payload has a value in both calls;
    // for reading it makes no difference.
    for (const char* key : {"PlayerCoin", "GetBackupDataIdKey", "num_Health", "gachaItem_note", "unlock_char_1",
                            "debug_custom_game_port_url", "MULTI_CONFIG", "listPlayerPP_pp10", "pp10_Unsent",
                            "NumberAdAccumulateReward"}) {
        const std::string payload = R"({"value": 9999, "key": ")" + std::string(key) + "\"}";
        EXPECT_EQ(Set(payload), "INVALID_REQUEST: PlayerPref key belongs to the game.") << key;
        EXPECT_EQ(Get(payload), "INVALID_REQUEST: PlayerPref key belongs to the game.") << key;
    }
    // The refusal must also have left the stored coins alone.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 10);
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "song", 700);
    // Unlike the coins, scores may be read, as the check below shows, but not written.
    for (const char* key : {"high_score_FreePlay_song", "Rating_FreePlay_song_easy", "AchievementCounterKey_regular",
                            "WeekComplete-week0-StoryMode", "current-week-unlock", "week-run-1"})
        EXPECT_EQ(Set(R"({"value": 0, "key": ")" + std::string(key) + "\"}"),
                  "INVALID_REQUEST: PlayerPref key belongs to the game.")
            << key;
    EXPECT_THAT(Get(R"({"key": "high_score_FreePlay_song", "type": "int"})"), HasSubstr("\"value\":700"));
    // The key contains "high_score" but does not begin with it, and "num_lives" begins like the
    // closed "num_Health"; neither may be refused for that.
    EXPECT_THAT(Set(R"({"key": "snake_high_score_1", "value": 3})"), HasSubstr("\"value\":3"))
        << "pages may write keys of their own";
    EXPECT_THAT(Set(R"({"key": "num_lives", "value": 3})"), HasSubstr("\"value\":3"));
    // This key is open to pages, so the error is about the value: a name that climbs to another
    // folder must not be stored.
    EXPECT_THAT(Set(R"({"key": "GF-InUseCharacter", "value": "../gf"})"), HasSubstr("PLAYER_PREF_WRITE_FAILED"));
}

TEST_F(BridgePlayerPrefsTest, PagesGiveThePlayerOnlyNamesThatCanBeTyped)
{
    // The accepted names have 4 to 15 characters; "Pip of Lane 400" has exactly 15.
    for (const char* name : {"Wick", "Anonymous", "Pip of Lane 400"})
        EXPECT_THAT(Set(R"({"key": "PlayerNameKey", "value": ")" + std::string(name) + "\"}"), HasSubstr(name));
    // Too long with 16 characters, too short with 3, only spaces, a letter outside ASCII, and a
    // line break, which the JSON escape produces.
    for (const char* name : {"Pip of Lane 4000", "Pip", "    ", "Zo\u00eb", "W\\nick"})
        EXPECT_THAT(Set(R"({"key": "PlayerNameKey", "value": ")" + std::string(name) + "\"}"),
                    HasSubstr("PLAYER_PREF_WRITE_FAILED"))
            << name;
}

TEST_F(BridgePlayerPrefsTest, PagesChangeOnlyWhatTheyHaveStored)
{
    const WebGameEntry snake{.gameId = "snake"}, chess{.gameId = "chess"};
    for (const char* key : {"ListRecorded_soundcheck", "GifBoyfriends", "light_in_work", "high_score_song", "level"}) {
        const std::string named = R"({"key": ")" + std::string(key) + "\"";
        StoredSettings().SetText(key, "before"); // by the game, or by a page in an earlier version
        // Chess must still read "before" although snake has just written its own value under the
        // same key.
        for (const WebGameEntry* game : {&snake, &chess}) {
            values.SetActiveGame(game);
            EXPECT_THAT(Get(named + "}"), HasSubstr("\"value\":\"before\"")) << key;
            Set(named + R"(, "value": ")" + game->gameId + "\"}");
        }
        // The value that was there first is never overwritten by a page; it only serves as long as
        // a game has none of its own.
        EXPECT_EQ(StoredSettings().GetText(key), "before");
        // Returning to snake shows that the later write by chess did not replace its value.
        values.SetActiveGame(&snake);
        EXPECT_THAT(Get(named + "}"), HasSubstr("\"value\":\"snake\"")) << key;
    }
    // The plain key "level" is served, but this spelling with a prefix and another game's id must
    // be refused.
    EXPECT_THAT(Get(R"({"key": "web_value_chess/level"})"), StartsWith("INVALID_REQUEST"));
}

TEST_F(BridgePlayerPrefsTest, TheSingerThatAPageHasChosenSingsNext)
{
    Resources::SetFolder(ContentFolder());
    SelectedCharacterResource& singers = SelectedCharacterResource::Instance();
    // Asking before the change makes the singleton choose a singer, so the second question shows
    // that it notices a later choice.
    EXPECT_EQ(singers.Boyfriend()->Resource()->id, "default-bf");
    Set(R"({"key": "InUseCharacter", "value": "odette"})");
    EXPECT_EQ(singers.Boyfriend()->Resource()->id, "odette");
}
