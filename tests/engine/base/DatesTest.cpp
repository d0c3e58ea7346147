/*
 * Checks that dates survive writing and reading, and that the arithmetic stays within the
 * calendar. Read is strict about one given form, while Parse accepts many forms and yields local
 * time. Tests that depend on the zone set it for their own duration with Bangkok. The wall clock
 * is shared by the whole program, so the test that sets it also resets it.
 */
#include "engine/base/Dates.h"

#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>
#include <limits>

using namespace engine;

namespace {

// The last number counts tenths of a microsecond, so it is written as .1234567 seconds.
const DateTime Evening = *DateTime::From({2026, 7, 1, 21, 5, 9, 1234567});

/// Sets a time zone that is seven hours ahead of UTC all year, as in Bangkok.
struct Bangkok {
    Bangkok()
    {
        // In this notation the sign says what must be added to local time to get UTC, so -7 means
        // seven hours ahead.
        setenv("TZ", "XXX-7", 1);
        // Makes the C library read the changed variable.
        tzset();
    }
    ~Bangkok()
    {
        unsetenv("TZ");
        tzset();
    }
};

} // namespace

TEST(Dates, WritesAndReadsItsForms)
{
    const std::pair<std::string_view, const char*> cases[] = {
        {DateForm::Short, "07/01/2026"},
        {DateForm::General, "07/01/2026 21:05:09"},
        {DateForm::Stamp, "07/01/2026 21:05"},
        {DateForm::Event, "07/01/2026 09:05:09PM"},
        {DateForm::DayFirst, "01/07/2026 21:05:09"},
        {DateForm::Utc, "2026-07-01T21:05:09.1234567Z"},
    };
    for (auto [form, text] : cases) {
        EXPECT_EQ(Evening.Write(form), text);
        auto read = DateTime::Read(text, form);
        ASSERT_TRUE(read) << text;
        EXPECT_EQ(read->Write(form), text);
        // A strict reader must use up the whole text: one character too many or too few is an
        // error.
        EXPECT_FALSE(DateTime::Read(std::string(text) + " ", form));
        EXPECT_FALSE(DateTime::Read(std::string_view(text).substr(1), form));
    }
}

TEST(Dates, TwelveHourClock)
{
    // Hour 12 is the odd one: 12 AM is hour 0 and 12 PM stays 12, while 1 PM becomes 13.
    const std::pair<const char*, int> cases[] = {
        {"01/02/2026 12:00:00AM", 0},
        {"01/02/2026 12:00:00pm", 12},
        {"01/02/2026 01:00:00PM", 13},
        {"01/02/2026 11:00:00AM", 11},
    };
    for (auto [text, hour] : cases) {
        auto date = DateTime::Read(text, DateForm::Event);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(date->Split().hour, hour);
    }
    // Hours 13 and 0 don't exist on this clock, and the strict form wants two digits for month and
    // day.
    EXPECT_FALSE(DateTime::Read("01/02/2026 13:00:00PM", DateForm::Event));
    EXPECT_FALSE(DateTime::Read("01/02/2026 00:00:00AM", DateForm::Event));
    EXPECT_FALSE(DateTime::Read("1/2/2026 01:00:00AM", DateForm::Event));
}

TEST(Dates, LenientParser)
{
    Bangkok zone;
    // The month comes first unless it can't be one, as in 25/12/2030. Digits after the seventh are
    // cut off, not rounded. Texts with a zone are converted to local time: 20:00Z becomes 03:00 on
    // the next day, but 20:00+07:00 stays. The Z in the expected texts is just part of the written
    // form.
    const std::pair<const char*, const char*> cases[] = {
        {"6/30/2024", "2024-06-30T00:00:00.0000000Z"},
        {" 02/03/2024 ", "2024-02-03T00:00:00.0000000Z"},
        {"25/12/2030 08:00:00", "2030-12-25T08:00:00.0000000Z"},
        {"07/01/2026 21:05", "2026-07-01T21:05:00.0000000Z"},
        {"07/01/2026 09:05:09PM", "2026-07-01T21:05:09.0000000Z"},
        {"7/1/2026 9:05 pm", "2026-07-01T21:05:00.0000000Z"},
        {"2026-07-01", "2026-07-01T00:00:00.0000000Z"},
        {"2026-07-01T21:05:09.5", "2026-07-01T21:05:09.5000000Z"},
        {"2026-07-01T21:05:09.123456789", "2026-07-01T21:05:09.1234567Z"},
        {"2026-07-01T20:00:00Z", "2026-07-02T03:00:00.0000000Z"},
        {"2026-07-01T20:00:00+07:00", "2026-07-01T20:00:00.0000000Z"},
        {"1/1/0001", "0001-01-01T00:00:00.0000000Z"},
    };
    for (auto [text, expected] : cases) {
        auto date = DateTime::Parse(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(date->Write(DateForm::Utc), expected) << text;
    }
    // Among these are days that don't exist in either order, years of two digits, an hour without
    // minutes and half-finished endings.
    for (const char* bad :
         {"", "x", "6/30", "2/30/2024", "13/13/2024", "6/30/24", "6/30/2024 25:00", "6/30/2024 8", "6/30/2024x",
          "2024-06-30T", "2024-06-30T10:00+7", "6/30/2024 8:00 AM PM", "6/30/2024 8:00 a"})
        EXPECT_FALSE(DateTime::Parse(bad)) << bad;
}

TEST(Dates, CalendarAndDifferences)
{
    EXPECT_EQ(DateTime().Write(DateForm::General), "01/01/0001 00:00:00");
    // The week begins with Sunday as 0.
    EXPECT_EQ(DateTime::From({2026, 7, 5})->Weekday(), 0);
    EXPECT_EQ(Evening.Date().Write(DateForm::General), "07/01/2026 00:00:00");
    EXPECT_DOUBLE_EQ((*DateTime::From({2026, 7, 2, 12}) - *DateTime::From({2026, 7, 1, 10, 30})).Hours(), 25.5);
    // 2028 is a leap year, so its February has 29 days.
    EXPECT_EQ((*DateTime::From({2028, 3, 1}) - *DateTime::From({2028, 2, 1})).WholeDays(), 29);
    // Results beyond the calendar stop at its first or last moment. In the next line, a plain
    // addition would overflow.
    EXPECT_EQ((DateTime() - TimeSpan::FromDays(1)), DateTime());
    EXPECT_EQ((Evening + TimeSpan{std::numeric_limits<int64_t>::max()}).Split().year, 9999);
    EXPECT_EQ(DateTime::From({1970, 1, 2})->UnixMilliseconds(), 86'400'000);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(86'400'000), *DateTime::From({1970, 1, 2}));
}

TEST(Dates, TheClockCanBeSet)
{
    Bangkok zone;
    SetWallClock(Evening);
    EXPECT_EQ(UtcNow(), Evening);
    // 21:05 UTC plus seven hours is 04:05 on the next day.
    EXPECT_EQ(LocalNow().Write(DateForm::Stamp), "07/02/2026 04:05");
    // An empty value brings back the real clock, which the other tests in this process rely on.
    SetWallClock(std::nullopt);
    EXPECT_GT(UtcNow(), *DateTime::From({2020, 1, 1}));
}
