#include "game/play/music/MusicController.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/chart/CutMusic.h"
#include "game/core/FrameOrder.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/play/GameController.h"
#include "game/play/events/EventHandler.h"
#include "game/play/field/Spawning.h"
#include "game/play/video/MusicVideoPlayer.h"
#include "game/stage/MapData.h"
#include "game/stage/characters/VoicePlayer.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(MusicController)
{
    BASES(BPMTick)
    FIELDS(musicPlayer)
    RUNTIME(gameController, levelData, voiceData, currentNoteIndex, canStartGame, canGenerateNextNote)
    RUNTIME(totalTimePlay, idleBeatIndex, currentTime)
    CALLABLE(PlayMusic, PauseMusic, SetTimePlayMusic, ChangeBPM)
    ORDER(FrameOrder::MusicClock)
}

/// Returns the seconds between a position of the song and the moment when it is heard.
static float SoundDelay() { return GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT; }

Ref<MapData> MusicController::Stage() const { return gameController ? gameController->mapData : nullptr; }

// A new song

void MusicController::Init(SongRef song, Ref<GameController> play)
{
    song->LogInfo();
    gameController = play;
    currentSong = std::make_shared<Song>(*song);
    ApplyCustomTimeRange(song);
    resetData();
    LoadLevelData(song);
    bpm = levelData->bpm;
    timePerBeat = 60 / float(bpm);
    if (Ref<MapData> stage = Stage(); stage && stage->videoPlayer)
        UseVideo(*stage);
}

void MusicController::ApplyCustomTimeRange(SongRef song)
{
    const ILevelState* choice = ILevelState::current.Get();
    const int start = choice ? choice->StartTimeCustom() : 0, end = choice ? choice->EndTimeCustom() : 0;
    currentSong->startTime = start > 0 ? float(start) : song->startTime;
    currentSong->endTime = end >= 1 && currentSong->startTime < float(end) ? float(end) : song->endTime;
}

void MusicController::resetData()
{
    currentNoteIndex = 0;
    canStartGame = false;
    canGenerateNextNote = true;
    DebugLog::Log("Reset music controller");
}

void MusicController::LoadLevelData(SongRef song)
{
    Ref<MapData> stage = Stage();
    Difficulty difficulty = ILevelState::current ? ILevelState::current->GetDifficulty() : Difficulty::normal;
    levelData = GetObject().GetOrAdd<LevelData>();
    levelData->Init(song->GetAudioFileId() + std::string(ChartSuffix(difficulty)), stage);
    if (stage && stage->HasVoicePlayer())
        LoadVoices(*stage);
    song->hasVocal = stage && stage->musicVoice && !stage->HasBothVoicePlayer();
}

void MusicController::LoadVoices(MapData& stage)
{
    voiceData = GetObject().Add<LevelData>();
    voiceData->Init(*stage.voiceData);
    voiceData->PrepareVoiceData(*levelData, stage);
    for (const Ref<Character>& singer : {stage.myPlayer, stage.opPlayer})
        if (singer)
            singer->InitSoundFont(*voiceData, false);
    if (VoicePlayer::current) {
        VoicePlayer::current->Init();
        VoicePlayer::current->minLength = 20 / float(levelData->bpm);
    }
}

/// Replaces the music player by one that also plays the stage's film, or whose music is the film.
void MusicController::UseVideo(MapData& stage)
{
    Ref<MusicPlayer> player = stage.videoPlayer->Get<MusicPlayer>();
    musicPlayer = player ? player : GetObject().Add<MusicVideoPlayer>();
}

void MusicController::LoadMusic(SongRef song)
{
    DebugLog::Log("StartLoadMusic :: {}", Time::Now());
    musicPlayer->onLoadMusicCompleted.Remove(this);
    musicPlayer->onLoadMusicError.Remove(this);
    musicPlayer->onLoadMusicCompleted.Add(this, [this] { OnLoadMusicCompleted(); });
    musicPlayer->onLoadMusicError.Add(this, [this] { OnLoadMusicError(); });
    if (AudioClipRef chosen = ILevelState::current ? ILevelState::current->CustomAudioClip() : nullptr)
        musicPlayer->LoadSongAudio(song, chosen);
    else
        musicPlayer->LoadSongAudio(song, Stage());
}

