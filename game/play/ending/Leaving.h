/// The ways out of a play. The first one that is taken counts.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Leaving : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// From then on nothing happens in the play: it can't be won, lost or go on.
    bool BeginLeaving();
    bool isLeaving = false;

    void EnterSong(SongRef song);
    void RestartWith(const SongRef& song);
    void LeaveForHome();
    void DebugPlayIn(GameMode mode);

    std::shared_ptr<engine::SceneLoad> nextSceneLoad; ///< held back until AllowActiveScene

private:
    engine::Routine EnterSongRoutine(SongRef song);
    engine::Routine ReloadPlaySceneRoutine();
};

} // namespace rvx
