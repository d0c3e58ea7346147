/// Plays some other piece of the song each time, from a turn of the opponent on.
#pragma once

#include "game/play/music/MusicController.h"

namespace rvx {

class CharacterTestSimulatorMusicControllerV2 : public MusicController {
public:
    void Describe(engine::Describer&);

protected:
    void ChooseExcerpt() override;
};

} // namespace rvx
