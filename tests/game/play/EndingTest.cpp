// Checks that each play ends exactly once, won or lost, also after a revival.
#include "engine/base/Random.h"
#include "engine/object/Time.h"
#include "engine/ui/Button.h"
#include "game/ads/AdsManager.h"
#include "game/ads/LocalAdCard.h"
#include "game/ads/LocalAds.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/ending/GameOverController.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/field/Movement.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/PauseGameUI.h"
#include "game/play/hud/ReplayGame.h"
#include "game/play/music/MusicController.h"
#include "game/progress/GameActivityCenter.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/challenges/BaseChallenge.h"
#include "game/progress/skills/SkillContainerController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/engine/input/PressKey.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/format.h>
#include <set>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

/// Counts how many plays are recorded as won and as lost.
class Recorder : public Component, public IGameActivityHandler {
public:
    void Describe(Describer&);
    void OnStarted() override { GameActivityCenter::Instance().Register(this); }
    void Handle(IGameActivity& activity) override
    {
        auto* loss = dynamic_cast<LostGameActivity*>(&activity);
        ++(loss ? lost : won);
        // The reference cast throws for an activity that is neither a loss nor a finished song, so
        // only these two types may be registered for this class. A set refuses a record it already
        // has, which is how a second report of the same play is noticed.
        EXPECT_TRUE(told.insert(loss ? loss->record : dynamic_cast<FinishedSongActivity&>(activity).record).second)
            << "the same play was recorded twice";
    }
    // Both only grow, over all plays of a test. A test that compares them per play has to set them
    // back itself.
    int won = 0, lost = 0;

private:
    // Is kept when the two counts are set back, so a play is also recognised if it is reported
    // again during a later one.
    std::set<MatchRecord> told;
};
DESCRIBE(Recorder) { BASES(IGameActivityHandler) }
// Its initialiser does the work: it registers both activity types for the recorder before a test
// runs.
const bool handles = HandledActivities::Set<Recorder, FinishedSongActivity, LostGameActivity>();

class Ending : public SongPlay {
protected:
    Ending()
    {
        recorder = CreateObject("Recorder")->Add<Recorder>();
        // Each play changes the scene at least twice, on starting and for its result, and the
        // recorder must hear of both ends of it. Being kept, it doesn't vanish with a scene, so
        // the destructor has to remove it.
        KeepAcrossScenes(&recorder->GetObject());
        // The coin checks below add what a play pays to these 100.
        PlayerDataPrefs::SetPlayerCoin(100);
        GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED = 0; // so that coins come only from the plays themselves
    }
    ~Ending() override
    {
        DestroyNow(&recorder->GetObject());
        // These switches are static and would otherwise carry over into the next test.
        GameConfig::AUTO_PLAY = false;
        GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED = 1;
        PlayerDataPrefs::isFreeRevivalOffered = false;
    }

    // Waits for the result scene of ordinary plays and returns false if it doesn't come in time.
    // Challenges and songs of two players end in scenes with other names, so their tests wait for
    // those themselves.
    bool HasResult()
    {
        return Until([] { return World::Get().ActiveScene() == "GameResult"; }, 10);
    }
    /// Loses a song and presses a key just after the screen has appeared.
    Ref<GameOverController> LoseWhilePressing()
    {
        Start("click");
        Die();
        // At 0.7 after the loss, a key press already opens the screen, while at 0.4 it is still
        // ignored, as a test below checks. The result may be null, so callers must assert it.
        Play(0.7f);
        PressKey('g');
        return FindFirst<GameOverController>();
    }
    void Die()
    {
        // Ends a time of grace that may still run, for example after a revival, because the damage
        // would not count during it. The expectation below makes sure that the health is really
        // used up.
        play->undyingUntilTime = 0;
        play->healthBar->Decrease(999);
        EXPECT_EQ(play->State(), GameState::GAME_OVER);
    }
    /// Ends the song on a stage with a closing animation, which delays the result.
    void EndSongWithTalk()
    {
        const Ref<Object> talk = CreateObject("Talk");
        talk->Add<Animator>();
        // Replaces the stage's own list, so that this one object decides about the delay.
        // Meanwhile the tests look at what has been stored before the result scene opens.
        play->mapData->listEndAnimation = {talk};
        play->EndSong();
    }
    // Reads through play, so a song must have been started, and play must point to the controller
    // of the open scene.
    float SongTime() { return play->musicController->GetCurrentTimePlay(); }

    Ref<Recorder> recorder;
};

} // namespace

