/// Sampled instruments out of Debian's free soundfont, numbered as General MIDI has them.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Sound.h"

#include <memory>
#include <string>

namespace rvx::songs {

class Sampler {
public:
    /// The soundfont is 148 MB: one sampler serves all parts.
    static engine::Result<std::unique_ptr<Sampler>> Open(const std::string& soundfont);
    ~Sampler();

    /// `program` 0 to 127; in the drum bank it is a kit.
    engine::Outcome Play(int program, bool drums, const std::vector<TimedNote>& notes, Stereo& out);

private:
    Sampler();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace rvx::songs
