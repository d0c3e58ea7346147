/*
 * Turns the text of a chart into records by reacting to events from engine::ReadJson. Each of the
 * two readers has a table of Rules that maps the nesting of its format to places. Entering the
 * place of a note or a section appends an empty record, and the values found there go into the
 * last record. SectionReader also completes notes when it leaves a place, because some of their
 * values depend on others. The readers keep state between events, so each is used for one text
 * only.
 */
#include "game/chart/ChartReader.h"

#include "engine/base/Unicode.h"
#include "game/chart/ChartEvents.h"

#include <array>
#include <variant>

namespace rvx {

namespace {

/// Adds an element to the notes or sections of a chart. If there are too many, stops the reader, because files from
/// outside could contain millions.
template<class T> void AddOne(std::vector<T>& list, engine::JsonEvents& reader)
{
    constexpr size_t Most = 50'000;
    // The element is added before the check, so back() is valid for the caller even when the
    // reader is stopped. Element 50,000 is still accepted. The list holds the whole chart, so the
    // limit isn't per section.
    list.emplace_back();
    if (list.size() > Most)
        reader.Stop("too many notes or sections: the chart is longer than any song");
}

/// A field of a record, with its key in the file.
template<class Record> struct KeyedField {
    std::string_view key;
    std::variant<int Record::*, float Record::*, double Record::*, bool Record::*, std::string Record::*> field;
};

// Finds the member for the key and converts the value to that member's type. Keys that aren't in
// the table are ignored, and a value that tests false leaves the field as it was, so the record
// keeps its default.
template<class Record, size_t N>
void SetField(Record& record, const std::array<KeyedField<Record>, N>& fields, std::string_view key,
              const ChartValue& value)
{
    if (!value)
        return;
    for (const KeyedField<Record>& entry : fields)
        if (entry.key == key)
            return std::visit(
                [&](auto member) {
                    using T = std::remove_reference_t<decltype(record.*member)>;
                    if constexpr (std::is_same_v<T, bool>)
                        record.*member = value.Flag();
                    else if constexpr (std::is_same_v<T, int>)
                        record.*member = value.Int();
                    else if constexpr (std::is_same_v<T, std::string>)
                        record.*member = value.Text();
                    else
                        record.*member = T(value.Number());
                },
                entry.field);
}

// The array size must equal the number of rows. A larger size would compile and add rows with an
// empty key and a null member. "notes" isn't here, because SectionReader has a rule for it.
constexpr std::array<KeyedField<Level>, 14> LevelFields{{
    {"song", &Level::song},
    {"bpm", &Level::bpm},
    {"speed", &Level::speed},
    {"player1", &Level::player1},
    {"player2", &Level::player2},
    {"player3", &Level::player3},
    {"player4", &Level::player4},
    {"gf", &Level::gf},
    {"gfVersion", &Level::gfVersion},
    {"stage", &Level::stage},
    {"splashSkin", &Level::splashSkin},
    {"arrowSkin", &Level::arrowSkin},
    {"needsVoices", &Level::needsVoices},
    {"validScore", &Level::validScore},
}};

constexpr std::array<KeyedField<Note>, 8> SectionFields{{
    {"mustHitSection", &Note::mustHitSection},
    {"sectionBeats", &Note::sectionBeats},
    {"bpm", &Note::bpm},
    {"changeBPM", &Note::changeBPM},
    {"gfSection", &Note::gfSection},
    {"altAnim", &Note::altAnim},
    {"typeOfSection", &Note::typeOfSection},
    {"lengthInSteps", &Note::lengthInSteps},
}};

class SectionReader : public ChartEvents {
public:
    SectionReader() : ChartEvents(Rules) {}

    SectionChart chart;
    bool hasSong = false;

protected:
    enum : Place { File = 1, Song, Sections, Section, Entries, Entry };
    // A rule has the place around a value, the key, the place that the value becomes and its
    // expected shape. The key is empty for the root and for elements of lists, which have none.
    static constexpr Rule Rules[] = {
        {Outside, "", File, Shape::Object},     {File, "song", Song, Shape::Object},
        {Song, "notes", Sections, Shape::List}, {Sections, "", Section, Shape::Object},
        {Entries, "", Entry, Shape::List},      {Section, "sectionNotes", Entries, Shape::List},
        {Entry, "", Single, Shape::Any},
    };

    void Entered(Place place) override
    {
        if (place == Song)
            hasSong = true;
        if (place == Section) {
            AddOne(chart.level.song.notes, *this);
            // The notes of this section will start at this index. If 12 notes exist now and the
            // section adds 3, FinishSection handles 12 to 14.
            firstOfSection = chart.notes.size();
        }
        if (place == Entry)
            AddOne(chart.notes, *this);
    }

    void Found(Place place, const std::string& key, size_t index, const ChartValue& value) override
    {
        if (place == Entry)
            SetNote(chart.notes.back(), index, value);
        else if (place == Section)
            SetField(chart.level.song.notes.back(), SectionFields, key, value);
        else if (place == Song)
            SetField(chart.level.song, LevelFields, key, value);
    }