TEST_F(Ending, AHundredChordsPlayedAutomaticallyAreAFullCombo)
{
    std::string notes;
    // Chord i comes at 1000 + 300 * i milliseconds in the lanes i % 4 and (i + 2) % 4, which
    // always differ. Chord 3, for example, is at 1900 in lanes 3 and 1. The last one is at 30700,
    // so all of them are over when the song time passes 33.
    for (int i = 0; i < 100; ++i)
        notes += fmt::format("{}[{},{},0],[{},{},0]", i ? "," : "", 1000 + 300 * i, i % 4, 1000 + 300 * i, (i + 2) % 4);
    UseNotes(notes);
    GameConfig::AUTO_PLAY = true;
    Start("click");
    ASSERT_TRUE(Until([this] { return SongTime() > 33; }, 60));
    EXPECT_EQ(play->playerPPSystem->noteCount, play->musicController->levelData->numNote);
    EXPECT_EQ(play->perfectCount, play->playerPPSystem->noteCount);
    // The two comparisons above would also hold if no note had been counted at all, so a lower
    // limit is needed.
    EXPECT_GE(play->perfectCount, 100);
    EXPECT_EQ(play->GetAccuracy(), 100);
    EXPECT_EQ(play->GetRatingFC(), "SFC");
    EXPECT_EQ(play->combo, play->perfectCount);
}

TEST_F(Ending, ComesAfterTheLastNoteAlsoIfTheMusicOrAFrameEndsWithIt)
{
    constexpr int Length = 32; // seconds of music
    // The last note is at 31950 milliseconds, only 50 before the music ends.
    UseNotes(fmt::format("[1000,0,0],[{},1,0]", Length * 1000 - 50));
    // Changes the template before the first start, so that both plays of the loop get the silent
    // music. With 8000 samples a second, 32 seconds take 256000 samples, and the check of
    // totalTimePlay below confirms this length.
    MapData& stage = *clicks->Template("click")->Get<MapData>();
    stage.musicInst = AudioClip::FromSamples("silence", 8000, 1, std::vector<float>(Length * 8000));
    stage.musicVoice = nullptr;
    GameConfig::AUTO_PLAY = true;
    for (const double longFrame : {0.0, 2.9}) {
        Start("click", Difficulty::hell);
        ASSERT_NEAR(play->musicController->totalTimePlay, Length, 1e-3);
        play->noteTimeDelay = 200; // as for wireless headphones
        ASSERT_TRUE(Until([this] { return SongTime() > Length - 1; }, 60));
        // The song time is just above 31 here. A frame of 2.9 would lead to about 33.9, past the
        // last note at 31.95 and the end at 32 in one step.
        Frames(1, longFrame);
        ASSERT_TRUE(HasResult());
        // Both notes must have been judged, so the last one may not be dropped when the music
        // stops first.
        EXPECT_EQ(DataTransaction::Instance().perfectCount, 2) << longFrame;
        GameConfig::AUTO_PLAY = true; // is switched off at the end of each play
    }
}

TEST_F(Ending, AWonPlayIsRecordedAndPaidOnce)
{
    GameConfig::AUTO_PLAY = true;
    Start("click");
    ASSERT_TRUE(Until([this] { return play->score > 50; }, 60));
    // Is kept now, because the result must show the score the play had when it ended.
    const int score = play->score;
    const SpriteRef icon = Resources::Load<Sprite>("icons/tamsin-calm");
    play->mapData->CurrentMyPlayer()->icon = icon;
    play->EndSong();
    // From here on, every call asks an already ended play to end or to be left once more. None of
    // them may change the state, pay again or record a second time.
    play->EndSong();
    play->PreGameOver();
    EXPECT_EQ(play->State(), GameState::PRE_GAME_OVER);
    play->FinishSongEnd();
    play->GoToHome();
    play->ReplayLevel();
    ASSERT_TRUE(HasResult());
    // Gives a late second record or payment the time to appear before the counts are checked.
    Play(1);
    EXPECT_EQ(recorder->won, 1);
    EXPECT_EQ(recorder->lost, 0);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100 + GameConfig::NUM_COIN_BONUS_EACH_SONG);
    EXPECT_EQ(Scores::ins->currentScore, score);
    EXPECT_EQ(DataTransaction::Instance().ratingLevel, Rating::PerfectGold);
    EXPECT_EQ(DataTransaction::Instance().singerIcon, icon);
    EXPECT_EQ(PlayerDataPrefs::GetRating("click", Difficulty::normal, GameMode::FreePlay), int(Rating::PerfectGold));
}

TEST_F(Ending, WhatIsWonIsOnTheDiskBeforeTheStageHasItsLastWord)
{
    GameConfig::AUTO_PLAY = true;
    Start("click", Difficulty::normal, GameMode::StoryMode);
    ASSERT_TRUE(Until([this] { return play->score > 50; }, 60));
    // The closing animation keeps the play's scene open, so the checks that follow run between the
    // end of the song and the result.
    EndSongWithTalk();
    const int forWeek = Scores::ins->GetCoinBonusWhenClearWeek();
    const int coins = 100 + GameConfig::NUM_COIN_BONUS_EACH_SONG + forWeek;
    // Without this, the sum of coins would also be right if clearing the week paid nothing, and
    // the test would say little.
    EXPECT_GT(forWeek, 0);
    // Proves that the result scene has not opened yet when the file is read.
    EXPECT_EQ(World::Get().ActiveScene(), "Game");
    const Settings onDisk(GetFolders().settings + "/settings.txt"); // what would be left if the program was killed now
    EXPECT_EQ(onDisk.GetInt("PlayerCoin"), coins);
    EXPECT_EQ(recorder->won, 1);

    // Storing early must not lead to a second payment or record when the result finally opens, so
    // both are compared again.
    ASSERT_TRUE(HasResult());
    Play(1);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), coins);
    EXPECT_EQ(recorder->won, 1);
}

