/*
 * Turns events of scene objects into calls to AudioManager2: enabling, disabling, a button press
 * or a trigger. The components hold just clips or clip names and a few settings, while sources and
 * volumes belong to the manager. PlaySoundOnEnable is the one that can also change the background
 * music.
 */
#include "game/sound/SoundComponents.h"

#include "engine/object/Describe.h"
#include "engine/ui/Button.h"
#include "engine/view/Particles.h"
#include "game/core/DelayedAction.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlaySoundOnEnable)
{
    OPEN_CLASS()
    FIELDS(listAudioClip, timeDelay)
}

DESCRIBE(PlaySoundOnDisable)
{
    OPEN_CLASS()
    FIELDS(listAudioClip)
}

DESCRIBE(PlayOnEnable)
{
    OPEN_CLASS()
    FIELDS(soundFx)
}

using ButtonSoundType = ButtonSound::ButtonSoundType;
DESCRIBE_ENUM(ButtonSoundType, se_bt, se_bt_ok, se_bt_cancel)

DESCRIBE(ButtonSound) { FIELDS(buttonType) }

DESCRIBE(PlaySoundTrigger)
{
    OPEN_CLASS()
    BASES(DoTrigger)
    FIELDS(listAudioClip)
}

DESCRIBE(AudioSessionSetter) {}

static void PlayAll(const std::vector<AudioClipRef>& clips)
{
    for (const AudioClipRef& clip : clips)
        AudioManager2::Instance().PlaySFX(clip, "");
}

void PlaySoundOnEnable::OnEnabled()
{
    // A delay of 0 or less plays within OnEnabled itself, without starting a routine.
    if (timeDelay > 0)
        Start(this, DelayedAction::Run(timeDelay, [this] { PlayClips(); }));
    else
        PlayClips();
}

void PlaySoundOnEnable::PlayClips()
{
    constexpr double LongestEffect = 10;
    for (const AudioClipRef& clip : listAudioClip) {
        // Null is tested first, because Length needs a clip. A null clip and one of exactly 10 s
        // both take the way of the effects.
        if (clip && clip->Length() > LongestEffect)
            AudioManager2::Instance().PlayBGMusic(clip, true);
        else
            AudioManager2::Instance().PlaySFX(clip, "");
    }
}

void PlaySoundOnDisable::OnDisabled() { PlayAll(listAudioClip); }

void PlayOnEnable::OnEnabled()
{
    if (Ref<Particles> effect = Get<Particles>())
        effect->Play();
    if (!soundFx.empty())
        AudioManager2::Instance().PlaySFX(soundFx);
}

void ButtonSound::OnStarted()
{
    if (Ref<Button> button = Get<Button>())
        button->click.Add(this, [this] { PlayButtonSound(); });
}

void ButtonSound::PlayButtonSound() const
{
    // The text of the enumerator is the clip's name: se_bt_ok plays the clip "se_bt_ok". Renaming
    // a value therefore requires renaming its clip.
    AudioManager2::Instance().PlaySFX(EnumOf<ButtonSoundType>().Text(int64_t(buttonType)));
}

void PlaySoundTrigger::Trigger() { PlayAll(listAudioClip); }

} // namespace rvx
