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

    void AttachSkills(); ///< of the player's singer

    ObjectRef ownStartAnimation; ///< a downloaded song may bring one beside its stage

private:
    bool IsOtherStageChosen() const; ///< another song's, and the present one allows it
    engine::Routine LoadOwnStage(SongRef song);
    engine::Routine LoadChosenStage();
    engine::Routine LoadChosenMusic(SongRef song);
    void EnterStage();
    void TakeGameOverOffStage(engine::Vec3 designedScale);

    MapRef songMap;      ///< the song's own stage, until its singers stand on the chosen one
    SongRef chosenMusic; ///< of another song; none when it could not be fetched
};

} // namespace rvx
