#include "tools/songs/Charts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <iterator>
#include <map>
#include <set>
#include <span>

namespace rvx::songs {

namespace {

constexpr double fastRepeat = 0.19;      // seconds; quicker on one lane is a cramp, not a rhythm
constexpr double shortestHold = 0.42;    // seconds; shorter syllables are taps, and so are single beats
constexpr double breathAfterHold = 0.11; // seconds to lift the finger

/// A sung note on its way into the chart.
struct Candidate {
    const SungNote* note = nullptr;
    double start = 0, end = 0; // seconds
    int lane = 0;
    double weight = 0;     // how much the tune would miss it
    bool slidesOn = false; // over notes that were left out
};

/// Few pitches spread over all lanes. Many share them so that each lane has about as much to do.
int SpreadLane(const std::map<int, int>& uses, int pitch)
{
    int rank = 0, below = 0, all = 0;
    for (auto [other, count] : uses) {
        rank += other < pitch;
        below += other < pitch ? count : 0;
        all += count;
    }
    int pitches = static_cast<int>(uses.size());
    if (pitches == 1)
        return 1;
    if (pitches <= 4)
        return static_cast<int>(std::lround(rank * 3.0 / (pitches - 1)));
    return std::min(3, (2 * below + uses.at(pitch)) * 2 / all);
}

/// Within a phrase one pitch is one lane and higher is further right, so that hands learn the tune.
void SetLanes(std::span<Candidate> phrase)
{
    std::map<int, int> uses;
    for (const Candidate& c : phrase)
        uses[c.note->pitch]++;
    for (size_t i = 0; i < phrase.size(); i++) {
        Candidate& c = phrase[i];
        c.lane = SpreadLane(uses, c.note->pitch);
        if (i > 0 && c.lane == phrase[i - 1].lane) {
            const Candidate& before = phrase[i - 1];
            int move = c.note->pitch - before.note->pitch;
            if (move == 0 && c.start - before.start < fastRepeat)
                move = i % 2 ? 1 : -1;
            int direction = (move > 0) - (move < 0);
            c.lane += c.lane + direction > 3 || c.lane + direction < 0 ? -direction : direction;
        }
        if (!c.note->lanes.empty())
            c.lane = c.note->lanes.front() - '0';
    }
}

double Weight(const SungNote& note, bool opensPhrase)
{
    static constexpr std::pair<Ticks, double> grid[] = {
        {ticksPerBar, 4}, {ticksPerBeat * 2, 3.5}, {ticksPerBeat, 3}, {ticksPerBeat / 2, 2}, {ticksPerBeat / 4, 1}};
    double weight = 0.5;
    for (auto [every, value] : grid)
        if (note.start % every == 0) {
            weight = value;
            break;
        }
    return weight + (opensPhrase ? 2 : 0) + (note.accent ? 1.5 : 0) + (note.length >= ticksPerBeat ? 1.5 : 0);
}

std::vector<Candidate> ReadVoice(const Score& score, const SungLine& voice)
{
    std::vector<Candidate> line;
    for (const SungNote& note : voice.notes)
        line.push_back({&note, score.Seconds(note.start), score.Seconds(note.start + note.length)});
    for (size_t first = 0; first < line.size();) {
        size_t end = first + 1;
        while (end < line.size() &&
               line[end].note->start - line[end - 1].note->start - line[end - 1].note->length < ticksPerBeat)
            end++;
        SetLanes(std::span(line).subspan(first, end - first));
        for (size_t i = first; i < end; i++)
            line[i].weight = Weight(*line[i].note, i == first);
        first = end;
    }
    return line;
}

/// Keeps the notes that carry the tune and at least `gap` seconds between any two.
std::vector<Candidate> Thin(const std::vector<Candidate>& line, double gap)
{
    std::vector<size_t> order(line.size());
    for (size_t i = 0; i < order.size(); i++)
        order[i] = i;
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return line[i].weight; });
    std::set<size_t> kept;
    for (size_t i : order) {
        auto next = kept.lower_bound(i);
        bool roomAfter = next == kept.end() || line[*next].start - line[i].start >= gap - 0.001;
        bool roomBefore = next == kept.begin() || line[i].start - line[*std::prev(next)].start >= gap - 0.001;
        if (roomAfter && roomBefore)
            kept.insert(i);
    }
    std::vector<Candidate> thinned;
    for (size_t i : kept) {
        Candidate c = line[i];
        // A syllable that slides over dropped notes becomes one held note.
        for (size_t next = i + 1; next < line.size() && line[next].note->slide && !kept.contains(next); next++) {
            c.end = line[next].end;
            c.slidesOn = true;
        }
        thinned.push_back(c);
    }
    return thinned;
}

/// The other hand's part of an accent: a lane that its neighbours leave free, or none.
std::string SecondLane(const Candidate& c, int before, int after)
{
    for (int lane : {c.lane + 2, c.lane - 2, c.lane + 1, c.lane - 1})
        if (lane >= 0 && lane <= 3 && lane != before && lane != after)
            return std::to_string(lane);
    return "";
}

