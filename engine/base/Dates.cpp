/*
 * Converts between a tick count, calendar parts and text, and supplies the program's clock. To
 * read text, a Scanner consumes it from the front: Read follows a given form field by field, while
 * Parse finds out the order of year, month and day itself. Both collect Parts, which From checks
 * and turns into ticks. Write goes the other way, through Split. UtcNow uses the time set by
 * SetWallClock if there is one, else that of the system, and ToLocal adds the system's zone
 * offset.
 */
#include "engine/base/Dates.h"

#include "engine/base/Unicode.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <ctime>
#include <fmt/format.h>
#include <iterator>

namespace engine {

namespace {

// There are 719,162 days between the first day of year 1 and 1 January 1970.
constexpr int64_t TicksTo1970 = 719'162 * TimeSpan::Day;
// The last tick of the year 9999, one before the year 10000 would begin.
constexpr int64_t LastTick = 3'652'059 * TimeSpan::Day - 1;
// Marks in setTime that no time is set. From and the operators give no negative ticks, so it can't
// be mistaken for a date.
constexpr int64_t SystemTime = -1;

std::atomic<int64_t> setTime = SystemTime;

/// Returns how often the first character is repeated: "yyyy" is one field of four.
size_t FieldLength(std::string_view form) { return std::min(form.find_first_not_of(form[0]), form.size()); }

bool IsField(char c) { return std::string_view("yMdHhmsft").find(c) != std::string_view::npos; }

int Hour12(int hour) { return hour % 12 == 0 ? 12 : hour % 12; }

/// Reads numbers and separators from the front of a text.
struct Scanner {
    std::string_view text;

