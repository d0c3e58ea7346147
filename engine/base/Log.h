/// The log: lines from any thread, to standard error and to whoever listens.
#pragma once

#include <fmt/core.h>
#include <functional>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error, Exception };

void WriteLog(LogLevel level, std::string_view text);

/// What was thrown, for use inside `catch (...)`.
void LogException(std::string_view where);

/// One listener hears every line, one by one, on the threads that write them. After an empty one it hears nothing more.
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