    void Left(Place place) override
    {
        // A note without a pitch takes its lane as the pitch. This waits for the end of the entry,
        // because the pitch comes after the lane and may be absent.
        if (place == Entry && !hasPitch)
            chart.notes.back().midi = chart.notes.back().note_id;
        if (place == Entry)
            hasPitch = false;
        if (place == Section)
            FinishSection(chart.level.song.notes.back());
    }

private:
    /// Sets one value of a note, which is a list in the file: [start in milliseconds, lane, length in milliseconds,
    /// tag, pitch].
    void SetNote(BoxBaseData& note, size_t index, const ChartValue& value)
    {
        // Elements after the fifth are ignored. Times become seconds, so 1500 is stored as 1.5.
        switch (index) {
        case 0:
            note.start_time = value.Float() / 1000;
            break;
        case 1:
            note.note_id = value.Int();
            break;
        case 2:
            note.length = value.Float() / 1000;
            break;
        case 3:
            note.note_tag = value.Tag();
            break;
        case 4:
            note.midi = value.Int();
            hasPitch = true;
            break;
        }
    }

    /// Copies values of the section to its notes. This happens at the end of the section, because the values may follow
    /// the notes in the file. The first note after a change of tempo stores the new tempo.
    void FinishSection(const Note& section)
    {
        // A section without notes can't store its tempo, so the change waits here for the first
        // note of a later section. If another change comes before that note, the later one wins.
        if (section.changeBPM)
            pendingBpm = section.bpm;
        for (size_t i = firstOfSection; i < chart.notes.size(); ++i) {
            BoxBaseData& note = chart.notes[i];
            note.mustHitSection = section.mustHitSection;
            note.gfSection = section.gfSection && note.note_id < 4;
            // exchange() gives the tempo to one note and -1 to the rest: after a change to 150,
            // three notes get 150, -1 and -1.
            note.bpm = std::exchange(pendingBpm, -1);
        }
    }

    size_t firstOfSection = 0;
    int pendingBpm = -1;
    bool hasPitch = false;
};

constexpr std::array<KeyedField<TrackChart>, 4> TrackFields{{
    {"min_length", &TrackChart::minLength},
    {"num_note", &TrackChart::numNote},
    {"bpm", &TrackChart::bpm},
    {"speed_offset", &TrackChart::offsetSpeed},
}};

constexpr std::array<KeyedField<BoxBaseData>, 6> TrackNoteFields{{
    {"start_time", &BoxBaseData::start_time},
    {"note_id", &BoxBaseData::note_id},
    {"mustHitSection", &BoxBaseData::mustHitSection},
    {"length", &BoxBaseData::length},
    {"midi", &BoxBaseData::midi},
    {"bpm", &BoxBaseData::bpm},
}};

/// The abbreviated keys, in the order in which they are replaced.
constexpr std::pair<std::string_view, std::string_view> ShortKeys[] = {
    {"a1", "singer"},         {"b1", "start_time"}, {"c1", "min_length"}, {"d1", "max_length"}, {"e1", "num_note"},
    {"f1", "mustHitSection"}, {"g1", "track_1"},    {"h1", "note_id"},    {"i1", "sub_size_y"}, {"k1", "size_y"},
    {"l1", "extra_notes"},    {"n1", "length"},     {"o1", "notes"},      {"p1", "num"},        {"q1", "note_tag"},
};

class TrackReader : public ChartEvents {
public:
    TrackReader() : ChartEvents(Rules) {}

    TrackChart chart;

protected:
    enum : Place { File = 1, Segments, Segment, Groups, Group, TrackNote };
    // These are the long keys, so abbreviated ones match only after Spell. A segment holds groups
    // of notes, but all notes end up in one list, without a record of their group.
    static constexpr Rule Rules[] = {
        {Outside, "", File, Shape::Object},
        {File, "track_1", Segments, Shape::List},
        {Segments, "", Segment, Shape::Object},
        {Segment, "notes", Groups, Shape::List},
        {Groups, "", Group, Shape::Any},
        {Group, "", TrackNote, Shape::Object},
        {TrackNote, "note_tag", Single, Shape::Any},
    };

    void Entered(Place place) override
    {
        if (place == TrackNote)
            AddOne(chart.notes, *this);
    }

    void Found(Place place, const std::string& key, size_t, const ChartValue& value) override
    {
        if (place == File)
            SetField(chart, TrackFields, key, value);
        else if (place == TrackNote && key == "note_tag")
            chart.notes.back().note_tag = value.Tag();
        else if (place == TrackNote)
            SetField(chart.notes.back(), TrackNoteFields, key, value);
    }

    /// Replaces abbreviations anywhere in a key or a text. Numbers like 1e1 aren't changed.
    void Spell(std::string& text) const override
    {
        // A shortcut for texts that can't change, because every short key ends in 1. With the loop
        // below, {"b1": 1.5, "h1": 2} is read as a start_time of 1.5 and a note_id of 2.
        if (text.find('1') == text.npos)
            return;
        for (const auto& [shortKey, longKey] : ShortKeys)
            if (text.find(shortKey) != text.npos)
                text = engine::Replace(text, shortKey, longKey);
    }
};

} // namespace

engine::Result<SectionChart> ReadSectionChart(std::string_view text)
{
    SectionReader reader;
    if (engine::Outcome read = engine::ReadJson(text, reader); !read)
        return engine::Error{read.Message()};
    // Entered sets hasSong. Without this check, a text that has no such object could pass as an
    // empty chart.
    if (!reader.hasSong)
        return engine::Error{"there is no \"song\""};
    return std::move(reader.chart);
}

engine::Result<TrackChart> ReadTrackChart(std::string_view text)
{
    TrackReader reader;
    if (engine::Outcome read = engine::ReadJson(text, reader); !read)
        return engine::Error{read.Message()};
    return std::move(reader.chart);
}

} // namespace rvx
