/// Shows the position in the song and the remaining time.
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

    /// Returns the position in the song in percent, rounded down, so that only the end is 100. Also works if no bar is
    /// shown. Returns -1 if there is no music.
    static int ReachedPercent(const engine::Ref<MusicController>& music);
    void OnBtnSkipTimeClick();

    void OnStarted() override;
    void OnFrame() override;

protected:
    /// The part of the music that is played, in seconds.
    struct Span {
        float start, end;
        float Length() const { return end - start; }
    };
    static Span SpanOf(MusicController& music);
    void ShowTexts(float elapsed, float left);
};

} // namespace rvx
