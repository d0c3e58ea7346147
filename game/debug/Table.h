/// Reads tables that stand in the source code of drive commands. Each line is an entry. Its columns are separated by
/// "|", and the script lines in a column by ";".
#pragma once

#include "engine/app/Drive.h"
#include "engine/base/Unicode.h"

namespace rvx {

/// Splits a text, and removes the blanks around each part.
inline engine::Drive::Words Parts(std::string_view text, std::string_view separator)
{
    engine::Drive::Words parts = engine::Split(text, separator);
    for (std::string& part : parts)
        part = engine::Trim(part);
    return parts;
}

/// Returns the lines of a table that is written as a raw string.
inline engine::Drive::Words Lines(std::string_view table) { return Parts(table.substr(1, table.size() - 2), "\n"); }

/// Splits a line into `count` columns. Missing columns are empty.
inline engine::Drive::Words Columns(std::string_view line, size_t count)
{
    engine::Drive::Words columns = Parts(line, "|");
    columns.resize(count);
    return columns;
}

} // namespace rvx
