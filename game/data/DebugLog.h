/// Writes diagnostic messages. May be called from any thread. Warnings and errors are always written. Other messages
/// are only composed and written in debug mode.
///
///     DebugLog::Log("Song loaded");
///     DebugLog::LogWarning("{} of {} pictures are missing", missing, all);
#pragma once

#include "engine/base/Log.h"

#include <fmt/core.h>
#include <string>
#include <type_traits>

namespace rvx {

class DebugLog {
public:
    static bool IsOn();

    template<class T> static void Log(const T& message) { Write(engine::LogLevel::Info, message); }
    template<class T> static void LogWarning(const T& message) { Write(engine::LogLevel::Warning, message); }
    template<class T> static void LogError(const T& message) { Write(engine::LogLevel::Error, message); }

    // The compiler checks whether the format fits the arguments.
    template<class A, class... B> static void Log(fmt::format_string<A, B...> format, A&& first, B&&... others)
    {
        WriteFormat(engine::LogLevel::Info, format, first, others...);
    }
    template<class A, class... B> static void LogWarning(fmt::format_string<A, B...> format, A&& first, B&&... others)
    {
        WriteFormat(engine::LogLevel::Warning, format, first, others...);
    }
    template<class A, class... B> static void LogError(fmt::format_string<A, B...> format, A&& first, B&&... others)
    {
        WriteFormat(engine::LogLevel::Error, format, first, others...);
    }

private:
    static bool IsWritten(engine::LogLevel level) { return level != engine::LogLevel::Info || IsOn(); }
    template<class T> static void Write(engine::LogLevel level, const T& message)
    {
        if (!IsWritten(level))
            return;
        if constexpr (std::is_null_pointer_v<T>)
            WriteLine(level, "");
        else if constexpr (std::is_convertible_v<const T&, const char*>)
            WriteLine(level, static_cast<const char*>(message) ? message : "");
        else
            WriteLine(level, fmt::format("{}", message));
    }
    template<class... A> static void WriteFormat(engine::LogLevel level, fmt::string_view format, const A&... arguments)
    {
        if (IsWritten(level))
            WriteLine(level, fmt::vformat(format, fmt::make_format_args(arguments...)));
    }
    static void WriteLine(engine::LogLevel level, std::string_view text);
};

} // namespace rvx
