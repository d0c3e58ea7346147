/*
 * Builds a small stage out of text and checks how MapData chooses singers, exchanges characters
 * and applies its settings, and how LevelData finds a chart. The Map fixture first writes the
 * stage, charts and assets into a test folder, points Resources at it and makes the stage from its
 * template, so each test starts with a fresh one. Tests then change the player's choices, which
 * the game code reads while it runs, and compare names, lanes and positions. Code that needs a
 * running play gets one from StartPlay, and messages are collected in the log.
 */
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/stage/characters/SkeletalCharacter.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// A small stage with an example of each thing that stages can have.
constexpr const char* Stage = R"(
Stage
    +MapData  myPlayer=Cast/Pip  opPlayer=Cast/Bram  myPlayers=[Cast/Pip Cast/Spark]  opPlayers=[Cast/Bram]
        isUseGfSection=yes  noteDatas=[charts/easy charts/normal charts/hard]  enemyDamage=1  cameraWidth=4
        noteMappingData=rules  mapDataConfigV2={difficultyConfigs=[{enemyDamage=2} {enemyDamage=-1 minSpeed=1.5}]}
    Cast
        Pip  at=[1 0]
            +Character  tag=pip  footTranform=foot
            Body
                +SpriteRenderer  sortingOrder=10
                Hat
                    +SpriteRenderer  sortingOrder=12
            foot  at=[0 -1]
        Spark
            +Character  tags=[flame pip]  isBoyfriendPrefab=yes
            Body
                +SpriteRenderer  sortingOrder=3
        Bram  at=[-2 1]  scale=[2 2 1]
            +Character  characterSelectionScale=2  isBoyfriendPrefab=yes  footTranform=foot  tag=old
            Body
                +SpriteRenderer  sortingOrder=5
            foot  at=[0 -1]
    Lights
        +GameAccuracyHandler  listEvents=[{min=0 max=50 trigger=[Object.SetActive(no)]}]
)";

// Makes a chart with a single note at time 0 and of length 0. The lane doubles as a mark of the
// file: it comes back as the note_id of the first box, which tells a test which chart was read.
std::string Chart(int lane)
{
    return R"({"song":{"bpm":100,"notes":[{"mustHitSection":true,"sectionNotes":[[0,)" + std::to_string(lane) +
           ",0]]}]}}";
}

// A health bar that counts its updates instead of drawing them, so a test can see whether a change
// of singer reached it.
class Bar : public HealthBar {
public:
    void Describe(Describer&);
    void UpdateBar(bool) override { ++updates; }
    int updates = 0;
};

// Holds the stage that the tests share. Each test gets its own copy, so it may destroy or rename
// the characters freely.
class Map : public PlayTest {
protected:
    // The files must be written before the template is instantiated, because the stage refers to
    // the charts and rules by path. A message logged while the stage is made fails the test at
    // once.
    Map()
    {
        // The lanes tell the files apart where a test has to choose between them: the stage has 1,
        // 2 and 3 for its three charts, and the tutorial has 0.
        const std::pair<const char*, std::string> files[] = {
            {"stage.template", Stage},
            {"charts/easy.json", Chart(1)},
            {"charts/normal.json", Chart(2)},
            {"charts/hard.json", Chart(3)},
            {"rules.asset", "NoteMappingData  dataOffsetTime=40  list=[{id=2 mappingId=0 mappingTag=new}]"},
            {"maps/ColorSubCharacter.asset", "RVXColor  a=0.5"},
            {"songs/abc/abc-hard.json", Chart(3)},
            {"songs/tutorial/tutorial.json", Chart(0)},
            {"LevelCharacterTest/abc.json", Chart(1)},
        };
        for (const auto& [name, text] : files)
            EXPECT_TRUE(WriteFile(folder / (std::string("content/") + name), text));
        Resources::SetFolder(folder / "content");
        Ref<Object> object = Instantiate(Resources::Template("stage"));
        EXPECT_EQ(log.Take(), "");
        map = object->Get<MapData>();
        Frames();
    }
    // The resource folder is shared by the whole program, so it is put back for later tests. This
    // body runs before the base class destroys its test folder.
    ~Map() { Resources::SetFolder(GetFolders().data); }

