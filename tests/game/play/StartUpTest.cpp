// Checks what comes before the first note, also when something is missing.
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/characters/SingerIcons.h"
#include "game/content/cosmetics/CosmeticCollections.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/field/NoteThemeData.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/flow/InGameAnimationControl.h"
#include "game/play/flow/Pausing.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/talk/TutorialController.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/LuckyItems.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/Toast.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

// Starts plays under unusual conditions and checks what they load, show and begin. Most tests
// first write a choice to the stored settings or to a shared object such as ComingPlay, because
// the play reads it while loading, then call Start and look at the stage, music, singers or health
// bar that came of it. Open is for tests that must see the loading itself. The last ones pause and
// resume, and check that no countdown starts the song at the wrong moment. Choices can outlive a
// play, so several tests reset them.
class BeforeTheSong : public SongPlay {
protected:
    // Returns after two frames, whether or not the stage has come, so the play may still be
    // preparing. The frames let the scene change and create its controller; play is not checked
    // for null.
    void Open(const char* song)
    {
        SongRun::ins->StartGame(GameMode::FreePlay, song, false);
        LoadScene("Game");
        Frames(2);
        play = FindFirst<GameController>();
    }
};

TEST_F(BeforeTheSong, WithoutItsStageASongTellsSoAndLeadsBack)
{
    AssetDeliveryDownload::Instance().UnloadAllCurrentAssets({});
    Open("click");
    ASSERT_TRUE(Until([] { return CommonPopup::ins()->IsShown(); }, 5));
    Play(2);
    EXPECT_EQ(play->State(), GameState::PREPARING);
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(Until([] { return World::Get().ActiveScene() != "Game"; }, 5));
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
}

namespace {

class OtherMode : public GameController {
public:
    void Describe(Describer&);
    void OnLevelLoaded() override { isLoaded = true; }
    // Starts at 0, so the 3 expected later can only come from the template.
    int plates = 0;
    bool isLoaded = false;
};
DESCRIBE(OtherMode)
{
    BASES(GameController)
    FIELDS(plates)
}

} // namespace

TEST_F(BeforeTheSong, AModeIsTheUsualPlayWithItsOwnController)
{
    Start("click");
    // Takes over the usual play and changes just the type of its controller, along with one field.
    // The count of one controller at the end shows that the usual one is replaced, not joined by a
    // second.
    Package modes = MakePackage(
        {{"Mode.template", "Mode  from=/play/Play\n    +Controller/GameController  as=OtherMode  plates=3\n"}});
    // The callback holds modes by reference, so modes must live until the scene has been switched,
    // which the two frames below allow for.
    World::Get().SwitchScene("Mode", [&modes] { Instantiate(modes.Template("Mode")); });
    Frames(2);
    const Ref<OtherMode> mode = FindFirst<OtherMode>();
    ASSERT_TRUE(mode);
    EXPECT_TRUE(Until([&mode] { return mode->isPlaying(); }, 10));
    EXPECT_TRUE(mode->isLoaded);
    EXPECT_EQ(mode->plates, 3);
    EXPECT_EQ(FindAll<GameController>().size(), 1u);
}

TEST_F(BeforeTheSong, APlayWithoutLanesLeadsBack)
{
    Start("click");
    Package modes =
        MakePackage({{"Bare.template", "Bare  from=/play/Play\n    +Controller/GameController  defaulBoxPos=[]\n"}});
    World::Get().SwitchScene("Bare", [&modes] { Instantiate(modes.Template("Bare")); });
    ASSERT_TRUE(Until([] { return CommonPopup::ins()->IsShown(); }, 5));
    // A key presses a lane, and there is none here; the play must get over that and stay in its
    // preparation.
    Input::Get().InjectKey('f', true);
    Play(2);
    EXPECT_TRUE(FindFirst<GameController>()->isPreparing());
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(Until([] { return World::Get().ActiveScene() != "Bare"; }, 5));
    // The key was not released above, so it would still count as pressed afterwards.
    Input::Get().ReleaseAll(0);
}

