/*
 * Checks turning numbers into text and back: short text, exact text, patterns, lenient and strict
 * parsing, and also rounding and conversion to int. Most tests are tables with an input and its
 * expected result in each row. An empty optional as the expected value means that the text must be
 * refused.
 */
#include "engine/base/Numbers.h"

#include <gtest/gtest.h>
#include <limits>

using namespace engine;

namespace {
constexpr float Infinite = std::numeric_limits<float>::infinity();
constexpr float NotANumber = std::numeric_limits<float>::quiet_NaN();
} // namespace

TEST(Numbers, TextForScreens)
{
    // At most seven significant digits are shown, so 12345678 becomes 1.234568E+07. The exponent
    // form starts at 1e7 and below 0.0001. Negative zero loses its sign.
    const std::pair<float, const char*> cases[] = {
        {100, "100"},
        {97.5f, "97.5"},
        {2.12f, "2.12"},
        {0.1f + 0.2f, "0.3"},
        {0, "0"},
        {-0.0f, "0"},
        {9999999, "9999999"},
        {1e7f, "1E+07"},
        {12345678, "1.234568E+07"},
        {0.0001f, "0.0001"},
        {0.00001f, "1E-05"},
        {-3.25f, "-3.25"},
        {Infinite, "Infinity"},
        {NotANumber, "NaN"},
    };
    for (auto [value, text] : cases)
        EXPECT_EQ(Text(value), text);
}

TEST(Numbers, ExactTextReadsBackEqual)
{
    EXPECT_EQ(Exact(2.12f), "2.12");
    EXPECT_EQ(Exact(100000.0f), "100000");
    EXPECT_EQ(Exact(1e20f), "1E+20");
    EXPECT_EQ(Exact(1735689600123.0), "1735689600123");
    // The values include the smallest float above zero and one near the largest, where too few
    // digits would read back as a neighbour.
    for (float value : {0.1f + 0.2f, 1.0f / 3, 16777216.0f, 3.4e38f, 1e-45f, -7.25e-6f, 123456.789f})
        EXPECT_EQ(ParseFloatStrict(Exact(value)), value) << Exact(value);
}

TEST(Numbers, FormatPatterns)
{
    // Halves round away from zero: 2.25 gives 2.3 and -2.25 gives -2.3. The float 97.449997 gives
    // 97.5 because it counts as 97.45, its value in seven digits. A result that rounds to zero
    // drops its minus. Groups have three digits even for #,###0. The largest 64-bit number must
    // keep all its digits, which a double could not do.
    const std::tuple<const char*, FormatArgument, const char*> cases[] = {
        {"0.0", 2.25f, "2.3"},
        {"0.0", -2.25f, "-2.3"},
        {"0.0", 0.15f, "0.2"},
        {"0.0", 9.96f, "10.0"},
        {"0.00", 7, "7.00"},
        {"0.#", 97.0f, "97"},
        {"0.#", 97.449997f, "97.5"},
        {"0.#", 0.04f, "0"},
        {"0.0", -0.04f, "0.0"},
        {"#,##0", 1234567, "1,234,567"},
        {"#,###0", 999, "999"},
        {"#,###0", 1000, "1,000"},
        {"#,##0", 0, "0"},
        {"#", 0, ""},
        {"#.#", 0.5f, ".5"},
        {"00", 7, "07"},
        {"00", 123, "123"},
        {"D04", 12, "0012"},
        {"F1", 3.14159f, "3.1"},
        {"F1", 1e9, "1000000000.0"},
        {"#,##0", -1234.5, "-1,235"},
        {"0.0%", 12.34f, "12.3%"},
        {"", 12.5f, "12.5"},
        {"", 12345678901ll, "12345678901"},
        {"0.0", true, "True"},
        {"0.0", "text", "text"},
        {"0", 18446744073709551615ull, "18446744073709551615"},
        {"0.0", Infinite, "Infinity"},
        {"0.###", 0.0005, "0.001"},
        {"0", 0.5f, "1"},
        {"000.0", 1.05, "001.1"},
    };
    // Truth values, texts and infinity ignore the pattern.
    for (auto& [pattern, value, text] : cases) {
        std::string out;
        value.AppendTo(out, pattern);
        EXPECT_EQ(out, text) << pattern;
    }
}

