/// A chart of sections as its file spells it. The notes themselves stand in the sections: BoxBaseData is what a play
/// makes of them.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct SectionNoteEntry {
    void Describe(engine::Describer&);

    double time = 0; ///< milliseconds
    int lane = 0;
    double length = 0; ///< milliseconds
};

struct ChartConvertEntry {
    void Describe(engine::Describer&);
    void Add(const SectionNoteEntry& entry) { entries.push_back(entry); }

    std::vector<SectionNoteEntry> entries;
    int tag = 0;
};

/// One section of a song, usually a bar.
struct Note {
    void Describe(engine::Describer&);

    int sectionBeats = 0;
    int typeOfSection = 0;
    bool gfSection = false;
    bool altAnim = false;
    bool mustHitSection = false; ///< its notes are the player's
    bool changeBPM = false;      ///< it begins with a tempo of its own
    int bpm = 0;
    double lengthInSteps = 0;
    ChartConvertEntry sectionNotes; ///< filled by the chart tools only
};

struct Level {
    void Describe(engine::Describer&);

    std::string song;
    std::vector<Note> notes;
    float bpm = 0;
    float speed = 1; ///< of the notes, in parts of the usual one
    std::string player1, player2, player3, player4;
    std::string gf, gfVersion;
    std::string stage;
    std::string splashSkin, arrowSkin;
    std::string needsVoices;
    std::string validScore;
};

/// The whole file.
struct LevelSong {
    void Describe(engine::Describer&);

    Level song;
};

} // namespace rvx
