/*
 * Mixes the playing clips into interleaved stereo, in parts of at most PartFrames. Each voice
 * reads its clip around the playhead, is resampled and added with its own gain; then the sum is
 * limited and scaled by the overall volume. Volume changes are ramps measured against mixedFrames,
 * the count of frames mixed so far. A voice that is ended or displaced moves to the fading list,
 * where its ramp to silence finishes while its place is free again. Ids identify voices to the
 * caller, and id 0 marks a free place.
 */
#include "engine/audio/Voices.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr int RampFrames = 128; // 2.7 ms

} // namespace

// Interpolates linearly during the ramp. From 1 to 0 with start 1000, frame 1032 gives 1 - 32 /
// 128 = 0.75.
float Voices::Gain::At(std::int64_t output) const
{
    return IsSteadyAt(output) ? to : from + (to - from) * static_cast<float>(output - start) / RampFrames;
}

bool Voices::Gain::IsSteadyAt(std::int64_t output) const { return from == to || output >= start + RampFrames; }

// Returns the id of the new voice, or 0 if no place could be found, in which case the clip isn't
// played. A soft beginning ramps up from silence, otherwise the gain is steady from the first
// frame.
std::uint64_t Voices::Begin(AudioClipRef clip, const Playhead& head, float volume, bool softly, bool isOneShot)
{
    Voice* place = FindPlace();
    if (!place)
        return 0;
    *place = {++lastId, std::move(clip), head, {softly ? 0 : volume, volume, mixedFrames}, isOneShot};
    return lastId;
}

void Voices::SetHead(std::uint64_t id, const Playhead& head)
{
    if (Voice* voice = Find(id))
        voice->head = head;
}

void Voices::SetVolume(std::uint64_t id, float volume)
{
    Voice* voice = Find(id);
    // Setting the same target again must not restart a ramp that is under way.
    if (voice && voice->gain.to != volume)
        voice->gain.MoveTo(volume, mixedFrames);
}

bool Voices::End(std::uint64_t id)
{
    Voice* voice = Find(id);
    if (voice)
        FadeOut(*voice);
    return voice != nullptr;
}

Voices::Voice* Voices::Find(std::uint64_t id)
{
    auto found = std::find_if(voices.begin(), voices.end(), [id](const Voice& voice) { return voice.id == id; });
    // Free places have id 0 too, so a search for 0 would find one of them.
    return id == 0 || found == voices.end() ? nullptr : &*found;
}

// Prefers a free place. If there is none, the one-shot with the lowest id, which is the oldest,
// has to give way. Other voices are not displaced, so the result may be null.
Voices::Voice* Voices::FindPlace()
{
    Voice* oldest = nullptr;
    for (Voice& voice : voices) {
        if (voice.id == 0)
            return &voice;
        if (voice.isOneShot && (!oldest || voice.id < oldest->id))
            oldest = &voice;
    }
    if (oldest)
        FadeOut(*oldest);
    return oldest;
}

void Voices::FadeOut(Voice& voice)
{
    // The ramp must be set before the voice is moved, so that the copy in the fading list carries
    // it.
    voice.gain.MoveTo(0, mixedFrames);
    fading.push_back(std::move(voice));
    voice.id = 0;
}

// Mix only sets the id of an ended voice to 0. Its clip is released here.
void Voices::ForgetEnded()
{
    std::erase_if(fading, [this](const Voice& voice) { return voice.gain.IsSteadyAt(mixedFrames); });
    for (Voice& voice : voices)
        if (voice.id == 0)
            voice.clip.reset();
}

void Voices::Mix(float* stereo, int frames)
{
    std::fill_n(stereo, frames * 2, 0.0f);
    while (frames > 0) {
        int part = std::min(frames, PartFrames);
        for (Voice& voice : voices)
            if (voice.id != 0 && !MixVoice(voice, stereo, part))
                voice.id = 0;
        for (Voice& voice : fading)
            if (!voice.gain.IsSteadyAt(mixedFrames))
                MixVoice(voice, stereo, part);
        Limit(stereo, part);
        ApplyVolume(stereo, part); // last, so that nothing is louder than the player's volume
        mixedFrames += part;
        stereo += part * 2;
        frames -= part;
    }
}

