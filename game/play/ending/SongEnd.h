/// The end of a song: closing animations and the record of the result.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class DataTransaction;

class SongEnd : public PlayPart {
public:
    using PlayPart::PlayPart;

    void HideWords(); ///< clears the lyrics, which would otherwise stay visible behind the next animation
    void AddClosingDialog();
    /// Adds a dialog that offers to measure the delay of a wireless headset. It is shown only once, also after a lost
    /// song, because the delay may have been the reason.
    void OfferToMeasureDelay(Objects& animations);
    void AddStageDialog(std::string_view path, Objects& animations);
    engine::Routine PlayClosingAnimations(Objects animations, std::function<void()> finish);
    static void ShowBanner();
    bool endsWithTutorialDialog = false;

    bool HadNothingToPlay() const;
    bool WasWholeSong() const;
    int CoinsOfSong() const;          ///< the song's own value, or that of the mode if the song has none
    bool WasPart() const;             ///< the player has chosen only a part of the song
    int ShareOfPart(int coins) const; ///< reduces the coins of the whole song by the share of notes in the chosen part
    std::string SongOfNotes() const;
    PlayResult Outcome() const; ///< of a song that was played to its end
    void RecordBeforeClosing();
    bool isRecorded = false; ///< the result is stored only once for each play
    void KeepRating(DataTransaction& handed);
    void KeepSinger(DataTransaction& handed) const;
    static int GetRatingLevel(int clearPercent, std::string_view fullCombo, bool won, bool isBotPlay, bool isPractice);
    float GetMaxSpeedRatio();
    void LogSongCompleteEvent();
    static std::string ProgressionId();

private:
    struct NoteCount {
        int sung = 0, ofSong = 0; ///< the player's notes in the chosen part, and in the whole song
    };
    NoteCount CountNotes() const;
};

} // namespace rvx
