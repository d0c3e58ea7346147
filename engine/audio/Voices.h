/// All that sounds at this moment, and how it becomes one stereo signal. Knows no threads: the mixer guards it.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Playhead.h"
#include "engine/audio/Resampler.h"

#include <array>

namespace engine {

class Voices {
public:
    static constexpr std::size_t Most = 64;

    /// Frames mixed so far. Every change takes effect with the next one.
    std::int64_t MixedFrames() const { return mixedFrames; }

    /// Returns the voice's number, 0 when there is no room even after silencing the oldest one-shot.
    std::uint64_t Begin(AudioClipRef clip, const Playhead& head, float volume, bool softly, bool isOneShot);
    // An unknown number is none of our voices any more, and that is fine.
    void SetHead(std::uint64_t id, const Playhead& head);
    void SetVolume(std::uint64_t id, float volume);
    bool End(std::uint64_t id); ///< false when it has come to its end before
    void SetVolumeOfAll(float volume) { ofAll.MoveTo(volume, mixedFrames); }

    void Mix(float* stereo, int frames);
    /// Lets go of the clips of what has ended. Not for the audio thread, since it may free memory.
    void ForgetEnded();

    /// Decode what is missing while mixing. Off when another thread decodes ahead, since a device can't wait.
    bool decodesItself = true;

    template<class F> void ForEach(F&& use) const
    {
        for (const Voice& voice : voices)
            if (voice.id != 0)
                use(voice.clip, voice.head);
    }

private:
    /// A straight way from one volume to another, so that no change clicks.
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
    void TurnDown(float* stereo, int frames);
    void Limit(float* stereo, int frames);

    static constexpr int ClipFrames = 4096; ///< read from a clip at once
    static constexpr int PartFrames = 512;  ///< mixed at once

    std::int64_t mixedFrames = 0;
    std::array<Voice, Most> voices;
    std::vector<Voice> fading; ///< what was stopped or moved, in its last milliseconds
    std::uint64_t lastId = 0;
    Gain ofAll{1, 1, 0};
    float limit = 1;
    Resampler resampler;
    std::array<float, (ClipFrames + Resampler::Taps + 1) * 2> clipSamples;
    std::array<float, PartFrames * 2> voiceSamples;
};

} // namespace engine