    // Joins the names in list order with a space after each one, so a single singer gives "Pip "
    // and an empty list gives "". The list must not contain an empty reference.
    static std::string Names(const MapData::Characters& characters)
    {
        std::string names;
        for (const auto& character : characters)
            names += character->Name() + " ";
        return names;
    }
    // Puts a controller, music and a counting health bar on one object and links them by hand. The
    // last step gives the controller to GameStatic, which makes it the current play for the stage
    // code.
    Ref<GameController> StartPlay()
    {
        Ref<Object> play = CreateObject("Play");
        Ref<GameController> controller = play->Add<GameController>();
        controller->musicController = play->Add<MusicController>();
        controller->healthBar = play->Add<Bar>();
        play->Add<GameStatic>()->gameController = controller;
        return controller;
    }

    // Being a member, it exists before the constructor's body runs and so also catches messages
    // from loading the stage.
    LogLines log;
    Ref<MapData> map;
};

} // namespace

DESCRIBE(Bar) {}

// Singers are chosen by the side of the note, then by its tag. A tag that nobody on that side has
// falls back to the side's main character.
TEST_F(Map, SingersOfANote)
{
    BoxBaseData note;
    // Sets all three fields on each call, so nothing is left over from the call before.
    auto singers = [&](bool isPlayerSide, const char* tag, bool isGirlfriend = false) {
        note.mustHitSection = isPlayerSide;
        note.note_tag = tag;
        note.gfSection = isGirlfriend;
        return Names(map->GetPlayers(note));
    };
    EXPECT_EQ(singers(true, ""), "Pip ");
    // Pip matches by his single tag and Spark by his list of tags, so both sing.
    EXPECT_EQ(singers(true, "pip"), "Pip Spark ");
    EXPECT_EQ(singers(true, "flame"), "Spark ");
    // Asking for singers also changes who is current: the call for "flame" has just made it Spark,
    // though Pip is the stage's myPlayer.
    EXPECT_EQ(map->CurrentMyPlayer()->Name(), "Spark");
    EXPECT_EQ(singers(true, "nobody", true), "Pip ")
        << "the player's singer must sing the notes of a missing girlfriend";
    // Spark has the tag "flame" but stands on the player's side, so the opponent's note goes to
    // Bram.
    EXPECT_EQ(singers(false, "flame"), "Bram ");
    // A character that is switched off can't be chosen by its tag, so the note falls back to Pip.
    map->myPlayers[1]->GetObject().SetActive(false);
    EXPECT_EQ(singers(true, "flame"), "Pip ");

    // Without a note there is no side to choose, and an empty tag gives the main characters of
    // both.
    EXPECT_EQ(Names(map->GetPlayer("")), "Pip Bram ");
    DestroyNow(&map->opPlayer->GetObject());
    EXPECT_EQ(singers(false, ""), "") << "a missing opponent must not be in the list";
}

// A note that is not a main note is sung by a copy of the character, which is named with "_Sub"
// and drawn behind it.
TEST_F(Map, SecondNotesAreSungByShadows)
{
    StartPlay();
    BoxBaseData note;
    note.mustHitSection = true;
    note.isMainNote = false;
    MapData::Characters shadows = map->GetPlayers(note);
    ASSERT_EQ(Names(shadows), "Pip_Sub ");
    EXPECT_EQ(map->GetPlayers(note), shadows) << "the shadow must be made only once";
    Ref<Object> shadow(&shadows[0]->GetObject());
    // Each sprite of the copy is 3 lower than its original: the hat goes from 12 to 9 and the body
    // from 10 to 7. The parts keep their order among themselves, and even the hat stays behind the
    // real body at 10.
    EXPECT_EQ(shadow->Find("Body/Hat")->Get<SpriteRenderer>()->sortingOrder, 9) << "must be behind the character";
    EXPECT_EQ(shadow->Find("Body")->Get<SpriteRenderer>()->sortingOrder, 7);
    // The Character itself is the one component left on the root of the copy.
    EXPECT_EQ(shadow->Components().size(), 1u);
    EXPECT_EQ(shadows[0]->tag, "pip");
    // The foot must be the copy's own child. A reference to Pip's foot would tie the shadow's
    // position to the original.
    EXPECT_EQ(shadows[0]->footTranform->Parent(), shadow);

    // The shadow is moved to the character's place when singers are asked for, so a second call is
    // needed after Pip has moved.
    map->myPlayer->GetTransform().SetLocalPosition({5, 0});
    map->GetPlayers(note);
    EXPECT_EQ(shadow->transform.LocalPosition().x, 5);

    const Ref<Character> snake = map->myPlayers[1]->GetObject().Add<SkeletalCharacter>();
    EXPECT_EQ(map->GetSubPlayers({snake}), MapData::Characters{snake})
        << "a figure with bones must sing itself, because its copy can't be faded";
    // With its shadow turned off, a character sings its second notes itself.
    map->myPlayer->hasShadow = false;
    EXPECT_EQ(Names(map->GetPlayers(note)), "Pip ");
    // A hidden character has no visible shadow either, so nobody sings. Once the whole stage has
    // shadows turned off, the note goes to Pip again although he is still inactive.
    map->myPlayer->GetObject().SetActive(false);
    EXPECT_TRUE(map->GetPlayers(note).empty());
    map->hasCharacterShadow = false;
    EXPECT_EQ(Names(map->GetPlayers(note)), "Pip ");
}

