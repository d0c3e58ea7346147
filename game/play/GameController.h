/// Runs the play of a song.
#pragma once

#include "game/play/HealthBar.h"
#include "game/play/music/MusicController.h"

namespace rvx {

class GameController : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { THIS = this; }

    static inline engine::Ref<GameController> THIS; ///< of the play that is going on

    engine::Ref<MusicController> musicController; ///< the song's clock
    engine::Ref<MapData> mapData;                 ///< the stage
    engine::Ref<engine::Object> background;       ///< holds the stage, and is moved to whoever sings
    engine::Ref<HealthBar> healthBar;

    /// The music is there.
    virtual void startGame(int) {}
    /// So many seconds ahead, with the notes.
    virtual void SkipTime(float) {}
    /// The song can't be played: its stage or its music is missing.
    virtual void OnMapNotFound(const SongRef&) {}
};

} // namespace rvx
