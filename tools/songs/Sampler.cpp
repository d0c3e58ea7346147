/*
 * Plays lists of timed notes with FluidSynth and writes the sound straight into a stereo buffer.
 * Open creates the synthesizer and loads the soundfont once; Play then turns notes into sorted on
 * and off events and renders the stretches between them. Play resets the synthesizer first, so
 * that notes of an earlier call don't sound on.
 */
#include "tools/songs/Sampler.h"

#include <algorithm>
#include <fluidsynth.h>
#include <fmt/format.h>

namespace rvx::songs {

struct Sampler::State {
    fluid_settings_t* settings = new_fluid_settings();
    fluid_synth_t* synth = nullptr;
    int font = -1;

    ~State()
    {
        // The synthesizer uses the settings, so it is deleted before them.
        if (synth)
            delete_fluid_synth(synth);
        delete_fluid_settings(settings);
    }
};

Sampler::Sampler() : state(std::make_unique<State>()) {}
Sampler::~Sampler() = default;

engine::Result<std::unique_ptr<Sampler>> Sampler::Open(const std::string& soundfont)
{
    std::unique_ptr<Sampler> sampler(new Sampler);
    State& s = *sampler->state;
    fluid_settings_setnum(s.settings, "synth.sample-rate", sampleRate);
    fluid_settings_setint(s.settings, "synth.reverb.active", 0);
    fluid_settings_setint(s.settings, "synth.chorus.active", 0);
    fluid_settings_setnum(s.settings, "synth.gain", 0.6);
    fluid_settings_setint(s.settings, "synth.cpu-cores", 1);
    s.synth = new_fluid_synth(s.settings);
    // Without a synthesizer the font also counts as missing, so one check covers both failures.
    s.font = s.synth ? fluid_synth_sfload(s.synth, soundfont.c_str(), 1) : -1;
    if (s.font < 0)
        return engine::Error{"cannot load the soundfont " + soundfont};
    fluid_synth_set_interp_method(s.synth, -1, FLUID_INTERP_7THORDER);
    return sampler;
}

engine::Outcome Sampler::Play(int program, bool drums, const std::vector<TimedNote>& notes, Stereo& out)
{
    struct Event {
        size_t frame;
        bool on;
        int pitch, velocity;
    };
    std::vector<Event> events;
    for (const TimedNote& note : notes) {
        // At least 1, because MIDI takes a velocity of 0 as the end of the note. 0.78 becomes 92.
        int velocity = std::clamp(static_cast<int>(note.velocity * 118), 1, 127);
        size_t start = static_cast<size_t>(note.start * sampleRate + 0.5);
        // Ends the note slightly early, so that a repeated note is struck again.
        size_t end = static_cast<size_t>((note.start + std::max(0.02, note.length - 0.004)) * sampleRate + 0.5);
        events.push_back({start, true, note.pitch, velocity});
        events.push_back({end, false, note.pitch, 0});
    }
    // At the same frame, ends come before starts, because false sorts before true. Otherwise the
    // end of a note could stop the next one of the same pitch.
    std::ranges::stable_sort(events, {}, [](const Event& e) { return std::pair(e.frame, e.on); });

    constexpr int melodicChannel = 0, drumChannel = 9;
    int channel = drums ? drumChannel : melodicChannel;
    fluid_synth_system_reset(state->synth);
    if (fluid_synth_program_select(state->synth, channel, state->font, drums ? 128 : 0, program) != FLUID_OK)
        return engine::Error{fmt::format("the soundfont has no program {}", program)};

    size_t frame = 0;
    auto advance = [&](size_t to) {
        if (to <= frame)
            return;
        fluid_synth_write_float(state->synth, static_cast<int>(to - frame), out.left.data() + frame, 0, 1,
                                out.right.data() + frame, 0, 1);
        frame = to;
    };
    for (const Event& event : events) {
        advance(std::min(event.frame, out.Frames()));
        if (event.on)
            fluid_synth_noteon(state->synth, channel, event.pitch, event.velocity);
        else
            fluid_synth_noteoff(state->synth, channel, event.pitch);
    }
    // Renders what is left behind the last event, where notes can still fade.
    advance(out.Frames());
    return engine::Done{};
}

} // namespace rvx::songs
