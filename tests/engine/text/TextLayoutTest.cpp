/*
 * Tests how TextLayout breaks, sizes, shortens and colours text, and how fonts cope with damaged
 * files. A test sets text and style, calls Place() with a box and a scale, and judges the returned
 * quads by their number, bounds and lines, so few checks depend on the exact shapes of the font.
 * Place() can return a reference into the layout, so a result that is needed after another Place()
 * has to be copied or measured first.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/LineBreaks.h"
#include "engine/text/TagColors.h"
#include "tests/Allocations.h"
#include "tests/engine/base/TestFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <random>

using namespace engine;

namespace {

/// Counts the lines of a text of size 20, whose lines are 25 units apart.
int LinesOf(const std::vector<GlyphQuad>& quads)
{
    int count = 0;
    float last = 1e9f;
    for (const GlyphQuad& quad : quads) {
        // Letters in one line end at different heights, so a new line counts only if a quad lies
        // more than 12 units, about half a line, below the lowest one so far. The first quad is
        // below 1e9 and opens line one; without quads the result is 0.
        count += quad.place.y < last - 12;
        last = std::min(last, quad.place.y);
    }
    return count;
}

// Needs at least one quad, as an empty list would give a rectangle of negative size.
Rect Bounds(const std::vector<GlyphQuad>& quads)
{
    float left = 1e9f, bottom = 1e9f, right = -1e9f, top = -1e9f;
    for (const GlyphQuad& quad : quads) {
        left = std::min(left, quad.place.x);
        bottom = std::min(bottom, quad.place.y);
        right = std::max(right, quad.place.Right());
        top = std::max(top, quad.place.Top());
    }
    return {left, bottom, right - left, top - bottom};
}

} // namespace

TEST(TextLayout, BreaksWhereTheScriptAllows)
{
    struct Case {
        const char* text;
        float width; ///< width of the box in ems
        int lines;
    };
    // In a box 2 ems wide, the four equal signs fill two lines. With the full stop, the second
    // sign has to go down together with it, which makes three lines.
    const Case cases[] = {
        {"nnn nnn nnn", 100, 1}, {"nnn nnn nnn", 2.7f, 3},   {"nnn\nnnn", 100, 2},
        {"nnnnnnnnnn", 2.7f, 3}, {"nnnnn\u00a0nnnnn", 4, 2}, // only a word longer than the box is broken
        {"国国国国", 2, 2},      {"国国。国", 2, 3},         // no full stop at the start of a line
        {"国ランプ国", 3, 3},                                // a word in katakana stays whole
        {"nn nn      ", 3, 1},                               // spaces at the end need no room
    };
    TextLayout layout;
    layout.SetStyle({.size = 20});
    for (const Case& c : cases) {
        layout.SetText(c.text);
        EXPECT_EQ(LinesOf(layout.Place({0, 0, c.width * 20, 400}, 1)), c.lines) << c.text;
    }
}

TEST(TextLayout, JapaneseWordsStayWhole)
{
    // Puts a slash where both rules allow a break. The Japanese rule also looks at the letter
    // before the pair, and gets 0 where there is none.
    auto parted = [](std::u32string_view text) {
        std::u32string parts;
        for (size_t i = 0; i < text.size(); ++i) {
            if (i > 0 && MayBreak(text[i - 1], text[i]) &&
                !IsInJapaneseWord(i > 1 ? text[i - 2] : 0, text[i - 1], text[i]))
                parts += U'/';
            parts += text[i];
        }
        return parts;
    };
    EXPECT_EQ(parted(U"曲がありません"), U"曲が/ありません");
    EXPECT_EQ(parted(U"コンボをつなげて挑戦しよう！"), U"コンボを/つなげて/挑戦しよう！");
    EXPECT_EQ(parted(U"曲を読み込みできませんでした"), U"曲を/読み込みできませんでした");
    EXPECT_EQ(parted(U"音が上がる。もう3つ"), U"音が/上がる。/もう/3つ");

    TextLayout layout;
    layout.SetStyle({.size = 20});
    layout.SetText("曲が見つかりません国");
    // The parts are 2, 7 and 1 ems wide. 2 + 7 and 7 + 1 are both more than 7.5, so each part gets
    // its own line.
    EXPECT_EQ(LinesOf(layout.Place({0, 0, 7.5f * 20, 400}, 1)), 3) << "曲が / 見つかりません / 国";
}

TEST(TextLayout, CentredLinesAreAboutEquallyLong)
{
    TextLayout layout;
    layout.SetText("nnn nnn nnn n");
    float widest[2];
    for (const HorizontalAlign align : {HorizontalAlign::Left, HorizontalAlign::Center}) {
        layout.SetStyle({.size = 20, .horizontal = align});
        const std::vector<GlyphQuad>& quads = layout.Place({0, 0, 135, 400}, 1);
        EXPECT_EQ(LinesOf(quads), 2);
        // The comparison serves as index: 0 for left, 1 for centred.
        widest[align == HorizontalAlign::Center] = Bounds(quads).width;
    }
    // To the left, the first line takes three words and leaves a single n; centred, the words are
    // shared out as two and two.
    EXPECT_LT(widest[1], widest[0] * 0.8f);
}

TEST(TextLayout, ABoxOfThePreferredSizeHoldsTheText)
{
    TextLayout layout;
    layout.SetText("Pick a song and tap in time");
    layout.SetStyle({.size = 31});
    float width = layout.PreferredWidth(), height = layout.PreferredHeight(width);
    EXPECT_EQ(height, 31 * Font::LineHeight);
    EXPECT_EQ(layout.PreferredHeight(width * 0.6f), 2 * height);

    Rect bounds = Bounds(layout.Place({100, 50, width, height}, 1));
    // Quads surround the drawn shapes and not the advance of the letters, so the bounds can only
    // be about right.
    EXPECT_NEAR(bounds.width, width, 6);
    EXPECT_GE(bounds.x, 98);
    EXPECT_GE(bounds.y, 48);
    EXPECT_LE(bounds.Top(), 50 + height + 2);
}

TEST(TextLayout, BestFitTakesTheLargestSizeThatFits)
{
    TextLayout layout;
    layout.SetText("VICTORY");
    layout.SetStyle({.size = 12, .bestFit = true, .smallestSize = 10, .largestSize = 60});
    layout.Place({0, 0, 1000, 50}, 1);
    // A line is 1.25 times as high as its size, so a height of 50 allows 50 / 1.25 = 40.
    EXPECT_EQ(layout.PlacedSize(), 40); // the height allows no more
    layout.Place({0, 0, 1000, 1000}, 1);
    EXPECT_EQ(layout.PlacedSize(), 60);
    layout.Place({0, 0, 100, 1000}, 1);
    EXPECT_EQ(LinesOf(layout.Place({0, 0, 100, 1000}, 1)), 1); // a smaller size is better than a broken word
    EXPECT_LE(Bounds(layout.Place({0, 0, 100, 1000}, 1)).width, 104);
    layout.Place({0, 0, 5, 5}, 1);
    // Nothing fits here, and the size stops at the smallest one allowed.
    EXPECT_EQ(layout.PlacedSize(), 10);
}

TEST(TextLayout, ShortensWhatLeavesTheBox)
{
    TextLayout layout;
    layout.SetText("A song with a name that never seems to end");
    layout.SetStyle({.size = 20, .wrap = false, .overflow = TextOverflow::Shorten});
    const auto& quads = layout.Place({0, 0, 200, 30}, 1);
    EXPECT_LE(Bounds(quads).width, 204);
    EXPECT_GT(quads.size(), 10u);
    // The text has 33 letters; its spaces make no quads.
    EXPECT_EQ(layout.Place({0, 0, 2000, 30}, 1).size(), 33u); // all letters, no dots
}

TEST(TextLayout, RevealsLettersButNeverTags)
{
    TextLayout layout;
    layout.SetText("<color=#FF0000>ab</color>c");
    EXPECT_EQ(layout.Characters(), 3);
    for (int revealed : {0, 1, 2, 3, 99}) {
        layout.SetRevealed(revealed);
        // A number beyond the end of the text, such as 99, shows just the three letters.
        EXPECT_EQ(layout.Place({0, 0, 500, 100}, 1).size(), size_t(std::min(revealed, 3)));
    }
    layout.SetRevealed(1);
    EXPECT_EQ(layout.Place({0, 0, 500, 100}, 1)[0].color, (Color{1, 0, 0, 1}));
}

TEST(TextLayout, LettersStandStillWhileOthersAppear)
{
    TextLayout layout;
    layout.SetStyle({.size = 40, .bestFit = true, .smallestSize = 10, .largestSize = 60});
    layout.SetText("A line that grows until it needs a smaller size");
    const Rect box{0, 0, 300, 80};
    // The size is found for the whole text, whatever is revealed. If it followed the visible part,
    // the first letter would shrink and move as the line grows.
    const Rect first = layout.Place(box, 1)[0].place;
    for (int revealed : {1, 12, 30}) {
        layout.SetRevealed(revealed);
        EXPECT_EQ(layout.Place(box, 1)[0].place, first) << revealed;
    }
}

TEST(TextLayout, DrawsPlainColoursAsThePaletteSays)
{
    SetTagColors({{.named = {1, 0, 0}, .drawn = {1, 0.5f, 0.5f}}});
    TextLayout layout;
    layout.SetText("<color=#FF0000>a</color><color=#0000FF>b</color>");
    // A copy, made while the colours are set. They are reset before the checks, because a failed
    // ASSERT leaves the test and would pass them on to the next one.
    const std::vector<GlyphQuad> quads = layout.Place({0, 0, 500, 100}, 1);
    SetTagColors({});
    ASSERT_EQ(quads.size(), 2u);
    EXPECT_EQ(quads[0].color, (Color{1, 0.5f, 0.5f}));
    EXPECT_EQ(quads[1].color, (Color{0, 0, 1}));
}

TEST(TextLayout, FollowsTheGlyphsWhenThePagesStartAfresh)
{
    GlyphPages pages;
    TextLayout layout(pages);
    layout.SetText("Still here");
    layout.Place({0, 0, 500, 100}, 1);
    // Letters in many sizes fill more pages than usual.
    TextLayout filler(pages);
    filler.SetText("The quick brown fox jumps over the lazy dog 0123456789");
    // Each round asks for the same letters at a larger scale, beginning with 100 / 32, and so for
    // new glyphs.
    for (int size = 100; pages.Count() <= GlyphPages::UsualPages; size++)
        filler.Place({0, 0, 9000, 500}, float(size) / 32);
    // The pages aren't thrown away while they may still be in use, but after these frames they
    // must be empty.
    for (int frame = 0; frame < 100; frame++)
        pages.BeginFrame();
    EXPECT_EQ(pages.Count(), 0);
    // The layout's text and box haven't changed, yet it must notice that its old glyphs are gone
    // and draw them again.
    for (const GlyphQuad& quad : layout.Place({0, 0, 500, 100}, 1))
        EXPECT_LT(quad.page, pages.Count());
    EXPECT_EQ(pages.Count(), 1);
}

TEST(TextLayout, ChangingNumbersAllocateNothing)
{
    TextLayout layout;
    layout.SetStyle({.size = 40, .outline = 3});
    char text[40];
    size_t before = 0;
    // The first 1500 rounds show each number once, so glyphs and buffers exist by then. The second
    // 1500 repeat the same numbers, and from there on no allocation may be added.
    for (int number = 0; number < 3000; number++) {
        if (number == 1500)
            before = AllocationCount();
        snprintf(text, sizeof text, "<color=#FFCC33>%04d</color> hits", number % 1500);
        layout.SetText(text);
        layout.Place({0, 0, 500, 100}, 1);
    }
    EXPECT_EQ(AllocationCount(), before);
}

TEST(TextLayout, SurvivesAnyBytes)
{
    // A fixed seed gives the same texts in each run, so a failure can be repeated. There are no
    // checks in the loop: the test passes if nothing crashes.
    std::mt19937 random(7);
    // Holds halves of tags, a character cut off after two of its three bytes and a combining
    // accent without a letter.
    const std::string pieces[] = {"<color=", "#FF0000", ">",  "</color>", "\xe1\xbb", "\xcc\x81",
                                  "국",      " ",       "\n", "é",        "<"};
    TextLayout layout;
    for (int round = 0; round < 3000; round++) {
        std::string text;
        // About two thirds of the parts come from the list and the rest are single random bytes.
        for (unsigned i = random() % 30; i > 0; i--)
            text += random() % 3 ? pieces[random() % std::size(pieces)] : std::string(1, char(random()));
        TextStyle style{.size = float(random() % 50), .wrap = bool(random() % 2), .bestFit = bool(random() % 2)};
        style.overflow = TextOverflow(random() % 2);
        layout.SetText(text);
        layout.SetStyle(style);
        // Gives -1 to 38, so a negative number is tried as well.
        layout.SetRevealed(int(random() % 40) - 1);
        float width = float(random() % 200), height = float(random() % 100);
        layout.Place({0, 0, width, height}, 1);
        layout.PreferredHeight(width);
    }
}

TEST(Font, DamagedAndMissingFilesLeaveBoxes)
{
    std::ifstream good("/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf", std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(good), {});
    // Without the font on this machine there would be nothing to damage, and the remainder below
    // would divide by zero.
    ASSERT_FALSE(bytes.empty());
    const TestFolder folder; // so that test runs side by side don't share the file
    const std::string path = folder / "damaged.ttf";
    std::mt19937 random(3);
    for (int round = 0; round < 60; round++) {
        std::string damaged = bytes;
        for (int i = 0; i < 200; i++)
            damaged[random() % damaged.size()] = char(random());
        // Every fourth round also cuts the file short, possibly down to nothing.
        if (round % 4 == 0)
            damaged.resize(random() % damaged.size());
        std::ofstream(path, std::ios::binary) << damaged;
        Font font("Damaged", {{path, 0, 0.03f}});
        GlyphImage image;
        for (char32_t letter = ' '; letter < 0x180; letter++)
            font.Draw(font.Find(letter), {.size = 30, .outline = 2, .softness = 2}, image);
    }

    Font none("None", {{"/no/such/file.ttf"}});
    GlyphImage box;
    // Without a usable file there must still be something to draw for the letter.
    none.Draw(none.Find('a'), {.size = 30}, box);
    EXPECT_FALSE(box.coverage.empty());
}

TEST(TextLayout, FindsTheAreasOfLetters)
{
    TextLayout layout;
    layout.SetStyle({.size = 20, .horizontal = HorizontalAlign::Left});
    layout.SetText("nnn\nn");
    layout.Place({0, 0, 200, 100}, 1);
    const float one = layout.AreasOf(0, 1).at(0).width;
    // Letters 1 to 4, as the end isn't included: two n in the first line, the line break, and the
    // n of the second line. That gives one area for each line.
    const std::vector<Rect> both = layout.AreasOf(1, 5);
    ASSERT_EQ(both.size(), 2u);
    EXPECT_NEAR(both[0].x, one, 0.01f);
    EXPECT_NEAR(both[0].width, 2 * one, 0.01f);
    EXPECT_NEAR(both[1].width, one, 0.01f);
    EXPECT_NEAR(both[1].Top(), both[0].y, 0.01f);
    struct Case {
        int letter, before;
        float y;
    };
    // An empty range gives an area without width, as a text cursor needs. Letter 3 is the line
    // break, so its cursor stands after three n; letter 4 begins the second line, and 5 is the end
    // of the text.
    for (const Case& c : {Case{0, 0, both[0].y}, Case{3, 3, both[0].y}, Case{4, 0, both[1].y}, Case{5, 1, both[1].y}}) {
        const Rect next = layout.AreasOf(c.letter, c.letter).at(0);
        EXPECT_NEAR(next.x, float(c.before) * one, 0.01f) << c.letter;
        EXPECT_EQ(next.y, c.y) << c.letter;
        EXPECT_EQ(next.width, 0) << c.letter;
        // A point 0.4 of a letter to the right is still nearer to this boundary than to the next
        // one.
        EXPECT_EQ(layout.PlaceAt({next.x + 0.4f * one, next.Center().y}), c.letter)
            << "a click must find the nearest letter boundary";
    }
}