TEST_F(BeforeTheSong, AReplayWhileItLoadsKeepsThePointsOfTheSongBefore)
{
    ModeChoice::ins->gameMode = GameMode::StoryMode;
    Scores::ins->AddScore(500, false);
    LoadScene("Game");
    ASSERT_TRUE(Until([] { return FindFirst<GameController>() && World::Get().ActiveScene() == "Game"; }, 5));
    play = FindFirst<GameController>();
    Frames(1);
    // Guards the point of the test: with the stage ready, this would be an ordinary replay.
    ASSERT_FALSE(play->isMapReady);
    play->ReplayLevel();
    // The 500 were earned before this song. Nothing has been scored in it yet, so the replay has
    // nothing to take back.
    EXPECT_EQ(Scores::ins->currentScore, 500);
}

TEST_F(BeforeTheSong, EachNoteThemeTellsWhoseNotesTheyAre)
{
    const auto themes = Resources::Load<ListNoteResourceCollection>("notes/ListNoteResourceCollection");
    ASSERT_GE(themes->Count(), 2u);
    for (const auto& item : themes->listNotesThemeData) {
        SCOPED_TRACE(item->id);
        const Ref<NoteThemeData> theme = Resources::Template("notes/" + item->id)->Get<NoteThemeData>();
        for (const Ref<Object>& note : {theme->shortNote, theme->longNote}) {
            EXPECT_GT(note->Get<BoxBase>()->icon->sortingOrder, 10000)
                << "words would cover the notes, because the word of each hit lies higher than the one before";
            // Compares the player's and the opponent's picture in each of the four lanes; at()
            // also fails if a theme has too few of them.
            for (size_t lane = 0; lane < 4; ++lane)
                EXPECT_NE(note->Get<BoxBase>()->iconSpriteList.at(lane),
                          note->Get<BoxBase>()->iconSpriteListOpponent.at(lane));
        }
    }
}

TEST_F(BeforeTheSong, TheMusicOfTheSongBeforeGoes)
{
    const std::weak_ptr<AudioClip> first = Start("lamplight-strut")->mapData->musicInst;
    Start("copper-carnival");
    EXPECT_FALSE(first.expired()) << "a destroyed stage stays readable for a while, and its music with it";
    // Waits until the destroyed stage is let go; only then can ReleaseUnused free its music, which
    // the weak pointer does not keep alive.
    Play(11);
    Resources::ReleaseUnused();
    EXPECT_TRUE(first.expired());
    EXPECT_TRUE(Start("lamplight-strut")->mapData->musicInst) << "the stage must be loaded again";
}

TEST_F(BeforeTheSong, OnHellANoteIsInViewForHalfASecond)
{
    constexpr float Way = 4.8f + 2.9f; // from the edge of the screen to the usual tap area
    // GetCurrentConfig is given no difficulty, so the choice has to be made before the stages are
    // asked for their speed.
    ModeChoice::ins->gameDifficultMode = Difficulty::hell;
    int songs = 0;
    for (const SongRef& song : Resources::Load<SongData>("SongData")->listSong) {
        SCOPED_TRACE(song->id);
        const Ref<Object> stage = Resources::Template("maps/" + song->id);
        if (!stage || song->gameType != SongGameType::RVX)
            continue;
        const float speed = stage->Get<MapData>()->mapDataConfigV2.GetCurrentConfig().minSpeed;
        // The way is 7.7 units, so a note must stay below 15.4 units per second: 7.7 / 15.4 is
        // exactly the half second that has to be exceeded.
        EXPECT_GT(Way / (speed * GameConfig::DEFAULT_BOX_SPEED), 0.5f);
        EXPECT_GT(speed, song->GetSpeedMultiple(Difficulty::hard));
        ++songs;
    }
    // Skipped songs check nothing, so this keeps the loop from passing with hardly any stage
    // looked at.
    EXPECT_GT(songs, 8);
}

