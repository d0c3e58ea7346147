// Checks that notes, hits and sound fit together in time, through pauses, jumps, long frames and changes of speed.
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/field/Movement.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/engine/base/TestLog.h"
#include "tests/game/play/SongPlay.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <map>
#include <utility>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Finds the claps in the mixer's output. Times are counted in samples.
class Ear {
public:
    Ear()
    {
        // The mixer hands over each block it produces, so `now` advances with the sound itself and
        // not with the frames of the game.
        SceneSound::Get().mixer.onBlock = [this](const float* stereo, int frames) { Listen(stereo, frames); };
    }

    long now = 0;
    // Lies before the first sample, so as long as nothing was heard, a hit counts as one without a
    // clap.
    long lastClap = -48000;

private:
    void Listen(const float* stereo, int frames)
    {
        constexpr float Loud = 0.3f;
        constexpr int Shortest = 48000 * 3 / 10;
        // Only the left one of the two interleaved channels is examined. Quiet samples count as
        // time too.
        for (int i = 0; i < frames; ++i, ++now)
            if (std::abs(stereo[2 * i]) > Loud) {
                // A clap stays loud for a while, so only a loud sample after more than 14400 quiet
                // ones begins a new clap. With loud samples at 1000, 1005 and 3000, the clap is at
                // 1000; the next one at 25000 is new, because 22000 samples have passed.
                if (now - lastSound > Shortest)
                    lastClap = now;
                // Must follow the comparison, which needs the previous loud sample.
                lastSound = now;
            }
    }

    // Far enough back for a clap in the very first sample to be recognized.
    long lastSound = -48000;
};

// Compares three things that could drift apart: the position of the song, the places of the notes
// on the screen, and the samples that leave the mixer.
class SongClock : public SongPlay {
protected:
    /// Plays automatically. Each hit must fall into the frame in which its clap is heard. Each note on its way must be
    /// as far from the line as its time is from the song's.
    void ExpectInTime(double seconds)
    {
        constexpr double step = 0.0161; // so that no beat falls exactly on the edge between two frames
        constexpr long Attack = 48;     // samples until a clap is loud
        int hits = 0, unheard = 0;
        float worst = 0;
        // Counts the player's hits only. The listener writes to a local variable, so it has to be
        // removed before this method returns.
        const int listener = play->onTouchBox.Add([&](Ref<BoxBase> note) { hits += !note->isOpponent; });
        for (double time = 0; time < seconds; time += step) {
            const long from = ear.now;
            const int hitsBefore = hits;
            Frames(1, step);
            const long to = ear.now;
            // While the play is paused or being prepared, places and times needn't agree, so they
            // aren't compared.
            if (play->isPlaying())
                worst = std::max(worst, WorstNote());
            if (hits == hitsBefore)
                continue;
            // A clap that begins at the very end of the hit's frame becomes loud only in the next
            // one, so one more frame is heard before judging. The clap must lie between the start
            // of the hit's frame and 48 samples after its end. Hits during the extra frame aren't
            // judged, and its time isn't counted in `time`.
            Frames(1, step);
            unheard += ear.lastClap < from || ear.lastClap > to + Attack;
        }
        play->onTouchBox.Remove(listener);
        // Without hits the next check would pass for nothing. In 16 seconds there must be at least
        // 3.
        EXPECT_GT(hits, int(seconds / 8));
        EXPECT_EQ(unheard, 0) << "hits without a clap";
        EXPECT_LT(worst, 0.001f) << "seconds by which a note is out of place";
    }

