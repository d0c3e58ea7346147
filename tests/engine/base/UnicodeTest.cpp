/*
 * The tests compare whole strings before and after each text function, mixing scripts, accents,
 * unusual spaces and broken input. Damaged bytes must turn into U+FFFD and never stop the reading.
 */
#include "engine/base/Unicode.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

TEST(Unicode, CaseOfEveryScript)
{
    EXPECT_EQ(ToUpper("Nguyễn đức ж"), "NGUYỄN ĐỨC Ж");
    EXPECT_EQ(ToLower("NGUYỄN ĐỨC Ж İ"), "nguyễn đức ж i");
    EXPECT_TRUE(EqualsIgnoreCase("Đức.PNG", "đức.png"));
    EXPECT_FALSE(EqualsIgnoreCase("abc", "ab"));
}

TEST(Unicode, LettersLoseTheirAccents)
{
    EXPECT_EQ(WithoutAccents("Zoë Đỗ, Œrsted: Jürgen Straße"), "Zoe Do, OErsted: Jurgen Strasse");
    EXPECT_EQ(WithoutAccents("e\u0301 \uFF21 \xff"), "e A \uFFFD") << "a combining accent, and a full-width letter";
    EXPECT_EQ(WithoutAccents("Жук 光"), "Жук 光");
}

TEST(Unicode, DamagedBytesStayBounded)
{
    // The byte C3 lacks its second half and gives one mark, and the bracket behind it is kept. FF,
    // E2 and 82 give one mark each, so six bytes become six characters.
    std::string text = "a\xC3(\xFF\xE2\x82";
    std::string out;
    for (size_t i = 0; i < text.size();)
        AppendCharacter(out, NextCharacter(text, i));
    EXPECT_EQ(out, "a\uFFFD(\uFFFD\uFFFD\uFFFD");
}

TEST(Unicode, TrimSplitReplace)
{
    EXPECT_EQ(Trim(" \t\u00A0\u3000a b\u2003\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
    EXPECT_THAT(Split("a::b:", ":"), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Split("", ":"), ElementsAre(""));
    EXPECT_EQ(Replace("aaa", "aa", "ab"), "aba");
    EXPECT_EQ(Replace("abc", "", "x"), "abc");
}

TEST(Unicode, UnescapesAsPatternsDo)
{
    // Octal 101 is 65, the letter A. A lone half of a surrogate pair becomes U+FFFD, while
    // incomplete escapes and a last backslash stay as written.
    const std::pair<const char*, const char*> cases[] = {
        {R"(a\nb\tc)", "a\nb\tc"}, {R"(\x41\u00e9)", "Aé"},          {R"(\101\60)", "A0"},
        {R"(\cA\cb)", "\x01\x02"}, {R"(\uD83D\uDE00)", "😀"},        {R"(\.\é\\)", ".é\\"},
        {R"(end\)", R"(end\)"},    {R"(\xZZ \u12)", R"(\xZZ \u12)"}, {R"(\uD83D)", "\uFFFD"},
    };
    for (auto [text, plain] : cases)
        EXPECT_EQ(Unescape(text), plain) << text;
}
