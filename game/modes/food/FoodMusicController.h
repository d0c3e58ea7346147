/// The clock of the kitchen's songs: each is only a stretch of half a minute, from one change of turn to another.
#pragma once

#include "game/play/music/MusicController.h"

namespace rvx {

class FoodMusicController : public MusicController {
public:
    void Describe(engine::Describer&);

protected:
    void OnLoadMusicCompleted() override;

private:
    engine::Routine Begin(int load);
    void ChooseExcerpt();

    int loads = 0;
};

} // namespace rvx
