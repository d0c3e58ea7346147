/// A row in the list of songs for practice, where notes always fall.
#pragma once

#include "game/menus/freeplay/SongUI.h"

namespace rvx {

class PracticeSongUI : public SongUI {
public:
    void Describe(engine::Describer&);
    void StartSong() override { BeginPlay("PracticeFreePlay:PlaySong:"); }
};

} // namespace rvx