TEST_F(Ending, SoIsAChallengeThatWasMet)
{
    // Both must be set before the start, because a challenge without them leads back to the choice
    // of modes, as another test below checks.
    BaseChallenge::PlayingChallenge = Resources::Load<BaseChallenge>("challenges/warm-up");
    BaseChallenge::PlayingChallengeAchievement = BaseChallenge::PlayingChallenge->challengeAchievements[0];
    GameConfig::AUTO_PLAY = true;
    Start("click", Difficulty::normal, GameMode::Challenge);
    ASSERT_TRUE(Until([this] { return play->score > 50; }, 60));
    const SpriteRef icon = Resources::Load<Sprite>("icons/tamsin-calm");
    play->mapData->CurrentMyPlayer()->icon = icon;
    EndSongWithTalk();
    const int coins = 100 + GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE;
    EXPECT_EQ(World::Get().ActiveScene(), "GameChallenge");
    // Reads the file anew instead of asking the settings in memory, which would also know values
    // that were never written.
    const Settings onDisk(GetFolders().settings + "/settings.txt");
    EXPECT_EQ(onDisk.GetInt("PlayerCoin"), coins);
    // The key is made of the challenge's name and the achievement's id, and 1 stands for an
    // achievement that was met.
    EXPECT_EQ(onDisk.GetInt("ChallengeStorage_GetOver_warm-up_" + BaseChallenge::PlayingChallengeAchievement->id), 1);

    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "ChallengeGameResult"; }, 10));
    Play(1);
    EXPECT_EQ(DataTransaction::Instance().gameResult, PlayResult::WIN);
    EXPECT_EQ(DataTransaction::Instance().singerIcon, icon);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), coins);
    EXPECT_EQ(recorder->won, 1);
}

TEST_F(Ending, SoIsALostChallenge)
{
    BaseChallenge::PlayingChallenge = Resources::Load<BaseChallenge>("challenges/warm-up");
    BaseChallenge::PlayingChallengeAchievement = BaseChallenge::PlayingChallenge->challengeAchievements[0];
    Start("click", Difficulty::normal, GameMode::Challenge);
    Die();
    // Gives up directly, without waiting for the screens that follow a loss. The record must exist
    // as soon as this call returns, so no frame is played before the check.
    play->gameOver();
    EXPECT_EQ(recorder->lost, 1) << "a loss must be recorded before progress is stored";
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "ChallengeGameResult"; }, 10));
    EXPECT_EQ(recorder->lost, 1);
}

TEST_F(Ending, SoIsASongOfTwoPlayers)
{
    Start("click", Difficulty::normal, GameMode::TwoJivler);
    ASSERT_TRUE(Until([this] { return SongTime() > 1; }, 10));
    EndSongWithTalk();
    EXPECT_EQ(recorder->won, 1);
    // Nothing may be waiting to be written while the closing animation still runs.
    EXPECT_FALSE(StoredSettings().IsDirty());
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "TwoJivlerGameResult"; }, 10));
    Play(1);
    EXPECT_EQ(recorder->won, 1);
}

TEST_F(Ending, TheProfileKnowsWonSongsWithoutAServer)
{
    GameConfig::AUTO_PLAY = true;
    Start("click");
    ASSERT_TRUE(Until([this] { return play->score > 50; }, 60));
    // Points have been scored by now, but the profile must count finished songs only.
    EXPECT_FALSE(PlayerInfoController::GetSongPlayMost()) << "a song must not count before it was finished";
    play->EndSong();
    ASSERT_TRUE(HasResult());
    // Is asserted because the next line reads through the result, which is null as long as no song
    // was won.
    ASSERT_TRUE(PlayerInfoController::GetSongPlayMost());
    EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->pp, 1);
    ASSERT_TRUE(PlayerPPManager::GetMaxPPSong());
    EXPECT_EQ(PlayerPPManager::GetMaxPPSong()->songId, "click");
    EXPECT_GT(PlayerPPManager::GetAllSongTotalPP(), 0);
    EXPECT_TRUE(PlayerPPManager::GetTopSongPPList().listPlayerPP.empty()) << "this list is only filled for the ranking";
}

TEST_F(Ending, PointsAreRankedOnlyInModesWithARanking)
{
    GameConfig::PP_RANKING_ENABLE = GameConfig::IS_CALL_API_REQUEST = 1;
    // Lets every player submit points, so that only the mode decides whether there are any. The
    // old limit is put back at the end.
    const int best = std::exchange(GameConfig::TOP_PERCENT_PLAYER_CAN_SUBMIT_PP, 100);
    for (const auto& [mode, isRanked] : {std::pair(GameMode::FreePlay, true), {GameMode::FreePlayNoteUp, false}}) {
        GameConfig::AUTO_PLAY = true; // is switched off at the end of each play
        Start("click", Difficulty::normal, mode);
        ASSERT_TRUE(Until([this] { return play->score > 50; }, 60));
        play->EndSong();
        ASSERT_TRUE(HasResult());
        // Compares two truths: more than 0 points are expected in the ranked mode, and none in the
        // other.
        EXPECT_EQ(DataTransaction::Instance().playerPP > 0, isRanked) << NameOf(mode);
    }
    GameConfig::PP_RANKING_ENABLE = GameConfig::IS_CALL_API_REQUEST = 0;
    GameConfig::TOP_PERCENT_PLAYER_CAN_SUBMIT_PP = best;
}

