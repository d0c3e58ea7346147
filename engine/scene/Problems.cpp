/*
 * Formats problems as text lines with file and position, and stops collecting at the limit of
 * AreTooMany, so callers can go on adding without checking it.
 */
#include "engine/scene/Problems.h"

#include "engine/base/Log.h"
#include "engine/scene/Notation.h"

#include <algorithm>

namespace engine {

/// Shortens a message and replaces control characters, because messages quote the file, which may contain anything.
static std::string Readable(std::string_view text)
{
    constexpr size_t Longest = 300;
    std::string line(text.substr(0, Longest));
    // The cast to uint8_t matters where char is signed: bytes from 128 up, as in UTF-8 text, would
    // be negative there and would be replaced as well.
    std::replace_if(line.begin(), line.end(), [](char c) { return uint8_t(c) < ' ' || c == 127; }, '?');
    return line;
}

void Problems::Add(int line, int column, std::string_view text)
{
    if (!AreTooMany())
        lines.push_back(fmt::format("{}:{}:{}: {}", file, line, column, Readable(text)));
}

void Problems::Add(const Node& where, std::string_view text) { Add(where.line, where.column, text); }

void Problems::Add(std::string_view text)
{
    if (!AreTooMany())
        lines.push_back(fmt::format("{}: {}", file, Readable(text)));
}

void Problems::Log() const
{
    for (const std::string& line : lines)
        LogError("{}", line);
}

} // namespace engine
