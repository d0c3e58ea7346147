#include "game/play/flow/PlayState.h"

#include "game/play/flow/Pausing.h"
#include "game/play/music/MusicController.h"
#include "game/play/start/Countdown.h"

namespace rvx {

using enum GameState;

/// After a pause, EndPause is used instead. A play that is over can't start again.
bool PlayState::GetReady() { return !play.IsPaused() && play.State() != PRE_GAME_OVER && Enter(PREPARING); }

bool PlayState::Begin() { return play.State() == PREPARING && Enter(PLAYING); }

/// A play that is lost or over can't be paused, because the end of the pause would continue it. If a hint waits for a
/// press, it also waits behind the pause.
bool PlayState::Pause()
{
    if (play.IsOver())
        return false;
    return Enter(play.IsHintWaiting() ? PAUSE_IN_HINT : PAUSE);
}

bool PlayState::EndPause()
{
    if (play.State() == PAUSE)
        return Enter(PREPARING);
    return play.IsHintWaiting() && Enter(PAUSE_TUTORIAL);
}

bool PlayState::WaitForPress() { return play.State() == PLAYING && Enter(PAUSE_TUTORIAL); }

bool PlayState::GoOn() { return play.State() == PAUSE_TUTORIAL && Enter(PLAYING); }

/// A play that is already won or lost can't be lost again.
bool PlayState::Lose() { return !play.IsOver() && Enter(GAME_OVER); }

bool PlayState::End() { return play.State() != PRE_GAME_OVER && Enter(PRE_GAME_OVER); }

void PlayState::StartAnew() { Enter(PREPARING); }

bool PlayState::Enter(GameState next)
{
    const GameState before = std::exchange(play.gameState, next);
    if (before == PREPARING && next != PLAYING)
        play.countdown.BreakOff();
    if (before == PLAYING)
        play.musicController->PauseMusic();
    if (next == PREPARING || next == PAUSE || next == GAME_OVER)
        play.pausing.PauseStageVideos();
    return true;
}

} // namespace rvx
