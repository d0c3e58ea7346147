/*
 * Turns numbers into text and back with std::to_chars and std::from_chars, which ignore the
 * system's language. For a pattern, the value becomes decimal digits in a Decimal, the pattern
 * becomes a DigitPattern, and AppendDecimal rounds the digits to fit and writes them.
 * FormatListInto walks over a format and hands each placeholder to AppendPlaceholder, which lets
 * the argument append itself. The parsers trim blanks and refuse leftovers; ParseFloat first
 * strips signs and currency, then uses the same ParseReal as the strict ones.
 */
#include "engine/base/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

namespace engine {

namespace {

std::optional<std::string_view> NotFinite(double value)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value < 0 ? "-Infinity" : "Infinity";
    return std::nullopt;
}

template<class T> std::string ExactText(T value)
{
    if (auto name = NotFinite(value))
        return std::string(*name);
    // Catches negative zero too, which std::to_chars would write as -0.
    if (value == 0)
        return "0";
    char buffer[48];
    double size = std::fabs(double(value));
    // 0.5 stays in plain digits, while 1e15 gives 1E+15. The conversion below works on T itself,
    // so the float 0.1 gives 0.1 and not the longer digits of the same value as a double.
    auto form = size >= 1e-5 && size < 1e15 ? std::chars_format::fixed : std::chars_format::scientific;
    char* end = std::to_chars(buffer, std::end(buffer), value, form).ptr;
    std::replace(buffer, end, 'e', 'E');
    return {buffer, end};
}

/// A number as decimal digits: 0.DIGITS * 10^point.
struct Decimal {
    bool negative = false;
    // 12.5 has the digits 125 and the point 2; 0.05 has the digit 5 and the point -1.
    int count = 0, point = 0;
    char digits[24];

    void Take(const char* begin, const char* end);
    void RoundTo(int decimals);
    // Places outside the stored digits count as zeros, so callers may ask for leading and trailing
    // ones.
    char At(int position) const { return position >= 0 && position < count ? digits[position] : '0'; }
};

/// Reads the output of std::to_chars, in plain or scientific form.
void Decimal::Take(const char* begin, const char* end)
{
    negative = begin != end && *begin == '-';
    begin += negative;
    const char* exponent = std::find(begin, end, 'e');
    const char* dot = std::find(begin, exponent, '.');
    // Skips leading zeros, so that zero itself ends up with no digits.
    for (const char* c = begin; c != exponent; c++)
        if (*c != '.' && (count > 0 || *c != '0'))
            digits[count++] = *c;
    // 1.25e+01 has one digit before the dot and a shift of 1, so the point becomes 2. Without a
    // dot, `dot` equals `exponent` and all digits are whole ones.
    point = int(dot - begin);
    if (exponent != end) {
        // Skips a plus sign, because std::from_chars doesn't accept one.
        const char* number = exponent + 1 + (exponent[1] == '+');
        int shift = 0;
        std::from_chars(number, end, shift);
        point += shift;
    }
    if (count == 0)
        point = 0;
}

/// Rounds halves away from zero, as players expect it of a score.
void Decimal::RoundTo(int decimals)
{
    // The number of digits that stay. At 0 the first digit can still round up, as from 0.5 to 1;
    // below 0 the number is too small for that.
    int keep = point + decimals;
    if (keep >= count)
        return;
    bool up = keep >= 0 && digits[keep] >= '5';
    count = std::max(keep, 0);
    if (up) {
        // A nine that rounds up becomes a zero, which need not be stored. 9.96 with one decimal
        // keeps 99, drops both nines, and becomes the digit 1 with the point 2, which is 10.
        while (count > 0 && digits[count - 1] == '9')
            count--;
        if (count > 0) {
            digits[count - 1]++;
        } else {
            digits[count++] = '1';
            point++;
        }
    }
    // A number that rounds to nothing loses its sign: -0.2 without decimals gives 0, not -0.
    if (count == 0)
        negative = false;
}

Decimal ToDecimal(double value, bool single)
{
    char buffer[32];
    // Keeps only as many digits as the type is exact to, 7 for a float. Otherwise a sum that is slightly less than a
    // half, such as 0.49999997, would be rounded down.
    int precision = single ? 6 : 14;
    // Larger numbers keep all their digits, or the float 16777216 would turn into 16777220.
    bool cut = std::fabs(value) < (single ? 1e7 : 1e15);
    auto end = cut ? std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific, precision)
                   : std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific);
    Decimal decimal;
    decimal.Take(buffer, end.ptr);
    return decimal;
}

