/*
 * Builds JSON text in one growing string. Each key and value passes through BeginValue, which
 * decides from `comma`, `behindKey` and `depth` what must stand in front of it, while Open and
 * Close keep these right from level to level. The caller must nest the calls properly and write a
 * key before each value in an object.
 */
#include "engine/base/JsonWriter.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <cmath>

namespace engine {

void AppendJsonText(std::string& out, std::string_view text)
{
    // Both texts share their positions: a tab is at 4 in `special`, and 4 in `letters` is t.
    constexpr std::string_view special = "\b\f\n\r\t\"\\", letters = "bfnrt\"\\";
    constexpr char digits[] = "0123456789ABCDEF";
    out += '"';
    for (size_t i = 0; i < text.size();) {
        char c = text[i];
        if (size_t found = special.find(c); found != special.npos) {
            out += '\\';
            out += letters[found];
            i++;
        } else if (c >= 0 && c < ' ') {
            out.append("\\u00");
            // The character 0x1F gives the digits 1 and F.
            out += digits[c >> 4];
            out += digits[c & 15];
            i++;
        } else if (c >= 0) {
            out += c;
            i++;
        } else {
            // Replaces invalid UTF-8, because it would make the whole JSON text unreadable.
            AppendCharacter(out, NextCharacter(text, i));
        }
    }
    out += '"';
}

void JsonWriter::BreakLine()
{
    if (indent > 0)
        out.append("\n").append(size_t(indent * depth), ' ');
}

void JsonWriter::BeginValue()
{
    if (!behindKey) {
        if (comma)
            out += ',';
        if (depth > 0)
            BreakLine();
    }
    behindKey = false;
    comma = true;
}

JsonWriter& JsonWriter::Open(char bracket)
{
    BeginValue();
    out += bracket;
    depth++;
    comma = false;
    return *this;
}

JsonWriter& JsonWriter::Close(char bracket)
{
    depth--;
    // Without a comma due, nothing was written since the opening bracket, so an empty object stays
    // {}.
    if (comma)
        BreakLine();
    out += bracket;
    comma = true;
    return *this;
}

JsonWriter& JsonWriter::Key(std::string_view name)
{
    BeginValue();
    AppendJsonText(out, name);
    out += indent > 0 ? ": " : ":";
    // Makes the next value follow directly, without a comma or line break.
    behindKey = true;
    return *this;
}

JsonWriter& JsonWriter::Number(int64_t value) { return Raw(std::to_string(value)); }
JsonWriter& JsonWriter::Number(float value) { return std::isfinite(value) ? Raw(Exact(value)) : Null(); }
JsonWriter& JsonWriter::Number(double value) { return std::isfinite(value) ? Raw(Exact(value)) : Null(); }

JsonWriter& JsonWriter::Fraction(float value)
{
    Number(value);
    // 1 becomes 1.0, but 1E+20 stays as it is, and so does null.
    if (std::isfinite(value) && Exact(value).find_first_of(".E") == std::string::npos)
        out += ".0";
    return *this;
}

JsonWriter& JsonWriter::Text(std::string_view text)
{
    BeginValue();
    AppendJsonText(out, text);
    return *this;
}

JsonWriter& JsonWriter::Raw(std::string_view json)
{
    BeginValue();
    out += json;
    return *this;
}

} // namespace engine