// Exchanges the two sides as a whole: the main characters and the lists of singers behind them. A
// second exchange restores the first state.
TEST_F(Map, ThePlayerTakesTheOtherPart)
{
    Ref<Character> pip = map->myPlayer, bram = map->opPlayer;
    map->SwapCharacter();
    EXPECT_EQ(map->myPlayer, bram);
    EXPECT_EQ(map->CurrentOpPlayer(), pip);
    // The player's list of Pip and Spark now belongs to the opponent, whose own list had one
    // entry.
    EXPECT_EQ(map->opPlayers.size(), 2u);
    EXPECT_TRUE(pip->isSwapCharacter && bram->isSwapCharacter) << "left and right must be exchanged for both";
    map->SwapCharacter();
    EXPECT_EQ(map->myPlayer, pip);
    EXPECT_EQ(map->myPlayers.size(), 2u);
    map->opPlayer.Reset();
    map->SwapCharacter();
    EXPECT_EQ(map->myPlayer, pip) << "must not change on a stage without an opponent";
}

// Exchanges two given characters in place, matching them by their feet instead of their origins,
// because they differ in size.
TEST_F(Map, TwoCharactersExchangeTheirPlaces)
{
    Ref<Character> pip = map->myPlayer, bram = map->opPlayer;
    // These are read before the exchange. Pip's foot is at (1, -1); Bram stands at (-2, 1) and his
    // foot is 1 below him at a scale of 2, which gives (-2, -1).
    Vec3 footOfPip = pip->GetFootPosition(), footOfBram = bram->GetFootPosition();
    map->SwapCharacter(pip, bram, true);
    EXPECT_EQ(pip->GetFootPosition(), footOfBram);
    EXPECT_EQ(bram->GetFootPosition(), footOfPip);
    // Bram's scale of 2 divided by his characterSelectionScale of 2 leaves 1 for Pip, and the
    // negative x turns him round.
    EXPECT_EQ(pip->GetTransform().LocalScale(), (Vec3{-1, 1, 0})) << "must be mirrored, and take half of Bram's size";
    EXPECT_EQ(bram->GetTransform().LocalScale(), (Vec3{-2, 2, 0}));
    // The place in the drawing order belongs to the spot on the stage: Pip had 10 and takes Bram's
    // 5. The name moves as well, so afterwards a character must be held by reference and not
    // looked up by name.
    EXPECT_EQ(pip->GetSortingOrder(), 5);
    EXPECT_EQ(pip->Name(), "Bram");
}

