/*
 * Plays one piece of music at a time, and effects and voices that may overlap. Music requests meet
 * in PlayBGMusicInternal, which ends the routines of earlier requests and then starts the clip at
 * once or with a fade. The fade, the range loop and the delayed return of the default music all
 * act on bgmSource, so code that replaces the music must call EndMusicRoutines first. Effects and
 * voices borrow sources from two pools of limited size. OnCreated sets bgmSource and must run
 * before music is requested.
 */
#include "game/sound/AudioManager2.h"

#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/scene/Resources.h"
#include "game/core/DelayedAction.h"

namespace rvx {

using namespace engine;

DESCRIBE(AudioManager2)
{
    FIELDS(maxSfxSources, maxVoiceSources)
    RUNTIME(bgmSource, audioSourcesSFX, audioSourcesVoices)
    CALLABLE(PlayBGM, PauseBGM, StopBGM, PlayVoiceClip)
}

constexpr const char* Folder = "Audio/";
constexpr const char* BgmLoopKey = "BGM_ISLOOP_KEY";

void AudioManager2::OnCreated()
{
    // A surplus instance stops here and never gets a music source.
    if (!EnsureSingleInstance())
        return;
    bgmSource = GetObject().GetOrAdd<AudioSource>();
    UpdateVolume();
}

AudioManager2::Clip AudioManager2::LoadAudioClip(const std::string& name, const std::string& folder)
{
    // The parts are joined as they are, so a folder must end with a slash: "click" without a
    // folder loads "Audio/click".
    return Resources::Load<AudioClip>((folder.empty() ? Folder : folder) + name);
}

// Music

bool AudioManager2::IsBgmLoop() { return StoredSettings().GetFloat(BgmLoopKey, 1) == 1; }

// Also remembers the clip as the default that ResumeDefaultBGM brings back, even if it doesn't
// start now. A null clip leaves the default as it was. Use PlayBGMusicTemp for music that
// shouldn't return.
void AudioManager2::PlayBGMusic(Clip clip, bool fade)
{
    PlayBGMusicInternal(clip, fade);
    if (clip)
        defaultBgmClip = std::move(clip);
}

void AudioManager2::PlayBGMusic(const std::string& name)
{
    if (Clip clip = LoadAudioClip(name, ""))
        PlayBGMusic(clip, true);
    else
        LogInfo("Not found BGMusic: {}", name);
}

void AudioManager2::PlayBGMusicTemp(Clip clip, bool fade) { PlayBGMusicInternal(std::move(clip), fade); }

/// Returns the clip that plays. While the last one fades out, returns the next one.
AudioManager2::Clip AudioManager2::ComingMusic() const
{
    // fadesTo can be set and still contain null, which means a fade to silence. Only an unset
    // fadesTo means that no clip is awaited.
    if (fadesTo)
        return *fadesTo;
    return IsPlayingBGM() ? GetBgmClip() : nullptr;
}

void AudioManager2::PlayBGMusicInternal(Clip clip, bool fadeOver)
{
    // A request for the music that already plays or is about to play changes nothing, so it
    // doesn't start over. This check must come before EndMusicRoutines, which clears the fadesTo
    // that ComingMusic reads.
    if (IsOtherMusicPlaying() || (clip && clip == ComingMusic()))
        return;
    EndMusicRoutines();
    if (fadeOver) {
        // Set before the routine starts, because the routine itself clears it when it changes the
        // clip.
        fadesTo = clip;
        fade = Start(this, CrossFade(std::move(clip)));
    } else {
        StartBGM(std::move(clip));
    }
}

void AudioManager2::StartBGM(Clip clip)
{
    bgmSource->SetClip(std::move(clip));
    bgmSource->Play();
    // Needed because a fade that was stopped halfway leaves the source at a lower volume.
    bgmSource->SetVolume(musicVolume);
    bgmSource->SetLoop(IsBgmLoop());
}

/// Ends what earlier requests began, because it would interrupt the new music.
void AudioManager2::EndMusicRoutines()
{
    Stop(fade);
    Stop(rangeLoopRoutine);
    Stop(comeback);
    fadesTo.reset();
}

// Fades out, changes the clip and fades in. It uses unscaled time, so it goes on while game time
// is slowed or stopped. musicVolume is read on each frame, so a new level takes effect during the
// fade. With 0.15 s left of 0.3 s, the volume is half of musicVolume.
Routine AudioManager2::CrossFade(Clip clip)
{
    constexpr float Length = 0.3f; // seconds to fade out, and again to fade in
    if (GetBgmClip())
        for (float left = Length; left > 0; left -= Time::UnscaledDelta()) {
            bgmSource->SetVolume(musicVolume * left / Length);
            co_await NextFrame();
        }
    // From here on, the source's own clip tells what plays.
    fadesTo.reset();
    bgmSource->SetClip(clip);
    if (!clip)
        co_return;
    bgmSource->Play();
    for (float passed = 0; passed < Length; passed += Time::UnscaledDelta()) {
        bgmSource->SetVolume(musicVolume * passed / Length);
        co_await NextFrame();
    }
    // The loop ends before it reaches the full level, so the last step is set here.
    bgmSource->SetVolume(musicVolume);
    bgmSource->SetLoop(IsBgmLoop());
}

void AudioManager2::PlayBGM()
{
    if (GetBgmClip())
        bgmSource->Play();
}

void AudioManager2::PauseBGM() { bgmSource->Pause(); }

// Removes the clip as well, so PlayBGM does nothing until new music is set. Use PauseBGM if the
// music should go on later. The default clip is kept.
void AudioManager2::StopBGM()
{
    EndMusicRoutines();
    bgmSource->Stop();
    bgmSource->SetClip(nullptr);
}

void AudioManager2::SetBGMLoop(bool isLoop)
{
    StoredSettings().SetFloat(BgmLoopKey, isLoop);
    bgmSource->SetLoop(isLoop);
}

void AudioManager2::SetBGMLoop(bool isLoop, float loopStart, float loopEnd)
{
    // Written as a negation so that NaN is refused too.
    if (!(loopEnd > loopStart))
        return LogError("Loop end time must be bigger than loop start time");
    if (loopStart < 0 || loopEnd < 0)
        return LogError("Loop time must be bigger than 0");
    // Only logged: the loop is started all the same.
    if (IsPlayingBGM() && GetBgmClip() && GetBgmClip()->Length() < loopEnd)
        LogError("Loop end time lies behind the end of the music");
    Stop(rangeLoopRoutine);
    rangeLoopRoutine = Start(this, SetRangeBGMMusic(isLoop, loopStart, loopEnd));
}

// Plays the range by jumping, not with the source's own loop. From 10 to 25, it jumps to 10, waits
// 15 s and jumps again. The stored setting is read after each pass, so SetBGMLoop(false) lets the
// current pass finish. Then the clip is removed and the music ends.
Routine AudioManager2::SetRangeBGMMusic(bool isLoop, float loopStart, float loopEnd)
{
    if (!IsPlayingBGM())
        co_return;
    if (loopStart == 0 && loopEnd == 0) {
        bgmSource->SetTime(0);
        bgmSource->SetLoop(IsBgmLoop());
        co_return;
    }
    // This setting outlasts the range: StartBGM and CrossFade apply it to later music.
    StoredSettings().SetFloat(BgmLoopKey, isLoop);
    do {
        bgmSource->SetTime(loopStart);
        co_await Seconds(loopEnd - loopStart);
    } while (IsBgmLoop());
    bgmSource->SetClip(nullptr);
}

/// Starts the default music on the screens between two songs, if no music plays there after a second.
void AudioManager2::OnSceneLoaded(std::string_view scene)
{
    // The routine is kept in comeback so that music requested within the second cancels it.
    if (scene == "Leaderboard" || scene.starts_with("ModeSelect")) // the configuration adds a number to the name
        comeback = Start(this, DelayedAction::Run(1, [this] { ResumeDefaultBGM(); }));
}

void AudioManager2::ResumeDefaultBGM()
{
    if (!IsPlayingBGM() && defaultBgmClip)
        PlayBGMusicInternal(defaultBgmClip, false);
}

// Effects

void AudioManager2::PlaySFX(const std::string& name, const std::string& folder, float volume)
{
    // A volume of 0 or less stands for the general effect level, not for silence.
    PlaySFX(LoadAudioClip(name, folder), volume > 0 ? volume : float(sfxVolume));
}

void AudioManager2::PlaySFX(Clip clip, const std::string&) { PlaySFX(std::move(clip), float(sfxVolume)); }

void AudioManager2::PlaySFX(Clip clip, float volume)
{
    if (clip)
        PlayOn(GetAudioSourceSFX(), std::move(clip), volume);
    else
        LogInfo("Not found");
}

void AudioManager2::PlayVoiceClip(const std::string& name)
{
    if (Clip clip = LoadAudioClip(name, ""))
        PlayOn(GetAudioSourceVoice(), std::move(clip), voiceVolume);
    else
        LogInfo("Not found");
}

void AudioManager2::PlayOn(Source source, Clip clip, float volume)
{
    // Set each time, because a source from the pool still has the volume of its last clip.
    source->SetVolume(volume);
    source->PlayOneShot(std::move(clip));
}

/// Returns a source that doesn't play, else a new one. If there are enough already, stops the first one and returns it.
AudioManager2::Source AudioManager2::TakeSource(std::vector<Source>& pool, int most)
{
    for (const Source& source : pool)
        if (!source->IsPlaying())
            return source;
    // With most at 4 and four busy sources, the first is cut off to play the new clip. An empty
    // pool gets a source even if most is 0, because front() needs an element.
    if (!pool.empty() && int(pool.size()) >= most) {
        pool.front()->Stop();
        return pool.front();
    }
    return pool.emplace_back(GetObject().Add<AudioSource>());
}

// Levels

void AudioManager2::ChangeBGMusicVolume(float level)
{
    musicVolume = level;
    bgmSource->SetVolume(musicVolume);
}

void AudioManager2::ChangeSFXVolume(float level)
{
    sfxVolume = level;
    // Also reaches effects that are playing, and replaces a volume that was given for a single
    // one.
    for (const Source& source : audioSourcesSFX)
        source->SetVolume(level);
}

void AudioManager2::ChangeVoiceVolume(float level)
{
    voiceVolume = level;
    for (const Source& source : audioSourcesVoices)
        source->SetVolume(level);
}

void AudioManager2::ChangeMasterVolume(float level)
{
    // There is no separate master factor: a level of 0.5 replaces all three levels, whatever they
    // were.
    ChangeBGMusicVolume(level);
    ChangeSFXVolume(level);
    ChangeVoiceVolume(level);
}

void AudioManager2::UpdateVolume()
{
    // Passes the current levels to the sources. OnCreated needs this because its music source
    // doesn't have the level yet.
    ChangeBGMusicVolume(musicVolume);
    ChangeSFXVolume(sfxVolume);
    ChangeVoiceVolume(voiceVolume);
}

void AudioManager2::Mute(bool on)
{
    if (on)
        ChangeMasterVolume(0);
    else
        UpdateVolume();
}

} // namespace rvx
