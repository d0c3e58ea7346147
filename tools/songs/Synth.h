/// The band's own electronic instruments: basses, leads, pads, plucks and bells.
#pragma once

#include "tools/songs/Sound.h"

#include <string_view>

namespace rvx::songs {

/// The settings of one instrument. Times are in seconds.
struct Patch {
    const char* name;
    enum Wave { Saw, Pulse, Triangle, Sine, Bell } wave = Saw;
    int unison = 1;
    double detune = 0; ///< semitones between the outermost oscillators
    double width = 0;  ///< how far they are spread to the left and right, from 0 to 1
    double pulse = 0.5;
    double sub = 0; ///< level of an added sine wave with the same pitch

    double attack = 0.002, decay = 0.2, sustain = 0.7, release = 0.08;

    double cutoff = 20000; ///< Hz at middle C; rises half as fast as the pitch
    double sweep = 0;      ///< octaves by which the cutoff is higher at the start
    double sweepDecay = 0.2;
    double resonance = 0;

    double vibrato = 0; ///< semitones; begins after a quarter of a second
    double glide = 0;   ///< time to slide from the note before, if the notes touch
    double bellRatio = 2, bellIndex = 0, bellDecay = 0.3;
    double drive = 1;
    double gain = 1;
};

const Patch* FindPatch(std::string_view name);

/// Adds one note. `previousPitch` is the pitch at which a glide begins, or the note's own pitch for no glide.
void PlayNote(const Patch& patch, const TimedNote& note, int previousPitch, Stereo& out);

} // namespace rvx::songs
