/// Leaves the play for another song or for the menus. Only the first request counts.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Leaving : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// Ends the play, so that it can't be won, lost or continued any more. Returns false if it is already being left.
    bool BeginLeaving();
    bool isLeaving = false;

    void EnterSong(SongRef song);
    void RestartWith(const SongRef& song);
    void LeaveForHome();
    void DebugPlayIn(GameMode mode);

    std::shared_ptr<engine::SceneLoad> nextSceneLoad; ///< the next play scene, which is activated by AllowActiveScene

private:
    engine::Routine EnterSongRoutine(SongRef song);
    engine::Routine ReloadPlaySceneRoutine();
};

} // namespace rvx
