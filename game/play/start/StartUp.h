/// Prepares a play: its stage, singers, music and looks.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class StartUp : public PlayPart {
public:
    using PlayPart::PlayPart;

    engine::Routine LoadStage(SongRef song);
    engine::Routine PrepareShow();
    engine::Routine PrepareMusic(SongRef song);
    engine::Routine PrepareLooks();
    void PrepareField();
    void DestroyStartAnimations();

    static SongRef ChosenSong();

    void AttachSkills(); ///< shows those of the player's singer

    ObjectRef ownStartAnimation; ///< start animation of a downloaded song that isn't part of its stage

private:
    /// Returns true if another song's stage is chosen and the present stage allows it.
    bool IsOtherStageChosen() const;
    engine::Routine LoadOwnStage(SongRef song);
    engine::Routine LoadChosenStage();
    engine::Routine LoadChosenMusic(SongRef song);
    void EnterStage();
    void TakeGameOverOffStage(engine::Vec3 designedScale);

    MapRef songMap;      ///< the song's own stage while another one is used, until its singers have moved there
    SongRef chosenMusic; ///< another song whose music is played; null if there is none or it couldn't be loaded
};

} // namespace rvx
