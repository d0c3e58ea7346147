/// Shows the version and the frame rate. In debug mode, also shows the memory of the machine and the song.
#pragma once

#include "engine/ui/Label.h"
#include "game/chart/Song.h"
#include "game/core/IFpsCounter.h"

namespace rvx {

class FpsCounter : public engine::Component, public IFpsCounter {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> _fpsText; ///< on an object of its own, which ShowFPS hides
    float _hudRefreshRate = 1;           ///< real seconds

    void ShowFPS(bool isShown) override;

    void OnCreated() override { current = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    static void ReadMemoryInfo();
    std::string MakeText() const;

    bool _isShown = true;
    SongRef _currentSong; ///< only set in debug mode
    float _nextRefreshTime = 0;
};

} // namespace rvx
