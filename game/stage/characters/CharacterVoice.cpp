// The character's own voice, with which it sings notes.
#include "engine/base/Log.h"
#include "game/stage/LevelData.h"
#include "game/stage/characters/Character.h"
#include "game/stage/characters/SoundFontData.h"
#include "game/stage/characters/VoicePlayer.h"

namespace rvx {

using namespace engine;

// Force overrides the player's choice but not missing data. Without a resource to ask, the voice
// counts as off unless forced.
bool Character::IsVoiceEnabled() const
{
    return HasVoiceData() && (isVoiceForced || (characterResource && characterResource->IsVoiceEnabled()));
}

void Character::InitSoundFont(const LevelData& chart, bool force)
{
    isVoiceForced = force;
    if (!HasVoiceData())
        return;
    Result<std::shared_ptr<SoundFontData>> font = SoundFontData::Make(SoundFontClip, SoundFontTextAsset);
    if (!font) {
        LogError("{} has no voice: {}: {}", Name(), SoundFontTextAsset->name, font.Message());
        // Makes HasVoiceData false, so that IsVoiceEnabled and Sing treat the character as
        // voiceless from now on.
        SoundFontTextAsset = nullptr;
        return;
    }
    soundFontData = *font;
    soundFontData->SetKeyOffset(chart.averageBfMidi);
    soundFontData->sampleRate = soundFontSampleRate;
    // The player is shared, so the character initialised last sets its rate.
    if (VoicePlayer::current)
        VoicePlayer::current->sampleRate = soundFontSampleRate;
}

void Character::Sing(const BoxBaseData& note)
{
    // The lowest two bits give the lane: note_id 6 is sung as lane 2.
    if (HasVoiceData() && VoicePlayer::current)
        VoicePlayer::current->PlaySound(note, this, note.note_id & 3);
}

} // namespace rvx
