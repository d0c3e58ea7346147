/// Converts numbers to text and back, always with a decimal point, whatever the system's language is. The text of a
/// single number usually fits into a std::string without allocating memory.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

/// Returns the number as screens show it: at most 7 digits, no trailing zeros (97.5), an exponent from ten million on
/// (1E+07).
std::string Text(float value);
/// Returns the number for data: the shortest text that reads back as the same number.
std::string Exact(float value);
std::string Exact(double value);

/// An argument of Format: a number, a bool or a text. The text is not copied, so it must exist until Format returns.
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

    /// Appends the value in a format like "0.#", "#,##0", "00", "F1" or "D4". "" is the general format.
    void AppendTo(std::string& out, std::string_view pattern) const;

private:
    Kind kind;
    int64_t integer = 0;
    double real = 0;
    std::string_view text;
};

/// Replaces "{0}", "{1:0.#}" and so on by the arguments, and "{{" by one brace. Rounds halves away from zero. If the
/// format is broken or names a missing argument, returns it unchanged, because translations may have mistakes.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);
/// Writes the result into an existing text, so that a label that changes on every hit allocates no memory.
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

/// Read a whole number, which may have a sign in front and blanks around it. Return nothing for other texts and for
/// numbers out of range.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);

/// Reads a number leniently: also accepts a sign behind it, parentheses for a negative number, "," between digits, and
/// the currency sign. Returns nothing for other texts and for numbers that are too large.
std::optional<float> ParseFloat(std::string_view text);
/// Read a number that may have blanks around it, a sign in front, a decimal point and an exponent. Return nothing for
/// other texts.
std::optional<float> ParseFloatStrict(std::string_view text);
std::optional<double> ParseDoubleStrict(std::string_view text);

/// Rounds halves to the even neighbour: 2.5 becomes 2, 3.5 becomes 4.
double RoundHalfToEven(double value, int digits = 0);
/// Cuts a number toward zero. A number out of range becomes the nearest int, NaN becomes 0.
int ToInt(double value);
bool NearlyEqual(float a, float b);

} // namespace engine
