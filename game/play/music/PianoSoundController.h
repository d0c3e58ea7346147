/// Sings the notes of characters that have a voice of their own.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Routine.h"
#include "game/stage/characters/VoicePlayer.h"

#include <vector>

namespace rvx {

class PianoSoundController : public VoicePlayer {
public:
    void Describe(engine::Describer&);

    void Init() override { StopSound(); }
    void PlaySound(const BoxBaseData& note, Character& singer, int lane) override;
    void StopSound();

    void OnCreated() override { current = this; }
    void OnFrame() override;

private:
    engine::Ref<engine::AudioSource> TakeVoice();
    engine::Routine Release(engine::Ref<engine::AudioSource> voice, float length);

    std::vector<engine::Ref<engine::AudioSource>> voices; ///< active while in use
    bool isHeld = false;                                  ///< the play is paused
};

} // namespace rvx
