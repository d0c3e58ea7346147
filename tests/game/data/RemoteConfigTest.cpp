/*
 * Checks how answers of the remote service become GameConfig values: which source wins, what is
 * stored for the next run, and what happens to text that can't be read. The fixture installs a
 * Service that reads two of its own members, so a test edits values and isReady, then calls
 * LoadNewConfig or a GetRemote function. Results are read from the fields, the return value or the
 * stored settings. Service, overrides and log listener are global, so the fixture's destructor
 * resets them.
 */
#include "game/data/RemoteConfig.h"

#include "engine/app/Device.h"
#include "engine/app/RemoteValues.h"
#include "engine/base/BuildFolders.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/FieldPath.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/ConfigOverrides.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteKeys.h"
#include "game/data/SettingController.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace rvx;
using engine::Color;

namespace {

struct Service : engine::RemoteValues {
    // Both members are references, so what a test writes into its map or flag is seen at the next
    // question, without a new Start.
    std::map<std::string, std::string, std::less<>>& values;
    bool& isReady;

    Service(auto& values, bool& isReady) : values(values), isReady(isReady) {}
    bool IsReady() const override { return isReady; }
    std::optional<std::string> Value(std::string_view key) const override
    {
        auto found = values.find(key);
        return found == values.end() ? std::nullopt : std::optional(found->second);
    }
};

/// Restores the configuration after each test.
class Remote : public test::WorldTest {
protected:
    Remote()
    {
        engine::RemoteValues::Start(std::make_unique<Service>(values, isReady));
        engine::World::Get().SetStepped(true);
    }
    ~Remote() override
    {
        engine::World::Get().SetStepped(false);
        engine::SetLogListener({});
        ForgetConfigOverrides();
        isReady = false;
        // The installed service refers to members of this fixture, which die with it. Its
        // replacement refers to static members, so it can stay installed between tests.
        engine::RemoteValues::Start(std::make_unique<Service>(nothing, never));
    }

    static std::string Field(std::string_view name)
    {
        auto value = engine::ReadMember("GameConfig." + std::string(name));
        return value ? value->text : value.Message();
    }

