/// A keyboard of voices: sings the notes of characters that have one of their own, and plays others on instruments.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Routine.h"
#include "game/stage/characters/VoicePlayer.h"

#include <vector>

namespace rvx {

class PianoSoundController : public VoicePlayer {
public:
    static constexpr int START_INDEX_NOTE = 21, END_INDEX_NOTE = 108; ///< MIDI notes of a piano

    void Describe(engine::Describer&);

    engine::AudioClipRef Instrument1;                    ///< a middle C: for what has no sound of its own
    engine::AudioClipRef listPianoNotes;                 ///< all 88 one after the other, equally long
    std::vector<engine::AudioClipRef> customInstruments; ///< by lane
    std::vector<int> InstOffsets{48, 50, 52, 54};        ///< by lane: the note that its instrument was recorded at

    void Init() override { StopSound(); }
    void PlaySound(const BoxBaseData& note, engine::Ref<Character> singer, int lane) override;
    void playSound(int note, float length, float volume); ///< on the piano
    void StopSound();
    /// Four, or it takes the usual ones.
    void SetInstOffsets(const std::vector<int>& offsets);

    void OnCreated() override { current = this; }
    void OnFrame() override;

private:
    using Voice = engine::Ref<engine::AudioSource>;

    void PlaySoundFont(const BoxBaseData& note, Character& singer);
    void PlayInstrument(const BoxBaseData& note, size_t lane);
    Voice TakeVoice(engine::AudioClipRef clip, float semitones, float volume);
    engine::Routine Release(Voice voice, float length);

    std::vector<Voice> voices; ///< active while in use
    bool isHeld = false;       ///< the play is paused
};

} // namespace rvx
