/// Shows how far the song is and how long it still goes.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/play/music/MusicController.h"

namespace rvx {

class MusicTimeBar : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Slider> sliderTime; ///< 0 to 1
    engine::Ref<engine::Label> txtTimeLeft;
    engine::Ref<engine::Label> txtTime; ///< seconds since the start, for testers
    engine::Ref<engine::Button> buttonSkipTime;
    float timeSkip = 10; ///< seconds

    /// How far the song is, cut: only its end is 100. Also where no bar is shown; -1 while there is no music.
    static int ReachedPercent(const engine::Ref<MusicController>& music);
    void OnBtnSkipTimeClick();

    void OnStarted() override;
    void OnFrame() override;

protected:
    /// The part of the music that is the song, in seconds.
    struct Span {
        float start, end;
        float Length() const { return end - start; }
    };
    static Span SpanOf(MusicController& music);
    void ShowTexts(float elapsed, float left);
};

} // namespace rvx
