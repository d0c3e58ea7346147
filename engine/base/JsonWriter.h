/// Writes JSON text value by value. Adds commas, line breaks and escapes itself.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class JsonWriter {
public:
    /// `indent` is the number of spaces for each level. With 0 there is no white space at all.
    explicit JsonWriter(int indent = 0) : indent(indent) {}

    JsonWriter& BeginObject() { return Open('{'); }
    JsonWriter& EndObject() { return Close('}'); }
    JsonWriter& BeginList() { return Open('['); }
    JsonWriter& EndList() { return Close(']'); }
    JsonWriter& Key(std::string_view name);

    JsonWriter& Null() { return Raw("null"); }
    JsonWriter& Bool(bool value) { return Raw(value ? "true" : "false"); }
    JsonWriter& Number(int value) { return Number(int64_t(value)); }
    JsonWriter& Number(int64_t value);
    /// Writes the shortest text that reads back as the same number. NaN and infinity become null.
    JsonWriter& Number(float value);
    JsonWriter& Number(double value);
    /// Writes a number like Number does, but whole ones with a decimal point: 1.0
    JsonWriter& Fraction(float value);
    JsonWriter& Text(std::string_view text);
    /// Writes a value that is JSON text already.
    JsonWriter& Raw(std::string_view json);

    const std::string& Result() const { return out; }
    std::string Take() { return std::move(out); }

private:
    JsonWriter& Open(char bracket);
    JsonWriter& Close(char bracket);
    void BeginValue();
    void BreakLine();

    std::string out;
    int indent, depth = 0;
    bool comma = false, behindKey = false;
};

/// Appends the text in quotes and escapes only the characters for which JSON demands it.
void AppendJsonText(std::string& out, std::string_view text);

} // namespace engine
