/// Plays the sounds of single notes: with the voice of a character that has one, else with instruments.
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

    engine::AudioClipRef Instrument1;                    ///< a middle C, for notes without a sound of their own
    engine::AudioClipRef listPianoNotes;                 ///< one clip with all 88 notes in a row, equally long
    std::vector<engine::AudioClipRef> customInstruments; ///< by lane
    /// By lane: the MIDI note at which its instrument was recorded.
    std::vector<int> InstOffsets{48, 50, 52, 54};

    void Init() override { StopSound(); }
    void PlaySound(const BoxBaseData& note, engine::Ref<Character> singer, int lane) override;
    void playSound(int note, float length, float volume); ///< plays a note of the piano
    void StopSound();
    /// If there aren't four offsets, default ones are used.
    void SetInstOffsets(const std::vector<int>& offsets);

    void OnCreated() override { current = this; }
    void OnFrame() override;

private:
    using Voice = engine::Ref<engine::AudioSource>;

    void PlaySoundFont(const BoxBaseData& note, Character& singer);
    void PlayInstrument(const BoxBaseData& note, size_t lane);
    Voice TakeVoice(engine::AudioClipRef clip, float semitones, float volume);
    engine::Routine Release(Voice voice, float length);

    std::vector<Voice> voices; ///< their objects are active while they are in use
    bool isHeld = false;       ///< the sounds are paused, because the play is
};

} // namespace rvx
