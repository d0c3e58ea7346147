/// All sounds that play at this moment, and how they are mixed to one stereo signal. Has no locks of its own: the mixer
/// guards it.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Playhead.h"
#include "engine/audio/Resampler.h"

#include <array>

namespace engine {

class Voices {
public:
    static constexpr std::size_t Most = 64;

    /// Returns the number of frames mixed so far. Changes apply from the next frame on.
    std::int64_t MixedFrames() const { return mixedFrames; }

    /// Starts a voice and returns its number. If all places are in use, ends the oldest one-shot, or returns 0 if there
    /// is no one-shot. With `softly`, the voice fades in.
    std::uint64_t Begin(AudioClipRef clip, const Playhead& head, float volume, bool softly, bool isOneShot);
    // These functions ignore the numbers of voices that have already ended.
    void SetHead(std::uint64_t id, const Playhead& head);
    void SetVolume(std::uint64_t id, float volume);
    bool End(std::uint64_t id); ///< false if it had already ended
    void SetVolumeOfAll(float volume) { ofAll.MoveTo(volume, mixedFrames); }

    void Mix(float* stereo, int frames);
    /// Releases the clips of voices that have ended. Not for the audio thread, because this may free memory.
    void ForgetEnded();

    /// If true, missing parts of clips are decoded during the mixing. False while another thread decodes in advance,
    /// because a device can't wait.
    bool decodesItself = true;

    template<class F> void ForEach(F&& use) const
    {
        for (const Voice& voice : voices)
            if (voice.id != 0)
                use(voice.clip, voice.head);
    }

private:
    /// A linear fade from one volume to another, because a sudden change is heard as a click.
    struct Gain {
        float from = 0, to = 0;
        std::int64_t start = 0;

        float At(std::int64_t output) const;
        bool IsSteadyAt(std::int64_t output) const;
        void MoveTo(float target, std::int64_t output) { *this = {At(output), target, output}; }
    };
    struct Voice {
        std::uint64_t id = 0; ///< 0 marks a free place
        AudioClipRef clip;
        Playhead head;
        Gain gain;
        bool isOneShot = false;
    };

    Voice* Find(std::uint64_t id);
    Voice* FindPlace();
    void FadeOut(Voice& voice);
    bool MixVoice(const Voice& voice, float* stereo, int frames);
    void ReadClip(const Voice& voice, std::int64_t first, int count);
    void ApplyVolume(float* stereo, int frames);
    void Limit(float* stereo, int frames);

    static constexpr int ClipFrames = 4096; ///< read from a clip at once
    static constexpr int PartFrames = 512;  ///< mixed at once

    std::int64_t mixedFrames = 0;
    std::array<Voice, Most> voices;
    std::vector<Voice> fading; ///< voices that were stopped or moved, while they fade out
    std::uint64_t lastId = 0;
    Gain ofAll{1, 1, 0};
    float limit = 1;
    Resampler resampler;
    std::array<float, (ClipFrames + Resampler::Taps + 1) * 2> clipSamples;
    std::array<float, PartFrames * 2> voiceSamples;
};

} // namespace engine
