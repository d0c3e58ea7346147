/// The instruments of a song, whatever they are made of: samples, drums and patches of ours, voices of the cast.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Sampler.h"
#include "tools/songs/Score.h"
#include "tools/songs/Sound.h"

#include <memory>
#include <string_view>
#include <vector>

namespace rvx::songs {

class Band {
public:
    explicit Band(const Score& whole) : score(whole) {}

    /// Adds all notes of a part, dry and as loud as they come.
    engine::Outcome Play(const Part& part, Stereo& out);

private:
    using Notes = std::vector<TimedNote>;
    engine::Outcome PlaySampled(int program, int drumKey, Notes notes, Stereo& out);
    static engine::Outcome PlayDrum(std::string_view name, const Notes& notes, Stereo& out);
    static engine::Outcome PlayChoir(std::string_view sound, const Part& part, const Notes& notes, Stereo& out);
    static engine::Outcome PlayPatch(std::string_view name, const Notes& notes, Stereo& out);

    const Score& score;
    std::unique_ptr<Sampler> sampler; ///< opened for the first sampled part
};

} // namespace rvx::songs
