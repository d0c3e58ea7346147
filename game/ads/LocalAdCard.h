/// What a local advertisement shows: a picture, the time that is left, and a button that skips it or closes it.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/StepBack.h"

#include <functional>
#include <string>
#include <vector>

namespace rvx {

/// Something to advertise.
struct LocalOffer {
    void Describe(engine::Describer&);

    engine::SpriteRef picture;
    std::string title, text, songId;
};

class LocalAdCard : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<LocalOffer> offers; ///< one of them is shown, but not the song at hand: nobody needs to be told of it
    engine::Ref<engine::Image> picture, timeLeft;
    engine::Ref<engine::Label> title, text, message, button;
    engine::Ref<engine::StepBack> way; ///< of the button. Escape doesn't give a reward up

    /// Seconds of real time, since the game may be paused. Tells once whether it was watched to its end.
    void Play(float seconds, bool paysReward, std::function<void(bool isWatched)> ended);
    void OnBtnCloseClick(); ///< before its end it skips the rest

    void OnFrame() override;
    void OnDestroyed() override { End(); }

private:
    const LocalOffer& AnotherSong() const;
    void FitScreen();
    bool IsOver() const;
    void ShowTime();
    void End();

    double start = 0;
    float length = 0;
    bool hasReward = false;
    std::function<void(bool)> onEnd;
    int shownSeconds = -1;
};

} // namespace rvx
