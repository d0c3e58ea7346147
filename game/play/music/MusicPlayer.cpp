/*
 * Loads the audio of a song into one or two sources and drives them as one player. Each load goes
 * through BeginLoad, which releases old clips and numbers the load. The clips then come from the
 * stage, from the caller or from files that routines read. Unless a newer load takes over, an
 * event reports that all clips are there or that a file gave none. Time and length are read from
 * the main source alone. OnCreated makes the sources, so it has to run before the first load.
 */
#include "game/play/music/MusicPlayer.h"

#include "engine/base/Files.h"
#include "engine/base/Workers.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/DebugLog.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(MusicPlayer)
{
    FIELDS(onLoadMusicCompleted, onLoadMusicError)
    RUNTIME(mainSource, voiceSource, isLoadCompleted, ownsClips)
    CALLABLE(Play, Pause, ChangeTime, ChangePlaybackSpeed)
}

void MusicPlayer::OnCreated()
{
    mainSource = MakeSource("Music");
    voiceSource = MakeSource("Voices");
    // Only the main source gets the silence, because GetTime and HasEnded ask only that one.
    mainSource->SetSilenceAfter(SilenceAfter);
    DebugLog::Log("Init audio source");
}

Ref<AudioSource> MusicPlayer::MakeSource(const char* name)
{
    return CreateObject(name, &GetObject())->Add<AudioSource>();
}

// Loading

void MusicPlayer::BeginLoad(SongRef newSong)
{
    // Must come before the flags are reset: Dispose releases clips only while `ownsClips` still
    // describes the old load.
    Dispose();
    song = std::move(newSong);
    isLoadCompleted = ownsClips = hasFailed = false;
    ++loads;
}

void MusicPlayer::LoadSongAudio(SongRef newSong, Ref<MapData> stage)
{
    BeginLoad(std::move(newSong));
    if (stage && stage->musicInst) {
        mainSource->SetClip(stage->musicInst);
        voiceSource->SetClip(HasVoices() ? stage->musicVoice : nullptr);
        // The wait makes the event arrive after this function has returned.
        Start(this, [this]() -> Routine {
            co_await NextFixedStep();
            OnClipLoaded();
        });
        return;
    }
    // Otherwise IsLoadComplete would take an old clip for a loaded one.
    mainSource->SetClip(nullptr);
    voiceSource->SetClip(nullptr);
    // The two files may finish in either order. OnClipLoaded runs after each, and with voices only
    // the second run finds both clips set.
    Start(this, LoadClip(mainSource, song->GetInstrumentalFileName()));
    if (HasVoices())
        Start(this, LoadClip(voiceSource, song->GetVoicesFileName()));
}

void MusicPlayer::LoadSongAudio(SongRef newSong, AudioClipRef clip)
{
    BeginLoad(std::move(newSong));
    // With this off, Play, Pause and ChangeTime leave the voice source alone. Listeners must
    // already be connected, because the event is raised inside this call.
    song->hasVocal = false;
    mainSource->SetClip(std::move(clip));
    onLoadMusicCompleted.Raise();
    isLoadCompleted = true;
}

// Takes its parameters by value, because the routine outlives the call that starts it and
// references could dangle after a wait.
Routine MusicPlayer::LoadClip(Ref<AudioSource> source, std::string file)
{
    const int load = loads;
    AudioClipRef clip;
    const std::string path = GetFolders().persistent + "/MusicData/" + file + ".mp3";
    if (IsPlainName(file) && FileExists(path)) {
        DebugLog::Log("load from directory :: path :: {}", path);
        Job<AudioClipRef> job = RunInBackground([path] { return AudioClip::Load(path); });
        auto isDone = [job] { return job.Done(); };
        co_await Until(isDone);
        if (job.Get())
            clip = *job.Get();
        else
            LogError("{}: {}", path, job.Get().Message());
    } else {
        const std::string builtIn = "songs/" + song->GetAudioFileId() + "/" + file;
        DebugLog::Log("load from directory :: path :: {}", builtIn);
        auto request = Resources::LoadAsync<AudioClip>(builtIn);
        co_await request;
        clip = request->Get();
    }
    // The waits can last many frames. A newer load may have begun by now, and an old result must
    // neither replace its clip nor report an error for it.
    if (load != loads || !source)
        co_return;
    if (!clip) {
        if (!std::exchange(hasFailed, true))
            onLoadMusicError.Raise();
        co_return;
    }
    source->SetClip(clip);
    ownsClips = true;
    OnClipLoaded();
}

void MusicPlayer::OnClipLoaded()
{
    DebugLog::Log("Load song complete {}{}", mainSource->Clip() ? " audio 1 " : " ",
                  voiceSource->Clip() ? " audio 2" : "");
    if (!IsLoadComplete())
        return;
    // Raised before the flag is set, so that IsLoadComplete still returns true for listeners: with
    // voices, it requires the flag to be unset.
    onLoadMusicCompleted.Raise();
    isLoadCompleted = true;
}

bool MusicPlayer::IsLoadComplete() const
{
    if (!song || !mainSource->Clip())
        return false;
    return !song->hasVocal || (voiceSource->Clip() && !isLoadCompleted);
}

void MusicPlayer::Dispose()
{
    // Clips from the stage or the caller stay in place, since only LoadClip sets `ownsClips`.
    if (!mainSource || !ownsClips)
        return;
    for (const Ref<AudioSource>& source : {mainSource, voiceSource})
        source->SetClip(nullptr); // frees the clip if nothing else uses it
}

// Playing. What is changed on both tracks in one frame takes effect at the same sample.

void MusicPlayer::Play()
{
    if (mainSource)
        mainSource->Play();
    if (HasVoices())
        voiceSource->Play();
}

void MusicPlayer::Pause()
{
    if (!song || !mainSource)
        return;
    mainSource->Pause();
    if (HasVoices())
        voiceSource->Pause();
}

void MusicPlayer::ChangeTime(float seconds)
{
    mainSource->SetTime(seconds);
    if (HasVoices())
        voiceSource->SetTime(seconds);
}

void MusicPlayer::ChangePlaybackSpeed(float factor)
{
    // Both sources get the factor even if this song has no voices. Loading doesn't reset it, so a
    // later song with voices still has its tracks in step.
    mainSource->SetPitch(factor);
    voiceSource->SetPitch(factor);
}

void MusicPlayer::SetVolume(bool isVoice, float level)
{
    if (const Ref<AudioSource>& source = isVoice ? voiceSource : mainSource)
        source->SetVolume(level);
}

float MusicPlayer::GetTime() const { return mainSource ? float(mainSource->Time()) : 0; }

float MusicPlayer::GetLength() const
{
    return mainSource && mainSource->Clip() ? float(mainSource->Clip()->Length()) : 0;
}

} // namespace rvx