    // Returns the largest error of the notes on their way, in seconds, whether they are too early
    // or too late.
    float WorstNote()
    {
        float worst = 0;
        // Before the music starts, notes are already on their way, to the place where the targets will arrive.
        const float ahead = std::max(0.0f, play->timeUntilMusicStart);
        // The wait counts as time before the song's position. At position 20 with 1.5 seconds to
        // wait, it is 18.5, and a note at 21 must still be 2.5 seconds away.
        const float now = play->musicController->GetCurrentTimePlay() - ahead;
        // During the wait the targets are still rising, so their final height is used instead of
        // the present one.
        const float target = ahead > 0 ? play->tapAreaPositionY * play->cameraSizeRatio : play->tTapAreaPosition.y;
        AnyNote(*play, [&](const BoxBase& note) {
            const float way = note.GetTransform().Position().y - target;
            // The way divided by the speed is the time left: 12.5 units at 6.25 are 2 seconds,
            // which must equal the note's start time minus now.
            worst = std::max(worst, std::abs(way / play->boxSpeed - (note.noteStartTime - now)));
            return false;
        });
        return worst;
    }

    Ear ear;
};

} // namespace

// All steps go on with the same play, so the speed and the tap area that one step changes can
// still matter in the next. The traces tell which step failed.
TEST_F(SongClock, HitsFallOnTheClapsWhateverHappens)
{
    GameConfig::AUTO_PLAY = true;
    Start("click");
    {
        SCOPED_TRACE("from the start");
        ExpectInTime(16);
    }
    {
        SCOPED_TRACE("after a pause");
        play->PauseGame();
        // The mixer's time goes on during the pause, while the song must stand still.
        Play(1);
        play->ResumeGame();
        ExpectInTime(16);
    }
    {
        SCOPED_TRACE("after a frame of half a second");
        Frames(1, 0.5);
        ExpectInTime(16);
    }
    {
        SCOPED_TRACE("after a change of speed");
        play->movement.ChangeScrollSpeed(1.5f, 0);
        ExpectInTime(8);
        // The factor refers to the start speed of 6.25, so this leads to 5, not to 0.8 times the
        // 9.375 reached before. The notes are also checked while the change is under way.
        play->movement.ChangeScrollSpeed(0.8f, 1);
        ExpectInTime(12);
    }
    {
        SCOPED_TRACE("after the tap area has moved");
        play->tapAreaPositionY = -4.5f;
        // WorstNote reads the present height of the tap area, so the notes must follow while it
        // moves.
        play->UpdateTapAreaPosition(0.5f);
        ExpectInTime(12);
    }
    {
        SCOPED_TRACE("after a revival");
        const float before = play->GetSongPosition();
        play->healthBar->Decrease(999);
        ASSERT_TRUE(Until([this] { return play->State() == GameState::GAME_OVER; }, 1));
        Play(8); // while the reason of the loss is shown
        play->Revival(false);
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 6));
        // A revival goes back 2 seconds from where the player lost. The tolerance leaves room for
        // the frames that pass until the loss takes effect.
        EXPECT_NEAR(play->GetSongPosition(), before - 2, 0.05f);
        ExpectInTime(16);
    }
    {
        SCOPED_TRACE("after headphones were pulled out");
        const float before = play->GetSongPosition();
        SceneSound::Get().onOutputChange.Raise(OutputChange::Changed);
        Play(5);
        // Even after 5 seconds the play must not go on by itself, but wait for the button.
        EXPECT_TRUE(play->isPreparing());
        EXPECT_NEAR(play->GetSongPosition(), before - 2, 0.05f);
        CommonPopup::ins()->OnClickButton1();
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 6));
        ExpectInTime(16);
    }
    {
        SCOPED_TRACE("after jumps");
        // The song is well past this point, so the first jump goes back and the second one
        // forward.
        play->SeekToTime(20);
        ExpectInTime(10);
        play->SeekToTime(90);
        ExpectInTime(25);
    }
}

