// Tests the modes in which players try out singers: the notes wait, fingers may be anywhere, and only voices are heard.
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Screen.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/modes/charactertest/CharacterTestSimulatorGameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/music/PianoSoundController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/Toast.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Opens a song in a mode for trying singers and taps with one finger. What the game reads at its
// start, such as the chosen singer, must be set before Open.
class TryingSingers : public SongPlay {
protected:
    TryingSingers() { Screen::Fit(540, 960); }
    ~TryingSingers() override { Input::Get().ReleaseAll(0); }

    void Open(GameMode mode, const char* song = "lamplight-strut")
    {
        SharedRandom().Seed(4); // chooses which part of the song is sung
        SongRun::ins->StartGame(mode, song, false);
        LoadScene(SongRun::ins->GetSceneGameName());
        Frames(2);
        play = FindFirst<GameController>();
        // A failed assertion leaves only this function; the test itself goes on.
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    }
    // The touch is dated into the coming frame, and the input is updated first so that this frame
    // sees it.
    void Touch(TouchPhase phase, Vec2 place = {20, 900})
    {
        Input::Get().InjectTouch(1, phase, place, Time::RealNow() + 1 / 60.0);
        Input::Get().Update(960, 1);
        Frames();
        Input::Get().Update(960, 1);
    }
    void Tap(Vec2 place = {20, 700})
    {
        Touch(TouchPhase::Began, place);
        Touch(TouchPhase::Ended, place);
    }
    // The game uses this state while the song stands still at a note, as opposed to a pause by the
    // player.
    bool Waits() const { return play->State() == GameState::PAUSE_TUTORIAL; }
    bool UntilItWaits()
    {
        return Until([this] { return Waits(); }, 8);
    }
};

} // namespace

TEST_F(TryingSingers, TheTuneWaitsForEachTapAnywhere)
{
    ComingPlay::ins->currentCharacterIndex = 2;
    Open(GameMode::CharacterTest);
    EXPECT_EQ(dynamic_cast<CharacterTestSimulatorGameController&>(*play).currentCharacter.characterID, "bram");
    const float health = play->healthBar->currentHealth;
    ASSERT_TRUE(UntilItWaits());
    // Three seconds of waiting must not move the song at all.
    const float stood = play->GetSongPosition();
    Play(3);
    EXPECT_EQ(play->GetSongPosition(), stood);

    Tap(); // far from every lane's tap area
    EXPECT_EQ(play->combo, 1);
    EXPECT_TRUE(VoicePlayer::current->GetObject().Child(0)->Get<AudioSource>()->IsPlaying());

    // A press before the next note moves the song forward to that note.
    const BoxRef second = play->musicController->levelData->boxes[1];
    // Makes sure that the song hasn't reached the second note by itself, or the jump would prove
    // nothing.
    ASSERT_LT(play->GetSongPosition(), second->start_time);
    Tap();
    EXPECT_EQ(play->combo, 2);
    EXPECT_NEAR(play->GetSongPosition(), second->start_time, 0.05f);

    ASSERT_TRUE(UntilItWaits());
    play->PauseGame();
    EXPECT_FALSE(VoicePlayer::current->GetObject().Child(0)->IsActive()) << "no voice must go on during a pause";
    // During a real pause a tap must neither count nor move the song on.
    Tap();
    EXPECT_EQ(play->combo, 2);
    play->ResumeGame();
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 8));
    ASSERT_TRUE(UntilItWaits()) << "must still wait for the third note";
    EXPECT_EQ(play->healthBar->currentHealth, health);
}

TEST_F(TryingSingers, WhoHurriesIsToldThatTheSongWaits)
{
    Open(GameMode::CharacterTest);
    ASSERT_TRUE(UntilItWaits());
    // The first press answers a waiting note, and the next four come before theirs. The check runs
    // before each press, so the message may appear only with the fifth.
    for (int press = 0; press < 5; ++press) {
        EXPECT_FALSE(FindFirst<Toast>()) << press; // the first press is in time
        Tap();
    }
    ASSERT_TRUE(FindFirst<Toast>());
    EXPECT_EQ(FindFirst<Toast>()->Text(), "Take your time: the song waits for you!");
}

TEST_F(TryingSingers, NextIsWhatTheSingerKnowsBesides)
{
    ComingPlay::ins->currentCharacterIndex = 2; // Bram
    std::string sung;
    for (SongRef song = SongCatalog::ins->GetSong("lamplight-strut"); song; song = SongRun::ins->NextSong()) {
        sung += song->id + " ";
        // NextSong goes on from the song that was started last, so each one has to be started. An
        // empty reference ends the list.
        SongRun::ins->StartGame(GameMode::CharacterTest, song->id, false);
    }
    EXPECT_EQ(sung, "lamplight-strut umbrella-boogie copper-carnival ");
}

/// Notes with a tag pass the line before the song waits.
TEST_F(TryingSingers, ANoteWithATagIsNoMissEither)
{
    Open(GameMode::CharacterTest);
    // Runs at each step of the wait, so that notes which appear later get their tag too.
    auto tagAll = [this] {
        return AnyNote(*play, [this](BoxBase& note) {
            note.noteTag = "alt";
            return Waits();
        });
    };
    ASSERT_TRUE(Until(tagAll, 8));
    Tap();
    EXPECT_EQ(play->combo, 1);
    EXPECT_EQ(play->missCount, 0);
}

