/// Reads the events of a song from a script. The script never runs: lines like `if curBeat == 16 then` say when, and
/// the calls below them what. A line that makes no sense is named in the log, and the rest counts.
///
///     function onSongStart()
///         triggerEvent('Play Animation', 'Hey', 'gf')
///     end
///     function onStepHit()
///         if curBeat == 16 or curBeat == 32 then
///             doTweenZoom('zoom', 'camGame', 1.2, 0.5, 'sineOut')
///         end
///     end
#pragma once

#include "engine/base/Result.h"
#include "engine/scene/Package.h"
#include "game/chart/events/NoteEventData.h"

#include <string_view>

namespace rvx {

class LuaEventScriptConverter {
public:
    using View = std::string_view;
    using Events = std::vector<NoteEventData>;
    using Numbers = std::vector<int>;
    static constexpr int LastStep = 20'000; ///< of a range: longer than any song

    /// The tempo tells when a step comes. The name is for messages.
    explicit LuaEventScriptConverter(std::vector<BPMInfo> tempo, std::string name = "script")
        : tempo(std::move(tempo)), name(std::move(name))
    {}

    Events Convert(const std::string& script) const;

    /// Lines stay lines.
    static std::string WithoutComments(View script);
    /// Steps that are compared or divided become beats.
    static std::string RewriteStepConditions(const std::string& script);
    Events ParseStepBlocks(const std::string& script) const { return ParseConditionBlocks(script, false); }
    /// A block goes on to the next condition of its kind, whatever ends before. Stops at more events than a song may
    /// have: a line happens at each step of a range.
    Events ParseConditionBlocks(const std::string& script, bool isBeat) const;
    /// What happens at the start, once.
    Events ParseSongStart(const std::string& script) const;

    /// One event for each step, then for each beat. Lines that call nothing have none.
    engine::Result<Events> ConvertLuaCalls(View line, const Numbers& steps, const Numbers& beats) const;

private:
    struct Line {
        View text;
        int number;
    };
    void AddCalls(Events& events, Line line, const Numbers& steps, const Numbers& beats) const;
    Numbers NumbersOf(Line condition) const;
    static std::vector<Line> Lines(View text, int firstNumber);
    void Report(Line line, View problem) const;

    std::vector<BPMInfo> tempo;
    std::string name;
};

} // namespace rvx
