/// The clock of one play. Its time is the time of the music, never one that it counts itself. It hands out the notes as
/// they fall due, follows changes of tempo, tells its listeners of each beat, and knows when the song is over.
#pragma once

#include "game/play/music/MusicPlayer.h"
#include "game/sound/BPMTick.h"
#include "game/stage/LevelData.h"

namespace rvx {

class Character;
class GameController;

class MusicController : public BPMTick {
public:
    void Describe(engine::Describer&);

    engine::Ref<GameController> gameController;
    engine::Ref<MusicPlayer> musicPlayer;
    engine::Ref<LevelData> levelData;
    engine::Ref<LevelData> voiceData; ///< notes that the characters sing, on stages for it
    SongRef currentSong;              ///< a copy, with the start and end that apply
    int currentNoteIndex = 0;         ///< the next note to hand out
    bool canStartGame = false;        ///< the music is loaded
    bool canGenerateNextNote = false;
    float totalTimePlay = 0;
    int idleBeatIndex = 0; ///< beats while no music plays
    float currentTime = 0; ///< of this frame

    /// Before LoadMusic, which depends on what the stage brings along.
    virtual void Init(SongRef song, engine::Ref<GameController> play);
    virtual void LoadMusic(SongRef song);
    void Dispose();

    virtual void PlayMusic();
    virtual void PauseMusic();
    virtual void SetTimePlayMusic(float time);
    float GetCurrentTimePlay() override;
    virtual float GetTotalTimePlay() { return totalTimePlay; }
    /// Pauses the music when the song is over. The last second has no new notes.
    virtual bool CheckEndSong();
    /// 0 to 3, by how much of the song has passed.
    virtual int GetGameStarByNotePass(int);
    virtual bool IsOnlineSong() { return false; }
    void ChangeBPM(int newBpm);
    /// For a missed note. Both sides share the voices' track, so it is heard while the other one sings.
    void SilenceVoice(bool isOpponents);

    virtual bool CanStartGame() { return canStartGame; }
    virtual void SetCanStartGame(bool value) { canStartGame = value; }
    virtual bool CanGenerateNextNote() { return canGenerateNextNote; }
    virtual void SetCanGenerateNextNote(bool value) { canGenerateNextNote = value; }

    // Notes, in the order of the chart
    virtual BoxRef GetNextNote(float time);  ///< the next one that is due; none when there is none
    virtual void SkipNoteToTime(float time); ///< passes over those that are due
    virtual void DebugSeekNoteToTime(float time);
    enum Side { AnySide, OpponentSide, PlayerSide };
    BoxRef GetNoteByTime(float time, int side) const;   ///< the first after this time
    BoxRef GetNextNoteSwap(float time, int side) const; ///< where the turn passes to the other side
    /// How many notes of a kind there may be at once: -1 any, 0 short, 1 long ones.
    int GetMaxNoteByTag(const std::string& tag, int isLongNote, float window) const;

    void OnFrame() override;

protected:
    virtual void resetData();
    virtual void ApplyCustomTimeRange(SongRef song);
    virtual void LoadLevelData(SongRef song);
    virtual void OnLoadMusicCompleted();
    /// For modes that play some part of the song: its start and end in `currentSong`, once all is there.
    virtual void ChooseExcerpt() {}
    int GetStepAtTime(float time) override;

private:
    engine::Ref<MapData> Stage() const;
    void UseVideo(MapData& stage);
    void LoadVoices(MapData& stage);
    engine::Routine BeginWhenReady();
    void OnLoadMusicError();
    bool IsDamaged() const;
    float EndOfPlay() const;
    void TickIdle();
    void TickSong();
    void SingVoiceNotes(MapData& stage);
    void CheckBPMChange();
    bool IsSinging(Side side) const;

    Side voiceReturnsWith = AnySide; ///< the other one of a silenced singer
    engine::RoutineRef beginning;
};

} // namespace rvx