    // Removes the mark only if all of it is there, in upper or lower case; otherwise the text
    // stays as it was, so that the caller can try another mark.
    bool Take(std::string_view mark)
    {
        bool found = text.size() >= mark.size() && EqualsIgnoreCase(text.substr(0, mark.size()), mark);
        text.remove_prefix(found ? mark.size() : 0);
        return found;
    }
    char TakeAnyOf(std::string_view marks)
    {
        char c = text.empty() || marks.find(text[0]) == marks.npos ? '\0' : text[0];
        text.remove_prefix(c != '\0');
        return c;
    }
    void SkipBlanks()
    {
        while (Take(" ")) {
        }
    }
    /// Reads a number of at most `most` digits. Returns how many digits it has.
    size_t Number(int& value, size_t most)
    {
        size_t count = 0;
        // The value becomes 0 even if there is no digit, so callers must look at the returned
        // count to tell "0" from nothing.
        for (value = 0; count < most && count < text.size() && text[count] >= '0' && text[count] <= '9'; count++)
            value = value * 10 + (text[count] - '0');
        text.remove_prefix(count);
        return count;
    }
    /// Reads the digits behind a decimal point and converts them to ticks.
    bool Fraction(int& ticks, size_t most)
    {
        size_t count = Number(ticks, std::min<size_t>(most, 7));
        // Missing digits count as zeros at the end: "25" becomes 2,500,000 ticks, a quarter of a
        // second.
        for (size_t i = count; i < 7; i++)
            ticks *= 10;
        return count > 0;
    }
    /// Reads "AM" or "PM" and converts an hour of 1 to 12 to one of 0 to 23.
    bool HalfOfDay(int& hour)
    {
        bool afternoon = Take("PM");
        if ((!afternoon && !Take("AM")) || hour < 1 || hour > 12)
            return false;
        // 12 AM becomes 0, 12 PM stays 12 and 8 PM becomes 20.
        hour = hour % 12 + (afternoon ? 12 : 0);
        return true;
    }
};

// Numbers need exactly as many digits as the form has letters, but a fraction may be shorter. The
// marker "tt" changes the hour that was read before, so it must follow the hour in the form.
bool ReadField(Scanner& scanner, DateTime::Parts& parts, char field, size_t length)
{
    switch (field) {
    case 'y':
        return scanner.Number(parts.year, length) == length;
    case 'M':
        return scanner.Number(parts.month, length) == length;
    case 'd':
        return scanner.Number(parts.day, length) == length;
    case 'H':
    case 'h':
        return scanner.Number(parts.hour, length) == length;
    case 'm':
        return scanner.Number(parts.minute, length) == length;
    case 's':
        return scanner.Number(parts.second, length) == length;
    case 'f':
        return scanner.Fraction(parts.fraction, length);
    default:
        return scanner.HalfOfDay(parts.hour);
    }
}

/// Reads a day like "6/30/2024", "30/6/2024" or "2024-06-30".
bool ReadDay(Scanner& scanner, DateTime::Parts& parts)
{
    int numbers[3];
    size_t digits[3];
    for (int i = 0; i < 3; i++) {
        if (i > 0 && !scanner.TakeAnyOf("/-."))
            return false;
        digits[i] = scanner.Number(numbers[i], 4);
        if (digits[i] == 0)
            return false;
    }
    // The only number with four digits is taken as the year if it comes first; otherwise the last
    // one must have four.
    bool yearFirst = digits[0] == 4;
    if (!yearFirst && digits[2] != 4)
        return false;
    auto [first, second, third] = numbers;
    parts.year = yearFirst ? first : third;
    parts.month = yearFirst ? second : first;
    parts.day = yearFirst ? third : second;
    // "30/6/2024" first gives month 30 and day 6, which are exchanged here. If both are above 12,
    // From refuses the date.
    if (!yearFirst && parts.month > 12)
        std::swap(parts.month, parts.day);
    return true;
}

/// Reads a time like "8:05", "08:05:00.25" or "8:05 PM".
bool ReadTime(Scanner& scanner, DateTime::Parts& parts)
{
    if (!scanner.Number(parts.hour, 2) || !scanner.Take(":") || !scanner.Number(parts.minute, 2))
        return false;
    if (scanner.Take(":") && !scanner.Number(parts.second, 2))
        return false;
    if (scanner.Take(".")) {
        if (!scanner.Fraction(parts.fraction, 7))
            return false;
        // A tick is the seventh digit. Up to two more, as in nanoseconds, are read and dropped.
        int ignored;
        scanner.Number(ignored, 2);
    }
    scanner.SkipBlanks();
    // Only A or P starts a half of the day. Anything else, such as "Z" or "+07:00", is left for
    // the caller.
    bool half = !scanner.text.empty() && std::string_view("AaPp").find(scanner.text[0]) != std::string_view::npos;
    return !half || scanner.HalfOfDay(parts.hour);
}

/// Reads "Z", "+07:00" or "-0330". Returns how far the time of the text is ahead of UTC.
std::optional<TimeSpan> ReadZone(Scanner& scanner)
{
    if (scanner.Take("Z"))
        return TimeSpan{};
    char sign = scanner.TakeAnyOf("+-");
    int hours = 0, minutes = 0;
    if (!sign || scanner.Number(hours, 2) != 2)
        return std::nullopt;
    // The colon and the minutes may be missing: "-0330" gives minus 3.5 hours, "+07" gives 7
    // hours.
    scanner.Take(":");
    scanner.Number(minutes, 2);
    int64_t ticks = hours * TimeSpan::Hour + minutes * TimeSpan::Minute;
    return TimeSpan{sign == '-' ? -ticks : ticks};
}

} // namespace

std::optional<DateTime> DateTime::From(const Parts& parts)
{
    using namespace std::chrono;
    year_month_day date(year(parts.year), month(unsigned(parts.month)), day(unsigned(parts.day)));
    auto within = [](int value, int end) { return value >= 0 && value < end; };
    // date.ok() also refuses days that the month doesn't have, such as 30 February.
    if (parts.year < 1 || parts.year > 9999 || !date.ok() || !within(parts.hour, 24) || !within(parts.minute, 60) ||
        !within(parts.second, 60) || !within(parts.fraction, int(TimeSpan::Second)))
        return std::nullopt;
    int64_t days = sys_days(date).time_since_epoch().count();
    return DateTime{TicksTo1970 + days * TimeSpan::Day + parts.hour * TimeSpan::Hour + parts.minute * TimeSpan::Minute +
                    parts.second * TimeSpan::Second + parts.fraction};
}

DateTime::Parts DateTime::Split() const
{
    using namespace std::chrono;
    // The time of day is subtracted before the division, because division rounds toward zero.
    // Otherwise noon on 31 December 1969, half a day before 1970, would become day 0 instead of
    // day -1.
    year_month_day date(sys_days(days((ticks - TicksTo1970 - ticks % TimeSpan::Day) / TimeSpan::Day)));
    int64_t rest = ticks % TimeSpan::Day;
    return {int(date.year()),
            int(unsigned(date.month())),
            int(unsigned(date.day())),
            int(rest / TimeSpan::Hour),
            int(rest / TimeSpan::Minute % 60),
            int(rest / TimeSpan::Second % 60),
            int(rest % TimeSpan::Second)};
}

// Characters that aren't fields must appear in the text as they are, apart from their case. Parts
// that the form doesn't name keep their defaults, so a form without a time gives midnight. Text
// left over at the end makes the result empty.
std::optional<DateTime> DateTime::Read(std::string_view text, std::string_view form)
{
    Scanner scanner{text};
    Parts parts;
    while (!form.empty()) {
        size_t length = IsField(form[0]) ? FieldLength(form) : 1;
        if (IsField(form[0]) ? !ReadField(scanner, parts, form[0], length) : !scanner.Take(form.substr(0, 1)))
            return std::nullopt;
        form.remove_prefix(length);
    }
    return scanner.text.empty() ? From(parts) : std::nullopt;
}

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    // The scanner only views the text, so the trimmed copy must live as long as the scanner.
    std::string trimmed = Trim(text);
    Scanner scanner{trimmed};
    Parts parts;
    if (!ReadDay(scanner, parts))
        return std::nullopt;
    if (scanner.text.empty())
        return From(parts);
    if (!scanner.Take("T") && !scanner.Take(" "))
        return std::nullopt;
    scanner.SkipBlanks();
    if (!ReadTime(scanner, parts))
        return std::nullopt;
    auto date = From(parts);
    if (scanner.text.empty() || !date)
        return date;
    // Whatever follows the time must be a complete zone. Subtracting it gives UTC: 12:00+07:00 is
    // 05:00 UTC, which is then converted to local time.
    auto zone = ReadZone(scanner);
    return zone && scanner.text.empty() ? std::optional(ToLocal(*date - *zone)) : std::nullopt;
}