TEST_F(Ending, ASongWonInTheStoryIsOpenInFreePlay)
{
    auto isOpen = [] {
        return PlayerDataPrefs::IsSongUnlocked(GameMode::FreePlay, "click", int(SongUnlockType::BY_COIN));
    };
    // The loss has to come first. A win opens the song for good, and a loss after it could no
    // longer show that losing opens nothing.
    for (const PlayResult result : {PlayResult::LOSE, PlayResult::WIN}) {
        Start("click", Difficulty::normal, GameMode::StoryMode);
        // Goes to the result directly, because only the result matters here and not how it was
        // reached.
        play->GoToResultScreen(result);
        ASSERT_TRUE(HasResult());
        EXPECT_EQ(isOpen(), result == PlayResult::WIN);
    }
}

TEST_F(Ending, AChallengeWithoutATaskLeadsBack)
{
    BaseChallenge::PlayingChallenge = nullptr;
    BaseChallenge::PlayingChallengeAchievement = nullptr;
    Start("click", Difficulty::normal, GameMode::Challenge);
    play->EndSong();
    // Compares only the beginning of the scene's name, so that each variant of the mode choice
    // will do.
    EXPECT_TRUE(Until([] { return World::Get().ActiveScene().starts_with("ModeSelect"); }, 20));
    EXPECT_EQ(DataTransaction::Instance().coinBonus, 0);
}

TEST_F(Ending, OnlyAWholeSongHasANewBestRating)
{
    DataTransaction& handed = DataTransaction::Instance();
    for (const float from : {20.0f, 0.0f}) {
        SCOPED_TRACE(testing::Message() << "played from " << from);
        PlayerDataPrefs::TrySetRating("click", Difficulty::normal, 0, GameMode::FreePlay);
        // The object is shared by all plays, so a rating left by an earlier one has to be cleared
        // before the check.
        handed.ratingLevelFreePlay = Rating::None;
        GameConfig::AUTO_PLAY = true;
        ComingPlay::ins->startTimeCustom = from;
        // The part and the whole song use different difficulties, so that a rating stored for one
        // can't influence the other.
        Start("click", from > 0 ? Difficulty::normal : Difficulty::hard);
        // Is cleared while the song still runs, so the play must know by other means at its end
        // that it began at 20.
        ComingPlay::ins->startTimeCustom = 0;
        ASSERT_TRUE(Until([this] { return play->score > 50; }, 60));
        play->EndSong();
        ASSERT_TRUE(HasResult());
        EXPECT_EQ(handed.ratingLevelFreePlay, from > 0 ? Rating::None : Rating::PerfectGold);
    }
    EXPECT_EQ(handed.songIdNewRatingFreePlay, "click");
}

TEST_F(Ending, APartPaysForItsNotesAndNothingWhereOnlyOthersSing)
{
    // The singer's notes are at 5, 21.5 and 22 seconds, and the only note of the others is at 12.
    UseNotes("[5000,0,0],[21500,0,0],[22000,1,0]", 120, "[12000,0,0]");
    const int paid = GameConfig::NUM_COIN_BONUS_EACH_SONG;
    struct Case {
        int from, to;
        PlayResult result;
        int coins;
    };
    ComingPlay& comingPlay = *ComingPlay::ins;
    // An end of 0 means that the song is played to its end. From 10 to 20, only the note of the
    // others at 12 is left, so the play is lost and pays nothing. From 10 on, two of the singer's
    // three notes remain and bring two thirds, which would be 67 coins of 100 after rounding. The
    // whole song pays everything.
    for (const Case& c : {Case{10, 20, PlayResult::LOSE, 0},
                          {10, 0, PlayResult::WIN, int(std::lround(paid * 2 / 3.0))},
                          {0, 0, PlayResult::WIN, paid}}) {
        SCOPED_TRACE(testing::Message() << c.from << " to " << c.to);
        // Each case starts from 100 again, so the payments don't add up over the loop.
        PlayerDataPrefs::SetPlayerCoin(100);
        comingPlay.startTimeCustom = c.from;
        comingPlay.endTimeCustom = c.to;
        Start("click");
        play->EndSong();
        ASSERT_TRUE(HasResult());
        EXPECT_EQ(DataTransaction::Instance().gameResult, c.result);
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100 + c.coins);
    }
    comingPlay.startTimeCustom = comingPlay.endTimeCustom = 0;
}