TEST_F(TryingSingers, AChosenStageWaitsForAPlayThatShowsIt)
{
    StoredSettings().SetText("MAP-InUseCharacter", "storm-kite");
    // This mode hides the stage, so the stored choice must survive for a play that shows it.
    Open(GameMode::CharacterTestV2);
    EXPECT_EQ(StoredSettings().GetText("MAP-InUseCharacter"), "storm-kite");
    // Stored settings outlast the test.
    StoredSettings().Erase("MAP-InUseCharacter");
}

TEST_F(TryingSingers, APressCountsWhenItHappenedNotWhenItsFrameCame)
{
    Open(GameMode::CharacterTestV2);
    constexpr float Good = 0.1f; // seconds before the line
    auto isNear = [this] {
        return AnyNote(*play, [this](BoxBase& note) {
            // Distances are negative before the line, so this becomes true when a note for the
            // player is at most 0.1 s away.
            return !note.isOpponent && note.IsMustTouch() && note.DistanceBeyondTapArea() > -Good * play->boxSpeed;
        });
    };
    // Steps of 0.002 s catch the note close to that limit.
    ASSERT_TRUE(Until(isNear, 10, 0.002));
    Input::Get().InjectTouch(1, TouchPhase::Began, {270, 100}, Time::RealNow());
    Input::Get().Update(960, 1);
    // The press comes about 0.1 s early, which is good. Judged at the end of this long frame, it
    // would be only 0.02 s early and count as perfect.
    Frames(1, 0.08);
    EXPECT_EQ(play->goodCount, 1);
    EXPECT_EQ(play->perfectCount, 0);
}

TEST_F(TryingSingers, TheTuneEndsWithAScoreOfTheSinger)
{
    ComingPlay::ins->currentCharacterIndex = 5; // a singer without a voice of her own, for whom the piano plays
    Open(GameMode::CharacterTest, "storm-kite");
    ASSERT_TRUE(UntilItWaits());
    Tap();
    const Ref<AudioSource> piano = VoicePlayer::current->GetObject().Child(0)->Get<AudioSource>();
    EXPECT_EQ(piano->Clip(), VoicePlayer::current.As<PianoSoundController>()->Instrument1);
    EXPECT_TRUE(piano->IsPlaying());
    play->AutoPlay(); // so that the song doesn't wait
    // Skips to the last three seconds, so that the test needn't play the whole song.
    play->SeekToTime(play->musicController->GetTotalTimePlay() - 3);
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "GameResult"; }, 12));
    // Scores are stored under the singer's and the song's ids, so another singer's score for the
    // same song stays 0.
    EXPECT_GT(PlayerDataPrefs::GetHighScore(GameMode::CharacterTest, "gale_storm-kite"), 0);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::CharacterTest, "pip_storm-kite"), 0);
}

TEST_F(TryingSingers, TheMenusMusicIsHeardAgainBehindTheTune)
{
    Open(GameMode::CharacterTest);
    EXPECT_FALSE(AudioManager2::Instance().IsPlayingBGM());
    // Leaving the game must bring back the menu's music, which was silent during the tune.
    play->GoToHome();
    EXPECT_TRUE(Until([] { return AudioManager2::Instance().IsPlayingBGM(); }, 5));
}

TEST_F(TryingSingers, TheOpponentSingsAPieceOfASongForWhoeverHits)
{
    Open(GameMode::CharacterTestV2);
    const MusicController& music = *play->musicController;
    // The piece only has to come near the configured length, within 8.
    EXPECT_NEAR(music.currentSong->endTime - music.currentSong->startTime, GameConfig::TIME_CHARACTER_TEST_SONG, 8);
    EXPECT_EQ(play->mapData->myPlayer->Name(), "Bram");
    EXPECT_TRUE(play->mapData->myPlayer->GetObject().IsActiveInTree());
    EXPECT_FALSE(play->mapData->GetObject().IsActive()) << "the stage must be hidden";
    EXPECT_EQ(music.musicPlayer->mainSource->Volume(), 0);
    EXPECT_EQ(music.musicPlayer->voiceSource->Volume(), 0);

    ASSERT_TRUE(UntilItWaits());
    // Unlike in CharacterTest, the place of a tap matters here.
    Tap({270, 900}); // above the field
    EXPECT_EQ(play->combo, 0);
    Tap({270, 100});
    EXPECT_EQ(play->combo, 1);
    // The hit turns up the song's own voice track, while the music stays silent.
    EXPECT_EQ(music.musicPlayer->voiceSource->Volume(), 1);

    ASSERT_TRUE(UntilItWaits());
    // A pause in the middle of waiting must lead back to waiting, and must not let the song run or
    // be heard.
    play->PauseGame();
    Play(1);
    play->ResumeGame();
    Play(1);
    EXPECT_TRUE(Waits());
    EXPECT_EQ(music.musicPlayer->mainSource->Volume(), 0);

    // The singers were swapped for the trial, and this must not last into another mode.
    Open(GameMode::FreePlay);
    EXPECT_EQ(play->mapData->myPlayer->Name(), "Pip") << "free play must have the usual sides";
}