/// Adds a voice to the mix. Returns false if it ends within these frames.
bool Voices::MixVoice(const Voice& voice, float* stereo, int frames)
{
    const Playhead& head = voice.head;
    int count = frames;
    // Checks the last frame of this part. If the clip ends earlier, only the frames before its end
    // are mixed: with 10 clip frames left and step 3, ceil(10 / 3) = 4 frames, at offsets 0, 3, 6
    // and 9.
    if (head.HasEndedAt(static_cast<double>(mixedFrames + frames - 1))) {
        double left = (static_cast<double>(head.end) - head.Unrolled(static_cast<double>(mixedFrames))) / head.step;
        count = std::clamp(static_cast<int>(std::ceil(left)), 0, frames);
    }
    // Faster playback needs more clip frames for each output frame, so fewer are made at once: at
    // step 4, a quarter of ClipFrames, within the limits.
    int atOnce = std::clamp(static_cast<int>(ClipFrames / std::max(head.step, 1.0)), 1, PartFrames);
    for (int done = 0; done < count;) {
        int part = std::min(count - done, atOnce);
        std::int64_t output = mixedFrames + done;
        double position = head.Unrolled(static_cast<double>(output));
        double whole = std::floor(position);
        double fraction = position - whole;
        // The resampler also needs neighbours of each position, so reading starts Before frames
        // early. With fraction 0.5, part 4 and step 2, the last position is 6.5, which makes 6 +
        // Taps frames.
        ReadClip(voice, static_cast<std::int64_t>(whole) - Resampler::Before,
                 static_cast<int>(fraction + (part - 1) * head.step) + Resampler::Taps);
        resampler.Run(clipSamples.data(), fraction, head.step, voiceSamples.data(), part);

        float* mixed = stereo + done * 2;
        if (voice.gain.IsSteadyAt(output)) {
            const float volume = voice.gain.to;
            for (int i = 0; i < part * 2; ++i)
                mixed[i] += voiceSamples[i] * volume;
        } else {
            // Two samples belong to one frame, hence i / 2.
            for (int i = 0; i < part * 2; ++i)
                mixed[i] += voiceSamples[i] * voice.gain.At(output + i / 2);
        }
        done += part;
    }
    return count == frames;
}

void Voices::ReadClip(const Voice& voice, std::int64_t first, int count)
{
    float* output = clipSamples.data();
    while (count > 0) {
        std::int64_t from = voice.head.Wrap(first);
        // A looping read is split at the loop's end. With loopEnd 1000, 5 frames from 998 on
        // become a run of 2, and Wrap then places the remaining 3.
        int run =
            voice.head.Loops() ? static_cast<int>(std::min<std::int64_t>(count, voice.head.loopEnd - from)) : count;
        if (decodesItself)
            voice.clip->Prepare(from, run);
        voice.clip->Read(from, run, output);
        output += run * 2;
        first += run;
        count -= run;
    }
}

void Voices::ApplyVolume(float* stereo, int frames)
{
    if (ofAll.IsSteadyAt(mixedFrames) && ofAll.to == 1)
        return;
    for (int i = 0; i < frames * 2; ++i)
        stereo[i] *= ofAll.At(mixedFrames + i / 2);
}

/// Turns the whole mix down as soon as it would clip, and slowly up again. A mix that doesn't clip stays unchanged.
void Voices::Limit(float* stereo, int frames)
{
    constexpr float Ceiling = 0.99f;
    constexpr float Release = 1 / (0.1f * 48000); // a tenth of a second

    for (int i = 0; i < frames * 2; i += 2) {
        float peak = std::max(std::abs(stereo[i]), std::abs(stereo[i + 1]));
        // Recovers by 1/4800 of the remaining distance in each frame. This would only approach 1,
        // so it jumps there when close.
        limit = limit > 0.9999f ? 1 : limit + (1 - limit) * Release;
        // Checked after the recovery, so that it can't lift a peak over the ceiling. A peak of
        // 1.98 sets the limit to 0.5. Both channels share it, which keeps their balance.
        if (peak * limit > Ceiling)
            limit = Ceiling / peak;
        if (limit < 1) {
            stereo[i] *= limit;
            stereo[i + 1] *= limit;
        }
    }
}

} // namespace engine