void MusicController::OnLoadMusicError()
{
    LogError("SongAudioLoadError");
    if (gameController)
        gameController->OnMapNotFound(currentSong);
}

void MusicController::OnLoadMusicCompleted()
{
    Stop(beginning);
    beginning = Start(this, BeginWhenReady());
}

/// Waits until the stage and the notes are ready, too. They may load longer than the music, and the jump to the start
/// of the song needs them.
Routine MusicController::BeginWhenReady()
{
    if (!gameController->IsMapReady())
        co_await Until([this] { return gameController->IsMapReady(); });
    totalTimePlay = musicPlayer->GetLength();
    if (IsDamaged())
        co_return OnLoadMusicError();
    ChooseExcerpt();
    canStartGame = canGenerateNextNote = true;
    if (currentSong->startTime >= totalTimePlay)
        currentSong->startTime = 0;
    currentSong->endTime = std::min(currentSong->endTime, totalTimePlay);
    if (currentSong->startTime > 0)
        gameController->SkipTime(currentSong->startTime);
    DebugLog::Log("SongAudioLoadFinished");
    DebugLog::Log("totalTime :: {} -- startTime :: {}", totalTimePlay, musicPlayer->GetTime());
    gameController->startGame(1);
    beatIndex = idleBeatIndex = 0;
}

/// Returns true if the music ends long before its notes, because the file is cut off. The player's own music and films
/// aren't checked, because their length may differ, and neither are the tutorial's notes, which may replace those of a
/// song that can't be loaded.
bool MusicController::IsDamaged() const
{
    const AudioClipRef& music = musicPlayer->mainSource->Clip();
    const bool isOwnMusic = ILevelState::current && ILevelState::current->CustomAudioClip();
    return music && !isOwnMusic && !levelData->isTutorialInstead &&
           IsMusicCut(levelData->boxes, float(music->Length()));
}

void MusicController::Dispose()
{
    Stop(beginning);
    if (!musicPlayer)
        return;
    musicPlayer->onLoadMusicCompleted.Remove(this);
    musicPlayer->onLoadMusicError.Remove(this);
    musicPlayer->Dispose();
}

// The music

void MusicController::PlayMusic() { musicPlayer->Play(); }
void MusicController::PauseMusic() { musicPlayer->Pause(); }
void MusicController::SetTimePlayMusic(float time)
{
    musicPlayer->ChangeTime(time);
    if (voiceData)
        voiceData->SeekTo(time);
}
float MusicController::GetCurrentTimePlay() { return musicPlayer ? musicPlayer->GetTime() : 0; }

/// Returns the position of the music at which the play ends. Notes arrive later than the chart says, with wireless
/// headphones much later. So the play continues until the last ones have arrived, if necessary after the music.
float MusicController::EndOfPlay() const
{
    constexpr float UntilMissed = 0.5f; // seconds after a note's arrival
    const float length = musicPlayer->GetLength(), end = currentSong->endTime > 0 ? currentSong->endTime : length;
    if (end < length)
        return end + gameController->GetPlacementTimeOffset();
    if (levelData->boxes.empty())
        return length;
    const float lastNote = std::min(levelData->boxes.back()->EndTime(), length);
    return std::max(length, lastNote + gameController->GetPlacementTimeOffset() + UntilMissed);
}

bool MusicController::CheckEndSong()
{
    // Seconds by which the play ends earlier, so that players don't see a film on the stage stop.
    constexpr float Rest = 0.13f;
    const float end = EndOfPlay() - Rest, time = musicPlayer->GetTime();
    if (time > end - gameController->timeMoving)
        canGenerateNextNote = false;
    if (time < end && !musicPlayer->HasEnded())
        return false;
    PauseMusic();
    return true;
}

int MusicController::GetGameStarByNotePass(int)
{
    const float percent = (musicPlayer->GetTime() + 1) / totalTimePlay * 100;
    return percent > 99 ? 3 : percent > 60 ? 2 : percent > 30 ? 1 : 0;
}

// Each frame

void MusicController::OnFrame()
{
    if (!musicPlayer)
        return;
    currentTime = musicPlayer->GetTime();
    if (currentTime < 0.1f || currentTime >= musicPlayer->GetLength() - GameConfig::DELAY_TIME_PLAY_MUSIC)
        TickIdle();
    else if (canStartGame)
        TickSong();
    CheckBPMChange();
    if (voiceReturnsWith != AnySide && !voiceData && IsSinging(voiceReturnsWith)) {
        voiceReturnsWith = AnySide;
        musicPlayer->SetVolume(true, 1);
    }
    if (levelData)
        UpdateStepAndBeat();
}

