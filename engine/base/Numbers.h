/// Numbers to text and back, always with a decimal point, whatever the device's language.
/// Texts of single numbers are short enough for std::string to keep them without the heap.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

/// For screens: at most 7 digits, no trailing zeros (97.5), an exponent from ten million up (1E+07).
std::string Text(float value);
/// For data: the shortest text that reads back as the same number.
std::string Exact(float value);
std::string Exact(double value);

/// One argument of Format: a number, a flag or a text that outlives the call.
class FormatArgument {
public:
    enum class Kind : uint8_t { Integer, Unsigned, Float, Double, Bool, Text };

    FormatArgument(bool v) : kind(Kind::Bool), integer(v) {}
    FormatArgument(int v) : kind(Kind::Integer), integer(v) {}
    FormatArgument(long v) : kind(Kind::Integer), integer(v) {}
    FormatArgument(long long v) : kind(Kind::Integer), integer(v) {}
    FormatArgument(unsigned v) : kind(Kind::Unsigned), integer(int64_t(v)) {}
    FormatArgument(unsigned long v) : kind(Kind::Unsigned), integer(int64_t(v)) {}
    FormatArgument(unsigned long long v) : kind(Kind::Unsigned), integer(int64_t(v)) {}
    FormatArgument(float v) : kind(Kind::Float), real(v) {}
    FormatArgument(double v) : kind(Kind::Double), real(v) {}
    FormatArgument(const char* v) : kind(Kind::Text), text(v ? v : "") {}
    FormatArgument(std::string_view v) : kind(Kind::Text), text(v) {}
    FormatArgument(const std::string& v) : kind(Kind::Text), text(v) {}

    /// Appends the value, by a pattern like "0.#", "#,##0", "00", "F1" or "D4"; "" is the general form.
    void AppendTo(std::string& out, std::string_view pattern) const;

private:
    Kind kind;
    int64_t integer = 0;
    double real = 0;
    std::string_view text;
};

/// Replaces "{0}", "{1:0.#}" and so on; "{{" is one brace. Patterns round halves away from zero.
/// Formats come from translations: one that is broken, or names an argument that is not there, comes back as it is.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);
/// The same into a text that the caller keeps, so that a label which changes on every hit needs no memory.
void FormatListInto(std::string& out, std::string_view format, std::span<const FormatArgument> arguments);

template<class... A> std::string Format(std::string_view format, const A&... arguments)
{
    const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument(0)};
    return FormatList(format, {list, sizeof...(A)});
}
template<class... A> void FormatInto(std::string& out, std::string_view format, const A&... arguments)
{
    const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument(0)};
    FormatListInto(out, format, {list, sizeof...(A)});
}

/// Whole numbers with blanks around and a sign before; anything else, and what does not fit, is no number.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);

/// Lenient: also a sign behind, parentheses for negative, "," between digits, the currency sign. Never infinite.
std::optional<float> ParseFloat(std::string_view text);
/// Blanks around, a sign before, a point, an exponent, nothing more.
std::optional<float> ParseFloatStrict(std::string_view text);
std::optional<double> ParseDoubleStrict(std::string_view text);

/// Halves go to the even neighbour: 2.5 is 2, 3.5 is 4.
double RoundHalfToEven(double value, int digits = 0);
/// Truncates toward zero; what does not fit becomes the nearest int, NaN becomes 0.
int ToInt(double value);
bool NearlyEqual(float a, float b);

} // namespace engine
