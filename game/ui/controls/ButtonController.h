/// Adds effects to a click beside the screen's own action: a sound, a vibration, a link, or a short blinking before the
/// action.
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
    std::string gameConfigNameUrl;   ///< a text field of GameConfig that replaces `url`
    std::string remoteConfigNameUrl; ///< a remote key whose value replaces `url`
    /// Blinks before it acts. While one such button is blinking, the others don't act.
    bool isBlinking = false;
    float timeBlink = 0.1f, totalTimeBlink = 0.5f, delayTimeBlink = 0.25f; ///< seconds
    engine::Ref<engine::Object> blinkTransform;                            ///< its children blink; null: this object's
    bool isVibrate = false;
    std::string soundName = "clickText";
    engine::AudioClipRef sound; ///< used instead of `soundName`
    engine::Event<> onClickEvent;

    /// Does the same as a press.
    void Click();

    void OnStarted() override;

private:
    void HandleClick();
    void PlaySound();
    bool FindUrl(); ///< false if `gameConfigNameUrl` names a field that isn't a text
    void Act();
    static engine::Routine BlinkRoutine(engine::Ref<ButtonController> controller);

    engine::Ref<engine::Button> button;
};

} // namespace rvx