/// The number of digits that a pattern like "#,##0.0#" demands, and the texts around them.
struct DigitPattern {
    std::string_view before, behind;
    int whole = 0, decimals = 0, decimalsKept = 0;
    bool groups = false;
};

DigitPattern ReadDigitPattern(std::string_view pattern)
{
    DigitPattern result;
    size_t begin = std::min(pattern.find_first_of("0#"), pattern.size());
    // Lets a pattern such as ".00" start at its dot, which would otherwise be copied as text in
    // front.
    if (begin > 0 && begin < pattern.size() && pattern[begin - 1] == '.')
        begin--;
    size_t end = begin;
    bool zeroSeen = false, dotSeen = false;
    for (; end < pattern.size(); end++) {
        char c = pattern[end];
        if (c == '.' && !dotSeen) {
            dotSeen = true;
        } else if (c == ',' && !dotSeen) {
            result.groups = true;
        } else if ((c == '0' || c == '#') && dotSeen) {
            result.decimals++;
            if (c == '0')
                result.decimalsKept = result.decimals;
        } else if (c == '0' || c == '#') {
            // A # before the first 0 demands no digit, but each place from that 0 on does: "#,##0"
            // demands one and "000" three.
            zeroSeen = zeroSeen || c == '0';
            result.whole += zeroSeen;
        } else {
            break;
        }
    }
    result.before = pattern.substr(0, begin);
    // The text around the digits is only copied. A percent sign, for example, doesn't multiply the
    // number.
    result.behind = pattern.substr(end);
    return result;
}

void AppendDecimal(std::string& out, Decimal number, const DigitPattern& pattern)
{
    number.RoundTo(pattern.decimals);
    // The sign goes before the pattern's own text: -5 with "$0" gives -$5.
    if (number.negative)
        out += '-';
    out += pattern.before;
    // `left` counts the whole places still to write. Demanded places beyond the number's own read
    // as zeros, so 42 with "0000" gives 0042. With groups, 1234567 gets its commas at 7 and 4.
    for (int left = std::max(number.point, pattern.whole); left > 0; left--) {
        out += number.At(number.point - left);
        if (pattern.groups && left > 1 && left % 3 == 1)
            out += ',';
    }
    int decimals = std::clamp(number.count - number.point, pattern.decimalsKept, pattern.decimals);
    // Digits of a fixed precision can end in zeros. 2.5 arrives as 2500000, and "0.0##" must give
    // 2.5, not 2.500.
    while (decimals > pattern.decimalsKept && number.At(number.point + decimals - 1) == '0')
        decimals--;
    if (decimals > 0)
        out += '.';
    for (int i = 0; i < decimals; i++)
        out += number.At(number.point + i);
    out += pattern.behind;
}

/// Reads a pattern like "F1" or "D4": a letter and the number of digits.
std::optional<DigitPattern> ReadLetterPattern(std::string_view pattern)
{
    // The pattern must not be empty. "F" alone means two decimals, "D" alone one digit.
    int digits = pattern.size() == 1 ? 2 : 0;
    // Digits must fill the rest, so "0.#" fails here and is left to ReadDigitPattern.
    if (pattern.size() > 1 && std::from_chars(pattern.data() + 1, pattern.end(), digits).ptr != pattern.end())
        return std::nullopt;
    digits = std::clamp(digits, 0, 20);
    if (pattern[0] == 'F' || pattern[0] == 'f')
        return DigitPattern{.whole = 1, .decimals = digits, .decimalsKept = digits};
    if (pattern[0] == 'D' || pattern[0] == 'd')
        return DigitPattern{.whole = std::max(pattern.size() == 1 ? 1 : digits, 1)};
    return std::nullopt;
}

bool IsBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

