/// The instruments of a song: samples, our own drums and synthesizer sounds, and voices of the cast.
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

    /// Adds all notes of a part, without effects and without adjusting their volume.
    engine::Outcome Play(const Part& part, Stereo& out);

private:
    using Notes = std::vector<TimedNote>;
    engine::Outcome PlaySampled(int program, int drumKey, Notes notes, Stereo& out);
    static engine::Outcome PlayDrum(std::string_view name, const Notes& notes, Stereo& out);
    static engine::Outcome PlayChoir(std::string_view sound, const Part& part, const Notes& notes, Stereo& out);
    static engine::Outcome PlayPatch(std::string_view name, const Notes& notes, Stereo& out);

    const Score& score;
    std::unique_ptr<Sampler> sampler; ///< created for the first part that needs it
};

} // namespace rvx::songs