// There are two ways to bring a chosen character in. Either the stage's character stays and takes
// over the looks, or the chosen one replaces it. In both cases the foot must end where it was.
TEST_F(Map, AChosenCharacterTakesAPlaceOnTheStage)
{
    Vec3 foot = map->opPlayer->GetFootPosition();
    // The copy is placed under Cast like the other characters, so its local position and scale are
    // measured from the same parent.
    Ref<Object> choice = Instantiate(Ref<Object>(&map->myPlayer->GetObject()), map->GetObject().Find("Cast"));
    Ref<Character> chosen = choice->Get<Character>();
    // Differs from the default, so the check below can tell that the value was carried over to
    // Bram.
    chosen->hasShadow = false;

    // Singers made of plain sprites: the stage's own character takes over the looks of the chosen one.
    Ref<Character> bram = map->opPlayer;
    map->ChangeCharacterInfo(bram, chosen, CharacterRole::Opponent);
    // The chosen object is used up: once its looks have been taken over it is destroyed, and
    // references to it become empty.
    EXPECT_FALSE(choice);
    EXPECT_EQ(map->opPlayer, bram);
    EXPECT_EQ(bram->GetFootPosition(), foot);
    EXPECT_EQ(bram->GetTransform().LocalScale(), (Vec3{-1, 1, 0}));
    // Bram keeps his own tag instead of Pip's, so notes of the chart that name him still find him.
    EXPECT_EQ(bram->tag, "old");
    EXPECT_FALSE(bram->hasShadow || bram->isSwapCharacter);
    EXPECT_TRUE(bram->footTranform);

    // A singer with a sprite on its root object replaces the character.
    Ref<Object> other = CreateObject("Other", map->GetObject().Find("Cast"));
    other->Add<SpriteRenderer>();
    Ref<Character> flat = other->Add<Character>();
    flat->LoadSpriteRenderer();
    // Set on the character about to be replaced, to see that it passes to its successor.
    bram->offsetShowCam = 0.5f;
    map->ChangeCharacterInfo(bram, flat, CharacterRole::Opponent);
    // Now it is the other way round: Bram is destroyed, and both opPlayer and the entry in
    // opPlayers must point to the new character.
    EXPECT_FALSE(bram);
    EXPECT_EQ(map->opPlayer, flat);
    EXPECT_EQ(map->opPlayers, (MapData::Characters{flat}));
    EXPECT_EQ(flat->GetFootPosition(), foot);
    EXPECT_EQ(flat->Name() + flat->tag, "Bramold");
    EXPECT_EQ(flat->offsetShowCam, 0.5f) << "the camera must show the place as before";
}

// Changing a singer during a song needs a running play, and the health bar is updated when the
// player or the opponent changes.
TEST_F(Map, EventsOfTheSongChangeWhoSings)
{
    Ref<Object> spark = map->GetObject().Find("Cast/Spark");
    map->ChangeMyPlayerInMap(spark);
    EXPECT_EQ(map->myPlayer->Name(), "Pip") << "must do nothing without a play";

    Ref<GameController> play = StartPlay();
    map->ChangeMyPlayerInMap(spark);
    EXPECT_EQ(map->CurrentMyPlayer()->Name() + map->myPlayer->Name(), "SparkSpark");
    // When the sides are exchanged, the player sings the opponent's part, so a change of "my
    // player" lands in opPlayer.
    choices.isSwapped = true;
    map->ChangeMyPlayerInMap(spark);
    EXPECT_EQ(map->opPlayer->Name(), "Spark");
    // One update for each of the two changes made during the play. The girlfriend has no part in
    // the bar, so the count is still 2 after her change.
    EXPECT_EQ(play->healthBar.As<Bar>()->updates, 2);

    // Lights has no Character. The request is logged and the girlfriend stays unset.
    map->ChangeGirlfriendInMap(map->GetObject().Find("Lights"));
    EXPECT_EQ(log.Take(), "There is no singer to change to\n");
    EXPECT_FALSE(map->girlFriendPlayer);
    map->ChangeGirlfriendInMap(spark);
    EXPECT_EQ(map->CurrentGirlFriendPlayer()->Name(), "Spark");
    EXPECT_EQ(play->healthBar.As<Bar>()->updates, 2);
}

