/*
 * Compares the colour of lyric events in a stage text with the singers whose notes sound while
 * they are shown. FindWrongSpeakers parses the text into a tree of nodes, and CheckRemarks walks
 * that tree and hands lyric nodes to CheckRemark. This turns the start times into seconds and asks
 * SingsAt about each voice of the score. Messages collect in one list, which begins with the
 * syntax errors.
 */
#include "tools/songs/Remarks.h"

#include "engine/scene/Notation.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>

namespace rvx::songs {

using engine::Node;

namespace {

/// Returns whether remarks of this singer can have this colour. Pip's remarks are yellow, Juno's are mint. All other
/// colours belong to opponents, and mint also to the opponent Gale.
bool CanSpeakIn(const std::string& color, const SungLine& singer)
{
    if (color == "ffe99a")
        return singer.singer == "pip";
    return singer.side == Side::Opponent || (color == "b9f8d4" && singer.singer == "juno");
}

bool SingsAt(const Score& score, const SungLine& singer, double time)
{
    // A remark counts as shown for three seconds. A note from 12 s to 13 s overlaps remarks that
    // begin after 9 s and before 13 s.
    constexpr double ReadingTime = 3;
    return std::ranges::any_of(singer.notes, [&](const SungNote& note) {
        return score.Seconds(note.start) < time + ReadingTime && score.Seconds(note.start + note.length) > time;
    });
}

std::vector<double> TimesOf(const Score& score, const Node& remark)
{
    std::vector<double> times;
    if (const Node* seconds = remark.Field("startTimes"))
        for (const Node& time : seconds->fields)
            times.push_back(std::strtod(time.text.c_str(), nullptr));
    if (const Node* beats = remark.Field("curBeats"))
        for (const Node& beat : beats->fields)
            times.push_back(score.Seconds(Ticks(std::strtod(beat.text.c_str(), nullptr) * ticksPerBeat)));
    return times;
}

void CheckRemark(const Score& score, const Node& remark, std::vector<std::string>& faults)
{
    const Node *color = remark.Field("mappingEventData3"), *words = remark.Field("mappingEventData2");
    if (!color || !words)
        return;
    for (double time : TimesOf(score, remark)) {
        bool someoneSings = false, speakerSings = false;
        for (const SungLine& singer : score.voices)
            if (SingsAt(score, singer, time)) {
                someoneSings = true;
                speakerSings |= CanSpeakIn(color->text, singer);
            }
        // While nobody sings, a colour can't point to the wrong singer, so nothing is reported.
        // One matching singer among several is enough.
        if (someoneSings && !speakerSings)
            faults.push_back(
                fmt::format("\"{}\" at {:.1f} s has the colour of a singer who is silent then", words->text, time));
    }
}

void CheckRemarks(const Score& score, const Node& node, std::vector<std::string>& faults)
{
    if (const Node* kind = node.Field("triggerType"); kind && kind->text == "Lyric")
        CheckRemark(score, node, faults);
    // Remarks can be nested at any depth, so this goes into fields and children alike, also below
    // a remark itself.
    for (const std::vector<Node>* inner : {&node.fields, &node.children})
        for (const Node& part : *inner)
            CheckRemarks(score, part, faults);
}

} // namespace

std::vector<std::string> FindWrongSpeakers(const Score& score, std::string_view stage)
{
    engine::Problems problems("stage");
    const Node lines = engine::ReadNotation(stage, problems);
    std::vector<std::string> faults = problems.Lines();
    CheckRemarks(score, lines, faults);
    return faults;
}

} // namespace rvx::songs