TEST_F(BeforeTheSong, NoOverlayStaysOnThePlay)
{
    SceneLoading::Instance()->StartLoading();
    SceneLoadingIcon::Instance()->StartLoading();
    Start("tutorial");
    Play(0.5);
    EXPECT_FALSE(SceneLoading::Instance()->content->IsActive());
    EXPECT_FALSE(SceneLoadingIcon::Instance()->content->IsActive());
}

TEST_F(BeforeTheSong, ForeignNotesInPlaceOfMissingOnesDontCount)
{
    // Empties the notes of the loaded stage, so the play has to take others and must say so in
    // isCustomSongPlay. The tutorial afterwards has its own notes and must not inherit the flag.
    clicks->Template("click")->Get<MapData>()->noteDatas.clear();
    Start("click");
    EXPECT_FALSE(play->musicController->levelData->boxes.empty());
    EXPECT_TRUE(play->isCustomSongPlay);
    Start("tutorial");
    EXPECT_FALSE(play->isCustomSongPlay);
}

TEST_F(BeforeTheSong, OnlyTheLessonKeepsTheOpponentsNotesBack)
{
    auto isShown = [](const BoxBase& note) { return note.isOpponent && note.isShowNote; };
    // Waits up to 12 for an opponent's note on view. False is a result here, not a failure: it
    // means that none came in all that time.
    auto showsOpponents = [&] { return Until([&] { return AnyNote(*play, isShown); }, 12); };
    Start("tutorial", Difficulty::easy);
    play->GetObject().Add<TutorialController>();
    EXPECT_FALSE(showsOpponents());
    Start("tutorial", Difficulty::easy); // the player has left the tutorial before the first hit
    EXPECT_TRUE(showsOpponents());
}

TEST_F(BeforeTheSong, AnotherStageIsChosenForOnePlay)
{
    const PlayerSettingStorage& chosen = ApplicationStorageFactory::Instance().PlayerSettingStorage;
    StoredSettings().SetText("MAP-InUseCharacter", "storm-kite");
    Start("tutorial");
    EXPECT_TRUE(play->isUseCustomMap);
    EXPECT_TRUE(play->mapData->Name().starts_with("storm-kite"));
    EXPECT_EQ(play->musicController->levelData->bpm, 100) << "the song must still be the tutorial";
    // The stored choice is already back at the default, since it is good for one play. The second
    // Start below therefore gets the song's own stage without any reset in between.
    EXPECT_EQ(chosen.GetInUseMapId(), PlayerSettingStorage::DefaultMapId);
    // With a second handler, ins might be the wrong one, and the check of the lyrics would say
    // little.
    ASSERT_EQ(FindAll<DataEventHandler>().size(), 1u);
    EXPECT_EQ(DataEventHandler::ins->listNoteEvents.front()->mappingEventData2, "One, two, three, biscuit.")
        << "the lyrics must be those of the song";
    Start("tutorial");
    EXPECT_FALSE(play->isUseCustomMap);
}

TEST_F(BeforeTheSong, WhatIsNoStageOrNoBarDoesNotHinderIt)
{
    // Nothing is expected explicitly: Start itself has to cope with a name that is no stage and,
    // below, with an object that is no time bar.
    for (const char* choice : {"MAP-InUseCharacter", "SONG-InUseCharacter"}) {
        StoredSettings().SetText(choice, "soundcheck"); // the loop music, as a web page can choose it
        Start("tutorial");
    }
    clicks->Template("click")->Get<MapData>()->timeBarCustom = Resources::Template("maps/Light");
    Start("click");
}

