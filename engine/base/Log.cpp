#include "engine/base/Log.h"

#include <cstdio>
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
    return level == LogLevel::Error ? "error: " : level == LogLevel::Warning ? "warning: " : "";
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

void SetLogListener(std::function<void(LogLevel, std::string_view)> listener)
{
    std::lock_guard guard(State().lock);
    State().listener = std::move(listener);
}

} // namespace engine
