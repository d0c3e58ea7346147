/// The records of a chart file with sections. When the game loads a chart, it reads the single notes into BoxBaseData
/// instead.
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

/// A section of a song, usually one bar.
struct Note {
    void Describe(engine::Describer&);

    int sectionBeats = 0;
    int typeOfSection = 0;
    bool gfSection = false;
    bool altAnim = false;
    bool mustHitSection = false; ///< its notes belong to the player
    bool changeBPM = false;      ///< the tempo changes to `bpm` at the start of the section
    int bpm = 0;
    double lengthInSteps = 0;
    ChartConvertEntry sectionNotes; ///< filled by the chart tools only
};

struct Level {
    void Describe(engine::Describer&);

    std::string song;
    std::vector<Note> notes;
    float bpm = 0;
    float speed = 1; ///< speed of the notes; 1 is the usual speed
    std::string player1, player2, player3, player4;
    std::string gf, gfVersion;
    std::string stage;
    std::string splashSkin, arrowSkin;
    std::string needsVoices;
    std::string validScore;
};

/// The root object of the file.
struct LevelSong {
    void Describe(engine::Describer&);

    Level song;
};

} // namespace rvx