void Write(const std::vector<Candidate>& line, Side side, Level level, std::vector<ChartNote>& out)
{
    for (size_t i = 0; i < line.size(); i++) {
        const Candidate& c = line[i];
        ChartNote note;
        note.start = static_cast<int>(std::lround(c.start * 1000));
        note.lane = c.lane;
        note.pitch = c.note->pitch;
        note.side = side;
        note.bar = c.note->start / ticksPerBar;
        double end = i + 1 < line.size() ? std::min(c.end, line[i + 1].start - breathAfterHold) : c.end;
        bool held = c.note->length > ticksPerBeat || (c.slidesOn && c.end - c.start > 0.6);
        if (held && c.end - c.start >= shortestHold && end - c.start >= shortestHold * 0.6)
            note.length = static_cast<int>(std::lround((end - c.start) * 1000));
        out.push_back(note);
        std::string lanes = c.note->lanes;
        if (level == Level::Hard && lanes.empty() && c.note->accent) {
            int before = i > 0 ? line[i - 1].lane : -1, after = i + 1 < line.size() ? line[i + 1].lane : -1;
            lanes = std::to_string(c.lane) + SecondLane(c, before, after);
        }
        for (size_t extra = 1; extra < lanes.size(); extra++) {
            note.lane = lanes[extra] - '0';
            out.push_back(note);
        }
    }
}

struct Bar {
    int tempo = 120;
    Side turn = Side::Opponent;
    bool changesTempo = false;
    std::vector<const ChartNote*> notes;
};

/// The side that sings most of a bar has it. Where two sing together, the other has each third bar at least.
void SetTurns(std::vector<Bar>& bars, const std::vector<ChartNote>& notes)
{
    std::vector<std::array<int, 3>> counts(bars.size());
    for (const ChartNote& note : notes)
        counts[note.bar][static_cast<int>(note.side)]++;
    std::array<int, 3> waiting{};
    size_t turn = static_cast<size_t>(Side::Opponent);
    for (size_t bar = 0; bar < bars.size(); bar++) {
        const std::array<int, 3>& count = counts[bar];
        if (std::ranges::max(count) > 0)
            turn = std::ranges::max_element(count) - count.begin();
        for (size_t side = 0; side < count.size(); side++)
            if (count[side] > 0 && waiting[side] >= 2)
                turn = side;
        for (size_t side = 0; side < count.size(); side++)
            waiting[side] = side != turn && count[side] > 0 ? waiting[side] + 1 : 0;
        bars[bar].turn = static_cast<Side>(turn);
    }
}

/// A section has one side only, but notes carry their own times: a guest's note goes into that side's nearest bar.
Bar& NearestBar(std::vector<Bar>& bars, const ChartNote& note)
{
    int count = static_cast<int>(bars.size());
    for (int distance = 0; distance < count; distance++)
        for (int bar : {note.bar - distance, note.bar + distance})
            if (bar >= 0 && bar < count && bars[bar].turn == note.side)
                return bars[bar];
    return bars[note.bar];
}

std::string SectionJson(const Bar& bar)
{
    std::string notes;
    for (const ChartNote* note : bar.notes)
        notes += fmt::format("{}[{},{},{},\"\",{}]", notes.empty() ? "" : ",", note->start, note->lane, note->length,
                             note->pitch);
    return fmt::format("{{\"lengthInSteps\":16,\"sectionBeats\":4,\"bpm\":{},\"changeBPM\":{},\"mustHitSection\":{},"
                       "\"gfSection\":{},\"typeOfSection\":0,\"sectionNotes\":[{}]}}",
                       bar.tempo, bar.changesTempo, bar.turn == Side::Player, bar.turn == Side::Girlfriend, notes);
}

} // namespace

std::vector<ChartNote> MakeChart(const Score& score, Level level)
{
    std::vector<ChartNote> notes;
    for (const SungLine& voice : score.voices) {
        std::vector<Candidate> line = ReadVoice(score, voice);
        if (level != Level::Hard)
            line = Thin(line, level == Level::Easy ? score.easyGap : score.normalGap);
        Write(line, voice.side, level, notes);
    }
    std::ranges::stable_sort(notes, {}, &ChartNote::start);
    return notes;
}

std::vector<std::string> FindLostBeats(const Score& score)
{
    std::vector<std::string> lost;
    for (size_t i = 1; i < score.sections.size(); i++) {
        const Section& section = score.sections[i];
        double bars = score.Seconds(section.firstBar * ticksPerBar) * section.tempo / 240;
        if (section.tempo != score.sections[i - 1].tempo && std::abs(bars - std::round(bars)) > 0.001)
            lost.push_back(fmt::format("{} begins after {:.2f} bars of its tempo {}: the cast loses the beat",
                                       section.name, bars, section.tempo));
    }
    return lost;
}

std::string ChartJson(const Score& score, const std::vector<ChartNote>& notes, const std::string& songId)
{
    std::vector<Bar> bars;
    for (const Section& section : score.sections)
        for (int i = 0; i < section.bars; i++) {
            bool changes = !bars.empty() && bars.back().tempo != section.tempo;
            bars.push_back({section.tempo, Side::Opponent, changes, {}});
        }
    SetTurns(bars, notes);
    for (const ChartNote& note : notes)
        NearestBar(bars, note).notes.push_back(&note);

    std::string sections;
    for (const Bar& bar : bars)
        sections += (sections.empty() ? "" : ",\n") + SectionJson(bar);
    std::string opponent = "op";
    for (const SungLine& voice : score.voices)
        if (voice.side == Side::Opponent)
            opponent = voice.singer;
    return fmt::format("{{\"song\":{{\"song\":\"{}\",\"player1\":\"bf\",\"player2\":\"{}\",\"gfVersion\":\"gf\","
                       "\"stage\":\"{}\",\"needsVoices\":true,\"bpm\":{},\"speed\":{},\"notes\":[\n{}\n]}}}}\n",
                       score.title, opponent, songId, bars.front().tempo, score.speed, sections);
}

} // namespace rvx::songs
