/*
 * Turns the calls of the game into the state of Playback objects, one for the main clip and one
 * for each one-shot. The functions here produce no sound: they change that state and mark both the
 * source and the mixer as changed. The field clip is what was asked for, while main.clip is what
 * the playback holds, and HoldClip brings them together before the main clip is used. FollowOutput
 * later compares the playbacks with the mixer's output position and retires those that have ended.
 */
#include "engine/audio/SoundSource.h"

#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>

namespace engine {

SoundSource::SoundSource(Mixer& mixer) : mixer(mixer) { mixer.Add(this); }

SoundSource::~SoundSource() { mixer.Remove(this); }

void SoundSource::Changed()
{
    changed = true;
    mixer.changed = true;
}

/// Takes over a clip that was set directly in the field. Returns false if there is no clip.
bool SoundSource::HoldClip()
{
    // Comparing the clips keeps the position when nothing was replaced. The loop has to be set
    // again because its end depends on the length of the clip.
    if (main.clip != clip) {
        main.Hold(clip);
        SetLoop(loop);
    }
    return clip != nullptr;
}

void SoundSource::SetClip(AudioClipRef newClip)
{
    clip = std::move(newClip);
    main.state = Playback::State::Stopped;
    main.Hold(clip);
    endedByItself = false;
    SetLoop(loop);
}

void SoundSource::Play()
{
    // Calling this for a clip that is already playing doesn't restart it. A paused or stopped clip
    // starts at startFrame.
    if (HoldClip() && main.state != Playback::State::Playing) {
        main.state = Playback::State::Playing;
        main.MoveTo(main.startFrame);
        endedByItself = false;
    }
    // The main clip is no longer paused at this point, so this continues only one-shots, and it
    // marks the change.
    Resume();
}

void SoundSource::Pause()
{
    // Read once, so that the clip and all one-shots rest at the same moment of the output.
    double output = mixer.OutputFrame();
    if (main.state == Playback::State::Playing)
        main.RestAt(output, Playback::State::Paused);
    for (Playback& shot : shots)
        if (shot.state == Playback::State::Playing)
            shot.RestAt(output, Playback::State::Paused);
    Changed();
}

void SoundSource::Resume()
{
    auto resume = [](Playback& playback) {
        if (playback.state == Playback::State::Paused) {
            playback.state = Playback::State::Playing;
            playback.MoveTo(playback.startFrame);
        }
    };
    resume(main);
    std::for_each(shots.begin(), shots.end(), resume);
    Changed();
}

void SoundSource::Stop()
{
    main.state = Playback::State::Stopped;
    main.Hold(clip);
    for (Playback& shot : shots)
        shot.state = Playback::State::Stopped;
    endedByItself = false;
    SetLoop(loop);
}

bool SoundSource::IsPlaying() const
{
    auto plays = [](const Playback& playback) { return playback.state == Playback::State::Playing; };
    return plays(main) || std::any_of(shots.begin(), shots.end(), plays);
}

double SoundSource::Time() const
{
    return main.clip ? main.PositionAt(mixer.OutputFrame()) / main.clip->SampleRate() : 0;
}

double SoundSource::SetTime(double seconds)
{
    if (!HoldClip())
        return 0;
    // Negative values and NaN fail the comparison and become 0. In a clip of 3 seconds, 5 becomes
    // 3.
    double inside = seconds > 0 ? std::min(seconds, main.clip->Length()) : 0;
    main.MoveTo(std::llround(inside * main.clip->SampleRate()));
    endedByItself = false;
    Changed();
    return Time();
}

void SoundSource::SetLoop(bool newLoop)
{
    loop = newLoop;
    main.loopStart = 0;
    // Equal bounds mean that nothing is repeated.
    main.loopEnd = loop && main.clip ? main.clip->Frames() : 0;
    Changed();
}

void SoundSource::SetVolume(float newVolume)
{
    volume = std::isfinite(newVolume) ? newVolume : 0;
    Changed();
}

void SoundSource::SetPitch(float newPitch)
{
    constexpr float Highest = 64;
    // NaN and negative values give 0.
    pitch = newPitch > 0 ? std::min(newPitch, Highest) : 0;
    Changed();
}

void SoundSource::PlayOneShot(AudioClipRef shotClip, float volumeFactor)
{
    if (!shotClip)
        return;
    Playback& shot = shots.emplace_back();
    shot.state = Playback::State::Playing;
    shot.volume = std::isfinite(volumeFactor) ? volumeFactor : 0;
    shot.Hold(std::move(shotClip));
    Changed();
}

void SoundSource::PlayStretch(std::int64_t first, std::int64_t end, std::int64_t loopStart, std::int64_t loopEnd)
{
    if (!HoldClip())
        return;
    std::int64_t frames = main.clip->Frames();
    main.state = Playback::State::Playing;
    main.first = std::clamp<std::int64_t>(first, 0, frames);
    // The end can't lie before the start: in a clip of 1000 frames, first 400 and end 200 give the
    // empty stretch [400, 400).
    main.end = std::clamp(end, main.first, frames);
    main.loopStart = std::clamp<std::int64_t>(loopStart, 0, frames);
    main.loopEnd = std::clamp<std::int64_t>(loopEnd, 0, frames);
    main.MoveTo(main.first);
    endedByItself = false;
    Changed();
}

void SoundSource::FollowOutput()
{
    double output = mixer.OutputFrame();
    if (main.HasEndedAt(output)) {
        main.state = Playback::State::Stopped;
        main.Hold(clip);
        SetLoop(loop); // PlayStretch may have set another loop
        // Set here and nowhere else. Stopping, starting, moving or replacing the clip clears it.
        endedByItself = true;
    }
    std::erase_if(shots, [output](const Playback& shot) { return shot.HasEndedAt(output); });
}

} // namespace engine
