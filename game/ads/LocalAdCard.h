/// The card of a local advertisement: a picture, the remaining time, and a button that skips or closes it.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/StepBack.h"

#include <functional>
#include <string>
#include <vector>

namespace rvx {

/// A song that is advertised.
struct LocalOffer {
    void Describe(engine::Describer&);

    engine::SpriteRef picture;
    std::string title, text, songId;
};

class LocalAdCard : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<LocalOffer> offers; ///< one of them is shown, if possible not for the current song
    engine::Ref<engine::Image> picture, timeLeft;
    engine::Ref<engine::Label> title, text, message, button;
    /// The StepBack of the button. Escape doesn't press the button while the player would lose a reward.
    engine::Ref<engine::StepBack> way;

    /// Starts the card. `seconds` are counted in real time, because the game may be paused. `ended` is called once and
    /// tells whether the card was watched to its end.
    void Play(float seconds, bool paysReward, std::function<void(bool isWatched)> ended);
    void OnBtnCloseClick(); ///< skips the rest if the time isn't over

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
