/*
 * Tests the content checks themselves: once on the game's real content, which must give no error,
 * and then on small sets with known damage. The checks are components that do their work in the
 * frames after their creation and report through the error log. Each test therefore sets up its
 * data first, calls Errors to run the frames, and compares the collected lines.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/debug/selftests/ContentTests.h"
#include "game/stage/characters/CharacterCheck.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/base/TestLog.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace test;

class SelfTests : public WorldTest {
protected:
    ~SelfTests() override
    {
        // The test's scene is left before the resource folder is set back, so its checks don't go
        // on with other content.
        World::Get().SwitchScene("Next", [] {});
        Frames();
        Resources::SetFolder(ContentFolder());
    }

    /// Runs the checks and returns the errors that they log.
    std::string Errors()
    {
        // The collector must exist before the frames run, or the errors would be missed.
        LogLines errors(LogLevel::Error);
        Frames(2);
        return errors.Take();
    }
};

TEST_F(SelfTests, OurContentPasses)
{
    Resources::SetFolder(ContentFolder());
    LoadScene("SelfTests");
    EXPECT_EQ(Errors(), "");
    const auto songs = FindFirst<SongDataUnitTest>()->songData->listSong;
    // A stage that the scene doesn't list would go unchecked without an error, so the number of
    // stages is compared with the number of songs of this type.
    EXPECT_EQ(std::ranges::count(songs, SongGameType::RVX, [](const SongRef& song) { return song->gameType; }),
              long(FindFirst<MapDataUnitTest>()->listMap.size()))
        << "the scene SelfTests must list the stage of each song";
}

TEST_F(SelfTests, FindSongsWithoutStageOrWithDamagedCharts)
{
    TestFolder folder;
    // The folder is the part before the last slash: songs/good for songs/good/good.json.
    auto write = [&](const std::string& file, const char* text) {
        ASSERT_TRUE(CreateFolder(folder.path + "/" + file.substr(0, file.rfind('/'))));
        ASSERT_TRUE(WriteFile(folder.path + "/" + file, text));
    };
    write("maps/good.template", "good\n");
    write("maps/torn.template", "torn\n");
    write("maps/other.template", "other\n");
    write("songs/good/good.json", "");
    write("songs/homeless/homeless.json", "");
    // The text breaks off inside an array and can't be parsed. The empty files, in contrast, count
    // as present and undamaged.
    write("songs/torn/torn.json", R"({"song":{"notes":[{"sectionNotes":[[1,)");
    write("songs/shared/shared.json", "");
    Resources::SetFolder(folder.path);

    auto catalog = std::make_shared<SongData>();
    // The stage is looked up by id and the chart by file id when there is one: "other" passes with
    // maps/other and songs/shared.
    for (const auto& [id, file] :
         {std::pair{"good", ""}, {"homeless", ""}, {"torn", ""}, {"misspelt", ""}, {"other", "shared"}}) {
        auto song = std::make_shared<Song>();
        song->id = id;
        song->fileId = file;
        song->gameType = SongGameType::RVX;
        catalog->listSong.push_back(song);
    }
    CreateObject("Test")->Add<SongDataUnitTest>()->songData = catalog;
    const std::string errors = Errors();
    EXPECT_NE(errors.find("The map homeless is missing in the build\n"), std::string::npos) << errors;
    // Both lines are searched as one text, since the two errors of a song must follow each other.
    EXPECT_NE(errors.find("The map misspelt is missing in the build\nThe level misspelt is missing in the build\n"),
              std::string::npos);
    EXPECT_NE(errors.find("The level torn is damaged: "), std::string::npos);
    // One line for homeless, two for misspelt and one for torn make 4, so good and other have
    // caused none.
    EXPECT_EQ(std::ranges::count(errors, '\n'), 4) << errors;
}

TEST_F(SelfTests, FindMusicOfAnotherSong)
{
    // One silent sample is enough, because the checks compare only names.
    auto clip = [](const char* name) { return AudioClip::FromSamples(name, 48000, 1, {0}); };
    struct Case {
        const char* map;
        const char* music;
        const char* voices;
        const char* errors;
    };
    // Case doesn't matter, and a part of the map's name will do: "storm" fits storm-kite, and so
    // does nothing before "_Inst" for hill. Missing music is an error, missing voices are not.
    const Case cases[] = {
        {"paper-comets", "Paper-Comets_Inst", "paper-comets_Voices", ""},
        {"storm-kite", "paper-comets_Inst", nullptr, "The music of a map has the wrong name: storm-kite\n"},
        {"storm-kite", nullptr, "storm_Voices", "The map storm-kite has no music\n"},
        {"hill", nullptr, "rain", "The map hill has no music\nThe voices of a map have the wrong name: hill\n"},
        {"hill", "_Inst", nullptr, ""},
    };
    for (const Case& c : cases) {
        Ref<Object> test = CreateObject("Test");
        // The map is a child of the test object, so one call at the end of the round removes both,
        // and the next round reports only its own errors.
        Ref<MapData> map = CreateObject(c.map, test)->Add<MapData>();
        if (c.music)
            map->musicInst = clip(c.music);
        if (c.voices)
            map->musicVoice = clip(c.voices);
        test->Add<MapDataUnitTest>()->listMap = {map};
        EXPECT_EQ(Errors(), c.errors) << c.map;
        DestroyNow(test);
    }
}

TEST_F(SelfTests, FindWhatACharacterLacks)
{
    Ref<Object> test = CreateObject("Test");
    Ref<Object> bare = CreateObject("hero", test), figure = CreateObject("figure", test);
    figure->Add<Character>();
    // This object has no Character either, yet no error is expected for it; it differs from "hero"
    // only in its name.
    Ref<Object> passed = CreateObject("my default-one", test);
    test->Add<CharacterDataUnitTest>()->listCharacters = {bare, passed, figure};
    // Errors follow the order of the list. Without a Character there is nothing further to look
    // at, so "hero" gets one line and "figure" one for each missing part.
    EXPECT_EQ(Errors(),
              "hero :: has no Character\nfigure :: its Character has no idleClip\nfigure :: its Character has no "
              "iconDie\nfigure :: its Character has no icon\nfigure :: its Character has no animator\n");
}