TEST_F(Ending, EveryWonSongBringsMatches)
{
    // The first song of the list must bring matches too, but not if only a part of it was played
    for (int from : {0, 1}) {
        // Is switched on only from the start until EndSong has returned, so the rewards must have
        // been decided by then.
        GameConfig::GACHA_SYSTEM_ENABLE = 1;
        ComingPlay::ins->startTimeCustom = from;
        Start("click");
        play->EndSong();
        GameConfig::GACHA_SYSTEM_ENABLE = 0;
        ASSERT_TRUE(HasResult());
        ComingPlay::ins->startTimeCustom = 0;
        // Starting one second late already makes it a part, which brings nothing. The whole song
        // brings one reward.
        EXPECT_EQ(DataTransaction::Instance().listGachaItemRewards.size(), from ? 0 : 1);
    }
}

TEST_F(Ending, ASongInWhichOnlyOthersSingIsNotWon)
{
    // All notes belong to one side. After the sides are swapped, the player has none to sing, and
    // the same song ends as a loss.
    UseNotes("[5000,0,0]");
    for (const bool isSwapped : {false, true}) {
        ComingPlay::ins->isSwapCharacter = isSwapped;
        Start("click");
        play->EndSong();
        ASSERT_TRUE(HasResult());
        EXPECT_EQ(DataTransaction::Instance().gameResult, isSwapped ? PlayResult::LOSE : PlayResult::WIN);
    }
    ComingPlay::ins->isSwapCharacter = false;
}

TEST_F(Ending, ARevivalGivesTwoSecondsBackAndThreeOfGrace)
{
    Start("click");
    ASSERT_TRUE(Until([this] { return SongTime() > 12; }, 30));
    // The expected times after the revival are all counted from this moment.
    const float death = SongTime();
    const Ref<Object> lightOut = PreGameOverController::Instance()->lightOut;
    EXPECT_FALSE(lightOut->IsActive());
    Die();
    EXPECT_EQ(play->healthBar->txtHealth->Text(), "0") << "the health must show 0 at once";
    Play(0.1f);
    EXPECT_TRUE(lightOut->IsActive());
    EXPECT_FALSE(play->skillContainer->GetObject().IsActive()) << "skills must be hidden after a loss";
    play->PauseGame();
    // Resuming from a pause must not bring a lost play back to life.
    play->ResumeGame();
    EXPECT_EQ(play->State(), GameState::GAME_OVER);
    Play(8); // while the reason of the loss is shown
    EXPECT_EQ(Time::Scale(), 1);
    const Character& singer = *play->mapData->myPlayer;
    EXPECT_NE(singer.spriteRenderer->material, singer.normalMaterial);

    play->Revival(false);
    EXPECT_FALSE(lightOut->IsActive());
    EXPECT_TRUE(play->skillContainer->GetObject().IsActive());
    EXPECT_EQ(singer.spriteRenderer->material, singer.normalMaterial) << "a revived singer must look normal again";
    // The play is already revived, so a second revival and a late game over must both do nothing.
    // The count of revivals below therefore stays at 1.
    play->Revival(false);
    play->gameOver();
    EXPECT_EQ(SongRun::ins->numRevival, 1);
    // A death at 12 seconds leads back to 10.
    EXPECT_NEAR(SongTime(), death - 2, 0.05f);
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    const float health = play->healthBar->currentHealth;
    EXPECT_EQ(health, play->healthBar->MAX_HEALTH);
    // Falls into the time of grace, so the health must stay as it is.
    play->DecreaseHP(1, 0);
    EXPECT_EQ(play->healthBar->currentHealth, health);
    // The song goes on from two seconds before the death, so three seconds of grace end one second
    // after it. At 1.1 seconds after it, damage has to count again.
    ASSERT_TRUE(Until([&] { return SongTime() > death + 1.1f; }, 10));
    play->DecreaseHP(1, 0);
    EXPECT_LT(play->healthBar->currentHealth, health);
}

/// A revival takes the song back, so that notes that were missed shortly before come once more.
TEST_F(Ending, ARevivalCountsNoNoteTwice)
{
    // The first three notes are missed within a short time, and the revival leads back to before
    // the second one. The note at 30 seconds is too far away to be counted in this test.
    UseNotes("[8000,0,0],[9000,1,0],[9500,2,0],[30000,3,0]");
    Start("click");
    ASSERT_TRUE(Until([this] { return play->missCount == 3; }, 30));
    Die();
    Play(8);
    play->Revival(false);
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    // Touches the note of lane 1 only after it has reached the target, because the conditions are
    // checked from left to right. It is true once the touch was accepted, which ends the waiting
    // below.
    auto hitSecond = [](BoxBase& note) {
        return note.lane == 1 && note.DistanceBeyondTapArea() >= 0 && note.touchedBox();
    };
    ASSERT_TRUE(Until([&] { return AnyNote(*play, hitSecond); }, 10));
    // Is long enough for the note at 9.5 seconds to pass too, but ends well before the one at 30.
    Play(3);
    EXPECT_EQ(play->perfectCount, 1);
    // One of the three notes was hit at the second attempt, so two misses remain. Adding the
    // repeated misses to the first three would give 5.
    EXPECT_EQ(play->missCount, 2) << "missing the same note again must not count";
}

