/// Reads the events of a song from a script, without running it. Lines like `if curBeat == 16 then` say when something
/// happens, and the calls below them say what. Lines that can't be read are logged and left out.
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
    static constexpr int LastStep = 20'000; ///< limit for ranges of steps or beats; no song is that long

    /// The times of steps and beats are calculated from the tempo. The name is used in log messages.
    explicit LuaEventScriptConverter(std::vector<BPMInfo> tempo, std::string name = "script")
        : tempo(std::move(tempo)), name(std::move(name))
    {}

    Events Convert(const std::string& script) const;

    /// Removes the comments, but keeps their line breaks, so that log messages have the right line numbers.
    static std::string WithoutComments(View script);
    /// Rewrites conditions on steps as conditions on beats: `curStep == 64` becomes `curBeat == 16`. Also for `%`.
    static std::string RewriteStepConditions(const std::string& script);
    Events ParseStepBlocks(const std::string& script) const { return ParseConditionBlocks(script, false); }
    /// Returns the events of all blocks that begin with a condition on beats, or on steps. A block continues to the
    /// next condition of the same kind, even if its `end` comes earlier. In a script, ranges of steps must come after
    /// all conditions on beats: calls for beats after a range also happen at its steps, or are left out. Stops at
    /// MostSongEvents, because each line below a range makes one event for each step.
    Events ParseConditionBlocks(const std::string& script, bool isBeat) const;
    /// Returns the events of onSongStart, which happen once at the start of the song.
    Events ParseSongStart(const std::string& script) const;

    /// Returns one event for each step, then one for each beat. Returns no events if the line has no call.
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