TEST_F(BeforeTheSong, ChosenMusicThatDoesNotComeLeavesTheSongAsItIs)
{
    AssetDeliveryDownload::Instance().UnloadAllCurrentAssets({});
    StoredSettings().SetText("SONG-InUseCharacter", "click");
    Start("tutorial");
    // 100 is the tutorial's own tempo and 136 that of "storm-kite", so bpm tells which music is
    // playing.
    EXPECT_EQ(play->musicController->levelData->bpm, 100);
    EXPECT_FALSE(play->isCustomSongPlay) << "the play must count";
    StoredSettings().SetText("SONG-InUseCharacter", "tutorial");
    Start("tutorial");
    EXPECT_FALSE(play->isCustomSongPlay) << "a play with its own music must count too";
    // The choice is used up even if it names the song's own music.
    EXPECT_EQ(StoredSettings().GetText("SONG-InUseCharacter"), "default-song");
    StoredSettings().SetText("SONG-InUseCharacter", "storm-kite");
    Start("tutorial");
    EXPECT_EQ(play->musicController->levelData->bpm, 136);
    EXPECT_TRUE(play->isCustomSongPlay);
}

TEST_F(BeforeTheSong, MusicForOneSideWaitsForAPlayThatDoesWithoutTheOther)
{
    const SongRef music = SongCatalog::ins->GetSong("storm-kite");
    // Changes the catalogue's own entry, which later plays read too, hence the reset at the end.
    music->isOneSided = true;
    StoredSettings().SetText("SONG-InUseCharacter", music->id);
    Start("tutorial", Difficulty::normal, GameMode::TwoJivler);
    EXPECT_EQ(play->musicController->levelData->bpm, 100);
    ComingPlay::ins->isSwapCharacter = true;
    Start("tutorial");
    EXPECT_EQ(play->musicController->levelData->bpm, 100);
    ComingPlay::ins->isSwapCharacter = false;
    // The two plays that could not use the music must not have used up the choice: it is still
    // stored and takes effect now.
    Start("tutorial");
    EXPECT_EQ(play->musicController->levelData->bpm, 136);
    Start("tutorial", Difficulty::normal, GameMode::CharacterTestV2);
    EXPECT_EQ(play->musicController->levelData->bpm, 100);
    music->isOneSided = false;
}

TEST_F(BeforeTheSong, AChosenSingerFitsThePlaceAndTheStageKeepsItsHeight)
{
    auto choose = [](const char* id) {
        StoredSettings().SetText("InUseCharacter", id);
        SelectedCharacterResource::Instance().ResetSelectedCharacter();
    };
    choose("odette");
    Start("lamplight-strut");
    Ref<Character> odette = play->mapData->myPlayer;
    EXPECT_EQ(odette->icon, Resources::Load<Sprite>("icons/odette-calm"));
    EXPECT_FLOAT_EQ(odette->GetTransform().LocalScale().y, odette->characterSelectionScale);
    play->FocusCharacter(odette);
    Play(2);
    EXPECT_EQ(play->background->transform.Position().y, 0)
        << "a moving stage would let the singers sink below the lanes";
    choose(PlayerSettingStorage::DefaultBoyfriendId);
}