// A stage may leave values open, and the game's defaults then take their place.
TEST_F(Map, ValuesThatAStageLeavesToTheGame)
{
    EXPECT_EQ(map->CameraWidth(), 4);
    // Zero counts as not set, so the default width is used instead.
    map->cameraWidth = 0;
    EXPECT_EQ(map->CameraWidth(), GameConfig::CAMERA_DEFAULT_WIDTH);
    EXPECT_EQ(map->VoiceBpmBefore(), GameConfig::VOICE_BPM_BEFORE);
    // Comes from rules.asset, which the stage names as its noteMappingData.
    EXPECT_EQ(map->DataOffsetTime(), 40);
    EXPECT_FALSE(map->HasHellDifficulty() || map->HasVoicePlayer());
    // The handler sits on the child object Lights, and the stage still has it in its list.
    EXPECT_EQ(map->listGameAccuracyChangeHandlers.size(), 1u);

    // The order of these steps matters. Hell takes the game's own values; easy then applies the
    // first entry of difficultyConfigs, which sets enemyDamage to 2 and leaves the minimum health
    // open, so the value from hell must still be there.
    choices.difficulty = Difficulty::hell;
    MapConfig config = map->mapDataConfigV2.GetCurrentConfig();
    config.ApplyTo(*map);
    EXPECT_EQ(map->enemyDamage, GameConfig::HELL_MODE_ENEMY_DAMAGE);
    EXPECT_EQ(config.minSpeed, GameConfig::HELL_MODE_MIN_SPEED);
    choices.difficulty = Difficulty::easy;
    map->mapDataConfigV2.GetCurrentConfig().ApplyTo(*map);
    EXPECT_EQ(map->enemyDamage, 2);
    EXPECT_EQ(map->minHPRemainWhenEnemyDamage, GameConfig::HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH)
        << "a value of -1 must change nothing";
}

// A chart comes from the stage if there is one, otherwise from the player's own files, then from
// the built-in songs, and at last from the tutorial.
TEST_F(Map, WhereTheChartOfASongIsFound)
{
    Ref<LevelData> data = CreateObject("Clock")->Add<LevelData>();
    // Loads a level and returns the lane of its first note, or -1 if no notes were read.
    auto lane = [&](const std::string& name, Ref<MapData> stage) {
        data->Init(name, stage);
        return data->boxesOriginal.empty() ? -1 : data->boxesOriginal[0]->note_id;
    };
    choices.difficulty = Difficulty::easy;
    // With a stage, the chosen difficulty picks the chart and the "-hard" in the name has no
    // effect. Hell uses the third chart, since the stage has no fourth.
    EXPECT_EQ(lane("abc-hard", map), 1);
    choices.difficulty = Difficulty::hell;
    EXPECT_EQ(lane("abc-hard", map), 3);
    choices.difficulty = Difficulty::normal;
    EXPECT_EQ(lane("abc", map), 2);
    // The rules give notes with id 2 the tag "new", and the normal chart has its note in lane 2.
    EXPECT_EQ(data->boxes[0]->note_tag, "new");

    EXPECT_EQ(lane("abc-hard", {}), 3);
    ASSERT_TRUE(WriteFile(GetFolders().persistent + "/abc-hard.json", Chart(5)));
    EXPECT_EQ(lane("abc-hard", {}), 5) << "a downloaded chart must be used instead of the built-in one";
    ASSERT_TRUE(WriteFile(folder / "outside.json", Chart(6)));
    // The file exists and would give 6 if the name could lead out of the folder. The tutorial's 0
    // shows that the name was refused.
    EXPECT_EQ(lane("../outside", {}), 0);
    EXPECT_EQ(log.Take(), "There is no level ../outside\n");
    EXPECT_TRUE(data->isTutorialInstead);
    // This mode reads from LevelCharacterTest. A level that is found also clears the mark left by
    // the tutorial before it.
    choices.mode = GameMode::CharacterTest;
    EXPECT_EQ(lane("abc", {}), 1);
    EXPECT_FALSE(data->isTutorialInstead);
}

// When even the tutorial is gone there is nothing to play, and the game goes back to the Home
// scene.
TEST_F(Map, WithoutAnyChartThePlayEnds)
{
    // The scene must exist in the test's content, or there would be nowhere to go.
    ASSERT_TRUE(WriteFile(folder / "content/scenes/Home.scene", "Door"));
    ASSERT_TRUE(DeleteFile(folder / "content/songs/tutorial/tutorial.json"));
    Ref<LevelData> data = CreateObject("Clock")->Add<LevelData>();
    data->Init("nothing", {});
    Frames();
    EXPECT_EQ(World::Get().ActiveScene(), "Test") << "must leave the scene only during a play";
    StartPlay();
    data->Init("nothing", {});
    Frames(2);
    EXPECT_EQ(World::Get().ActiveScene(), "Home");
}
