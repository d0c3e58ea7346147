/// A song as its composer writes it: a text of parts, grooves and sections, read into timed notes.
#pragma once

#include "tools/songs/Chord.h"
#include "tools/songs/Pattern.h"

#include <map>
#include <string>
#include <vector>

namespace rvx::songs {

/// Whose turn a sung line is. `Girlfriend` is the one who keeps the beat between the two.
enum class Side { Player, Opponent, Girlfriend };

/// How an instrument of the band stands in the mix.
struct PartSettings {
    std::string name;
    std::string sound;
    double level = 0;    ///< dB
    double pan = 0;      ///< -1 left, 1 right
    double room = 0.1;   ///< share sent to the room
    double echo = 0;     ///< share sent to the echo
    double duck = 0;     ///< dB taken away by each beat of the kick
    double highPass = 0; ///< Hz
    double lowPass = 0;  ///< Hz
    int lowest = 48;     ///< chords and steps are placed in the octave above this pitch
    bool open = false;   ///< chords spread over two octaves
    double gate = 1;     ///< share of a written length that sounds; below 1 is staccato
    double strum = 0;    ///< seconds between the notes of a chord
    std::string doubles; ///< plays along with this part
    int up = 0;          ///< semitones above it

    /// A drum strikes once where others play the chord.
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
    bool slide = false;   ///< glides from the note before without a new consonant
    std::string syllable; ///< "ba", "doo"
    std::string lanes;    ///< digits 0 to 3 where the composer sets them
};

struct SungLine {
    std::string singer;
    Side side = Side::Player;
    std::string sound; ///< an instrument's, where nobody of the cast sings: a hit lets it be heard like a voice
    double level = 0;
    double pan = 0;
    std::vector<SungNote> notes;
};

struct Section {
    std::string name;
    int firstBar = 0;
    int bars = 0;
    double tempo = 120;
    double level = 0;   ///< dB on everything in it
    int up = 0;         ///< semitones: the whole section is played and sung so much higher than written
    bool quiet = false; ///< the hands rest too: its charts thin out
};

struct ChordEvent {
    Ticks start = 0;
    Ticks length = 0;
    Chord chord;
};

/// A note that nobody sings, for the stage: its tag says there what it does.
struct StageNote {
    std::string tag;
    Ticks start = 0;
    int lane = 0;
};

struct Score {
    std::string title;
    std::string artist;
    std::string key;
    double place = 0;   ///< among the game's songs: 0 the first, 1 the last; the charts rise with it
    double swing = 0.5; ///< where the second of two eighths (or sixteenths) falls
    int swingGrid = 8;  ///< 8 or 16
    double echoBeats = 0.75;
    double roomSeconds = 1.2;
    double voicesLevel = 0; ///< dB against the band
    double loudness = -14;  ///< LUFS of both tracks together
    double quality = 4;     ///< of the Vorbis files, 0 to 10
    double tail = 2;        ///< seconds that ring after the last bar
    std::vector<Section> sections;
    std::vector<ChordEvent> chords;
    std::vector<Part> parts;
    std::vector<SungLine> voices;
    std::vector<StageNote> stageNotes;

    /// Seconds from the first sample. Tempo changes and swing included.
    double Seconds(Ticks at) const;
    Ticks End() const;
    const Chord* ChordAt(Ticks at) const;
    const Section& SectionAt(Ticks at) const;
    /// Whether anything but drums and voices sets in there. Where not, the band has stopped.
    bool BandPlays(const Section& section) const;
};

/// `name` stands in the messages: "tutorial/score.txt:12: unknown chord Hm".
engine::Result<Score> ParseScore(std::string_view text, const std::string& name);
engine::Result<Score> ReadScore(const std::string& path);

} // namespace rvx::songs
