/// The clock of a play. Its time is the position of the music, so that errors can't add up. It hands out the notes when
/// they are due, follows changes of tempo, calls its listeners on each beat, and detects the end of the song.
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
    engine::Ref<LevelData> voiceData; ///< notes for the voices of the characters; null if the stage has none
    SongRef currentSong;              ///< a copy of the song with the start and end of this play
    int currentNoteIndex = 0;         ///< the next note to hand out
    bool canStartGame = false;        ///< the music is loaded
    bool canGenerateNextNote = false;
    float totalTimePlay = 0;
    int idleBeatIndex = 0; ///< number of the next beat while no music plays
    float currentTime = 0; ///< position of the music in this frame

    /// Must be called before LoadMusic, because it chooses the music player and finds out whether the song has a voice
    /// track.
    virtual void Init(SongRef song, engine::Ref<GameController> play);
    virtual void LoadMusic(SongRef song);
    void Dispose();

    virtual void PlayMusic();
    virtual void PauseMusic();
    virtual void SetTimePlayMusic(float time);
    float GetCurrentTimePlay() override;
    virtual float GetTotalTimePlay() { return totalTimePlay; }
    /// Returns true and pauses the music if the song is over. Before that, stops handing out notes that wouldn't arrive
    /// in time.
    virtual bool CheckEndSong();
    /// Returns 0 to 3 stars, by how much of the song has passed.
    virtual int GetGameStarByNotePass(int);
    virtual bool IsOnlineSong() { return false; }
    void ChangeBPM(int newBpm);
    /// Silences the voice track after a missed note. Both sides share this track, so nothing happens while the other
    /// side sings.
    void SilenceVoice(bool isOpponents);

    virtual bool CanStartGame() { return canStartGame; }
    virtual void SetCanStartGame(bool value) { canStartGame = value; }
    virtual bool CanGenerateNextNote() { return canGenerateNextNote; }
    virtual void SetCanGenerateNextNote(bool value) { canGenerateNextNote = value; }

    // Notes, in the order of the chart
    virtual BoxRef GetNextNote(float time);  ///< returns the next note and marks it as used; null if it isn't due yet
    virtual void SkipNoteToTime(float time); ///< skips the notes that are due
    virtual void DebugSeekNoteToTime(float time);
    enum Side { AnySide, OpponentSide, PlayerSide };
    BoxRef GetNoteByTime(float time, int side) const; ///< returns the first note after this time, or null
    /// Finds the next note of this side, then returns the first note of the other side after it. Null if there is none.
    BoxRef GetNextNoteSwap(float time, int side) const;
    /// Returns how many notes with this tag may be on the screen at once, and one more as a reserve. `isLongNote`: 1
    /// counts long notes, 0 short ones, -1 both. `window`: seconds that a note stays there, without its own length.
    int GetMaxNoteByTag(const std::string& tag, int isLongNote, float window) const;

    void OnFrame() override;

protected:
    virtual void resetData();
    virtual void ApplyCustomTimeRange(SongRef song);
    virtual void LoadLevelData(SongRef song);
    virtual void OnLoadMusicCompleted();
    /// Called when everything is loaded. Modes that play only a part of the song override it and set the start and end
    /// in `currentSong`.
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

    Side voiceReturnsWith = AnySide; ///< the side whose singing makes a silenced voice track audible again
    engine::RoutineRef beginning;
};

} // namespace rvx