TEST_F(BeforeTheSong, NobodyStandsOnAStageTwice)
{
    struct Case {
        // The player's choices, then the expected singers on the right, in the middle and on the left
        const char *own, *companion, *opponent, *song, *stage, *cast;
    };
    // The last case shows the usual cast of "lamplight-strut": pip, juno, bram. If juno is chosen
    // for the right, she leaves the middle, and pip, whom she displaces, takes her place there. If
    // bram is chosen, pip goes to the left instead. Someone chosen for all three places stands on
    // the right only, and the other two places keep their usual singers. "-" means an empty
    // middle, as in the tutorial, where a chosen companion has no place to take.
    const Case cases[] = {
        {"juno", "", "", "lamplight-strut", "", "juno pip bram"},
        {"juno", "bram", "", "storm-kite", "", "juno bram gale"},
        {"bram", "", "", "lamplight-strut", "", "bram juno pip"},
        {"", "", "juno", "lamplight-strut", "", "pip bram juno"},
        {"juno", "", "", "tutorial", "", "juno - pip"},
        {"", "pip", "", "tutorial", "", "pip - juno"},
        {"", "pip", "", "lamplight-strut", "", "juno pip bram"},
        {"odette", "odette", "odette", "lamplight-strut", "", "odette juno bram"},
        {"juno", "", "", "lamplight-strut", "storm-kite", "juno pip bram"},
        {"", "", "", "lamplight-strut", "", "pip juno bram"},
    };
    // Erases the key for an empty ID, so that the default applies and nothing is left over from
    // the case before.
    auto choose = [](const char* key, const char* id) {
        *id ? StoredSettings().SetText(key, id) : StoredSettings().Erase(key);
    };
    auto iconOf = [](const std::string& name) { return Resources::Load<Sprite>("icons/" + name + "-calm"); };
    for (const Case& test : cases) {
        SCOPED_TRACE(std::string(test.song) + " on " + test.stage + ": " + test.cast);
        choose("InUseCharacter", test.own);
        choose("GF-InUseCharacter", test.companion);
        choose("OP-InUseCharacter", test.opponent);
        choose("MAP-InUseCharacter", test.stage);
        SelectedCharacterResource::Instance().ResetSelectedCharacter();
        Start(test.song);
        const MapData& map = *play->mapData;
        const std::string cast = test.cast;
        // Splits at the first and the last space: "juno - pip" has them at 4 and 6, so the middle
        // is the one character at 5.
        const size_t first = cast.find(' '), second = cast.rfind(' ');
        const std::string own = cast.substr(0, first), middle = cast.substr(first + 1, second - first - 1);
        const std::string other = cast.substr(second + 1);
        EXPECT_EQ(map.myPlayer->icon, iconOf(own));
        EXPECT_EQ(map.opPlayer->icon, iconOf(other));
        EXPECT_EQ(bool(map.girlFriendPlayer), middle != "-");
        if (map.girlFriendPlayer) {
            EXPECT_EQ(map.girlFriendPlayer->icon, iconOf(middle));
            EXPECT_EQ(map.girlFriendPlayer->Name(), "Juno") << "songs refer to this place by the name Juno";
            EXPECT_TRUE(map.girlFriendPlayer->GetObject().IsActiveInTree());
            EXPECT_LT(map.girlFriendPlayer->GetSortingOrder(), map.myPlayer->GetSortingOrder())
                << "the singer in Juno's place must be drawn behind the player's singer";
        }
        const SongRef song = SongCatalog::ins->GetSong(test.song);
        EXPECT_EQ(OwnSingerIcon(*song), iconOf(own)) << "the menus must show the same singer";
        EXPECT_EQ(OpponentIcon(*song), iconOf(other)) << "the menus must show the same opponent";
    }
}

TEST_F(BeforeTheSong, AChosenHealthBarStandsWhereTheModeHasItsOwn)
{
    auto edges = [this] {
        const RectShape& bar = *play->healthBar->GetTransform().Shape();
        const RectShape& shade = *play->healthBar->shade->transform.Shape();
        return std::array{bar.anchorMin, bar.OffsetMin(), bar.OffsetMax(), shade.anchorMin, shade.OffsetMin()};
    };
    for (GameMode mode : {GameMode::FreePlay, GameMode::FreePlayNoteUp}) {
        SCOPED_TRACE(NameOf(mode));
        Start("click", Difficulty::normal, mode);
        const auto usual = edges();
        StoredSettings().SetText("healthbar-InUseCharacter", "duel");
        Start("click", Difficulty::normal, mode);
        // Without this, equal edges could just mean that the usual bar is still there.
        EXPECT_TRUE(play->healthBar->GetObject().name.starts_with("Duel"));
        EXPECT_EQ(edges(), usual);
        // The next mode has to measure its own bar first, so the choice must be gone by then.
        StoredSettings().Erase("healthbar-InUseCharacter");
    }
}

