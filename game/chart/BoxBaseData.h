/// One note of a loaded chart: what the chart says, and what the passes over the chart and the play find out about it.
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

    int note_id = 0;             ///< lane: 0 to 7, the direction is its remainder by 4; -1 is no playable note
    bool mustHitSection = false; ///< on the player's side
    bool gfSection = false;
    std::string note_tag; ///< picks the kind of note and its singers; "" for ordinary notes
    float length = 0;     ///< seconds to hold
    float start_time = 0; ///< seconds from the start of the song
    int bpm = -1;         ///< a tempo that begins here, or -1
    int midi = 0;         ///< pitch

    bool isGenerate = false; ///< handed to the play, or passed by a seek: later passes leave it alone
    bool isPlayed = false;
    bool isSkip = false;   ///< will not be played
    bool isMapped = false; ///< a rule of the stage was applied; voices: a note of the chart was found
    bool isBfVoice = false;
    bool isOpVoice = false;
    std::shared_ptr<NoteMappingItem> mappingItem;
    std::string voiceDebugInfo;
    int offsetSortingOrder = 0; ///< among notes that overlap in one lane
    bool isMainNote = true;     ///< of notes that come at once; the others are sung by shadows
    bool isCombineNote = false; ///< belongs to a chord that was thinned
    int turnIndex = 0;          ///< of its side, from 0
    bool isLastNoteOfTurn = false;
    bool isSetupMainSub = false;

    float EndTime() const { return start_time + length; }
    bool IsLongNote() const { return length > 0; }
    int Direction() const { return note_id & 3; }

    /// The note that is played: it belongs to no chord and no turn yet.
    BoxBaseData PlayCopy() const;
};

/// Shared by the lists of the level data and by the play.
using BoxRef = std::shared_ptr<BoxBaseData>;

} // namespace rvx