TEST_F(Ending, WhoHasLostIsToldSoonAndNoLongerWarned)
{
    Start("click");
    const Ref<Object> warning = FindObject("Danger")->Find("Edges");
    play->healthBar->SetPlayerHealth(1);
    Play(1);
    EXPECT_TRUE(warning->IsActiveInTree());
    for (const GameOverReason reason :
         {GameOverReason::MISS_NOTE, GameOverReason::WRONG_NOTE, GameOverReason::HURT_NOTE, GameOverReason::NONE}) {
        SCOPED_TRACE(testing::Message() << "reason " << int(reason));
        PreGameOverController& failure = *PreGameOverController::Instance();
        // Waits until there is a note on the field and takes the first one as the target of both
        // kinds of failure. Returning true ends the search.
        ASSERT_TRUE(Until(
            [&] {
                return AnyNote(*play, [&](BoxBase& note) {
                    failure.missNoteTarget = failure.touchNoteTarget = &note;
                    return true;
                });
            },
            10));
        failure.gameOverReason = reason;
        Die();
        Play(0.1f);
        EXPECT_FALSE(warning->IsActiveInTree());
        // The limit of 2.6 is what is meant by soon, and it must hold for each reason, also for
        // none.
        EXPECT_TRUE(Until([] { return bool(FindFirst<GameOverController>()); }, 2.6));
        // Otherwise the next round would find this screen at once, before its own loss had opened
        // one.
        FindFirst<GameOverController>()->GetObject().SetActive(false);
        play->Revival(false);
        Play(1);
        EXPECT_FALSE(warning->IsActiveInTree()) << "after a revival, the health is high again";
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    }
}

TEST_F(Ending, WhoHasSeenEnoughOfALossIsAtItsChoicesSoon)
{
    Start("click");
    Die();
    Play(0.4f);
    PressKey('g');
    EXPECT_FALSE(FindFirst<GameOverController>()) << "an early key press is still meant for a note";
    Play(0.4f);
    PressKey('g');
    // Only 0.8 have passed since the loss, so the screen is here because of the key and not
    // because the waiting was over.
    const Ref<GameOverController> screen = FindFirst<GameOverController>();
    ASSERT_TRUE(screen);
    // Skipping the rest must also end the slow motion, or the screen itself would move slowly.
    EXPECT_EQ(Time::Scale(), 1);
    Play(0.6f);
    EXPECT_FLOAT_EQ(screen->btnNext->transform.LocalScale().x, 1);
}

TEST_F(Ending, WhoPlaysOnAfterALossChoosesNothing)
{
    const Ref<GameOverController> screen = LoseWhilePressing();
    ASSERT_TRUE(screen);
    const Ref<Button> done = screen->btnDone->Get<Button>();
    // Twelve presses only 0.1 apart look like somebody still playing the song, so the button must
    // stay locked all the time, although more than a second passes in total.
    for (int i = 0; i < 12; ++i) {
        Play(0.1f);
        EXPECT_FALSE(done->IsInteractable()) << i;
        PressKey('g');
    }
    // A rest of 0.6 without any press unlocks the button.
    Play(0.6f);
    EXPECT_TRUE(done->IsInteractable());
    PressKey('g');
    EXPECT_TRUE(done->IsInteractable()) << "a single press after a rest is meant for the button";
    // The panel is hidden, so it has to be searched for among inactive objects. The search in the
    // next line looks for a visible one, which must not exist.
    play->gameUI->OnPauseButtonClick(&FindFirst<PauseGameUI>(true)->GetObject());
    EXPECT_FALSE(FindFirst<PauseGameUI>()) << "a lost song can't be paused";
}

TEST_F(Ending, WhoPressesAButtonAgainAndAgainAfterALossIsHeard)
{
    const Ref<GameOverController> screen = LoseWhilePressing();
    ASSERT_TRUE(screen);
    // Presses that are 0.3 apart are slower than playing notes. They may not keep the button
    // locked for ever, and after seven of them, about 2.1, it must be usable.
    for (int i = 0; i < 7; ++i) {
        Play(0.3f);
        PressKey('g');
    }
    EXPECT_TRUE(screen->btnDone->Get<Button>()->IsInteractable());
}

TEST_F(Ending, AChosenGameSpeedOutlastsSlowMotionAndPause)
{
    Start("click");
    const float speed = 0.8f;
    play->movement.changeGameSpeed(speed);
    Die();
    Play(0.5f);
    // The slow motion must be slower than the chosen speed, or it would not be noticed.
    EXPECT_LT(Time::Scale(), speed);
    Play(8);
    // The slow motion has to go back to the speed that was chosen, and not to 1.
    EXPECT_EQ(Time::Scale(), speed);
    play->Revival(false);
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    const Ref<Object> panel = &FindFirst<PauseGameUI>(true)->GetObject();
    play->gameUI->OnPauseButtonClick(panel);
    EXPECT_EQ(Time::Scale(), 0);
    play->gameUI->OnPauseScreenPlayButtonClick(panel);
    // A pause sets the scale to 0, so the chosen speed must be remembered elsewhere to be found
    // again.
    EXPECT_EQ(Time::Scale(), speed);
}

