/// The clock of the kitchen's songs: each is only a stretch of half a minute, from one change of turn to another.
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
