/// A note of a loaded chart: its values from the chart file, and what the preparation of the chart and the play add to
/// them.
#pragma once

#include <memory>
#include <string>

namespace engine {
class Describer;
}

namespace rvx {

struct NoteMappingItem;

struct BoxBaseData {
    void Describe(engine::Describer&);

    /// The lane, 0 to 7. Its direction is the remainder by 4. Negative for events, which aren't played.
    int note_id = 0;
    bool mustHitSection = false; ///< on the player's side
    bool gfSection = false;
    std::string note_tag; ///< selects the kind of note and its singers; "" for ordinary notes
    float length = 0;     ///< seconds for which the note is held
    float start_time = 0; ///< seconds from the start of the song
    int bpm = -1;         ///< the tempo that begins with this note, or -1
    int midi = 0;         ///< pitch

    /// Already handed to the play, or skipped by a seek. Such notes aren't mapped or thinned out again.
    bool isGenerate = false;
    bool isPlayed = false;
    bool isSkip = false; ///< will not be played
    /// A NoteMappingItem was applied. For notes of voices: a matching note of the chart was found.
    bool isMapped = false;
    bool isBfVoice = false;
    bool isOpVoice = false;
    std::shared_ptr<NoteMappingItem> mappingItem;
    std::string voiceDebugInfo;
    int offsetSortingOrder = 0; ///< drawing order among notes that overlap in their lane
    /// Of simultaneous notes, only the main note is sung by the character itself. Its shadow sings the others.
    bool isMainNote = true;
    bool isCombineNote = false; ///< belongs to a chord that was reduced to two notes
    int turnIndex = 0;          ///< index of its turn, counted from 0 for each side
    bool isLastNoteOfTurn = false;
    bool isSetupMainSub = false;

    float EndTime() const { return start_time + length; }
    bool IsLongNote() const { return length > 0; }
    int Direction() const { return note_id & 3; }

    /// Returns a copy for the play, which doesn't belong to a chord or a turn yet.
    BoxBaseData PlayCopy() const;
};

/// A note that the lists of LevelData share with the play.
using BoxRef = std::shared_ptr<BoxBaseData>;

} // namespace rvx
