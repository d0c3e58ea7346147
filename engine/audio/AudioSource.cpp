/*
 * Ties sound to the state of a component: the functions that start sound pass the call on to
 * `SoundSource` only while `IsRunning` is true, and disabling the component stops it.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/SceneSound.h"
#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(AudioSource)
{
    OPEN_CLASS()
    FIELDS(clip, volume, gain, pitch, loop, playOnEnable)
    OPEN(Play, Pause, Resume, Stop, SetClip, SetVolume, SetPitch, SetLoop)
}

AudioSource::AudioSource() : SoundSource(SceneSound::Get().mixer) {}

void AudioSource::Play()
{
    // A call that comes too early is dropped, not kept for later.
    if (IsRunning())
        SoundSource::Play();
}

void AudioSource::Resume()
{
    if (IsRunning())
        SoundSource::Resume();
}

void AudioSource::PlayOneShot(AudioClipRef shotClip, float volumeFactor)
{
    if (IsRunning())
        SoundSource::PlayOneShot(std::move(shotClip), volumeFactor);
}

void AudioSource::PlayStretch(std::int64_t first, std::int64_t end, std::int64_t loopStart, std::int64_t loopEnd)
{
    if (IsRunning())
        SoundSource::PlayStretch(first, end, loopStart, loopEnd);
}

void AudioSource::OnEnabled()
{
    if (playOnEnable)
        Play();
}

// Enabling the object again doesn't resume the sound; with `playOnEnable`, `Play` is called anew.
void AudioSource::OnDisabled() { Stop(); }

} // namespace engine