TEST_F(Ending, AnEarlyDeathGoesBackToTheBeginningAtMost)
{
    Start("click");
    ASSERT_TRUE(Until([this] { return SongTime() > 0.5f; }, 10));
    Die();
    Play(8);
    play->Revival(true);
    // Two seconds before a death at 0.5 would be -1.5, so the time is limited to 0.
    EXPECT_EQ(SongTime(), 0);
    // A revival called with true gives half of the health, while one with false gives all of it,
    // as checked above.
    EXPECT_EQ(play->healthBar->currentHealth, play->healthBar->MAX_HEALTH / 2);
    ASSERT_TRUE(Until([this] { return SongTime() > 1; }, 10));
}

TEST_F(Ending, WhatAStageShowsOfALossIsGoneAfterIt)
{
    Start("click");
    const Ref<Object> show = CreateObject("Show");
    show->Add<Animator>();
    // Replaces the stage's own list, so that this object alone is shown for the loss and can be
    // checked afterwards.
    play->mapData->listLoseAnimation = {show};
    const SpriteRef loser = Resources::Load<Sprite>("icons/bram-losing");
    play->mapData->myPlayer->iconDieAnimated = {loser};
    Die();
    ASSERT_TRUE(Until([] { return bool(FindFirst<GameOverController>()); }, 15));
    EXPECT_FALSE(show->IsActive());
    EXPECT_EQ(FindFirst<GameOverController>()->charSprite->Get<Image>()->sprite, loser);
    EXPECT_FALSE(play->gameUI->gButtonSkip->IsActive()) << "there is nothing to skip any more";
    EXPECT_FALSE(play->boxsContainer->IsActive()) << "notes would have covered the animation";
    play->Revival(false);
    // The notes are hidden for the animation, so a revival has to bring them and the targets back
    // before the play goes on.
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    EXPECT_TRUE(play->tTapArea->IsActiveInTree());
    EXPECT_TRUE(play->boxsContainer->IsActiveInTree());
}

TEST_F(Ending, AfterTwoRevivalsThePlayIsLostOnce)
{
    Start("click");
    for (int i = 0; i < 2; ++i) {
        // Waits until the song really runs again, so that each loss happens in play and not during
        // the pause after a revival.
        ASSERT_TRUE(Until([this] { return play->isPlaying() && SongTime() > 1; }, 10));
        Die();
        Play(8);
        play->Revival(false);
    }
    ASSERT_TRUE(Until([this] { return play->isPlaying() && SongTime() > 1; }, 10));
    Die();
    Play(8);
    // After the third loss, the end is asked for three times, and then a revival comes too late.
    // Only one loss may be recorded, and the play must still reach its result.
    play->CheckAndShowRevivalPopup();
    play->CheckAndShowRevivalPopup();
    play->gameOver();
    play->Revival(false);
    ASSERT_TRUE(HasResult());
    Play(1);
    EXPECT_EQ(DataTransaction::Instance().gameResult, PlayResult::LOSE);
    EXPECT_EQ(recorder->lost, 1);
    EXPECT_EQ(recorder->won, 0);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100);
}

namespace {

/// Calls the function of a button if its screen is open.
template<class Screen> void Press(void (Screen::*button)())
{
    // Looks the screen up at each call and does nothing if there is none. The random test below
    // depends on this, because it presses buttons at moments when their screens are closed.
    if (const Ref<Screen> screen = FindFirst<Screen>())
        ((*screen).*button)();
}

} // namespace

TEST_F(Ending, WhoLeavesFromLoseHasLostToo)
{
    int lost = 0;
    // Both ways of leaving are members with the same signature, so one loop can test them.
    for (void (GameController::*leave)() : {&GameController::ReplayLevel, &GameController::GoToHome}) {
        Start("click");
        Die();
        ((*play).*leave)();
        // The recorder counts over the whole loop, so one more loss is expected each time. No
        // frame is played in between, because the loss must be recorded before the scene changes.
        EXPECT_EQ(recorder->lost, ++lost);
    }
    Start("click");
    play->GoToHome();
    Play(1);
    EXPECT_EQ(recorder->lost, lost) << "leaving before the health is gone must not count as a loss";
}

TEST_F(Ending, NobodyLosesASongByAnAdvertisementThatCantBeShown)
{
    for (const bool isThere : {false, true}) {
        Start("click");
        // The first round has no advertisement at all, and the second has one that fails when it
        // is to be shown. Both must end the same way.
        FindFirst<LocalAds>(true)->rewardedInterstitial = {.fill = isThere, .failsToShow = true};
        AdsManager::ins->IsRewardedInterstitialAdReady(); // requests an advertisement
        Die();
        Play(5);
        play->gameUI->gReplayAutoScreen->SetActive(true);
        Play(4.5); // the advertisement begins by itself
        // The offer must still be open, so that the player can decide instead of losing the song.
        EXPECT_TRUE(play->gameUI->gReplayScreen->IsActive()) << isThere;
        Press(&ReplayGame::Skip);
        EXPECT_TRUE(HasResult());
        CommonPopup::ins()->Hide();
    }
    FindFirst<LocalAds>(true)->rewardedInterstitial = {};
}