std::string_view TrimBlanks(std::string_view text)
{
    while (!text.empty() && IsBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && IsBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

template<class T> std::optional<T> ParseWhole(std::string_view text)
{
    text = TrimBlanks(text);
    // std::from_chars refuses a plus sign, so it is removed here. "+-5" keeps its plus and thus
    // fails.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    T value = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    if (error != std::errc() || end != text.end())
        return std::nullopt;
    return value;
}

template<class T> std::optional<T> ParseReal(std::string_view text)
{
    text = TrimBlanks(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    // Refuses names such as "inf", which std::from_chars would accept.
    size_t first = text.find_first_not_of('-');
    if (first == std::string_view::npos || (text[first] != '.' && (text[first] < '0' || text[first] > '9')))
        return std::nullopt;
    T value = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    // Comes before the check of `error`, because a number out of range is still read to its end.
    if (end != text.end())
        return std::nullopt;
    if (error == std::errc())
        return value;
    // The number is out of range. If it is too small it counts as 0, if it is too large it is an error.
    size_t exponent = text.find_first_of("eE");
    // As a float, 1E-60 gives 0 and 1E60 gives nothing. Without an exponent, the number is small
    // if its whole part has only zeros.
    bool small = exponent == std::string_view::npos
                     ? text.substr(0, text.find('.')).find_first_of("123456789") == std::string_view::npos
                     : text.substr(exponent + 1).starts_with('-');
    return small ? std::optional<T>(0) : std::nullopt;
}

bool RemovePrefix(std::string_view& text, std::string_view prefix)
{
    bool found = text.starts_with(prefix);
    text.remove_prefix(found ? prefix.size() : 0);
    return found;
}

bool RemoveSuffix(std::string_view& text, std::string_view suffix)
{
    bool found = text.ends_with(suffix);
    text.remove_suffix(found ? suffix.size() : 0);
    return found;
}

/// Counts the signs that ParseFloat accepts around a number.
struct Surroundings {
    int minus = 0, plus = 0, currency = 0, open = 0, close = 0;

    template<class Remove> void Strip(std::string_view& text, Remove remove)
    {
        // Repeats until a round removes nothing, since signs, currency and blanks may come in any
        // order. The counts carry over to the next call, so a sign in front and one behind add up.
        for (bool more = true; more;) {
            text = TrimBlanks(text);
            int before = minus + plus + currency + open + close;
            minus += remove(text, "-");
            plus += remove(text, "+");
            currency += remove(text, "¤");
            open += remove(text, "(");
            close += remove(text, ")");
            more = minus + plus + currency + open + close > before;
        }
    }
    // -5, 5- and (5) pass, but -(5) has two marks for the sign, and (5 is not closed.
    bool Sound() const { return minus + plus + open <= 1 && open == close && currency <= 1; }
};

size_t AppendPlaceholder(std::string& out, std::string_view rest, std::span<const FormatArgument> arguments)
{
    size_t end = rest.find('}');
    if (end == std::string_view::npos)
        return 0;
    std::string_view inner = rest.substr(1, end - 1);
    size_t colon = std::min(inner.find(':'), inner.size());
    unsigned index = 0;
    auto [stop, error] = std::from_chars(inner.begin(), inner.begin() + colon, index);
    // All checks come before anything is appended. 0 can stand for failure, because even the
    // shortest placeholder, {0}, has a length of 3.
    if (error != std::errc() || stop != inner.begin() + colon || index >= arguments.size())
        return 0;
    arguments[index].AppendTo(out, colon < inner.size() ? inner.substr(colon + 1) : std::string_view());
    return end + 1;
}

} // namespace

std::string Text(float value)
{
    if (auto name = NotFinite(value))
        return std::string(*name);
    if (value == 0)
        return "0";
    char buffer[32];
    char* end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::general, 7).ptr;
    std::replace(buffer, end, 'e', 'E');
    return {buffer, end};
}

std::string Exact(float value) { return ExactText(value); }
std::string Exact(double value) { return ExactText(value); }

void FormatArgument::AppendTo(std::string& out, std::string_view pattern) const
{
    // Texts and bools ignore the pattern, and so do NaN and the infinities below.
    if (kind == Kind::Text || kind == Kind::Bool) {
        out += kind == Kind::Text ? text : integer ? "True" : "False";
        return;
    }
    Decimal decimal;
    if (kind == Kind::Float || kind == Kind::Double) {
        if (auto name = NotFinite(real)) {
            out += *name;
            return;
        }
        if (pattern.empty()) {
            out += kind == Kind::Float ? Text(float(real)) : Exact(real);
            return;
        }
        decimal = ToDecimal(real, kind == Kind::Float);
    } else {
        char buffer[32];
        // The cast restores unsigned numbers beyond the range of int64_t, which are stored as
        // negative ones.
        char* end = kind == Kind::Unsigned ? std::to_chars(buffer, std::end(buffer), uint64_t(integer)).ptr
                                           : std::to_chars(buffer, std::end(buffer), integer).ptr;
        if (pattern.empty()) {
            out.append(buffer, end);
            return;
        }
        decimal.Take(buffer, end);
    }
    auto letter = ReadLetterPattern(pattern);
    AppendDecimal(out, decimal, letter ? *letter : ReadDigitPattern(pattern));
}

void FormatListInto(std::string& out, std::string_view format, std::span<const FormatArgument> arguments)
{
    // The format and the text arguments must not point into `out`, since it is emptied before they
    // are read.
    out.clear();
    for (size_t i = 0; i < format.size();) {
        char c = format[i];
        if (c != '{' && c != '}') {
            out += c;
            i++;
        } else if (i + 1 < format.size() && format[i + 1] == c) {
            out += c;
            i += 2;
        } else {
            size_t length = c == '{' ? AppendPlaceholder(out, format.substr(i), arguments) : 0;
            if (length == 0) {
                // Drops what was written so far, so that the broken format appears whole.
                out = format;
                return;
            }
            i += length;
        }
    }
}

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments)
{
    std::string out;
    FormatListInto(out, format, arguments);
    return out;
}

