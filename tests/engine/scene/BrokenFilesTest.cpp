// Loads broken and malicious files. The program must neither crash nor take long, whatever they contain.
#include "engine/base/Random.h"
#include "tests/engine/scene/Parts.h"

#include <chrono>

using namespace engine;
using namespace test;

namespace {

// Feeds one text to both loaders. The tests pass if nothing crashes or takes too long, so Load
// checks no result.
class BrokenFiles : public WorldTest {
protected:
    /// Loads the text as a template and as an asset from outside, beside a harmless template.
    static void Load(const std::string& text)
    {
        // The second template gives "from=b" in the broken texts something real to point to.
        Package package = MakePackage({{"a.template", text}, {"a.asset", text}, {"b.template", "B\n    +Guest\n"}},
                                      Package::Trust::Foreign);
        // A refused text gives an empty reference, and then there is nothing to copy.
        if (Ref<Object> tree = package.Template("a"))
            DestroyNow(Instantiate(tree));
        package.Load<Asset>("a");
    }
    // Runs past the ten seconds for which destroyed objects are held, so that they are freed
    // within the test that made them.
    ~BrokenFiles() override { Frames(11, 1.0); }
};

std::string Repeat(std::string_view text, int times)
{
    std::string all;
    for (int i = 0; i < times; ++i)
        all += text;
    return all;
}

} // namespace

TEST_F(BrokenFiles, ChangedBytesNeverCrash)
{
    const std::string good =
        "Home  size=[900 1300]  anchors=top-wide  from=b  # note\n    +Guest  hello=[Guest.Wave Home:Guest.Wave(1)]\n"
        "    Window  at=[1 2 3]\n        +Guest  hello=[]\n        ./Part  text=\"a\\n\"\n"
        "        x={a=1 b={C d=[1 2]}}\n";
    // The zero byte needs its length given, since a plain literal would end before it.
    const std::string_view pieces[] = {"[",      "]",    "{",    "}", "(",  ")", "\"",   "\\",
                                       "=",      "\n",   "    ", "+", "./", "#", "# ",   "from=b",
                                       "from=a", "none", "-",    ":", ".",  "/", "\xff", std::string_view("\0", 1)};
    // A fixed seed gives the same 1500 texts in each run, so a failure can be repeated.
    Random random(7);
    for (int i = 0; i < 1500; ++i) {
        std::string text = good;
        for (int change = random.Int(1, 6); change > 0; --change) {
            size_t at = size_t(random.Int(0, int(text.size())));
            // The position may be the end of the text, which appends the piece. A count that goes
            // beyond the end is cut off by replace.
            text.replace(at, size_t(random.Int(0, 4)), pieces[random.Int(0, int(std::size(pieces)))]);
        }
        Load(text);
    }
}

TEST_F(BrokenFiles, HugeOnesEndSoon)
{
    // Each line is indented one space more than the line before, which makes a tree 2000 levels
    // deep from about two million characters.
    std::string deep;
    for (int i = 0; i < 2000; ++i)
        deep += std::string(size_t(i), ' ') + "A\n";
    // One parent with 20,000 children, each of which brings in the other template.
    std::string doubling = "A\n";
    for (int i = 0; i < 20'000; ++i)
        doubling += "    B" + std::to_string(i) + "  from=b\n";
    const std::string cases[] = {
        deep,
        doubling,
        "A  x=" + Repeat("[", 100'000),
        "A  x=" + Repeat("{a=", 100'000),
        "A  x=" + Repeat("f(", 100'000),
        "A\n    +Guest  hello=[" + Repeat("Gust.Wave ", 90'000) + "]",
        "A\n    +Guest  hello=[" + Repeat("x/y:Guest.Wave ", 60'000) + "]",
        "A  " + Repeat("x=1 ", 250'000),
        Repeat("A\n", 400'000),
        Repeat("\n", 1'000'000),
        std::string(1'000'000, 'x'),
        std::string(2'000'000, ' '),
    };
    for (const std::string& text : cases) {
        auto start = std::chrono::steady_clock::now();
        Load(text);
        double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        // Only the first 40 characters are shown on failure, because the texts have up to two
        // million.
        EXPECT_LT(seconds, 3) << text.substr(0, 40);
    }
}

TEST_F(BrokenFiles, TemplatesInsideTemplatesHaveAnEnd)
{
    // In the first chain, each template contains the next one twice: together they would be a million objects. The
    // second chain has 3000 templates.
    std::map<std::string, std::string> files;
    // t0 contains t1 twice, t1 contains t2 twice and so on, which doubles the number at each of
    // the 20 steps.
    for (int i = 0; i < 20; ++i) {
        std::string next = "t" + std::to_string(i + 1);
        files["t" + std::to_string(i) + ".template"] = "A\n    B  from=" + next + "\n    C  from=" + next + "\n";
    }
    files["t20.template"] = "A\n";
    // The last file, c2999, names c3000, which doesn't exist. The chain therefore ends in a
    // missing template, and c0 must load all the same.
    for (int i = 0; i < 3000; ++i)
        files["c" + std::to_string(i) + ".template"] = "A  from=c" + std::to_string(i + 1) + "\n";
    Package package = MakePackage(files, Package::Trust::Foreign);
    EXPECT_TRUE(package.Template("t0"));
    // Only the root is asked for. How much of the chain hangs below it is left open.
    EXPECT_TRUE(package.Template("c0"));
}
