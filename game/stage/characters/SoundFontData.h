/// The voice of a character: one sound that contains all notes, and a list that tells where each note is.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/scene/Package.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

/// One part of the sound. The fields have the same names as in the list.
struct SFZItem {
    void Describe(engine::Describer&);

    int key = -1; ///< MIDI note; -1 is none
    int lokey = 0, hikey = 0;
    int pan = 0;
    std::string loop_mode;
    int pitch_keycenter = 0; ///< used if there is no key; 0 is none
    std::string region_label;
    int tune = 0;
    int offset = 0, end = 0; ///< frames of the sound, in its own rate
    int loop_start = 0, loop_end = 0;
    std::string sample;
    int lfo06_wave = 0, lfo06_pitch = 0, lfo06_pitch_oncc129 = 0, lfo06_pitch_oncc1 = 0;
    std::string lfo06_freq;
    int amplitude_oncc11 = 0, amplitude_curvecc11 = 0;

    int RootKey() const { return key != -1 ? key : pitch_keycenter; }
};

class SoundFontData {
public:
    /// Returns an error if the list can't be read or contains nothing to play.
    static engine::Result<std::shared_ptr<SoundFontData>> Make(engine::AudioClipRef clip,
                                                               std::shared_ptr<engine::TextAsset> list);

    std::vector<SFZItem> Items; ///< by key
    int averageKey = 0;
    int offsetKey = 0; ///< whole octaves, added to the notes of a chart
    engine::AudioClipRef SfzClip;
    std::shared_ptr<engine::TextAsset> SfzTextAsset;
    int sampleRate = 48000; ///< of the positions in the list

    /// Shifts the voice by whole octaves, close to the average pitch of a chart.
    void SetKeyOffset(int averageOfChart) { offsetKey = (averageKey - averageOfChart) / 12 * 12; }
    /// Returns the part to play for a note. `offsetKey` must have been added to the note.
    const SFZItem& FindRegion(int note) const;
};

} // namespace rvx
