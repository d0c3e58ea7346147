/// Sounds of scene objects: when they appear, when they go, and when a button is tapped.
#pragma once

#include "engine/audio/AudioClip.h"
#include "game/core/DoTrigger.h"
#include "game/core/Singleton.h"

#include <string>
#include <vector>

namespace rvx {

/// Clips of more than ten seconds become the background music.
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

/// Starts the particles of its object too.
class PlayOnEnable : public engine::Component {
public:
    void Describe(engine::Describer&);
    std::string soundFx; ///< a clip in content/Audio
    void OnEnabled() override;
};

/// For the object of a button.
class ButtonSound : public engine::Component {
public:
    enum class ButtonSoundType { se_bt, se_bt_ok, se_bt_cancel }; ///< named like their clips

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

/// Stands in scenes for platforms whose sound must be set up. Here nothing is to do.
class AudioSessionSetter : public NewestSingleton<AudioSessionSetter> {
public:
    void Describe(engine::Describer&);
    void OnCreated() override {}
    static void SetAudioSession() {}
};

} // namespace rvx
