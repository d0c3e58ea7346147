/// Turns the chart of a song into the notes that are played. MusicController has one of these for the notes of the
/// song, and another one for the notes that characters sing with their own voices.
#pragma once

#include "engine/object/Component.h"
#include "engine/scene/Package.h"
#include "game/chart/BPMInfo.h"
#include "game/chart/BoxBaseData.h"
#include "game/chart/ChartRecords.h"

#include <limits>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class MapData;

class LevelData : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<BoxRef> boxes;         ///< the notes as they are played, by time
    std::vector<BoxRef> boxesOriginal; ///< as they were loaded, in the same order
    float offsetSpeed = 0;             ///< added to the speed of the notes
    int minLength = 0;
    int numNote = 0;
    int bpm = 0; ///< at the start
    float startTime = 0, endTime = 0;
    int averageBfMidi = 0, averageOpMidi = 0; ///< average pitch of each side
    std::shared_ptr<LevelSong> level;         ///< null for charts that LoadV1 reads
    engine::Ref<MapData> mapData;             ///< null for the notes of voices
    int lastNextNoteIndex = -1;
    std::vector<BPMInfo> listBPMChanged;
    int bfMidiCount = 0, opMidiCount = 0;
    /// The song has no chart, so the tutorial's notes are played. Such a play shouldn't count.
    bool isTutorialInstead = false;

    /// Loads a chart by its name, like "tutorial-easy". Uses the chart of the stage, else a downloaded file, else a
    /// built-in one. If the song has none of these, loads the tutorial's notes.
    void Init(const std::string& chartName, engine::Ref<MapData> stage);
    void Init(const engine::TextAsset& chart);

    /// Returns null if the text is damaged. Then there are no notes, the error is logged, and the game returns to the
    /// home screen.
    virtual std::shared_ptr<LevelSong> LoadV2(std::string_view text);
    virtual void LoadV1(std::string_view text);

    /// Prepares the notes for the play: applies the stage's note mapping, thins out chords, and marks main notes and
    /// turns. Notes that are already in play aren't mapped or thinned out again.
    virtual void ProcessData();
    void SetupNoteMainOrSub();
    void SetupTurnInfo();
    /// Sets the drawing order of notes that overlap others in their lane: earlier notes are drawn above later ones.
    /// `speed` is in units per second.
    void CalculateOffsetSortingOrderForEachNote(float speed);
    /// Calculates the average pitches and puts each note into a lane by its pitch. For the character test.
    void CaculateMidi();
    /// Assigns each of these notes to a singer: the one that has a note in `song` at the same time.
    void PrepareVoiceData(const LevelData& song, const MapData& stage);

    float BpmByTime(float time) const;
    /// Returns the field that contains the tempo of each entry in listBPMChanged. In charts of tracks, the tempo
    /// changes at the end of an entry, in charts of sections at its beginning.
    int BPMInfo::* TempoField() const { return level ? &BPMInfo::toBpm : &BPMInfo::fromBpm; }
    float TimePerBeat() const { return 60.0f / float(bpm); }
    /// Returns the notes that became due since the last call.
    std::vector<BoxRef> GetNextNote(float time);
    void SeekTo(float time); ///< GetNextNote continues from here
    /// Returns up to `max` notes with this tag, starting at the index `from`. Ignores notes that start later than
    /// `until`.
    static std::vector<BoxRef> GetNextBoxsByTag(const std::vector<BoxRef>& list, std::string_view tag, size_t from,
                                                size_t max, float until = std::numeric_limits<float>::infinity());
    /// Returns 0 if the chart has fewer than two notes.
    float CalculateAvarageTimeBetweenTwoNote() const;

private:
    void Clear();
    void Load(std::string_view text);
    std::string FindChart(const std::string& chartName);
    void CheckNotes(); ///< removes all notes if they can't be played
    static void Refuse(const std::string& problem);
    void TakeNotes(std::vector<BoxBaseData> notes);
    void ApplyMapping();
    void CombineNotes();
    void FinishAverages();
};

/// Returns the parts of the song between changes of tempo, from the tempo marks on its notes.
std::vector<BPMInfo> TempoOfNotes(const std::vector<BoxRef>& notes, int bpm);
/// Returns the same for a chart with sections. Fills in missing section lengths.
std::vector<BPMInfo> TempoOfSections(Level& song);

} // namespace rvx
