/// Reads a song's score (a text of parts, grooves and sections) into timed notes. content/songs/README.md explains the
/// format.
#pragma once

#include "tools/songs/Chord.h"
#include "tools/songs/Pattern.h"

#include <map>
#include <string>
#include <vector>

namespace rvx::songs {

/// The side that sings a line. `Girlfriend` stands between the two others and keeps the beat.
enum class Side { Player, Opponent, Girlfriend };

/// An instrument of the band, and its place in the mix.
struct PartSettings {
    std::string name;
    std::string sound;
    double level = 0;    ///< dB
    double pan = 0;      ///< -1 left, 1 right
    double room = 0.1;   ///< share that gets reverb
    double echo = 0;     ///< share that gets an echo
    double duck = 0;     ///< dB by which each beat of the kick lowers it
    double highPass = 0; ///< Hz
    double lowPass = 0;  ///< Hz
    int lowest = 48;     ///< chords and steps are placed in the octave above this pitch
    bool open = false;   ///< chords spread over two octaves
    double gate = 1;     ///< share of a written length that is heard; below 1 is staccato
    double strum = 0;    ///< seconds between the notes of a chord
    std::string doubles; ///< the part whose notes this one also plays
    int up = 0;          ///< semitones above that part

    /// In a pattern, `x` is one stroke of a drum, but the whole chord of other instruments.
    bool IsDrum() const { return sound.starts_with("drum:") || sound.starts_with("kit"); }
};

struct BandNote {
    Ticks start = 0;
    Ticks length = 0;
    int pitch = 60;
    float velocity = 0.8f;
    int strumPlace = 0;
};

struct Part {
    PartSettings settings;
    std::vector<BandNote> notes;
};

struct SungNote {
    Ticks start = 0;
    Ticks length = 0;
    int pitch = 60;
    bool accent = false;
    bool slide = false;   ///< glides from the previous note without a new consonant
    std::string syllable; ///< "ba", "doo"
    std::string lanes;    ///< digits from 0 to 3 if the composer sets the lanes, else empty
};

struct SungLine {
    std::string singer;
    Side side = Side::Player;
    /// The instrument that plays the line, or empty if one of the cast sings it. Like a voice, it is heard when notes
    /// are hit.
    std::string sound;
    double level = 0;
    double pan = 0;
    std::vector<SungNote> notes;
};

struct Section {
    std::string name;
    int firstBar = 0;
    int bars = 0;
    double tempo = 120;
    double level = 0;   ///< dB, for everything in the section
    int up = 0;         ///< semitones by which the section is higher than written
    bool quiet = false; ///< its charts have fewer notes, also on hard
};

struct ChordEvent {
    Ticks start = 0;
    Ticks length = 0;
    Chord chord;
};

/// A note that nobody sings. Its tag tells the stage what to do.
struct StageNote {
    std::string tag;
    Ticks start = 0;
    int lane = 0;
};

struct Score {
    std::string title;
    std::string artist;
    std::string key;
    /// Place among the game's songs: 0 the first, 1 the last, below 0 a lesson. Later songs have denser charts.
    double place = 0;
    double swing = 0.5; ///< when the second of two eighths (or sixteenths) begins; 0.5 is without swing
    int swingGrid = 8;  ///< 8 for eighths, 16 for sixteenths
    double echoBeats = 0.75;
    double roomSeconds = 1.2;
    double voicesLevel = 0; ///< dB against the band
    double loudness = -14;  ///< LUFS of both tracks together
    double quality = 4;     ///< quality of the Vorbis files, from 0 to 10
    double tail = 2;        ///< seconds of sound after the last bar
    std::vector<Section> sections;
    std::vector<ChordEvent> chords;
    std::vector<Part> parts;
    std::vector<SungLine> voices;
    std::vector<StageNote> stageNotes;

    /// Returns the seconds from the first sample, with changes of tempo and swing.
    double Seconds(Ticks at) const;
    Ticks End() const;
    const Chord* ChordAt(Ticks at) const;
    const Section& SectionAt(Ticks at) const;
    /// Returns whether an instrument that isn't a drum begins a note in the section. If not, the band has stopped.
    bool BandPlays(const Section& section) const;
};

/// Error messages begin with `name` and the line: "tutorial/score.txt:12: unknown chord Hm".
engine::Result<Score> ParseScore(std::string_view text, const std::string& name);
engine::Result<Score> ReadScore(const std::string& path);

} // namespace rvx::songs