TEST_F(SongClock, ASongThatStartsLaterSendsItsNotesAheadToo)
{
    GameConfig::AUTO_PLAY = true;
    // Must be set before Start, which carries it over to the play.
    ComingPlay::ins->startTimeCustom = 20;
    Start("click");
    EXPECT_NEAR(play->GetSongPosition(), 20, 0.001f);
    // The lanes are empty at first, because the first notes need time to fall before the music starts.
    float lowest = 100;
    AnyNote(*play, [&](const BoxBase& note) {
        // The function returns false so that AnyNote goes on to all the notes.
        lowest = std::min(lowest, note.boxPosition.y);
        return false;
    });
    EXPECT_GT(lowest, 5);
    // Notes may only move down, although the targets still rise to their place.
    float highestRise = 0;
    for (std::map<const BoxBase*, float> heights; play->timeUntilMusicStart > 0; Frames())
        AnyNote(*play, [&](const BoxBase& note) {
            const float height = note.GetTransform().Position().y;
            // A note seen for the first time only has its height stored. Later the old height is
            // swapped for the new one, and the difference is the rise: from 3.2 to 3.1 gives -0.1,
            // which is no rise.
            if (const auto [last, isNew] = heights.try_emplace(&note, height); !isNew)
                highestRise = std::max(highestRise, height - std::exchange(last->second, height));
            return false;
        });
    // Leaves room for rounding only.
    EXPECT_LT(highestRise, 0.01f);
    ExpectInTime(16);
    EXPECT_EQ(play->missCount, 0);
    ComingPlay::ins->startTimeCustom = 0;
}

TEST_F(SongClock, ThePlayCanBePausedAtEveryMoment)
{
    // Start can't be used here, since it waits until the play has begun, and the pause has to come
    // before that too.
    ModeChoice::ins->gameDifficultMode = Difficulty::normal;
    SongRun::ins->StartGame(GameMode::FreePlay, "click", false);
    AssetDeliveryDownload::Instance().TakeMapBundle(SongCatalog::ins->GetSong("click"), clicks);
    // Tries 1, 2, 3, 5, 7, 10 and so on up to 205 frames, closest together at the beginning. The
    // added 1 keeps the number growing, because 1 * 4 / 3 is 1 again in whole numbers.
    for (int frames = 1; frames < 260; frames = frames * 4 / 3 + 1) {
        SCOPED_TRACE(testing::Message() << "paused after " << frames << " frames");
        LoadScene("Game");
        Frames();
        GameConfig::AUTO_PLAY = true; // a play that ends switches it off
        Frames(frames);
        play = FindFirst<GameController>();
        play->PauseGame();
        const float before = play->GetSongPosition();
        const int notes = play->spawnedNoteCount;
        Play(3);
        EXPECT_EQ(play->State(), GameState::PAUSE);
        // Compared exactly, because a paused song must not creep on even a little.
        EXPECT_EQ(play->GetSongPosition(), before);
        EXPECT_EQ(play->spawnedNoteCount, notes);
        play->ResumeGame();
        ASSERT_TRUE(Until([this] { return play->GetSongPosition() > 4.1f; }, 12)) << "the song doesn't go on";
        EXPECT_EQ(play->combo, 1);
    }
}

TEST_F(SongClock, ThePlayCanBeLeftAtEveryMoment)
{
    // Collects the errors of all rounds, which are checked once at the end.
    LogLines errors(LogLevel::Error);
    SongRun::ins->StartGame(GameMode::FreePlay, "click", false);
    AssetDeliveryDownload::Instance().TakeMapBundle(SongCatalog::ins->GetSong("click"), clicks);
    // Goes through 1, 2, 4, 7, 11 and so on up to 709 frames. Both odd and even numbers occur, so
    // some plays are left from a pause and others while running.
    for (int frames = 1; frames < 900; frames = frames * 3 / 2 + 1) {
        SCOPED_TRACE(testing::Message() << "left after " << frames << " frames");
        LoadScene("Game");
        Frames(1 + frames);
        play = FindFirst<GameController>();
        if (frames % 2)
            play->PauseGame();
        play->GoToHome();
        // Asking a second time, as an impatient player does, must neither log an error nor stop
        // the way home.
        play->GoToHome();
        EXPECT_TRUE(Until([] { return World::Get().ActiveScene() != "Game"; }, 5));
        Play(0.2);
        // Leaving must destroy the controller, which empties the reference.
        EXPECT_FALSE(play);
    }
    EXPECT_EQ(errors.Take(), "");
}
