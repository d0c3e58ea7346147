/// Dates with a time of day, without time zones, leap seconds and daylight saving time. Counted in ticks of 100 ns
/// since the beginning of the year 1. In stored records, 0 ticks mean "no date".
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct TimeSpan {
    static constexpr int64_t Second = 10'000'000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

    int64_t ticks = 0;

    static constexpr TimeSpan FromSeconds(double seconds) { return {int64_t(seconds * Second)}; }
    static constexpr TimeSpan FromDays(int days) { return {days * Day}; }
    constexpr double Seconds() const { return double(ticks) / Second; }
    constexpr double Hours() const { return double(ticks) / Hour; }
    constexpr int WholeDays() const { return int(ticks / Day); }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

/// The formats in which dates are stored, sent and shown.
namespace DateForm {
constexpr std::string_view Short = "MM/dd/yyyy";
constexpr std::string_view General = "MM/dd/yyyy HH:mm:ss";
constexpr std::string_view Stamp = "MM/dd/yyyy HH:mm";           ///< when something was last downloaded or sent
constexpr std::string_view Event = "MM/dd/yyyy hh:mm:sstt";      ///< 12 AM is midnight
constexpr std::string_view DayFirst = "dd/MM/yyyy HH:mm:ss";     ///< for lists of recordings, and for what testers type
constexpr std::string_view Utc = "yyyy-MM-ddTHH:mm:ss.fffffffZ"; ///< ISO 8601, for times in UTC
} // namespace DateForm

class DateTime {
public:
    struct Parts {
        int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
        int fraction = 0; ///< ticks
    };

    int64_t ticks = 0;

    /// Returns nothing if a part is out of its range.
    static std::optional<DateTime> From(const Parts& parts);
    /// Reads a date that is written exactly in this form.
    static std::optional<DateTime> Read(std::string_view text, std::string_view form);
    /// Reads a date in any of the forms above, in ISO 8601 or like "6/30/2024". The first number is the month, unless
    /// it is greater than 12. A time with a zone ("Z", "+07:00") is converted to local time.
    static std::optional<DateTime> Parse(std::string_view text);
    static DateTime FromUnixMilliseconds(int64_t milliseconds);

    Parts Split() const;
    std::string Write(std::string_view form) const;
    /// Returns midnight of the same day.
    DateTime Date() const { return {ticks - ticks % TimeSpan::Day}; }
    /// Returns 0 for Sunday, 6 for Saturday.
    int Weekday() const { return int((ticks / TimeSpan::Day + 1) % 7); }
    int64_t UnixMilliseconds() const;

    /// The result is limited to the years 1 to 9999.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const;
    TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
    constexpr auto operator<=>(const DateTime&) const = default;
};

/// The current date and time of the program. May be called from any thread.
DateTime UtcNow();
DateTime LocalNow();
DateTime ToLocal(DateTime utc);

/// Replaces the system's time in UtcNow and LocalNow, or restores it if there is no value. Drive scripts set it in each
/// frame.
void SetWallClock(std::optional<DateTime> utc);

} // namespace engine
