/// Shows the version and the frame rate; to testers also the machine's memory and the song.
#pragma once

#include "engine/ui/Label.h"
#include "game/chart/Song.h"
#include "game/core/IFpsCounter.h"

namespace rvx {

class FpsCounter : public engine::Component, public IFpsCounter {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> _fpsText; ///< on an object of its own, which is hidden
    float _hudRefreshRate = 1;           ///< real seconds

    void ShowFPS(bool isShown) override;

    void OnCreated() override { current = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    static void ReadMemoryInfo();
    std::string MakeText() const;

    bool _isShown = true;
    SongRef _currentSong; ///< in debug mode
    float _nextRefreshTime = 0;
};

} // namespace rvx