TEST_F(Ending, WhateverHappensAtWhateverMomentAPlayEndsOnce)
{
    auto panel = [] { return &FindFirst<PauseGameUI>(true)->GetObject(); };
    // Each deed has a name for the story that is printed on failure. They look up play only when
    // they are called, because it changes during a run. Those that go through Press do nothing
    // while their screen is closed, and the last three need a stage that is ready.
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"pause", [&] { play->gameUI->OnPauseButtonClick(panel()); }},
        {"resume", [&] { play->gameUI->OnPauseScreenPlayButtonClick(panel()); }},
        {"replay", [] { Press(&PauseGameUI::OnBtnReplayClick); }},
        {"home", [&] { play->gameUI->OnPauseScreenExitButtonClick(); }},
        {"next", [] { Press(&GameOverController::OnClickNextBtn); }},
        {"revive", [] { Press(&ReplayGame::ShowAdsRewardToRevival); }},
        {"free revival", [] { Press(&ReplayGame::FreeRevival); }},
        {"no thanks", [] { Press(&ReplayGame::Skip); }},
        {"close", [] { Press(&LocalAdCard::OnBtnCloseClick); }},
        {"ok", [] { CommonPopup::ins()->OnClickButton1(); }},
        {"headphones", [] { SceneSound::Get().onOutputChange.Raise(OutputChange::Changed); }},
        {"hold", [&] { play->PauseTutorial(); }},
        {"let go", [&] { play->ResumeTutorial(); }},
        {"die", [&] { play->isMapReady ? play->healthBar->Decrease(999) : void(); }},
        {"seek", [&] { play->isMapReady ? play->SeekToTime(60) : void(); }},
        {"end", [&] { play->isMapReady ? play->EndSong() : void(); }},
    };
    auto isPlayOpen = [] { return World::Get().ActiveScene() == "Game"; };
    for (int run = 0; run < 30; ++run) {
        // The number of the run is the seed, so a run that failed does the same choices again.
        Random random{unsigned(run)};
        std::string story = fmt::format("run {}:", run);
        recorder->won = recorder->lost = 0;
        PlayerDataPrefs::SetPlayerCoin(0);
        GameConfig::AUTO_PLAY = random.Int(0, 2);
        SongRun::ins->StartGame(GameMode::FreePlay, "click", false);
        AssetDeliveryDownload::Instance().TakeMapBundle(SongCatalog::ins->GetSong("click"), clicks);
        // Loads the scene without waiting for the stage, so that deeds can also happen while it is
        // still being prepared.
        LoadScene("Game");
        Frames(2);
        for (const char* format : {"interstitial", "rewardedInterstitial"})
            FindFirst<LocalAds>(true)->SwitchOn(format);
        for (int step = 0; step < 12 && isPlayOpen(); ++step) {
            // Mixes short waits with long ones, so that some deeds follow each other within a few
            // frames and others come after a while.
            const int frames = random.Int(0, random.Int(0, 2) ? 5 : 500);
            Frames(frames);
            // The scene may have been closed or loaded anew during these frames, so the controller
            // is searched for again. Without one there is nothing to act on, and the step is left
            // out.
            if (!(play = FindFirst<GameController>()))
                continue;
            const auto& [name, deed] = deeds[random.Index(std::size(deeds))];
            story += fmt::format(" {} {},", frames, name);
            deed();
        }
        SCOPED_TRACE(story);
        // If the play is still open, ends it in one of the usual ways.
        for (int i = 0; i < 100 && isPlayOpen(); ++i) {
            // A hundred rounds of 0.5 allow 50 in all. A play that is still open after that counts
            // as stuck.
            Play(0.5);
            if (!isPlayOpen() || !(play = FindFirst<GameController>()))
                continue;
            Press(&LocalAdCard::OnBtnCloseClick);
            Press(&GameOverController::OnClickNextBtn);
            Press(&ReplayGame::Skip);
            // Undoes a hold that a deed may have left behind, or the song would never go on.
            play->ResumeTutorial();
            if (Time::Scale() == 0)
                play->gameUI->OnPauseScreenPlayButtonClick(panel());
            if (CommonPopup::ins()->IsShown())
                CommonPopup::ins()->OnClickButton1();
            // Jumps close to the end to save time. The limit of 100 prevents a new jump in each
            // round, which would keep the song from reaching its end.
            if (play->isPlaying() && play->timeUntilMusicStart <= 0 && SongTime() < 100)
                play->SeekToTime(118);
        }
        EXPECT_FALSE(isPlayOpen()) << "state " << int(play->State()) << " at " << SongTime();
        Play(1);
        // The coins began at 0, so they must match the recorded wins exactly. A win paid twice, or
        // a loss that paid, would show here.
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), recorder->won * GameConfig::NUM_COIN_BONUS_EACH_SONG);
        // However the play was left, neither a pause nor slow motion may remain in the next scene.
        EXPECT_EQ(Time::Scale(), 1);
    }
}
