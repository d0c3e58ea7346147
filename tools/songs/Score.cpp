/*
 * Reads the text of a score into a Score and answers questions about its timing. ScoreReader works
 * in two passes: it goes through the rows once and stores settings, parts, singers and the
 * unparsed patterns of grooves and sections; then Arrange parses the patterns and writes the
 * notes. A part, singer or groove must be declared before a row that uses it. The first error ends
 * the reading and becomes the result, with its line number. Score's own methods then find times,
 * chords and sections in the finished lists.
 */
#include "tools/songs/Score.h"

#include "engine/base/Files.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <fmt/format.h>
#include <functional>
#include <sstream>

namespace rvx::songs {

namespace {

struct PatternLine {
    int firstBar = 0; ///< bar of the section, from 0. A line that begins later only replaces the bars that it covers
    std::string text;
    // The pattern is parsed only after the last row has been read, so an error needs the line
    // number from here.
    int sourceLine = 0;
    bool inherited = false; ///< copied from another section, which may be longer
};

/// The lines of a section or a groove for each part, in the order in which they are written.
using PartLines = std::map<std::string, std::vector<PatternLine>>;

struct SectionText {
    Section section;
    PartLines lines;
};

std::vector<std::string> Words(const std::string& text)
{
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;)
        words.push_back(word);
    return words;
}

// The whole text must be a number: `12x`, `+3` and an empty text are refused. `value` may have
// changed even if this returns false.
bool ReadNumber(std::string_view text, double& value)
{
    auto [last, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && last == text.data() + text.size();
}

bool ReadNumber(std::string_view text, int& value)
{
    auto [last, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && last == text.data() + text.size();
}

// Reads one score. Methods report errors through Fail instead of returning them, so a caller may
// go on for a while with unfinished data; Read then returns the error instead of the score.
class ScoreReader {
public:
    explicit ScoreReader(std::string fileName) : name(std::move(fileName)) {}

    engine::Result<Score> Read(std::string_view text)
    {
        std::istringstream stream{std::string(text)};
        for (std::string row; std::getline(stream, row) && message.empty();) {
            line++;
            std::ranges::replace(row, '\t', ' ');
            // A comment needs a space before the #, so that a note like `F#4` stays whole. Tabs
            // have already become spaces, so they count too.
            if (size_t comment = row.find(" #"); comment != std::string::npos)
                row.resize(comment);
            if (!row.empty() && row.front() != '#' && row.find_first_not_of(" \r") != std::string::npos)
                ReadRow(row);
        }
        if (message.empty())
            Arrange();
        if (!message.empty())
            return engine::Error{message};
        return std::move(score);
    }

private:
    // Keeps the first reason only, because later ones can follow from it. `line` must already be
    // that of the faulty row.
    void Fail(const std::string& reason)
    {
        if (message.empty())
            message = fmt::format("{}:{}: {}", name, line, reason);
    }

    // An indented row holds notes, any other row begins with a keyword or the name of a setting.
    // The value is the rest of the row with its inner spaces; removing space at the end also
    // removes the carriage return of Windows text.
    void ReadRow(const std::string& row)
    {
        std::vector<std::string> words = Words(row);
        std::string key = words.front();
        words.erase(words.begin());
        size_t after = row.find(key) + key.size();
        size_t begin = row.find_first_not_of(' ', after);
        std::string value = begin == std::string::npos ? "" : row.substr(begin);
        while (!value.empty() && std::isspace(static_cast<unsigned char>(value.back())))
            value.pop_back();
        if (row.front() == ' ')
            ReadPartLine(key, value);
        else if (key == "part")
            ReadPart(words);
        else if (key == "singer")
            ReadSinger(words);
        else if (key == "groove" && words.size() == 1)
            current = &grooves[words[0]];
        else if (key == "section")
            ReadSection(words);
        else if (key == "note")
            ReadStageNotes(words);
        else
            ReadSetting(key, value);
    }

    /// Reads a line like `note hot 31.2@0 31.4@3`: a tag, then bar, beat and lane of each note.
    void ReadStageNotes(const std::vector<std::string>& words)
    {
        if (words.empty())
            return Fail("a note needs a tag");
        for (size_t i = 1; i < words.size(); i++) {
            constexpr int mostBars = 10000;
            int bar = 0, beat = 0, lane = 0, length = 0;
            // %n stores how many characters were read, so text behind the lane is noticed: for
            // `31.2@0x` it gives 6 of 7 characters. `31.2@0` becomes tick 30 * 3840 + 960 =
            // 116160.
            const int read = std::sscanf(words[i].c_str(), "%d.%d@%d%n", &bar, &beat, &lane, &length);
            if (read < 3 || size_t(length) != words[i].size() || bar < 1 || bar > mostBars || beat < 1 || beat > 4 ||
                lane < 0 || lane > 3)
                return Fail("cannot read " + words[i] + ", expected bar.beat@lane");
            score.stageNotes.push_back({words[0], (bar - 1) * ticksPerBar + (beat - 1) * ticksPerBar / 4, lane});
            // Sections may still follow, so Arrange checks later whether the bar exists, and needs
            // the line for its message.
            stageNoteLines.push_back(line);
        }
    }

    void ReadSetting(const std::string& key, const std::string& value)
    {
        const std::map<std::string, std::string*> texts = {
            {"title", &score.title}, {"artist", &score.artist}, {"key", &score.key}};
        const std::map<std::string, double*> numbers = {
            {"place", &score.place},      {"swing", &score.swing},       {"echo", &score.echoBeats},
            {"room", &score.roomSeconds}, {"tail", &score.tail},         {"voices", &score.voicesLevel},
            {"quality", &score.quality},  {"loudness", &score.loudness},
        };
        if (auto text = texts.find(key); text != texts.end()) {
            *text->second = value;
        } else if (auto number = numbers.find(key); number != numbers.end()) {
            if (!ReadNumber(value, *number->second))
                Fail(key + " needs a number");
        } else if (key == "tempo") {
            // Goes to the reader and not to the score: each section takes the tempo that holds
            // when it is read.
            if (!ReadNumber(value, tempo) || tempo < 40 || tempo > 300)
                Fail("tempo needs a number from 40 to 300");
        } else if (key == "swingGrid") {
            if (!ReadNumber(value, score.swingGrid) || (score.swingGrid != 8 && score.swingGrid != 16))
                Fail("swingGrid is 8 or 16");
        } else {
            Fail("unknown word " + key);
        }
    }

    /// Reads `name=value` words with one setter for each name.
    using Setters = std::map<std::string, std::function<bool(const std::string&)>>;
    void ReadOptions(const std::vector<std::string>& words, size_t first, const Setters& setters)
    {
        for (size_t i = first; i < words.size(); i++) {
            size_t equals = words[i].find('=');
            auto setter = setters.find(words[i].substr(0, equals));
            // Without an equals sign, the setter isn't called. An unknown name and a refused value
            // give the same message.
            if (equals == std::string::npos || setter == setters.end() || !setter->second(words[i].substr(equals + 1)))
                Fail("cannot read " + words[i]);
        }
    }

    // The function keeps a reference, so `target` must live until ReadOptions returns.
    static std::function<bool(const std::string&)> Number(double& target)
    {
        return [&target](const std::string& text) { return ReadNumber(text, target); };
    }

    static std::function<bool(const std::string&)> YesOrNo(bool& target)
    {
        return [&target](const std::string& text) { return (target = text == "yes") || text == "no"; };
    }

    // The part joins the score only at the end of this method. `double` can therefore only name
    // something declared earlier, which keeps a part from doubling itself.
    void ReadPart(const std::vector<std::string>& words)
    {
        if (words.empty())
            return Fail("expected: part NAME sound=...");
        PartSettings part;
        part.name = words[0];
        ReadOptions(words, 1,
                    {
                        {"sound", [&](const std::string& text) { return !(part.sound = text).empty(); }},
                        {"level", Number(part.level)},
                        {"pan", Number(part.pan)},
                        {"room", Number(part.room)},
                        {"echo", Number(part.echo)},
                        {"duck", Number(part.duck)},
                        {"highPass", Number(part.highPass)},
                        {"lowPass", Number(part.lowPass)},
                        {"strum", Number(part.strum)},
                        {"gate", Number(part.gate)},
                        {"at",
                         [&](const std::string& text) {
                             int octave = 3;
                             std::optional<int> pitch = ParsePitch(text, octave);
                             part.lowest = pitch.value_or(0);
                             return pitch.has_value();
                         }},
                        {"double", [&](const std::string& text) { return KnownPart(part.doubles = text); }},
                        {"up", [&](const std::string& text) { return ReadNumber(text, part.up); }},
                        {"open", YesOrNo(part.open)},
                    });
        if (part.sound.empty())
            Fail("part " + part.name + " has no sound");
        score.parts.push_back({part, {}});
    }

    void ReadSinger(const std::vector<std::string>& words)
    {
        static const std::map<std::string, Side> sides = {
            {"bf", Side::Player}, {"op", Side::Opponent}, {"gf", Side::Girlfriend}};
        if (words.empty())
            return Fail("expected: singer NAME side=bf");
        SungLine voice;
        voice.singer = words[0];
        ReadOptions(words, 1,
                    {
                        {"side",
                         [&](const std::string& text) {
                             auto side = sides.find(text);
                             if (side != sides.end())
                                 voice.side = side->second;
                             return side != sides.end();
                         }},
                        {"level", Number(voice.level)},
                        {"pan", Number(voice.pan)},
                        {"sound", [&](const std::string& text) { return !(voice.sound = text).empty(); }},
                    });
        score.voices.push_back(std::move(voice));
    }

    /// Reads a line like `section Chorus 8 like Verse tempo=140`.
    void ReadSection(const std::vector<std::string>& words)
    {
        SectionText text;
        if (words.size() < 2 || !ReadNumber(words[1], text.section.bars) || text.section.bars < 1)
            return Fail("expected: section NAME BARS");
        text.section.name = words[0];
        size_t next = 2;
        if (words.size() > 3 && words[2] == "like") {
            auto model = std::ranges::find(sections, words[3], [](const SectionText& s) { return s.section.name; });
            if (model == sections.end())
                return Fail("no section " + words[3] + " before this one");
            // Copies the pattern lines and nothing else of the model, such as its level or `up`.
            text.lines = model->lines;
            for (auto& [part, patterns] : text.lines)
                for (PatternLine& pattern : patterns)
                    pattern.inherited = true;
            next = 4;
        }
        ReadOptions(words, next,
                    {{"tempo", [&](const std::string& number) { return ReadNumber(number, tempo); }},
                     {"level", Number(text.section.level)},
                     {"up", [&](const std::string& steps) { return ReadNumber(steps, text.section.up); }},
                     {"quiet", YesOrNo(text.section.quiet)}});
        // A tempo in this row also holds for the sections after it, because it is stored in the
        // reader.
        text.section.tempo = tempo;
        text.section.firstBar = sections.empty() ? 0 : sections.back().section.firstBar + sections.back().section.bars;
        sections.push_back(std::move(text));
        // Ends a groove, so that the following notes go to this section.
        current = nullptr;
    }

    /// Reads a line of notes. `bass@4 ...` begins in the section's fourth bar. A line that begins with `|` continues
    /// the line above.
    void ReadPartLine(std::string key, const std::string& value)
    {
        PartLines* lines = current ? current : sections.empty() ? nullptr : &sections.back().lines;
        if (!lines)
            return Fail("notes must be in a section or a groove");
        if (key == "|") {
            if (!lastLine)
                return Fail("there is no line above that | could continue");
            lastLine->text += " | " + value;
            return;
        }
        if (key == "play") {
            for (const std::string& groove : Words(value))
                PlayGroove(groove, *lines);
            return;
        }
        int bar = TakeBar(key);
        if (!KnownPart(key))
            return Fail("no part or singer " + key);
        std::vector<PatternLine>& patterns = (*lines)[key];
        // A line from the first bar on replaces what was copied or written for this part. A line
        // like `bass@4` is added, and Events lays it over the earlier ones.
        if (bar == 1)
            patterns.clear();
        patterns.push_back({bar - 1, value, line});
        // Set after push_back, which may move the lines to other memory.
        lastLine = &patterns.back();
    }

    /// Removes the bar from a name like `bass@4` and returns it, or 1 if there is none.
    int TakeBar(std::string& key)
    {
        // `bass@4` leaves `bass` in `key` and returns 4. Callers subtract 1, because bars count
        // from 0 inside.
        size_t at = key.find('@');
        int bar = 1;
        if (at != std::string::npos) {
            if (!ReadNumber(std::string_view(key).substr(at + 1), bar) || bar < 1)
                Fail(key + " needs a bar from 1 on behind the @");
            key.resize(at);
        }
        return bar;
    }

    /// `play Beat Fill@8` plays the groove Beat from the start on, and Fill in the eighth bar only.
    void PlayGroove(std::string groove, PartLines& lines)
    {
        int bar = TakeBar(groove);
        if (!grooves.contains(groove))
            return Fail("no groove " + groove);
        // Parts that the groove doesn't mention keep their lines. The name was checked above, so
        // [] adds no groove here.
        for (const auto& [part, patterns] : grooves[groove]) {
            if (bar == 1)
                lines[part].clear();
            // Works on copies, because the groove can be played again at other bars. With
            // `Fill@8`, bar 0 of the groove becomes bar 7, and since that isn't 0, Events doesn't
            // repeat the line.
            for (PatternLine pattern : patterns) {
                pattern.firstBar += bar - 1;
                lines[part].push_back(pattern);
            }
        }
    }

    bool KnownPart(const std::string& key) const
    {
        if (key == "chords")
            return true;
        // The syllables of the singer `pip` are under `pip.say`, so the ending is removed before
        // the search.
        std::string_view bare = key.ends_with(".say") ? std::string_view(key).substr(0, key.size() - 4) : key;
        return std::ranges::any_of(score.parts, [&](const Part& p) { return p.settings.name == bare; }) ||
               std::ranges::any_of(score.voices, [&](const SungLine& v) { return v.singer == bare; });
    }

    void Arrange()
    {
        for (const SectionText& text : sections)
            score.sections.push_back(text.section);
        if (score.sections.empty())
            return Fail("the score has no section");
        for (size_t i = 0; i < score.stageNotes.size(); i++)
            if (const StageNote& note = score.stageNotes[i]; note.start >= score.End()) {
                line = stageNoteLines[i];
                return Fail(fmt::format("the note {} is in bar {}, but the song has only {}", note.tag,
                                        note.start / ticksPerBar + 1, score.End() / ticksPerBar));
            }
        for (const SectionText& text : sections) {
            // Chords come before the parts, because WritePart looks up the chord that sounds under
            // a note.
            for (PatternEvent& event : Events(text, "chords")) {
                std::optional<Chord> chord = ParseChord(event.text);
                if (!chord)
                    return Fail("unknown chord " + event.text);
                // Adding 12 keeps the remainder from being negative: 1 moved by -3 gives 10.
                chord->root = (chord->root + text.section.up + 12) % 12;
                chord->bass = (chord->bass + text.section.up + 12) % 12;
                score.chords.push_back({event.start, event.length, *chord});
            }
            for (Part& part : score.parts)
                WritePart(part, Events(text, part.settings.name), text.section.up);
            for (SungLine& voice : score.voices)
                WriteVoice(voice, Events(text, voice.singer), Syllables(text, voice.singer), text.section.up);
        }
        // Only now do the parts have their notes. The one that is doubled was declared earlier, so
        // if it doubles another, it is already complete.
        for (Part& part : score.parts)
            Double(part);
    }

    void Double(Part& part)
    {
        auto leader =
            std::ranges::find(score.parts, part.settings.doubles, [](const Part& p) { return p.settings.name; });
        // Reached by a part that doubles nothing, so `up` has no effect on it.
        if (leader == score.parts.end())
            return;
        part.notes.insert(part.notes.end(), leader->notes.begin(), leader->notes.end());
        for (BandNote& note : part.notes)
            note.pitch += part.settings.up;
        std::ranges::stable_sort(part.notes, {}, &BandNote::start);
    }

    /// Returns a part's notes in a section. A line from the first bar on repeats until the section ends. Later lines
    /// replace the bars that they cover.
    std::vector<PatternEvent> Events(const SectionText& text, const std::string& part)
    {
        auto found = text.lines.find(part);
        if (found == text.lines.end())
            return {};
        std::vector<PatternEvent> events;
        for (const PatternLine& patternLine : found->second) {
            // Makes Fail report this row and not the last one of the text.
            line = patternLine.sourceLine;
            engine::Result<Pattern> pattern = ParsePattern(patternLine.text);
            if (!pattern) {
                Fail(pattern.Message());
                return {};
            }
            // Zero or negative for an inherited line that begins behind the end of a shorter
            // section; then nothing below adds notes.
            int room = text.section.bars - patternLine.firstBar;
            int bars = patternLine.firstBar == 0 ? room : std::min(room, pattern->bars);
            if (pattern->bars > room && !patternLine.inherited) {
                Fail(fmt::format("{} bars are more than the section has", pattern->bars));
                return {};
            }
            Ticks from = patternLine.firstBar * ticksPerBar;
            Ticks to = from + bars * ticksPerBar;
            // Removes the notes that start in the covered bars, then shortens earlier ones that
            // would sound into them: a note from 0 to 7680 ends at 3840 if the new line begins
            // there.
            std::erase_if(events, [&](const PatternEvent& e) { return e.start >= from && e.start < to; });
            for (PatternEvent& event : events)
                if (event.start < from)
                    event.length = std::min(event.length, from - event.start);
            // A pattern of 2 bars in a section of 5 starts at bars 0, 2 and 4. The last copy loses
            // the notes of its second bar, and a note that reaches over the end is shortened.
            for (Ticks repeat = from; repeat < to; repeat += pattern->bars * ticksPerBar)
                for (const PatternEvent& event : pattern->events)
                    if (repeat + event.start < to)
                        events.push_back(
                            {repeat + event.start, std::min(event.length, to - repeat - event.start), event.text});
        }
        std::ranges::stable_sort(events, {}, &PatternEvent::start);
        for (PatternEvent& event : events)
            event.start += text.section.firstBar * ticksPerBar;
        return events;
    }

    /// Returns the syllables of a section. If it has none, returns those of the section before.
    const std::vector<std::string>& Syllables(const SectionText& text, const std::string& singer)
    {
        // The reference stays valid, because a map doesn't move its entries. Arrange calls this
        // for each section, even one without notes for the singer, so the latest syllables are
        // remembered.
        std::vector<std::string>& syllables = lastSyllables[singer];
        if (auto found = text.lines.find(singer + ".say"); found != text.lines.end())
            syllables = Words(found->second.front().text);
        return syllables;
    }

    /// Returns how hard a note is played: x is normal, X hard, o soft, and a comma is a ghost note. Marks after a note
    /// are removed: ! is an accent, ? is soft.
    static float TakeVelocity(std::string& text)
    {
        float velocity = text == "X" ? 1.0f : text == "o" ? 0.5f : text == "," ? 0.3f : 0.78f;
        // The mark that is removed last decides, so `x?!` is soft. A text of one character is left
        // alone.
        while (text.size() > 1 && (text.back() == '!' || text.back() == '?')) {
            velocity = text.back() == '!' ? 1.0f : 0.5f;
            text.pop_back();
        }
        return velocity;
    }

    void WritePart(Part& part, std::vector<PatternEvent> events, int up)
    {
        // Passed to ParsePitch. A lowest pitch of 40 gives octave 2, as in MIDI, where 40 is E2.
        int octave = part.settings.lowest / 12 - 1;
        for (PatternEvent& event : events) {
            BandNote note{event.start, event.length, 60, TakeVelocity(event.text), 0};
            const Chord* chord = score.ChordAt(event.start);
            if (event.text.size() == 1 && std::string_view("xXo,").find(event.text[0]) != std::string_view::npos) {
                std::vector<int> pitches{60};
                // A drum, or a part before the first chord, plays the single pitch 60. Otherwise a
                // stroke plays the whole chord, and strumPlace numbers its notes from 0.
                if (chord && !part.settings.IsDrum())
                    pitches = Voicing(*chord, part.settings.lowest, part.settings.open);
                for (size_t i = 0; i < pitches.size(); i++) {
                    note.pitch = pitches[i];
                    note.strumPlace = static_cast<int>(i);
                    part.notes.push_back(note);
                }
                continue;
            }
            std::istringstream together(event.text);
            for (std::string token; std::getline(together, token, '+');) {
                // A written pitch is moved by `up` here. A step counts from the chord, which
                // Arrange has already moved, so it isn't moved again.
                std::optional<int> pitch = ParsePitch(token, octave);
                if (pitch)
                    *pitch += up;
                // Step 0 stands on the chord's bass note, other steps on its root. Without a
                // chord, a step is an unknown note.
                if (!pitch && chord)
                    if (std::optional<int> step = ParseStep(token, *chord))
                        pitch = PitchAbove(*step == 0 ? chord->bass : chord->root, part.settings.lowest) + *step;
                if (!pitch)
                    return Fail(fmt::format("{}: unknown note {}", part.settings.name, token));
                note.pitch = *pitch;
                part.notes.push_back(note);
            }
        }
    }

    /// Adds the notes of a singer. ~ before a note makes it slide, ! after it accents it, @02 sets its lanes.
    /// Each bar begins with the first syllable again, so that a tune that returns has the same syllables.
    void WriteVoice(SungLine& voice, std::vector<PatternEvent> events, const std::vector<std::string>& syllables,
                    int up)
    {
        int octave = 4;
        Ticks bar = -1;
        size_t sung = 0;
        for (PatternEvent& event : events) {
            // With two syllables and three notes in a bar, the notes get syllables 0, 1 and 0, and
            // the next bar begins with 0 again.
            if (event.start / ticksPerBar != bar)
                sung = 0;
            bar = event.start / ticksPerBar;
            SungNote note{event.start, event.length};
            std::string& text = event.text;
            // The marks are taken from the outside in. `~C5!@02` loses `@02` first, so that ! is
            // at the end when the next test looks for it.
            if (size_t at = text.find('@'); at != std::string::npos) {
                note.lanes = text.substr(at + 1);
                text.resize(at);
                if (note.lanes.empty() || note.lanes.find_first_not_of("0123") != std::string::npos)
                    return Fail("lanes are 0 to 3");
            }
            if (text.ends_with('!')) {
                note.accent = true;
                text.pop_back();
            }
            if (text.starts_with('~')) {
                note.slide = true;
                text.erase(0, 1);
            }
            std::optional<int> pitch = ParsePitch(text, octave);
            if (!pitch)
                return Fail(fmt::format("{}: unknown note {}", voice.singer, text));
            note.pitch = *pitch + up;
            if (!syllables.empty())
                note.syllable = syllables[sung++ % syllables.size()];
            voice.notes.push_back(note);
        }
    }

    std::string name;
    // Empty as long as nothing has failed; Read checks it before each row.
    std::string message;
    int line = 0;
    double tempo = 120;
    Score score;
    std::vector<int> stageNoteLines; // the line numbers of the score's stage notes
    // A map, so that `current` stays valid when more grooves are added.
    std::map<std::string, PartLines> grooves;
    std::map<std::string, std::vector<std::string>> lastSyllables; // by singer
    std::vector<SectionText> sections;
    // The open groove, or null if notes belong to the last section.
    PartLines* current = nullptr;
    PatternLine* lastLine = nullptr;
};

} // namespace

double Score::Seconds(Ticks at) const
{
    if (swing != 0.5) {
        // 960 ticks for eighths, 480 for sixteenths. The ends of a pair stay in place, its middle
        // moves to `swing`, and the rest is stretched evenly: with 0.6, tick 480 of an eighth pair
        // becomes 576, and tick 240 becomes 288.
        Ticks pair = ticksPerBeat * 8 / swingGrid;
        double place = static_cast<double>(at % pair) / pair;
        place = place < 0.5 ? place * 2 * swing : swing + (place - 0.5) * 2 * (1 - swing);
        at = at / pair * pair + static_cast<Ticks>(place * pair + 0.5);
    }
    double seconds = 0;
    for (const Section& section : sections) {
        Ticks length = section.bars * ticksPerBar;
        bool last = &section == &sections.back();
        // The last section has no end here, so that times in the tail work. After one bar at 120,
        // tick 4800 lies 960 ticks into the next section; if that has tempo 60, the result is 2 +
        // 1 = 3 s.
        if (at < length || last)
            return seconds + at * 60.0 / section.tempo / ticksPerBeat;
        seconds += length * 60.0 / section.tempo / ticksPerBeat;
        at -= length;
    }
    return seconds;
}

Ticks Score::End() const
{
    return sections.empty() ? 0 : (sections.back().firstBar + sections.back().bars) * ticksPerBar;
}

const Chord* Score::ChordAt(Ticks at) const
{
    // Chords must be sorted by start, as Arrange leaves them. A chord holds until the next one
    // starts, even over a rest; before the first, the result is null.
    auto after = std::ranges::upper_bound(chords, at, {}, &ChordEvent::start);
    return after == chords.begin() ? nullptr : &std::prev(after)->chord;
}

const Section& Score::SectionAt(Ticks at) const
{
    // The first section begins at bar 0, so there is one before `after` unless the score has no
    // sections. Times behind the end give the last section.
    auto after = std::ranges::upper_bound(sections, at / ticksPerBar, {}, &Section::firstBar);
    return *std::prev(after);
}

bool Score::BandPlays(const Section& section) const
{
    Ticks from = section.firstBar * ticksPerBar, to = from + section.bars * ticksPerBar;
    return std::ranges::any_of(parts, [&](const Part& part) {
        // Drums alone don't count. Only the start of a note matters, so one held over from the
        // section before isn't enough.
        return !part.settings.IsDrum() && std::ranges::any_of(part.notes, [&](const BandNote& note) {
            return note.start >= from && note.start < to;
        });
    });
}

engine::Result<Score> ParseScore(std::string_view text, const std::string& name)
{
    return ScoreReader(name).Read(text);
}

engine::Result<Score> ReadScore(const std::string& path)
{
    const engine::Result<std::string> text = engine::ReadTextFile(path);
    return text ? ParseScore(*text, path) : engine::Error{text.Message()};
}

} // namespace rvx::songs
