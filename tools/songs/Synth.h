/// The band's own electronic instruments: basses, leads, pads, plucks and bells.
#pragma once

#include "tools/songs/Sound.h"

#include <string_view>

namespace rvx::songs {

/// One instrument as numbers. Times in seconds.
struct Patch {
    const char* name;
    enum Wave { Saw, Pulse, Triangle, Sine, Bell } wave = Saw;
    int unison = 1;
    double detune = 0; ///< semitones between the outermost oscillators
    double width = 0;  ///< how far these stand apart
    double pulse = 0.5;
    double sub = 0; ///< a sine under the wave, at its pitch

    double attack = 0.002, decay = 0.2, sustain = 0.7, release = 0.08;

    double cutoff = 20000; ///< Hz at middle C, follows the pitch by half
    double sweep = 0;      ///< octaves that the cutoff opens at the start
    double sweepDecay = 0.2;
    double resonance = 0;

    double vibrato = 0; ///< semitones, after a moment
    double glide = 0;   ///< from the note before, when the notes touch
    double bellRatio = 2, bellIndex = 0, bellDecay = 0.3;
    double drive = 1;
    double gain = 1;
};

const Patch* FindPatch(std::string_view name);

/// Adds one note. `previousPitch` is where a glide begins; the pitch itself for none.
void PlayNote(const Patch& patch, const TimedNote& note, int previousPitch, Stereo& out);

} // namespace rvx::songs