    TestFolder folder;
    engine::Settings& settings = engine::StoredSettings();
    std::map<std::string, std::string, std::less<>> values;
    bool isReady = false;

private:
    static inline std::map<std::string, std::string, std::less<>> nothing;
    static inline bool never = false;
};

// Gives a text that fits the type of the entry's field and changes with the number, so a mix-up of
// two fields shows. Number 5 gives 1005 for an int, 1005.5 for a float, #000015 for a colour and
// "text 5" for a string.
std::string SampleFor(const RemoteKey& entry, int number)
{
    if (std::holds_alternative<int*>(entry.target))
        return std::to_string(1000 + number);
    if (std::holds_alternative<float*>(entry.target))
        return std::to_string(1000 + number) + ".5";
    if (std::holds_alternative<Color*>(entry.target))
        return engine::Format("#0000{0:00}", 10 + number);
    return "text " + std::to_string(number);
}

TEST_F(Remote, EveryKeyReachesItsField)
{
    EXPECT_GE(RemoteKeys().size(), 263u)
        << "keys may be added but not removed, because the settings of players contain them";
    std::set<std::string_view> keys;
    std::set<const void*> fields;
    int number = 0;
    for (const RemoteKey& entry : RemoteKeys()) {
        EXPECT_LE(entry.key.size(), 12u) << entry.key;
        EXPECT_TRUE(keys.insert(entry.key).second) << entry.key << " is the key of two values";
        // A reader has no field pointer to compare through, so it gets no sample and uses up no
        // number.
        if (!std::holds_alternative<RemoteKey::Reader>(entry.target))
            values[std::string(entry.key)] = SampleFor(entry, number++);
    }
    values["LLRCFM"] = "0";
    isReady = true;
    RemoteConfig::LoadNewConfig();
    for (const RemoteKey& entry : RemoteKeys())
        std::visit(
            [&](auto target) {
                using T = std::remove_pointer_t<decltype(target)>;
                std::string text = values[std::string(entry.key)];
                if constexpr (!std::is_same_v<decltype(target), RemoteKey::Reader>)
                    EXPECT_TRUE(fields.insert(target).second) << entry.key << " sets the same field as another key";
                // Numbers are written back as text and compared with the sample, so 1005.5 must
                // come through a float unchanged.
                if constexpr (std::is_same_v<T, int>)
                    EXPECT_EQ(std::to_string(*target), text) << entry.key;
                else if constexpr (std::is_same_v<T, float>)
                    EXPECT_EQ(engine::Exact(*target), text) << entry.key;
                else if constexpr (std::is_same_v<T, std::string>)
                    EXPECT_EQ(*target, text) << entry.key;
                else if constexpr (std::is_same_v<T, Color>)
                    EXPECT_EQ(target->r, 0) << entry.key;
            },
            entry.target);
}

// An address in SONGBOARDURL turns three switches on, and a missing or empty one leaves them off.
// PPRANKINGE, when sent, goes before the address for its own switch.
TEST_F(Remote, TheAddressOfTheBoardsWakesThem)
{
    isReady = true;
    // Replaces the whole map that the service reads, so keys of the previous call count as
    // withdrawn and switches that were on have to go off again.
    const auto load = [](std::map<std::string, std::string, std::less<>>& all, decltype(values) now) {
        all = std::move(now);
        RemoteConfig::LoadNewConfig();
        // Packs the three switches into one number, a digit each: 110 means the first two are on
        // and the third is off.
        return GameConfig::IS_CALL_API_REQUEST * 100 + GameConfig::IS_ENABLE_SONG_LEADERBOARD * 10 +
               GameConfig::PP_RANKING_ENABLE;
    };
    EXPECT_EQ(load(values, {}), 0);
    EXPECT_EQ(load(values, {{"SONGBOARDURL", "https://boards.example"}}), 111);
    EXPECT_EQ(load(values, {{"SONGBOARDURL", "https://boards.example"}, {"PPRANKINGE", "0"}}), 110);
    EXPECT_EQ(load(values, {{"SONGBOARDURL", ""}}), 0);
}

// Overrides by the short key and reads by the field's name, which ties the two together. The
// service isn't ready and no load is called, so the value must reach the field at once.
TEST_F(Remote, KeysAndFieldsAreThosePeopleKnow)
{
    for (auto [key, field] : {std::pair("MAXHEL", "MAX_HEALTH"),
                              {"ISCLLAPI", "IS_CALL_API_REQUEST"},
                              {"WEBGO", "WEB_GAME_ONLY"},
                              {"DTCDEF", "DELAY_TIME_CUSTOM_DEFAULT"},
                              {"NUMUW", "NODE_UP_MODE_UNLOCK_WEEk"},
                              {"CSONGOE", "CUSTOM_SONG_OPTION_ENABLE"},
                              {"NCOINBESWCHE", "NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL"}}) {
        ASSERT_TRUE(OverrideConfig(key, "77")) << key;
        EXPECT_EQ(Field(field), "77") << key;
    }
}

TEST_F(Remote, WithoutAServiceAllStaysAsBuiltIn)
{
    std::string before;
    for (const engine::Field& field : engine::FindClass("GameConfig")->fields)
        before += Field(field.name) + "\n";
    RemoteConfig::LoadNewConfig();
    std::string after;
    for (const engine::Field& field : engine::FindClass("GameConfig")->fields)
        after += Field(field.name) + "\n";
    EXPECT_EQ(before, after);
}

// Follows one key through its states. Before the service is ready, the fallback 3 is returned and
// nothing is stored. Once it is ready, 5 is returned and stored, and later the stored 5 goes
// before the fallback.
TEST_F(Remote, AnswersOfTheLastRunHoldUntilTheServiceIsReady)
{
    values["MAXHEL"] = "5";
    EXPECT_EQ(RemoteConfig::GetRemoteInt("MAXHEL", 3), 3);
    EXPECT_FALSE(settings.Has("MAXHEL"));
    isReady = true;
    EXPECT_EQ(RemoteConfig::GetRemoteInt("MAXHEL", 3), 5);
    EXPECT_EQ(settings.GetText("MAXHEL"), "5");
    isReady = false;
    EXPECT_EQ(RemoteConfig::GetRemoteInt("MAXHEL", 3), 5);

    isReady = true;
    values.clear();
    // Decides what a key missing from a ready service means: with 1 the stored answer stays, with
    // 0 the fallback is returned and also overwrites the stored text.
    GameConfig::LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY = 1;
    EXPECT_EQ(RemoteConfig::GetRemoteString("MAXHEL", "3"), "5");
    GameConfig::LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY = 0;
    EXPECT_EQ(RemoteConfig::GetRemoteString("MAXHEL", "3"), "3");
    EXPECT_EQ(settings.GetText("MAXHEL"), "3");
}

// The last load starts with the withdrawn text both in the settings and in the field, so the
// built-in text has to come from somewhere other than the field's present value.
TEST_F(Remote, AWithdrawnTextIsTheBuiltInOneAgain)
{
    values["NEWVGDM"] = "Try it!";
    isReady = true;
    RemoteConfig::LoadNewConfig();
    // As at the next start: first the stored values are used, then the service answers without the key.
    isReady = false;
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::NEW_VERSION_GAME_DIALOG_MESSAGE, "Try it!");
    values.clear();
    isReady = true;
    RemoteConfig::LoadNewConfig();
    EXPECT_TRUE(GameConfig::NEW_VERSION_GAME_DIALOG_MESSAGE.starts_with("We have new version"));
}

