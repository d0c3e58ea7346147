/// Writes log lines to standard error and to a listener. May be called from any thread.
#pragma once

#include <fmt/core.h>
#include <functional>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error, Exception };

void WriteLog(LogLevel level, std::string_view text);

/// Logs the current exception. Only for use inside `catch (...)`.
void LogException(std::string_view where);

/// Sets the function that gets every line, on the thread that writes it, but never from two threads at once. An empty
/// function removes the listener, which is no longer called after that.
void SetLogListener(std::function<void(LogLevel, std::string_view)> listener);

template<class... A> void LogInfo(fmt::format_string<A...> format, A&&... arguments)
{
    WriteLog(LogLevel::Info, fmt::vformat(format, fmt::make_format_args(arguments...)));
}
template<class... A> void LogWarning(fmt::format_string<A...> format, A&&... arguments)
{
    WriteLog(LogLevel::Warning, fmt::vformat(format, fmt::make_format_args(arguments...)));
}
template<class... A> void LogError(fmt::format_string<A...> format, A&&... arguments)
{
    WriteLog(LogLevel::Error, fmt::vformat(format, fmt::make_format_args(arguments...)));
}

} // namespace engine
