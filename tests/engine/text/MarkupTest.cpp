/*
 * Tests how ReadMarkup turns text with colour tags into letters and how ParseColor reads a colour.
 * Read() writes the letters back as text with a mark at each change of colour, so one comparison
 * covers both what is shown and in which colour.
 */
#include "engine/text/Markup.h"

#include "engine/base/Unicode.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

/// Returns the letters, with "[rrggbb" where another colour begins and "[" where the label's own colour returns.
std::string Read(std::string_view text)
{
    std::vector<MarkedLetter> letters;
    std::vector<MarkupColor> colors;
    ReadMarkup(text, letters, colors);
    // Starting with "[" means that a text in the label's own colour begins without a mark.
    std::string result, last = "[";
    for (const MarkedLetter& letter : letters) {
        // A letter holds the place of its colour counted from 1, and 0 stands for none. A tag with
        // an unreadable colour has no value, so the search goes on to the tag around it:
        // "nonsense" inside red stays red, and its closing tag doesn't end the red.
        uint16_t place = letter.color;
        while (place && !colors[place - 1].color)
            place = colors[place - 1].outer;
        std::string color = "[";
        if (place) {
            Color c = *colors[place - 1].color;
            char hex[8];
            snprintf(hex, sizeof hex, "%02x%02x%02x", int(c.r * 255), int(c.g * 255), int(c.b * 255));
            color += hex;
        }
        if (color != last)
            result += last = color;
        AppendCharacter(result, letter.code);
    }
    return result;
}

} // namespace

TEST(Markup, FollowsColorTagsAndLeavesTheRest)
{
    const std::pair<const char*, const char*> cases[] = {
        {"a<color=#FF8000>b</color>c", "a[ff8000b[c"},
        {"<color=#FF0000><</color> 3", "[ff0000<[ 3"},
        {"Cool < 10 > 2", "Cool < 10 > 2"},
        {"<color=red>a<color=#0f0>b</color>c</color>d", "[ff0000a[00ff00b[ff0000c[d"},
        {"<color=red>a<color=nonsense>b</color>c</color>d", "[ff0000abc[d"},
        {"<color=#>a</color></color>b", "ab"},
        {"<color=#FF0000 no end", "<color=#FF0000 no end"},
        {"<b>a</b> <size=3> <colour=red> <3", "<b>a</b> <size=3> <colour=red> <3"},
        {"<color=<color=red>a", "a"}, // the tag ends at the first ">"
        {"</color", "</color"},
        {"", ""},
    };
    for (auto [text, expected] : cases)
        EXPECT_EQ(Read(text), expected) << text;
}

TEST(Markup, ComposesLettersAndDropsInvisibleSigns)
{
    EXPECT_EQ(Read("Tuye\u0323\u0302t"), "Tuyệt");
    EXPECT_EQ(Read("Tuye\u0302\u0323t"), "Tuyệt"); // combining marks in the other order
    EXPECT_EQ(Read("\u1112\u1161\u11ab"), "한");
    EXPECT_EQ(Read("\u30cf\u309a"), "パ");
    // The literal is split because "b" is a hexadecimal digit and would otherwise belong to \x07.
    EXPECT_EQ(Read("a\u200b\ufeff\r\n\x07"
                   "b"),
              "a\nb");
    // Neither byte forms a whole character, and each one becomes a replacement sign.
    EXPECT_EQ(Read("\xff\xc3"), "\ufffd\ufffd");
}

TEST(Markup, ReadsColors)
{
    EXPECT_EQ(ParseColor("#f80"), ParseColor("#FF8800FF"));
    // A short form doubles each digit: 8 becomes 88, which is 136.
    EXPECT_EQ(ParseColor("#0008")->a, 136 / 255.0f);
    EXPECT_EQ(ParseColor("white"), (Color{1, 1, 1, 1}));
    for (const char* wrong : {"", "#", "#12345", "#gg0000", "#-12", "#0x1234", "nocolor", "#123456789"})
        EXPECT_FALSE(ParseColor(wrong)) << wrong;
}
