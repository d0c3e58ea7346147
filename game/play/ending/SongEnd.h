/// What the end of a song shows and leaves behind.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class DataTransaction;

class SongEnd : public PlayPart {
public:
    using PlayPart::PlayPart;

    void HideWords(); ///< the line that is being sung would lie behind what follows
    void AddClosingDialog();
    /// Once, players with a wireless headset learn of its delay. It may be what has lost the song.
    void OfferToMeasureDelay(Objects& animations);
    void AddStageDialog(std::string_view path, Objects& animations);
    engine::Routine PlayClosingAnimations(Objects animations, std::function<void()> finish);
    static void ShowBanner();
    bool endsWithTutorialDialog = false;

    bool HadNothingToPlay() const;
    bool WasWholeSong() const;
    int CoinsOfSong() const;          ///< what it pays: as it says itself, else as the mode does
    bool WasPart() const;             ///< by the player's choice
    int ShareOfPart(int coins) const; ///< of what the whole song pays, by its notes
    std::string SongOfNotes() const;
    PlayResult Outcome() const; ///< of a song that was played to its end
    void RecordBeforeClosing();
    bool isRecorded = false; ///< a play counts and pays once
    void KeepRating(DataTransaction& handed);
    void KeepSinger(DataTransaction& handed) const;
    static int GetRatingLevel(int clearPercent, std::string_view fullCombo, bool won, bool isBotPlay, bool isPractice);
    float GetMaxSpeedRatio();
    void LogSongCompleteEvent();
    static std::string ProgressionId();

private:
    struct NoteCount {
        int sung = 0, ofSong = 0; ///< the player's
    };
    NoteCount CountNotes() const;
};

} // namespace rvx
