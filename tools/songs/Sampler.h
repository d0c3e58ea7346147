/// Plays the sampled instruments of Debian's free soundfont, which have the numbers of General MIDI.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Sound.h"

#include <memory>
#include <string>

namespace rvx::songs {

class Sampler {
public:
    /// Loads the soundfont. It has 148 MB, so all parts should share one sampler.
    static engine::Result<std::unique_ptr<Sampler>> Open(const std::string& soundfont);
    ~Sampler();

    /// Plays the notes into `out`, and overwrites what it contains. `program` is an instrument from 0 to 127, or a drum
    /// kit if `drums` is true.
    engine::Outcome Play(int program, bool drums, const std::vector<TimedNote>& notes, Stereo& out);

private:
    Sampler();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace rvx::songs
