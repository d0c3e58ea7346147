/// What a click does beside the screen's own action: a sound, a buzz, a link, a short blink before anything happens.
///
///     Support  from=ui/Button
///         +ButtonController  gameConfigNameUrl=DISCORD_URL
///     Play  from=ui/Button
///         +ButtonController  isBlinking=yes  soundName=confirmMenu  onClickEvent=[ModeSelect.Play]
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"

namespace engine {
class Button;
}

namespace rvx {

class ButtonController : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string url;                 ///< opened after the click
    std::string gameConfigNameUrl;   ///< a text of GameConfig that takes its place
    std::string remoteConfigNameUrl; ///< a remote key whose value takes its place
    bool isBlinking = false; ///< acts after a blink; while anything in the game blinks, other blinking ones do nothing
    float timeBlink = 0.1f, totalTimeBlink = 0.5f, delayTimeBlink = 0.25f; ///< seconds
    engine::Ref<engine::Object> blinkTransform;                            ///< its children blink; none: the own ones
    bool isVibrate = false;
    std::string soundName = "clickText";
    engine::AudioClipRef sound; ///< in place of the name
    engine::Event<> onClickEvent;

    /// As a press does.
    void Click();

    void OnStarted() override;

private:
    void HandleClick();
    void PlaySound();
    bool FindUrl(); ///< false when the scene names something that is no address
    void Act();
    static engine::Routine BlinkRoutine(engine::Ref<ButtonController> controller);

    engine::Ref<engine::Button> button;
};

} // namespace rvx