TEST_F(BeforeTheSong, MixedColoursStayAwayWithTheirTheme)
{
    const auto red = [this] { return play->tTapArea->Get<TapAreaController>()->sNotesLayer1[0]->color.r; };
    Start("click");
    const float usual = red();
    // A colour is stored for both themes, but "gone" does not exist, so the usual look must come
    // with its usual red. Only "neon" may show the 0.25.
    for (const char* theme : {"gone", "neon"}) {
        PlayerDataPrefs::SetNoteColor(std::string(theme) + "_0", {0.25f, 0.25f, 0.25f, 1}, 0);
        StoredSettings().SetText("NOTE-InUseCharacter", theme);
        Start("click");
        EXPECT_EQ(red(), theme == std::string("gone") ? usual : 0.25f) << theme;
    }
    StoredSettings().Erase("NOTE-InUseCharacter");
}

/// A server may have withdrawn the chosen look. The message about that must not cover the notes at the start of each
/// song.
TEST_F(BeforeTheSong, AMissingLookIsToldOnceInARun)
{
    StoredSettings().SetText("healthbar-InUseCharacter", "withdrawn");
    // The choice stays stored for both plays, yet only the first may tell about it.
    for (size_t told : {1, 0}) {
        Start("click");
        EXPECT_EQ(FindAll<Toast>().size(), told);
        Play(5);
        EXPECT_TRUE(FindAll<Toast>().empty()) << "the message must disappear by itself";
    }
    StoredSettings().Erase("healthbar-InUseCharacter");
}

TEST_F(BeforeTheSong, AnimationsComeFirstAndThoseThatMustBeSeenAreNotSkipped)
{
    GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
    Ref<MapData> stage = clicks->Template("click")->Get<MapData>();
    for (const char* name : {"A", "B", "C", "D"}) {
        // Each animation starts inactive, so that shown lists just what the play has switched on.
        // Only C forbids skipping.
        Ref<Object> item = World::Get().CreateDetached(name, &stage->GetObject());
        item->SetActive(false);
        item->Add<Animator>()->controller = Resources::Load<AnimatorController>("play/TapArea"); // lasts one second
        item->Add<InGameAnimationControl>()->canIgnore = *name != 'C';
        stage->listStartAnimation.push_back(item);
    }
    SongRun::ins->StartGame(GameMode::FreePlay, "click", false);
    // Makes the changed package the song's stage before the scene loads, so that the four
    // animations are in it.
    AssetDeliveryDownload::Instance().TakeMapBundle(SongCatalog::ins->GetSong("click"), clicks);
    Open("click");
    auto shown = [this] {
        std::string names;
        for (const Ref<Object>& item : play->playingAnimations)
            if (item && item->IsActive())
                names += item->name;
        return names;
    };
    ASSERT_TRUE(Until([&] { return shown() == "A"; }, 3));
    ASSERT_TRUE(Until([&] { return shown() == "B"; }, 3));
    // Ends B but has to stop at C, which can't be ignored and has not been seen. The second skip
    // may pass C, as it has been shown by then, and D along with it.
    play->SkipAnimation();
    Frames(2);
    EXPECT_EQ(shown(), "C");
    play->SkipAnimation();
    Frames(2);
    EXPECT_EQ(shown(), "") << "C was shown, and D may be skipped";
    EXPECT_TRUE(Until([this] { return play->isPlaying(); }, 5));
}

TEST_F(BeforeTheSong, APartOfASongBeginsWithChosenNotesToo)
{
    StoredSettings().SetText("NOTE-InUseCharacter", "glass"); // these notes take longer to load than the music
    ComingPlay::ins->startTimeCustom = 10;
    Start("click");
    EXPECT_GE(play->GetSongPosition(), 10);
    // Being at 10 is not enough: the song must also run on from there.
    EXPECT_TRUE(Until([this] { return play->GetSongPosition() > 10.5f; }, 5));
    ComingPlay::ins->ForgetChoices();
}