TEST(Numbers, FormatPutsArgumentsInPlace)
{
    EXPECT_EQ(Format("{0} of {1:#,##0}: {2:0.#}%, {0}", 3, 12000, 97.25f), "3 of 12,000: 97.3%, 3");
    // A doubled brace stands for one literal brace, so the inner {0} is still replaced.
    EXPECT_EQ(Format("{{{0}}}", std::string("a")), "{a}");
    EXPECT_EQ(Format("plain"), "plain");
    // One mistake leaves the whole pattern as it was: "{0} {1}" with a single argument does not
    // become "5 {1}".
    for (const char* broken : {"{0} {1}", "{0", "a } b {0}", "{x}", "{}", "{-1}", "{0 }", "{99999999999}"})
        EXPECT_EQ(Format(broken, 5), broken);
}

TEST(Numbers, ParseWholeNumbers)
{
    // Spaces and line breaks around the number are accepted, but not within it. One above the
    // largest int is refused, not cut to fit. The lowest int is written as a difference because
    // 2147483648 does not fit an int.
    const std::pair<const char*, std::optional<int>> cases[] = {
        {"12", 12},
        {" -7\n", -7},
        {"+7", 7},
        {"007", 7},
        {"2147483647", 2147483647},
        {"2147483648", {}},
        {"-2147483648", -2147483647 - 1},
        {"1.5", {}},
        {"", {}},
        {" ", {}},
        {"+-7", {}},
        {"7 8", {}},
        {"0x10", {}},
        {"-", {}},
        {"+", {}},
    };
    for (auto& [text, value] : cases)
        EXPECT_EQ(ParseInt(text), value) << text;
    EXPECT_EQ(ParseInt64("-864000000000"), -864000000000);
}

TEST(Numbers, ParseRealNumbers)
{
    struct Case {
        const char* text;
        std::optional<float> lenient, strict;
    };
    // Just the lenient form takes grouping commas, a minus at the end, brackets for negative
    // numbers and the sign ¤. Two marks for negative, as in -(3), are refused. Too large a number
    // is refused, while 1e-999 becomes 0.
    const Case cases[] = {
        {"1.5", 1.5f, 1.5f},
        {" -2.5e1 ", -25.f, -25.f},
        {"+.5", .5f, .5f},
        {"5.", 5.f, 5.f},
        {"1,234.5", 1234.5f, {}},
        {"3-", -3.f, {}},
        {"(3)", -3.f, {}},
        {"( 3 )", -3.f, {}},
        {"¤ 12", 12.f, {}},
        {"-¤12", -12.f, {}},
        {"12 ¤", 12.f, {}},
        {"(3", {}, {}},
        {"-3-", {}, {}},
        {"-(3)", {}, {}},
        {")3(", {}, {}},
        {"1.5,0", {}, {}},
        {",5", {}, {}},
        {"", {}, {}},
        {"x", {}, {}},
        {"1 2", {}, {}},
        {"inf", {}, {}},
        {"nan", {}, {}},
        {"Infinity", {}, {}},
        {"1e999", {}, {}},
        {"1e-999", 0.f, 0.f},
        {"--3", {}, {}},
        {"1e", {}, {}},
        {"0x10", {}, {}},
        {".", {}, {}},
        {"-", {}, {}},
        {"1e+5", 1e5f, 1e5f},
    };
    for (auto& c : cases) {
        EXPECT_EQ(ParseFloat(c.text), c.lenient) << c.text;
        EXPECT_EQ(ParseFloatStrict(c.text), c.strict) << c.text;
    }
}

TEST(Numbers, RoundingAndCutting)
{
    EXPECT_EQ(RoundHalfToEven(2.5), 2);
    EXPECT_EQ(RoundHalfToEven(3.5), 4);
    EXPECT_EQ(RoundHalfToEven(-0.5), 0);
    // 2.125 is exact in binary, so this is a true tie and goes to the even digit 2.
    EXPECT_DOUBLE_EQ(RoundHalfToEven(2.125, 2), 2.12);
    EXPECT_EQ(ToInt(-1.9f), -1);
    // A plain cast of such values is undefined in C++, so ToInt must catch them first.
    EXPECT_EQ(ToInt(1e20f), std::numeric_limits<int>::max());
    EXPECT_EQ(ToInt(-Infinite), std::numeric_limits<int>::min());
    EXPECT_EQ(ToInt(NotANumber), 0);
    // A difference of 5e-7 beside 1 is tolerated, one of 1e-5 is not.
    EXPECT_TRUE(NearlyEqual(1, 1 + 5e-7f));
    EXPECT_FALSE(NearlyEqual(1, 1.00001f));
    EXPECT_TRUE(NearlyEqual(0, 0));
    EXPECT_FALSE(NearlyEqual(NotANumber, NotANumber));
}
