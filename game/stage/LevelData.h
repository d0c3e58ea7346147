/// Turns the chart of a song into the notes that are played. The music clock has one for the song, and a second one for
/// what the characters sing.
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
    int averageBfMidi = 0, averageOpMidi = 0; ///< pitch of each side
    std::shared_ptr<LevelSong> level;         ///< none for charts of tracks
    engine::Ref<MapData> mapData;             ///< none for voices
    int lastNextNoteIndex = -1;
    std::vector<BPMInfo> listBPMChanged;
    int bfMidiCount = 0, opMidiCount = 0;
    bool isTutorialInstead = false; ///< the song has no chart: such a play shouldn't count

    /// Loads by name, like "tutorial-easy": the stage's own chart, else a downloaded file, else a built-in one. A song
    /// without any gets the tutorial's notes.
    void Init(const std::string& chartName, engine::Ref<MapData> stage);
    void Init(const engine::TextAsset& chart);

    /// None when the text is damaged: it leaves no notes, an error in the log, and the play for the home scene.
    virtual std::shared_ptr<LevelSong> LoadV2(std::string_view text);
    virtual void LoadV1(std::string_view text);

    /// The passes over the notes: the stage's rules, thinner chords, main notes and turns. Notes that the play has
    /// taken keep what they have.
    virtual void ProcessData();
    void SetupNoteMainOrSub();
    void SetupTurnInfo();
    /// Earlier notes lie above later ones of their lane that they overlap at this speed, in units a second.
    void CalculateOffsetSortingOrderForEachNote(float speed);
    /// For tests of characters: notes lie where their pitch puts them.
    void CaculateMidi();
    /// Tells who sings these notes: whoever has a note of the song at that time.
    void PrepareVoiceData(const LevelData& song, const MapData& stage);

    float BpmByTime(float time) const;
    float TimePerBeat() const { return 60.0f / float(bpm); }
    /// The notes that became due since the last call.
    std::vector<BoxRef> GetNextNote(float time);
    void SeekTo(float time); ///< the next call goes on from here
    /// The next ones with this tag, at most so many, and none that starts later than `until`.
    static std::vector<BoxRef> GetNextBoxsByTag(const std::vector<BoxRef>& list, std::string_view tag, size_t from,
                                                size_t max, float until = std::numeric_limits<float>::infinity());
    /// 0 when the chart has less than two notes.
    float CalculateAvarageTimeBetweenTwoNote() const;

private:
    void Clear();
    void Load(std::string_view text);
    std::string FindChart(const std::string& chartName);
    void CheckNotes(); ///< refuses those that can't be played
    static void Refuse(const std::string& problem);
    void TakeNotes(std::vector<BoxBaseData> notes);
    void ApplyMapping();
    void CombineNotes();
    void FinishAverages();
};

/// The stretches of one tempo, from the marks on the notes.
std::vector<BPMInfo> TempoOfNotes(const std::vector<BoxRef>& notes, int bpm);
/// The same from sections, whose missing lengths are filled in.
std::vector<BPMInfo> TempoOfSections(Level& song);

} // namespace rvx
