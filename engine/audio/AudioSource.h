/// A source of sound on a scene object. Falls silent when it is deactivated or destroyed.
#pragma once

#include "engine/audio/SoundSource.h"
#include "engine/object/Component.h"

namespace engine {

/// Has all functions of `SoundSource`, but they play nothing while the object is inactive.
class AudioSource : public Component, public SoundSource {
public:
    AudioSource();
    void Describe(Describer&);

    bool playOnEnable = false;

    void Play();
    void Resume();
    void PlayOneShot(AudioClipRef shotClip, float volumeFactor = 1);
    void PlayStretch(std::int64_t first, std::int64_t end, std::int64_t loopStart = 0, std::int64_t loopEnd = 0);

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
