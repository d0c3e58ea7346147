// Checks that a play doesn't depend on what was chosen, won or lost before: it must begin as in an empty data folder.
#include "engine/base/Settings.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongRun.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/progress/BoostEffectState.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/format.h>
#include <map>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Sums up a play in one line of text and compares these lines. The test first notes the line for
// six game modes, then wins, loses, leaves or practises a song, and starts the modes again, which
// must give the same lines. Begin opens a play and describes it, and GoHome separates two plays.
// The choices, scores and boosts in that line are reached through static members, not through the
// scene, so what one play leaves in them could reach the next.
constexpr const char* Song = "lamplight-strut";

class NextPlay : public SongPlay {
protected:
    /// Starts a play. Returns what players can see of it, and what counts at its end.
    std::string Begin(GameMode mode)
    {
        // Start puts the choices that stand in ComingPlay back after StartGame, so an option left
        // over from a former play shows up in the text.
        Start(Song, Difficulty::normal, mode);
        return Describe();
    }
    std::string Describe() const
    {
        // The position is cut to whole seconds, so that a few frames more or less don't matter:
        // 20.03 gives 20. The three boosts are written without gaps, for example "truetruefalse".
        return fmt::format(
            "{} on {} in {}: notes {} at speed {}, from {}, health {}, swapped {}, by itself {}, counts {}, "
            "points {} {}, revivals {}, boosts {}{}{}",
            play->songID, play->mapData->Name(), NameOf(ModeChoice::ins->gameMode),
            play->musicController->levelData->boxes.size(), play->boxSpeed, int(play->GetSongPosition()),
            play->healthBar->MAX_HEALTH, ComingPlay::ins->isSwapCharacter, ComingPlay::ins->isBotPlay,
            !play->isCustomSongPlay, Scores::ins->currentScore, play->score, SongRun::ins->numRevival,
            BoostEffectState::isHealthBoost, BoostEffectState::isGhostTapBoost, BoostEffectState::isDuzorAvozBoost);
    }
    /// Starts a play with boosts, which it uses up when its music starts.
    void BeginWithBoosts()
    {
        BoostEffectState::isHealthBoost = BoostEffectState::isGhostTapBoost = true;
        // The flags must be set before this call, and both must come before the play begins, which
        // then has a health of 60.
        BoostEffectState::TakeChosen();
        Begin(GameMode::FreePlay);
        EXPECT_EQ(play->healthBar->MAX_HEALTH, 60);
        // The boosts are used up only when the music runs. Without this wait, a play that is
        // thrown away at once would still hold them.
        EXPECT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 10));
    }
    bool IsIn(std::string_view scene)
    {
        // Compares only the beginning of the name, and gives the change of scene up to 20 seconds.
        return Until([&] { return World::Get().ActiveScene().starts_with(scene); }, 20);
    }
    void GoHome()
    {
        // Loads the scene directly instead of calling GoToHome, so a running play gets no chance
        // to end in its own way.
        LoadScene("ModeSelect5");
        EXPECT_TRUE(IsIn("ModeSelect5"));
        Play(0.5);
    }
};

} // namespace

TEST_F(NextPlay, IsAsInAFreshFolder)
{
    constexpr GameMode Modes[] = {GameMode::FreePlay,         GameMode::FreePlayNoteUp, GameMode::FreePlayLandscape,
                                  GameMode::PracticeFreePlay, GameMode::TwoJivler,      GameMode::FreePlayShottingGame};
    std::map<GameMode, std::string> fresh;
    for (GameMode mode : Modes) {
        // These plays are left at once, before a deed could influence them.
        fresh[mode] = Begin(mode);
        GoHome();
    }

    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"won",
         [&] {
             Begin(GameMode::FreePlay);
             play->EndSong();
             EXPECT_TRUE(IsIn("GameResult"));
         }},
        {"lost with boosts",
         [&] {
             BeginWithBoosts();
             // Far more than the 60 that the health boost allows, so nothing is left.
             play->healthBar->Decrease(999);
             play->gameOver();
             EXPECT_TRUE(IsIn("GameResult"));
         }},
        {"thrown away with boosts", [&] { BeginWithBoosts(); }},
        {"left half way with options",
         [&] {
             ComingPlay& comingPlay = *ComingPlay::ins;
             // Nothing here takes these options back. Leaving the play has to do it, otherwise the
             // next text says "from 20" or "by itself true".
             comingPlay.isBotPlay = comingPlay.isSwapCharacter = comingPlay.isCustomSong = true;
             comingPlay.startTimeCustom = 20;
             Begin(GameMode::FreePlay);
             play->GoToHome();
             EXPECT_TRUE(IsIn("ModeSelect5"));
         }},
        {"on another stage, to other music",
         [&] {
             // The stored choice must change this play and its replay, but not the plays that are
             // begun after going home.
             StoredSettings().SetText("MAP-InUseCharacter", "storm-kite");
             StoredSettings().SetText("SONG-InUseCharacter", "tutorial");
             const std::string chosen = Begin(GameMode::FreePlay);
             EXPECT_NE(chosen, fresh[GameMode::FreePlay]);
             play->ReplayLevel();
             const Ref<GameController> before = play;
             // The reference becomes empty when the old controller is destroyed. Searching earlier
             // could find the old one again.
             EXPECT_TRUE(Until([&] { return !before; }, 20));
             play = FindFirst<GameController>();
             EXPECT_TRUE(Until([&] { return play->isPlaying(); }, 20));
             EXPECT_EQ(Describe(), chosen) << "a replay must use the same choices again";
         }},
        {"practised", [&] {
             Begin(GameMode::FreePlay);
             SongRun::ins->StartPractice();
         }}};
    for (const auto& [name, act] : deeds)
        for (GameMode mode : Modes) {
            // The deed is repeated for each mode, because the play begun below may already clear
            // away what the deed left. Six deeds and six modes make 36 rounds.
            act();
            GoHome();
            EXPECT_EQ(Begin(mode), fresh[mode]) << "after a play that was " << name;
            GoHome();
        }
}