TEST_F(Remote, ABundleGoesBeforeSingleKeys)
{
    isReady = true;
    values = {{"MAXHEL", "4"}, {"MULTI_CONFIG", "{\"MAXHEL\":\"7\"}"}};
    // The bundle gives the returned 7, while the settings keep the 4 of the single key. Once the
    // bundle is broken JSON, that 4 counts again.
    EXPECT_EQ(RemoteConfig::GetRemoteInt("MAXHEL", 3), 7);
    EXPECT_EQ(settings.GetText("MAXHEL"), "4");
    values["MULTI_CONFIG"] = "{\"MAXHEL\":";
    EXPECT_EQ(RemoteConfig::GetRemoteInt("MAXHEL", 3), 4);
    // A default text with braces isn't a bundle.
    values.clear();
    EXPECT_EQ(RemoteConfig::GetRemoteString("NEWVGDM", "{song_name}"), "{song_name}");
    EXPECT_EQ(settings.GetText("MULTI_CONFIG"), "");
}

TEST_F(Remote, TypesAreReadLeniently)
{
    isReady = true;
    // Spaces around a number are accepted. A fraction, a lone point, an empty text and a number
    // too large for an int give the fallback, not a rounded or cut value.
    for (auto [text, number] : {std::pair(" 12 ", 12), {"12.5", -1}, {".", -1}, {"", -1}, {"99999999999", -1}}) {
        values["A"] = text;
        EXPECT_EQ(RemoteConfig::GetRemoteInt("A", -1), number) << text;
    }
    values["B"] = "1,000.5";
    EXPECT_EQ(RemoteConfig::GetRemoteFloat("B", 0), 1000.5f);
    values["C"] = "#FF000080";
    EXPECT_EQ(RemoteConfig::GetRemoteColor("C", {}), (Color{1, 0, 0, 128 / 255.0f}));
    values["C"] = "";
    EXPECT_EQ(RemoteConfig::GetRemoteColor("C", {0, 1, 0, 1}), (Color{0, 1, 0, 1}));
}

TEST_F(Remote, UnreadableValuesAreToldOnceAndChangeNothing)
{
    const std::vector<float> usual = GameConfig::LIST_COIN_BOOST_RATE_BY_ADS;
    int lines = 0;
    // Counts the lines that name the key. The load runs twice with the same bad text, so a count
    // of 1 shows that the second load stays silent.
    engine::SetLogListener([&](engine::LogLevel, std::string_view text) { lines += text.find("TOPPPR") != text.npos; });
    isReady = true;
    values["TOPPPR"] = "many";
    // One bad element refuses the whole list; the field must not end up with just the 2.
    values["LCOINBRBA"] = "2,x";
    RemoteConfig::LoadNewConfig();
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(lines, 1);
    EXPECT_EQ(GameConfig::TOP_PLAYER_PP_RANKING, 100);
    EXPECT_EQ(GameConfig::LIST_COIN_BOOST_RATE_BY_ADS, usual);
    values["LCOINBRBA"] = "2, 3.5,1";
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::LIST_COIN_BOOST_RATE_BY_ADS, (std::vector<float>{2, 3.5f, 1}));
}

// For the model Alto the order is the remote table ADJLATIMED, then the file in the content
// folder, then the general DLATENCYT. The file has no bluetooth entry for Alto, so DLATENCYBT
// counts there, even when ADJLABTIMED can't be parsed.
TEST_F(Remote, LatencyOfTheModelGoesBeforeTheGeneralOne)
{
    ASSERT_TRUE(engine::WriteFile(folder / "content/audio_latency_data.json",
                                  "{\"device\":{\"Alto\":120.7},\"bluetooth\":{\"Other\":9}}"));
    engine::Resources::SetFolder(folder / "content");
    // The model and the resource folder are global, so both are set back at the end of the test.
    std::string model = engine::Device::Model();
    engine::Device::SetModel("Alto");
    isReady = true;
    values = {{"DLATENCYT", "30"}, {"DLATENCYBT", "300"}};
    RemoteConfig::LoadNewConfig();
    // The file's 120.7 loses its fraction, whereas the remote 95.5 further down keeps it.
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_TIME, 120);
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME, 300);
    values["ADJLATIMED"] = "{\"Alto\":95.5}";
    values["ADJLABTIMED"] = "{\"Alto\":";
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_TIME, 95.5f);
    EXPECT_EQ(GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME, 300);
    engine::Device::SetModel(model);
    engine::Resources::SetFolder(engine::ContentFolder());
}

