/// Components that play sounds: when their object appears or disappears, when a button is pressed, or as a trigger.
#pragma once

#include "engine/audio/AudioClip.h"
#include "game/core/DoTrigger.h"
#include "game/core/Singleton.h"

#include <string>
#include <vector>

namespace rvx {

/// Plays its clips when the object is enabled. Clips longer than ten seconds become the background music.
class PlaySoundOnEnable : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::AudioClipRef> listAudioClip;
    float timeDelay = 0;

    void OnEnabled() override;

private:
    void PlayClips();
};

class PlaySoundOnDisable : public engine::Component {
public:
    void Describe(engine::Describer&);
    std::vector<engine::AudioClipRef> listAudioClip;
    void OnDisabled() override;
};

/// Plays a sound when the object is enabled, and starts the particles of the object.
class PlayOnEnable : public engine::Component {
public:
    void Describe(engine::Describer&);
    std::string soundFx; ///< a clip in content/Audio
    void OnEnabled() override;
};

/// Plays a sound when the button on the same object is pressed.
class ButtonSound : public engine::Component {
public:
    enum class ButtonSoundType { se_bt, se_bt_ok, se_bt_cancel }; ///< the names of the clips

    void Describe(engine::Describer&);
    ButtonSoundType buttonType = ButtonSoundType::se_bt;
    void OnStarted() override;

private:
    void PlayButtonSound() const;
};

/// A trigger that plays all its clips at once.
class PlaySoundTrigger : public DoTrigger {
public:
    void Describe(engine::Describer&);
    std::vector<engine::AudioClipRef> listAudioClip;
    void Trigger() override;
};

/// Does nothing. Scenes may contain it for platforms on which the sound must be set up.
class AudioSessionSetter : public NewestSingleton<AudioSessionSetter> {
public:
    void Describe(engine::Describer&);
    void OnCreated() override {}
    static void SetAudioSession() {}
};

} // namespace rvx
