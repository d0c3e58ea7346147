/// Tables of drive scripts in a command's source: a line an entry, columns between "|", the steps in one between ";".
#pragma once

#include "engine/app/Drive.h"
#include "engine/base/Unicode.h"

namespace rvx {

/// Without the blanks around them.
inline engine::Drive::Words Parts(std::string_view text, std::string_view separator)
{
    engine::Drive::Words parts = engine::Split(text, separator);
    for (std::string& part : parts)
        part = engine::Trim(part);
    return parts;
}

/// Of a table that is written as a raw text, from line to line.
inline engine::Drive::Words Lines(std::string_view table) { return Parts(table.substr(1, table.size() - 2), "\n"); }

/// Missing ones are empty.
inline engine::Drive::Words Columns(std::string_view line, size_t count)
{
    engine::Drive::Words columns = Parts(line, "|");
    columns.resize(count);
    return columns;
}

} // namespace rvx
