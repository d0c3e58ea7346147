#include "engine/base/Log.h"

#include "engine/base/LogLines.h"

#include <cstdio>
#include <deque>
#include <exception>
#include <iterator>
#include <mutex>
#include <utility>

namespace engine {

namespace {

struct LogState {
    std::mutex lock;
    bool isKept = false; ///< true from the first TakeLogLines on
    std::deque<LogLine> kept;

    std::recursive_mutex listening; ///< locked while the listener runs; recursive, because it may log too
    std::function<void(LogLevel, std::string_view)> listener;
};

constexpr size_t MostKept = 1000;

LogState& State()
{
    // Never destroyed, since other threads may still write while the program ends.
    static LogState& state = *new LogState;
    return state;
}

constexpr const char* Prefix(LogLevel level)
{
    constexpr const char* prefixes[] = {"", "warning: ", "error: ", "exception: "};
    return prefixes[int(level)];
}

} // namespace

void WriteLog(LogLevel level, std::string_view text)
{
    {
        std::lock_guard guard(State().lock);
        std::fprintf(stderr, "%s%.*s\n", Prefix(level), int(text.size()), text.data());
        if (State().isKept)
            State().kept.push_back({level, std::string(text)});
        if (State().kept.size() > MostKept)
            State().kept.pop_front();
    }
    std::lock_guard guard(State().listening);
    if (auto listener = State().listener) // a copy, because the listener may remove itself
        listener(level, text);
}

void LogException(std::string_view where)
{
    try {
        throw;
    } catch (const std::exception& error) {
        WriteLog(LogLevel::Exception, fmt::format("{}: {}", where, error.what()));
    } catch (...) {
        WriteLog(LogLevel::Exception, fmt::format("{}: unknown error", where));
    }
}

void SetLogListener(std::function<void(LogLevel, std::string_view)> listener)
{
    std::lock_guard guard(State().listening);
    State().listener = std::move(listener);
}

std::vector<LogLine> TakeLogLines()
{
    std::lock_guard guard(State().lock);
    State().isKept = true;
    std::deque<LogLine> lines = std::exchange(State().kept, {});
    return {std::make_move_iterator(lines.begin()), std::make_move_iterator(lines.end())};
}

} // namespace engine
