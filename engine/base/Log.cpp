#include "engine/base/Log.h"

#include <cstdio>
#include <exception>
#include <mutex>

namespace engine {

namespace {

struct LogState {
    std::mutex lock;
    std::function<void(LogLevel, std::string_view)> listener;
};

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
    std::function<void(LogLevel, std::string_view)> listener;
    {
        std::lock_guard guard(State().lock);
        std::fprintf(stderr, "%s%.*s\n", Prefix(level), int(text.size()), text.data());
        listener = State().listener;
    }
    if (listener)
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
    std::lock_guard guard(State().lock);
    State().listener = std::move(listener);
}

} // namespace engine