std::string DateTime::Write(std::string_view form) const
{
    Parts parts = Split();
    std::string out;
    while (!form.empty()) {
        char field = form[0];
        size_t length = IsField(field) ? FieldLength(form) : 1;
        form.remove_prefix(length);
        int value = 0;
        switch (field) {
        case 'y':
            value = parts.year;
            break;
        case 'M':
            value = parts.month;
            break;
        case 'd':
            value = parts.day;
            break;
        case 'H':
            value = parts.hour;
            break;
        case 'h':
            value = Hour12(parts.hour);
            break;
        case 'm':
            value = parts.minute;
            break;
        case 's':
            value = parts.second;
            break;
        case 'f':
            // The fraction is padded to seven digits and cut from the right: 2,500,000 ticks give
            // "25" for "ff".
            out += fmt::format("{:07}", parts.fraction).substr(0, length);
            continue;
        case 't':
            out += parts.hour < 12 ? "AM" : "PM";
            continue;
        default:
            out += field;
            continue;
        }
        // The length is a minimum width. A longer value isn't cut, so "yy" writes 2024 in full.
        fmt::format_to(std::back_inserter(out), "{:0{}}", value, length);
    }
    return out;
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds)
{
    // Limits the input so that the multiplication by 10,000 can't overflow. The addition then
    // limits the result to the valid years.
    constexpr int64_t far = LastTick / 10'000;
    return DateTime{TicksTo1970} + TimeSpan{std::clamp(milliseconds, -far, far) * 10'000};
}

int64_t DateTime::UnixMilliseconds() const { return (ticks - TicksTo1970) / 10'000; }

// Limits the span, not the sum, so that a huge span can't overflow: the result ends at 0 or
// LastTick.
DateTime DateTime::operator+(TimeSpan span) const { return {std::clamp(span.ticks, -ticks, LastTick - ticks) + ticks}; }

DateTime DateTime::operator-(TimeSpan span) const { return {ticks - std::clamp(span.ticks, ticks - LastTick, ticks)}; }

DateTime UtcNow()
{
    // Reads the atomic once, so that a change by another thread can't come between the test and
    // the use.
    if (int64_t time = setTime; time != SystemTime)
        return {time};
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return {TicksTo1970 + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100};
}

DateTime ToLocal(DateTime utc)
{
    // The offset is the one in force at this moment, including daylight saving time. If the system
    // can't convert the time, it stays in UTC.
    std::time_t seconds = (utc.ticks - TicksTo1970) / TimeSpan::Second;
    std::tm local{};
    return localtime_r(&seconds, &local) ? utc + TimeSpan{local.tm_gmtoff * TimeSpan::Second} : utc;
}

DateTime LocalNow() { return ToLocal(UtcNow()); }

void SetWallClock(std::optional<DateTime> utc) { setTime = utc ? utc->ticks : SystemTime; }

} // namespace engine
