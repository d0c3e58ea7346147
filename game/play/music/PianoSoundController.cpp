/*
 * Plays notes on a pool of audio sources. A note determines a clip and a pitch, TakeVoice supplies
 * a free voice set up with them, and once it plays, the Release routine ends it and returns it to
 * the pool. Whether a voice is in use is recorded only by the active state of its object, which
 * TakeVoice, Release and StopSound all change. While the time scale is 0, OnFrame holds the
 * voices.
 */
#include "game/play/music/PianoSoundController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/chart/BoxBaseData.h"
#include "game/stage/characters/Character.h"
#include "game/stage/characters/SoundFontData.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(PianoSoundController) { FIELDS(minLength, sampleRate, Instrument1, listPianoNotes, customInstruments) }

void PianoSoundController::SetInstOffsets(const std::vector<int>& offsets)
{
    // PlayInstrument indexes this list by lanes 0 to 3, so a list of another size is replaced as a
    // whole.
    InstOffsets = offsets.size() == 4 ? offsets : std::vector{60, 62, 64, 66};
}

void PianoSoundController::PlaySound(const BoxBaseData& note, Ref<Character> singer, int lane)
{
    // Without a singer whose voice is enabled and who has a sound font, the lane selects the
    // instrument. Its lowest two bits count, so lane 5 plays as lane 1.
    if (singer && singer->IsVoiceEnabled() && singer->soundFontData)
        PlaySoundFont(note, *singer);
    else
        PlayInstrument(note, size_t(lane & 3));
}

// The three kinds of notes

/// Returns the distance in semitones, limited to an octave by leaving out whole octaves. A voice that is shifted
/// further no longer sounds like one.
static int FoldedDistance(int key, int root)
{
    const int distance = key - root;
    // Taking 1 off before the remainder and adding it afterwards keeps whole octaves at 12 instead
    // of 0: 14 becomes 2, but 24 becomes 12. Below -12 the signs are mirrored, as the remainder of
    // a negative number is negative.
    if (distance > 12)
        return (distance - 1) % 12 + 1;
    return distance < -12 ? (distance + 1) % 12 - 1 : distance;
}

void PianoSoundController::PlaySoundFont(const BoxBaseData& note, Character& singer)
{
    const SoundFontData& font = *singer.soundFontData;
    const int key = note.midi + font.offsetKey;
    const SFZItem& region = font.FindRegion(key);
    const float length = note.length > 0.01f ? note.length : minLength;

    const Voice voice = TakeVoice(font.SfzClip, float(FoldedDistance(key, region.RootKey())), 1);
    // Seconds that the region lasts at the pitch TakeVoice has just set. One second of samples
    // played an octave up lasts only 0.5, so a note of 0.8 seconds needs the loop.
    const float recorded = float(region.end - region.offset) / float(font.sampleRate) / voice->Pitch();
    if (length <= recorded)
        voice->PlayStretch(region.offset, region.end);
    else
        voice->PlayStretch(region.offset, region.end, region.loop_start,
                           region.loop_end > 0 ? region.loop_end : region.end);
    Start(this, Release(voice, length));
}

void PianoSoundController::PlayInstrument(const BoxBaseData& note, size_t lane)
{
    AudioClipRef clip;
    if (!customInstruments.empty())
        clip = lane < customInstruments.size() ? customInstruments[lane] : Instrument1;
    const Voice voice = TakeVoice(clip, float(note.midi - InstOffsets[lane]), 1);
    voice->Play();
    Start(this, Release(voice, note.length));
}

void PianoSoundController::playSound(int note, float length, float volume)
{
    constexpr int Keys = END_INDEX_NOTE - START_INDEX_NOTE + 1, InstrumentBase = 105;
    if (note >= START_INDEX_NOTE && note <= END_INDEX_NOTE && listPianoNotes) {
        // Multiplies before dividing, so that the rounding error of one key isn't multiplied by
        // the key's number. With 8800 frames, note 60 is key 39 and plays frames 3900 to 4000.
        const int64_t first = listPianoNotes->Frames() * (note - START_INDEX_NOTE) / Keys;
        const Voice voice = TakeVoice(listPianoNotes, 0, volume);
        voice->PlayStretch(first, first + listPianoNotes->Frames() / Keys);
        return void(Start(this, Release(voice, length)));
    }
    LogWarning("PLAY UNWANT NOTE ID {}", note);
    const Voice voice = TakeVoice(Instrument1, float(note - InstrumentBase), volume);
    voice->Play();
    Start(this, Release(voice, length));
}

// Voices

PianoSoundController::Voice PianoSoundController::TakeVoice(AudioClipRef clip, float semitones, float volume)
{
    auto free = std::ranges::find_if(voices, [](const Voice& voice) { return !voice->GetObject().IsActive(); });
    // The pool grows only when all voices are in use. `insert` returns a valid iterator even if
    // the vector has moved its elements.
    if (free == voices.end())
        free = voices.insert(free, CreateObject("Voice", &GetObject())->Add<AudioSource>());
    const Voice voice = *free;
    voice->GetObject().SetActive(true);
    voice->SetClip(std::move(clip));
    // Twelve semitones double the speed: 12 gives 2, -12 gives 0.5 and 0 leaves the clip as
    // recorded.
    voice->SetPitch(std::exp2(semitones / 12));
    // Needed for reused voices too, because the last fade left them almost silent.
    voice->SetVolume(volume);
    return voice;
}

/// Lets the voice sound for `length` seconds, then fades it out and frees it.
Routine PianoSoundController::Release(Voice voice, float length)
{
    co_await Seconds(length);
    const float volume = voice->Volume();
    // The fade comes on top of the note's length and takes `minLength` seconds. Halfway through,
    // the voice has half its volume.
    for (float left = minLength; left > 0; left -= Time::Delta()) {
        voice->SetVolume(volume * left / minLength);
        co_await NextFrame();
    }
    voice->GetObject().SetActive(false);
}

void PianoSoundController::StopSound()
{
    // The routines have to stop first. One that was left running would later switch off a voice
    // that a new note has taken by then.
    StopAll(this);
    for (const Voice& voice : voices)
        voice->GetObject().SetActive(false);
}

/// Pauses the sounds together with the game. The routines that end them stop in a pause, so held notes would sound on.
void PianoSoundController::OnFrame()
{
    // Goes on only when the game has just stopped or resumed, so each voice is paused or resumed
    // once per change.
    if (isHeld == (Time::Scale() == 0))
        return;
    isHeld = !isHeld;
    for (const Voice& voice : voices)
        isHeld ? voice->Pause() : voice->Resume();
}

} // namespace rvx
