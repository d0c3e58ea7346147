#include "game/play/music/PianoSoundController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/chart/BoxBaseData.h"
#include "game/stage/characters/Character.h"
#include "game/stage/characters/SoundFontData.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(PianoSoundController) { FIELDS(minLength, sampleRate) }

/// Never more than an octave from the recorded note: beyond that a voice no longer sounds like one.
static float PitchOf(int key, int root)
{
    int distance = key - root;
    if (distance > 12)
        distance = (distance - 1) % 12 + 1;
    else if (distance < -12)
        distance = (distance + 1) % 12 - 1;
    return std::exp2(float(distance) / 12);
}

void PianoSoundController::PlaySound(const BoxBaseData& note, Character& singer, int)
{
    if (!singer.IsVoiceEnabled() || !singer.soundFontData)
        return;
    const SoundFontData& font = *singer.soundFontData;
    const int key = note.midi + font.offsetKey;
    const SFZItem& region = font.FindRegion(key);
    const float length = note.length > 0.01f ? note.length : minLength;

    Ref<AudioSource> voice = TakeVoice();
    voice->SetClip(font.SfzClip);
    voice->SetPitch(PitchOf(key, region.RootKey()));
    voice->SetVolume(1);
    const float recorded = float(region.end - region.offset) / float(sampleRate) / voice->Pitch();
    if (length <= recorded)
        voice->PlayStretch(region.offset, region.end);
    else
        voice->PlayStretch(region.offset, region.end, region.loop_start,
                           region.loop_end > 0 ? region.loop_end : region.end);
    Start(this, Release(voice, length));
}

Ref<AudioSource> PianoSoundController::TakeVoice()
{
    for (const Ref<AudioSource>& voice : voices)
        if (!voice->GetObject().IsActive()) {
            voice->GetObject().SetActive(true);
            return voice;
        }
    return voices.emplace_back(CreateObject("Voice", &GetObject())->Add<AudioSource>());
}

Routine PianoSoundController::Release(Ref<AudioSource> voice, float length)
{
    co_await Seconds(length);
    for (float left = minLength; left > 0; left -= Time::Delta()) {
        voice->SetVolume(left / minLength);
        co_await NextFrame();
    }
    voice->GetObject().SetActive(false);
}

void PianoSoundController::StopSound()
{
    StopAll(this);
    for (const Ref<AudioSource>& voice : voices)
        voice->GetObject().SetActive(false);
}

/// Routines rest in a pause; a held note would sound on.
void PianoSoundController::OnFrame()
{
    if (isHeld == (Time::Scale() == 0))
        return;
    isHeld = !isHeld;
    for (const Ref<AudioSource>& voice : voices)
        isHeld ? voice->Pause() : voice->Resume();
}

} // namespace rvx