/// Calls the listeners on each beat before and after the music, by the time of the scene, so that the stage keeps
/// moving.
void MusicController::TickIdle()
{
    const float beat = 60 / float(bpm), time = float(Time::SceneNow());
    if (!(time - SoundDelay() > beat * float(idleBeatIndex)))
        return;
    idleBeatIndex = beatIndex = ToInt(std::floor(time / beat)) + 1;
    FireTick(bpm);
}

void MusicController::TickSong()
{
    if (idleBeatIndex >= 1)
        idleBeatIndex = beatIndex = 0;
    const float beat = 60 / float(bpm);
    if (currentTime - SoundDelay() > beat * float(beatIndex)) {
        beatIndex = ToInt(std::floor(currentTime / beat)) + 1;
        FireTick(bpm);
    }
    if (Ref<MapData> stage = Stage(); stage && voiceData && stage->HasVoicePlayer())
        SingVoiceNotes(*stage);
}

/// Lets characters with their own voices sing the notes that are due. If only one of them sings a note, the recorded
/// voices are silenced.
void MusicController::SingVoiceNotes(MapData& stage)
{
    const float longest = 60 / float(bpm) * stage.voiceBpmMaxTime;
    auto sing = [&](const Ref<Character>& singer, BoxBaseData& note, bool isAlone) {
        if (!singer || !singer->IsVoiceEnabled())
            return;
        if (isAlone)
            musicPlayer->SetVolume(true, 0);
        note.length = std::clamp(note.length, 0.0f, longest);
        singer->Sing(note);
    };
    for (const BoxRef& note : voiceData->GetNextNote(currentTime)) {
        note->isGenerate = true;
        if (note->isBfVoice)
            sing(stage.myPlayer, *note, !note->isOpVoice);
        if (note->isOpVoice)
            sing(stage.opPlayer, *note, !note->isBfVoice);
    }
}

void MusicController::SilenceVoice(bool isOpponents)
{
    const bool isOfPlayersPart = isOpponents == gameController->spawning.AreSidesSwapped();
    const Side other = isOfPlayersPart ? OpponentSide : PlayerSide;
    if (IsSinging(other))
        return;
    musicPlayer->SetVolume(true, 0);
    voiceReturnsWith = other;
}

/// Returns true if this side began the latest note, or is still holding one.
bool MusicController::IsSinging(Side side) const
{
    constexpr float Ahead = 0.05f; // seconds; otherwise the first sound of a syllable would be cut off
    float latest = -1, others = -1;
    bool isHolding = false;
    if (!levelData)
        return false;
    for (const BoxRef& note : levelData->boxes) {
        if (note->start_time > currentTime + Ahead)
            break;
        const bool isOwn = side == (note->mustHitSection ? PlayerSide : OpponentSide);
        // nobody sings such a note
        if (!isOwn && EventHandler::Hurts(note->note_id, note->note_tag, note->mustHitSection))
            continue;
        (isOwn ? latest : others) = note->start_time;
        isHolding = isHolding || (isOwn && note->EndTime() > currentTime);
    }
    return isHolding || (latest >= 0 && latest >= others);
}

// Tempo

void MusicController::CheckBPMChange()
{
    if (!levelData)
        return;
    for (const BPMInfo& change : levelData->listBPMChanged)
        if (change.startTime <= currentTime && currentTime <= change.endTime)
            return ChangeBPM(change.*levelData->TempoField());
}

void MusicController::ChangeBPM(int newBpm)
{
    if (newBpm < 1 || newBpm == bpm)
        return;
    DebugLog::Log(">>>> Change BPM from {} to {} at time {}", bpm, newBpm, GetCurrentTimePlay());
    beatIndex = 0;
    bpm = newBpm;
}

int MusicController::GetStepAtTime(float time)
{
    if (levelData)
        for (const BPMInfo& change : levelData->listBPMChanged)
            if (change.startTime <= time && time < change.endTime)
                return change.curStepAtStartTime + BPMTick::GetStepAtTime(time - change.startTime);
    return BPMTick::GetStepAtTime(time);
}

} // namespace rvx
