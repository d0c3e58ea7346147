/// Plays a random part of the song, which starts with a note of the opponent.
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
