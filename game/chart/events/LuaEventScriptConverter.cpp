/*
 * Turns the text of a Lua script into timed events by searching it for fixed words, without a Lua
 * parser. Convert strips the comments and rewrites step conditions as beat conditions, so that
 * mainly ranges are left for the step pass. The passes over steps, beats and onSongStart then read
 * this same text one after the other. The first line of a block gives the numbers. The lines below
 * it go through AddCalls to ReadCall, which makes one event, and ConvertLuaCalls copies that for
 * each number. Line numbers are carried along for Report.
 */
#include "game/chart/events/LuaEventScriptConverter.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <algorithm>
#include <fmt/format.h>
#include <optional>

namespace rvx {

using namespace engine;
using View = LuaEventScriptConverter::View;
using Numbers = LuaEventScriptConverter::Numbers;

// These are searched as plain text, with exactly one blank inside. `elseif curBeat == 32 then`
// contains the beat opener too, so such a branch starts a block of its own.
static constexpr View StepOpener = "if curStep", BeatOpener = "if curBeat", SongStart = "function onSongStart()";

static bool Has(View text, View part) { return text.find(part) != View::npos; }

// NextCharacter moves `next` behind the character it reads, and `at` follows only if that was
// white space. The result is the position of the first other character, or the end of the text.
static size_t SkipBlanks(View text, size_t at)
{
    for (size_t next = at; next < text.size() && IsWhiteSpace(NextCharacter(text, next));)
        at = next;
    return at;
}

LuaEventScriptConverter::Events LuaEventScriptConverter::Convert(const std::string& script) const
{
    // The comments go first, so a condition that is commented out is neither rewritten nor read as
    // a block.
    const std::string text = RewriteStepConditions(WithoutComments(script));
    if (!Trim(text).empty() && !Has(text, StepOpener) && !Has(text, BeatOpener) && !Has(text, SongStart))
        LogWarning("Events of {}: the script has no \"if curStep\", \"if curBeat\" or onSongStart()", name);
    // The result is ordered by pass and not by time: first steps, then beats, then the start of
    // the song.
    Events events = ParseStepBlocks(text);
    for (Events more : {ParseConditionBlocks(text, true), ParseSongStart(text)})
        std::ranges::move(more, std::back_inserter(events));
    return events;
}

void LuaEventScriptConverter::Report(Line line, View problem) const
{
    LogWarning("Events of {}: line {}: {}: {} (left out)", name, line.number, problem, Trim(line.text));
}

/// Comments are `-- to the end of the line` and `--[[ over several lines ]]`, but not inside quotes.
std::string LuaEventScriptConverter::WithoutComments(View script)
{
    std::string result;
    // The character that opened the current quote, or 0 outside of quotes. The other kind of quote
    // is plain text inside it. A line break ends it, so an unclosed quote can't hide the comments
    // on later lines.
    char quote = 0;
    for (size_t at = 0; at < script.size(); ++at) {
        const char letter = script[at];
        if (!quote && script.substr(at).starts_with("--")) {
            const bool isLong = script.substr(at + 2).starts_with("[[");
            const size_t end = std::min(script.find(isLong ? "]]" : "\n", at), script.size());
            result.append(size_t(std::count(script.begin() + ptrdiff_t(at), script.begin() + ptrdiff_t(end), '\n')),
                          '\n');
            // The loop adds one more to `at`. It goes on behind the "]]" of a long comment, but
            // exactly at the line break after a short one, which is then copied like other text.
            // So the count above adds line breaks for long comments only.
            at = isLong ? end + 1 : end - 1;
            continue;
        }
        if (letter == '\n' || letter == quote)
            quote = 0;
        else if (!quote && (letter == '"' || letter == '\''))
            quote = letter;
        result += letter;
    }
    return result;
}

// Conditions

/// Finds the number in `curStep == 64` or `curStep % 64`. Returns the positions of its begin and end. `from` is the
/// position after `curStep`.
static std::optional<std::pair<size_t, size_t>> FindStepNumber(View text, size_t from, View& sign)
{
    const size_t operation = SkipBlanks(text, from);
    for (View candidate : {View("=="), View("%")})
        if (text.substr(operation).starts_with(candidate)) {
            sign = candidate;
            const size_t begin = SkipBlanks(text, operation + candidate.size());
            // Without a digit, as in `curStep == x`, `end` equals `begin` and no number is found.
            const size_t end = std::min(text.find_first_not_of("0123456789", begin), text.size());
            if (end > begin)
                return std::pair(begin, end);
        }
    return {};
}

// `done` is the position up to which the script has been copied or replaced. A condition that
// can't be rewritten doesn't move it, so its text is copied unchanged with the next piece.
std::string LuaEventScriptConverter::RewriteStepConditions(const std::string& script)
{
    constexpr View Word = "curStep";
    std::string result;
    size_t done = 0;
    for (size_t at = script.find(Word); at != View::npos; at = script.find(Word, at + Word.size())) {
        View sign;
        const auto place = FindStepNumber(script, at + Word.size(), sign);
        const std::optional<int> step =
            place ? ParseInt(View(script).substr(place->first, place->second - place->first)) : std::nullopt;
        if (!step) // also if the number is too big: NumbersOf reports its line later
            continue;
        result.append(script, done, at - done);
        // Four steps make a beat, and the division drops the remainder: steps 64 to 67 all become
        // beat 16. Only the first number is replaced, so `curStep % 64 == 0` becomes `curBeat % 16
        // == 0`.
        result += fmt::format("curBeat {} {}", sign, *step / 4);
        done = place->second;
    }
    return result.append(script, done);
}

/// Replaces each run of spaces by a single one, but keeps line breaks. Removes all white space at the start, and sets
/// `firstLine` to the number of the first remaining line.
static std::string NormalizeScriptWhitespace(const std::string& script, int& firstLine)
{
    const size_t begin = SkipBlanks(script, 0);
    firstLine = 1 + int(std::count(script.begin(), script.begin() + ptrdiff_t(begin), '\n'));
    std::string result;
    for (size_t at = begin; at < script.size();) {
        const size_t start = at;
        const char32_t character = NextCharacter(script, at);
        // Line breaks are kept because Lines splits the text at them. Tabs become blanks, so that
        // the openers match and NumbersOf has only blanks to erase.
        if (character == '\n' || character == '\r' || !IsWhiteSpace(character))
            result.append(script, start, at - start);
        else if (!result.ends_with(' '))
            result += ' ';
    }
    return result;
}

// The lines are views into `text`, so the string behind it must outlive them.
std::vector<LuaEventScriptConverter::Line> LuaEventScriptConverter::Lines(View text, int firstNumber)
{
    std::vector<Line> lines;
    // Because of `<=`, an empty text still gives one line, and a text that ends with a line break
    // gives an empty last line.
    for (size_t at = 0; at <= text.size(); ++firstNumber) {
        const size_t end = std::min(text.find('\n', at), text.size());
        lines.push_back({text.substr(at, end - at), firstNumber});
        at = end + 1;
    }
    return lines;
}

LuaEventScriptConverter::Events LuaEventScriptConverter::ParseConditionBlocks(const std::string& script,
                                                                              bool isBeat) const
{
    int line = 1;
    const std::string text = NormalizeScriptWhitespace(script, line);
    const View opener = isBeat ? BeatOpener : StepOpener;
    size_t begin = text.find(opener);
    if (begin == View::npos)
        return {};
    line += int(std::count(text.begin(), text.begin() + ptrdiff_t(begin), '\n'));
    const size_t firstStep = text.find(StepOpener);
    // For beats, the first step opener behind `begin` ends the reading, so that calls below a step
    // range don't join the last beat block. For steps, `firstStep` equals `begin`, and the reading
    // goes on to the end of the text.
    const size_t end = firstStep != View::npos && firstStep > begin ? firstStep : text.size();

    Events events;
    size_t count = 0;
    while (begin < end) {
        const size_t next = std::min(text.find(opener, begin + opener.size()), end);
        const std::vector<Line> block = Lines(View(text).substr(begin, next - begin), line);
        // An unreadable condition gives no numbers. The calls of its block are then skipped, but
        // `line` and `begin` still move on to the next block.
        const Numbers numbers = NumbersOf(block.front());
        for (size_t i = 1; i < block.size() && !numbers.empty(); ++i) {
            // longer lines count several times, because each event stores their texts
            constexpr size_t UsualLength = 200;
            // Below a range of 128 steps, a call with 450 characters counts 128 * (1 + 2) = 384
            // times.
            if (Has(block[i].text, "("))
                count += numbers.size() * (1 + block[i].text.size() / UsualLength);
            // This is tested before the line is converted, so the events over the limit are never
            // created. Below a range of 20,001 steps the first short call is kept, and the second
            // raises the count to 40,002 and ends the reading.
            if (count > MostSongEvents) {
                Report(block[i], "too many events for one song, so later ones are missing too");
                return events;
            }
            AddCalls(events, block[i], isBeat ? Numbers() : numbers, isBeat ? numbers : Numbers());
        }
        // The last line of a block is the one in which the next opener stands, because the block
        // is cut directly before the opener.
        line = block.back().number;
        begin = next;
    }
    return events;
}

/// Reads a condition like `curBeat==16orcurBeat==32`. Returns each number once, in the order of the condition.
static std::optional<Numbers> ListedNumbers(View condition)
{
    Numbers numbers;
    for (const std::string& term : Split(condition, "or")) {
        const std::vector<std::string> sides = Split(term, "==");
        // The term `curBeat==16` has the sides "curBeat" and "16". One term without a whole number
        // makes the entire list unreadable, so a condition that is only partly understood gives no
        // events.
        const std::optional<int> number = sides.size() > 1 ? ParseInt(sides[1]) : std::nullopt;
        if (!number)
            return {};
        // Rewriting can produce duplicates: `curStep == 64 or curStep == 65` names beat 16 twice.
        if (std::ranges::find(numbers, *number) == numbers.end())
            numbers.push_back(*number);
    }
    return numbers;
}

/// Reads a range like `curStep>=64andcurStep<128`. Leaves out numbers above LastStep, because no song is that long.
static std::optional<Numbers> RangeOfNumbers(View condition)
{
    // The longer sign is tested first, because ">=" also contains ">", and a split at ">" would
    // leave "=64" as the number.
    const View over = Has(condition, ">=") ? ">=" : ">", under = Has(condition, "<=") ? "<=" : "<";
    // With 64 bits, the corrections by one below can't overflow, even for the largest or smallest
    // int.
    int64_t first = 0, last = 0;
    for (const std::string& term : Split(condition, "and"))
        for (auto [sign, bound] : {std::pair(over, &first), std::pair(under, &last)})
            if (Has(term, sign)) {
                const std::optional<int> number = ParseInt(Split(term, sign)[1]);
                if (!number)
                    return {};
                *bound = *number;
            }
    // Both bounds become inclusive: `>=64` and `<128` give 64 to 127, while `>64` and `<=128` give
    // 65 to 128. If the last number is below the first, the list is empty, and nothing is
    // reported.
    first += over == ">";
    last -= under == "<";
    Numbers numbers;
    for (int64_t i = std::max<int64_t>(first, 0); i <= std::min<int64_t>(last, LuaEventScriptConverter::LastStep); ++i)
        numbers.push_back(int(i));
    return numbers;
}

Numbers LuaEventScriptConverter::NumbersOf(Line condition) const
{
    const View text = condition.text;
    // Without the test for "%", `curBeat % 16 == 0` would be read as a list that contains only
    // beat 0. It is reported instead.
    const bool isList = Has(text, "==") && !Has(text, "%");
    const bool isRange = Has(text, "and") && Has(text, ">") && Has(text, "<");
    // The condition is a single line, so a "then" on the next line isn't found and the block is
    // reported.
    const size_t then = text.find("then");
    if ((!isList && !isRange) || then == View::npos) {
        Report(condition, "expected a condition like \"curBeat == 16\" or \"curBeat >= 16 and curBeat < 32\"");
        return {};
    }
    std::string terms(text.substr(2, then - 2)); // after the "if"
    std::erase(terms, ' ');
    const std::optional<Numbers> numbers = isList ? ListedNumbers(terms) : RangeOfNumbers(terms);
    if (!numbers)
        Report(condition, "a whole number was expected");
    return numbers.value_or(Numbers());
}

LuaEventScriptConverter::Events LuaEventScriptConverter::ParseSongStart(const std::string& script) const
{
    const size_t begin = script.find(SongStart);
    if (begin == View::npos)
        return {};
    const int line = 1 + int(std::count(script.begin(), script.begin() + ptrdiff_t(begin), '\n'));
    const size_t end = script.find("end", begin);
    if (end == View::npos) {
        Report({SongStart, line}, "the function has no \"end\"");
        return {};
    }
    Events events;
    std::vector<Line> body = Lines(View(script).substr(begin, end - begin), line);
    // Entry 0 is the line of the function itself. The calls get step 0 and no beat, so one event
    // is made for each call.
    for (size_t i = 1; i < body.size(); ++i)
        AddCalls(events, body[i], {0}, {});
    return events;
}

// A line that fails is reported, and the caller goes on with the next one.
void LuaEventScriptConverter::AddCalls(Events& events, Line line, const Numbers& steps, const Numbers& beats) const
{
    Result<Events> found = ConvertLuaCalls(line.text, steps, beats);
    if (found)
        std::ranges::move(*found, std::back_inserter(events));
    else
        Report(line, found.Message());
}

// Calls

/// Returns the arguments in the first parentheses of a line. Splits them at each comma, even inside quotes. Removes the
/// quotes, but keeps the spaces.
static Result<std::vector<std::string>> SplitLuaArguments(View line)
{
    const size_t open = line.find('('), close = line.find(')');
    if (open == View::npos || close == View::npos)
        return std::vector<std::string>();
    // Otherwise the length below would wrap around to a huge number.
    if (close < open)
        return Error{"\")\" comes before \"(\""};
    std::string text(line.substr(open + 1, close - open - 1));
    std::erase_if(text, [](char c) { return c == '"' || c == '\''; });
    return Split(text, ",");
}

/// Returns the call in a line as an event, or nothing if the line has no call.
static Result<std::optional<SongEvent>> ReadCall(View line)
{
    using Event = Result<std::optional<SongEvent>>;
    if (Trim(line).starts_with("function ") || Trim(line).starts_with("local function "))
        return std::optional<SongEvent>(); // a new function begins here, so this is no call
    const Result<std::vector<std::string>> arguments = SplitLuaArguments(line);
    if (!arguments)
        return Error{arguments.Message()};
    const size_t count = arguments->size();
    // Missing arguments read as empty texts. So optional ones need no test, and `needed` covers
    // the required ones.
    auto at = [&](size_t i) { return i < count ? (*arguments)[i] : std::string(); };
    auto event = [&](size_t needed, std::string tag, std::string name, std::string data1, std::string data2,
                     std::string data3 = "") -> Event {
        if (count < needed)
            return Error{fmt::format("{} arguments were expected", needed)};
        return std::optional(
            SongEvent{-1, std::move(tag), std::move(name), std::move(data1), std::move(data2), std::move(data3), true});
    };
    // Arguments keep the blank after their comma, so " Hey" becomes "Hey". Without a blank, npos +
    // 1 is 0 and the whole text stays.
    auto behindBlank = [](const std::string& text) { return text.substr(text.find(' ') + 1); };
    const std::string trimmed = Trim(line), call = trimmed.substr(0, trimmed.find('('));
    const std::string pair = at(1) + "-" + at(2);

    // The names are searched in the whole line and the first match wins, so special cases must
    // stay above general ones: "doTweenZoom" also contains "doTween".
    if (Has(line, "setTextString"))
        return event(2, "makeLuaText-" + at(0) + "-" + at(1), "Lyric", at(0), at(1));
    if (Has(line, "makeLuaText"))
        return event(2, "makeLuaText-" + at(1), "Lyric", at(0) == "set" || at(0) == "sung" ? at(0) : "", at(1), at(2));
    // The strength comes first here and the seconds second. NoteEventItem swaps them, unless the
    // tag starts with "triggerEvent".
    if (Has(line, "cameraShake"))
        return event(3, "Screen Shake-" + pair, "Screen Shake", at(1), at(2));
    // `doTweenZoom('zoom', 'camGame', 1.2, 0.5, 'sineOut')` gets the tag "doTweenZoom- camGame-
    // 1.2" and the values " 1.2" and " 0.5", whose blanks NoteEventItem trims later. Zooms of
    // other targets fall through to the next case.
    if (Has(line, "doTweenZoom") && count >= 4 && Trim(at(1)) == "camGame")
        return event(4, "doTweenZoom-" + pair, "Set Cam Zoom", at(2), at(3));
    if (Has(line, "doTween"))
        return event(4, trimmed, call, at(1), at(2), at(3));
    if (Has(line, "triggerEvent")) {
        if (at(0) == "Lyric" || at(0) == "lyric")
            return event(3, "makeLuaText-" + pair, "Lyric", at(1), at(2), at(3));
        if (at(0) == "Change Character" || at(0) == "Play Animation")
            return event(3, at(0) + "-" + pair, at(0), behindBlank(at(1)), behindBlank(at(2)));
        // The tag is the whole line, so it starts with "triggerEvent" if the line does.
        // NoteEventItem relies on this for the order of the shake values.
        return event(1, trimmed, at(0), at(1), at(2), at(3));
    }
    // Another call with arguments becomes an event with the name of its function. A line like
    // `end` has no arguments and gives nothing.
    if (count)
        return event(0, trimmed, call, at(0), at(1), at(2));
    return std::optional<SongEvent>();
}

Result<LuaEventScriptConverter::Events> LuaEventScriptConverter::ConvertLuaCalls(View line, const Numbers& steps,
                                                                                 const Numbers& beats) const
{
    const Result<std::optional<SongEvent>> call = ReadCall(line);
    if (!call)
        return Error{call.Message()};
    Events events;
    if (!*call)
        return events;
    // The unused count must be -1, because a beat of 0 or more takes precedence over the step when
    // the time is calculated.
    for (int step : steps)
        events.emplace_back(**call, step, -1, tempo);
    for (int beat : beats)
        events.emplace_back(**call, -1, beat, tempo);
    return events;
}

} // namespace rvx
