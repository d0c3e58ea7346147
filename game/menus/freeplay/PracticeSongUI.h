/// A row of the list of songs to practise: the notes fall downwards only.
#pragma once

#include "game/menus/freeplay/SongUI.h"

namespace rvx {

class PracticeSongUI : public SongUI {
public:
    void Describe(engine::Describer&);
    void StartSong() override { BeginPlay("PracticeFreePlay:PlaySong:"); }
};

} // namespace rvx