TEST_F(BeforeTheSong, AChosenStarFallsOnceInAPlay)
{
    // Counts only the chosen kind: the comparison adds 1 for it and 0 for others.
    struct Stars : Managed, ILuckyItems {
        void GenerateLuckyItem(LuckyItemType type) override { fallen += type == LuckyItemType::DuzorAvozItemBoost; }
        bool HandleTouch(float, float, float, bool) override { return false; }
        bool IsNotLoseHpWhenTouchWrong() const override { return false; }
        bool IsNotLoseHpWhenMissNote() const override { return false; }
        float GetScoreBoost() const override { return 1; }
        int fallen = 0;
    } stars;
    BoostEffectState::isDuzorAvozBoost = true;
    BoostEffectState::TakeChosen();
    auto isHeard = [this] { return play->GetSongPosition() > 0.1f; };
    Start("click");
    ILuckyItems::current = &stars; // replaces the lucky items of the scene
    EXPECT_EQ(stars.fallen, 0);
    ASSERT_TRUE(Until(isHeard, 5));
    // The star waits for the song to run, not for the scene to load, which is why the count was
    // still 0 right after Start.
    EXPECT_EQ(stars.fallen, 1);
    play->PauseGame();
    play->ResumeGame();
    Play(4);
    // The song must have resumed by now; if it were still waiting, an unchanged count would prove
    // nothing.
    EXPECT_TRUE(play->isPlaying());
    EXPECT_EQ(stars.fallen, 1);
}

TEST_F(BeforeTheSong, NothingBeginsBehindTheQuestionAboutHeadphones)
{
    // Tries both ways to resume, each with the question coming at once, after a sixth of a second
    // and after a full second, so at different moments after resuming.
    for (void (GameController::*goOn)() : {&GameController::ResumeGame, &GameController::ResumeGameAndGetReward})
        for (int frames : {0, 10, 60}) {
            SCOPED_TRACE(frames);
            Start("click");
            play->PauseGame();
            ((*play).*goOn)();
            Frames(frames, 1 / 60.0);
            play->OnAudioOutputChanged(true);
            Play(5);
            EXPECT_TRUE(play->isPreparing());
            play->pausing.OnAudioChangeConfirmed();
            EXPECT_TRUE(Until([this] { return play->isPlaying(); }, 5));
        }
}

TEST_F(BeforeTheSong, AHintWaitsAgainAfterAPause)
{
    Start("click");
    ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
    play->PauseTutorial();
    // The hint is still open after the first round, so the second begins from the same state
    // without another PauseTutorial.
    for (void (GameController::*goOn)() : {&GameController::ResumeGame, &GameController::ResumeGameAndGetReward}) {
        play->PauseGame();
        play->ResumeTutorial();
        EXPECT_TRUE(play->IsPaused()) << "the hint can't be followed during the pause";
        ((*play).*goOn)();
        // No frame passes before this check, so resuming must lead straight back to the hint, with
        // no countdown in between.
        EXPECT_EQ(play->State(), GameState::PAUSE_TUTORIAL);
    }
}

TEST_F(BeforeTheSong, ACountdownFromBeforeAPauseBeginsNothing)
{
    Start("click");
    // The rest of the first countdown would end around the end of the second pause
    for (int frames = 55; frames < 65; ++frames) {
        SCOPED_TRACE(frames);
        play->PauseGame();
        play->ResumeGame();
        // One second of the first countdown runs before the second pause, which then lasts 55 to
        // 64 frames. A timer that ran on through the pause would be about two seconds old at its
        // end, and the sweep in steps of one frame catches it around that moment.
        Frames(60, 1 / 60.0);
        play->PauseGame();
        Frames(frames, 1 / 60.0);
        play->ResumeGame();
        Frames(10, 1 / 60.0);
        // Ten frames are too few for a new countdown to end, so only the old one could have
        // started the song by now.
        EXPECT_TRUE(play->isPreparing());
    }
}