std::optional<int> ParseInt(std::string_view text) { return ParseWhole<int>(text); }
std::optional<int64_t> ParseInt64(std::string_view text) { return ParseWhole<int64_t>(text); }
std::optional<float> ParseFloatStrict(std::string_view text) { return ParseReal<float>(text); }
std::optional<double> ParseDoubleStrict(std::string_view text) { return ParseReal<double>(text); }

std::optional<float> ParseFloat(std::string_view text)
{
    Surroundings around;
    around.Strip(text, RemovePrefix);
    // Refuses ")5(", whose parentheses would balance in the count.
    if (around.close > 0)
        return std::nullopt;
    around.Strip(text, RemoveSuffix);
    if (!around.Sound() || text.empty() || text.size() > 100)
        return std::nullopt;

    char plain[100];
    size_t size = 0, wholeEnd = std::min(text.find_first_of(".eE"), text.size());
    // Drops commas from the whole part without checking the groups: "1,234.5" gives 1234.5 and
    // "1,5" gives 15. A comma at the start or among the decimals stays and makes ParseReal fail.
    for (size_t i = 0; i < text.size(); i++)
        if (text[i] != ',' || i == 0 || i > wholeEnd)
            plain[size++] = text[i];
    auto value = ParseReal<float>({plain, size});
    if (value && (around.minus || around.open))
        *value = -*value;
    return value;
}

double RoundHalfToEven(double value, int digits)
{
    double scale = std::pow(10.0, digits);
    // std::nearbyint follows the current rounding mode, by default to the nearest even number:
    // 0.125 with two digits goes through 12.5 and 12 to 0.12.
    double rounded = std::nearbyint(value * scale) / scale;
    // Scaling a huge value can overflow; it is then returned unchanged.
    return std::isfinite(rounded) ? rounded : value;
}

int ToInt(double value)
{
    // Must come first: std::clamp lets NaN through, and converting that to int is undefined.
    if (std::isnan(value))
        return 0;
    constexpr double lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    return int(std::clamp(value, lowest, highest));
}

bool NearlyEqual(float a, float b)
{
    constexpr float smallest = std::numeric_limits<float>::denorm_min();
    // The tolerance is a millionth of the larger size, so 1000 and 1000.0005 are equal. The tiny
    // lower limit is needed for two zeros, whose difference of 0 would not be less than 0.
    return std::fabs(a - b) < std::max(1e-6f * std::max(std::fabs(a), std::fabs(b)), smallest * 8);
}

} // namespace engine
