#include "engine/scene/Problems.h"

#include "engine/base/Log.h"
#include "engine/scene/Notation.h"

namespace engine {

void Problems::Add(int line, int column, std::string_view text)
{
    if (!AreTooMany())
        lines.push_back(fmt::format("{}:{}:{}: {}", file, line, column, text));
}

void Problems::Add(const Node& where, std::string_view text) { Add(where.line, where.column, text); }

void Problems::Add(std::string_view text)
{
    if (!AreTooMany())
        lines.push_back(fmt::format("{}: {}", file, text));
}

void Problems::Log() const
{
    for (const std::string& line : lines)
        LogError("{}", line);
}

} // namespace engine
