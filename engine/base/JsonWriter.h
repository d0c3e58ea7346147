/// Writes JSON text value by value. Commas, line breaks and escapes come by themselves.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class JsonWriter {
public:
    /// Spaces for each level; without them there is no white space at all.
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
    /// The shortest text that reads back equal; what is no number becomes null.
    JsonWriter& Number(float value);
    JsonWriter& Number(double value);
    /// The same, but a whole number keeps its point: 1.0
    JsonWriter& Fraction(float value);
    JsonWriter& Text(std::string_view text);
    /// A value that is JSON already.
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

/// The text in quotes, with no more escapes than JSON demands.
void AppendJsonText(std::string& out, std::string_view text);

} // namespace engine