TEST_F(Remote, TheEventComesOnceWhenTheServiceIsReady)
{
    using namespace engine;
    Ref<Object> first = CreateObject("config");
    Ref<RemoteConfig> config = first->Add<RemoteConfig>();
    EXPECT_TRUE(first->IsKept());
    // Adding a second component destroys its object, which the reference shows by turning false,
    // and ins goes on pointing to the first.
    Ref<Object> second = CreateObject("config");
    second->Add<RemoteConfig>();
    EXPECT_FALSE(second);
    EXPECT_EQ(RemoteConfig::ins, config);

    int loads = 0, health = 0;
    // Reads the field inside the event, which shows that the values are in place before listeners
    // are called.
    config->onRemoteConfigLoad.Add([&] {
        loads++;
        health = GameConfig::MAX_HEALTH;
    });
    World::Get().RunFrame(0.02);
    EXPECT_FALSE(config->isLoad);
    values["MAXHEL"] = "7";
    isReady = true;
    for (int i = 0; i < 3; i++)
        World::Get().RunFrame(0.02);
    EXPECT_TRUE(config->isLoad);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(health, 7);
    DestroyNow(first);
}

// An override goes before the service whether it is given by field name or by key, for loaded
// fields and for direct questions through GetRemoteInt.
TEST_F(Remote, TestersHaveTheLastWord)
{
    isReady = true;
    values["MAXHEL"] = "7";
    ASSERT_TRUE(OverrideConfig("MAX_HEALTH", "50"));
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::MAX_HEALTH, 50);
    ASSERT_TRUE(OverrideConfig("OLSBT", "0"));
    EXPECT_EQ(RemoteConfig::GetRemoteInt("OLSBT", 1), 0);
    ASSERT_TRUE(OverrideConfig("AUTO_PLAY", "true"));
    EXPECT_TRUE(GameConfig::AUTO_PLAY);
    GameConfig::AUTO_PLAY = false;
    EXPECT_FALSE(OverrideConfig("MAX_HEALTH", "lots"));
    EXPECT_EQ(OverrideConfig("MAX_HELTH", "1").Message(),
              "there is no configuration value \"MAX_HELTH\", did you mean \"MAX_HEALTH\"?");
}

// Two switches keep groups of remote values out while MAXHEL still arrives. With them off, the
// character address stays as it was and the song address comes from SongDataUrl.
TEST_F(Remote, TestersTurnPartsOfItOff)
{
    using S = SettingController;
    isReady = true;
    values = {{"MAXHEL", "7"}, {"CHACU", "https://cast"}, {"SONGDTURL", "https://songs"}, {"ETLSD", "1"}};
    const std::string cast = GameConfig::CHARACTER_CLOUD_URL;
    S::TakesRemoteCharacters = false;
    S::TakesRemoteSongData = false;
    S::SongDataUrl = "https://tried";
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::CHARACTER_CLOUD_URL, cast);
    EXPECT_EQ(GameConfig::ENABLE_TO_LOAD_SONG_DATA, 0);
    EXPECT_EQ(GameConfig::SONG_DATA_URL, "https://tried");
    EXPECT_EQ(GameConfig::MAX_HEALTH, 7);

    S::TakesRemoteCharacters = true;
    S::TakesRemoteSongData = true;
    S::SongDataUrl = "";
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::CHARACTER_CLOUD_URL, "https://cast");
    EXPECT_EQ(GameConfig::SONG_DATA_URL, "https://songs");
}

TEST_F(Remote, TheDeliveredFileSuitsADesktop)
{
    auto file = engine::Json::Parse(*engine::ReadFile(engine::ContentFolder() + "/config/remote.json"),
                                    engine::Json::Duplicates::Refuse);
    ASSERT_TRUE(file) << file.Message();
    for (size_t i = 0; i < file->Size(); i++)
        EXPECT_TRUE(OverrideConfig(file->KeyAt(i), (*file)[i].AsText())) << file->KeyAt(i);
    // Overrides go before the service, so without this the checks below would see them and not
    // what the service delivers.
    ForgetConfigOverrides();

    engine::RemoteValues::Start();
    // Waits at most 1000 frames of 0.02 seconds, so a service that never gets ready can't hang the
    // test.
    for (int i = 0; i < 1000 && !RemoteConfig::IsRemoteConfigsReady(); i++)
        engine::World::Get().RunFrame(0.02);
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT, 0);
    EXPECT_EQ(GameConfig::WEB_GAME_ONLY, 0);
}

} // namespace
