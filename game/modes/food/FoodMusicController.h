/// Plays the songs of the kitchen. Each plate has only a part of about half a minute, which starts and ends with a
/// change of turn if possible.
#pragma once

#include "game/play/music/MusicController.h"

namespace rvx {

class FoodMusicController : public MusicController {
public:
    void Describe(engine::Describer&);

protected:
    void ChooseExcerpt() override;
};

} // namespace rvx
