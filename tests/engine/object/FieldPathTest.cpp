/*
 * Looks up described members by a text path such as "Panel.probe.number", reads them with
 * ReadMember and calls them with CallMember. The fixture builds one window whose Panel holds known
 * values, and the paths find it by its class name. Called methods leave words in the shared notes,
 * which TakeNotes joins and empties, so old notes must be taken before the calls under test.
 * Errors come back as messages, even when the called method throws.
 */
#include "engine/object/FieldPath.h"

#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

namespace {

// Has only static members and is never created, so its paths must work without an object.
struct Setup {
    void Describe(Describer&);
    static inline int COINS = 500;
    static void Reset(int coins) { COINS = coins; }
};
DESCRIBE(Setup)
{
    RUNTIME(COINS)
    CALLABLE(Reset)
}

class FieldPath : public WorldTest {
protected:
    FieldPath()
    {
        // COINS is static and one test sets it to 20, so it would carry over into the next test.
        Setup::COINS = 500;
        // The probe sits on a child of the window, which is why its reference reads as
        // "Window/Singer".
        panel->probe = CreateObject("Singer", &panel->GetObject())->Add<Probe>();
        panel->probe->number = 7;
        panel->mood = Mood::Sad;
        panel->speed = 0.1f;
        panel->numbers = {4, 5};
        panel->line.text = "hello";
        panel->rule = std::make_shared<MoodRule>();
        panel->place = {1, 2, 3};
        panel->flag = true;
        panel->GetTransform().SetLocalPosition({10, 20});
    }
    // Runs before the constructor's body, which fills the panel, and after WorldTest has emptied
    // the scene.
    Ref<Panel> panel = CreateObject("Window")->Add<Panel>();
};

} // namespace

TEST_F(FieldPath, ReadsWhateverIsDescribed)
{
    // The text is how the value is written; the last string is a spelling that must compare equal,
    // such as "7.0" for 7, "5" for Sad or "yes" for true. An empty reference and a class without a
    // live object read as "none" instead of failing.
    struct Case {
        const char *path, *text, *equal;
    };
    for (Case c : {Case{"Panel", "Window", "Window"},
                   Case{"Panel.name", "Window", "Window"},
                   Case{"Panel.probe", "Window/Singer", "Window/Singer"},
                   Case{"Panel.probe.number", "7", "7.0"},
                   Case{"Panel.probe.name", "Singer", "Singer"},
                   Case{"Panel.mood", "Sad", "5"},
                   Case{"Panel.speed", "0.1", "0.1"},
                   Case{"Panel.numbers[1]", "5", "5"},
                   Case{"Panel.numbers.count", "2", "2"},
                   Case{"Panel.line.text", "hello", "hello"},
                   Case{"Panel.rule.mood", "Calm", "0"},
                   Case{"Panel.place.z", "3", "3"},
                   Case{"Panel.object", "Window", "Window"},
                   Case{"Panel.object.active", "true", "yes"},
                   Case{"Panel.object.position.x", "10", "10"},
                   Case{"Panel.flag", "true", "1"},
                   Case{"Panel.secret", "3", "3"},
                   Case{"Panel.row", "none", "none"},
                   Case{"Setup.COINS", "500", "500"},
                   Case{"Guest", "none", "none"}}) {
        Result<MemberValue> value = ReadMember(c.path);
        ASSERT_TRUE(value) << value.Message();
        EXPECT_EQ(value->text, c.text) << c.path;
        EXPECT_TRUE(value->Equals(c.equal)) << c.path;
        EXPECT_FALSE(value->Equals("other")) << c.path;
    }
    EXPECT_TRUE(ReadMember("Panel.mood")->IsTrue());
    EXPECT_FALSE(ReadMember("Panel.dialogue")->IsTrue());
}

TEST_F(FieldPath, SaysWhatIsWrong)
{
    // Reading Panel.row or Guest alone gives "none", but a step beyond them is an error. The list
    // holds 4 and 5, so index 2 is the first one past its end.
    struct Case {
        const char *path, *message;
    };
    for (Case c : {Case{"Panle.flag", "unknown class \"Panle\", did you mean \"Panel\"?"},
                   Case{"Panel.falg", "Panel has no \"falg\", did you mean \"flag\"?"},
                   Case{"Panel.numbers[2]", "[2] is past the end, the list has 2"},
                   Case{"Panel.row.name", "there is no Object now"}, Case{"Guest.hello", "there is no Guest now"},
                   Case{"", "\"\" is no path: Class.member"}, Case{"Panel.speed.x", "a float has no \"x\""}}) {
        Result<MemberValue> value = ReadMember(c.path);
        ASSERT_FALSE(value) << c.path;
        EXPECT_EQ(value.Message(), c.message);
    }
}

TEST_F(FieldPath, CallsWithTheArgumentConverted)
{
    TakeNotes();
    EXPECT_TRUE(CallMember("Panel.Show"));
    EXPECT_TRUE(CallMember("Panel.SetVolume", "0.5"));
    EXPECT_TRUE(CallMember("Panel.Feel", "Sad"));
    EXPECT_TRUE(CallMember("Panel.probe.Note", "7"));
    EXPECT_TRUE(CallMember("Panel.Point", "Singer"));
    // Shows the converted arguments: "0.5" is noted as volume 50, "Sad" as number 5, and "Singer"
    // is found as an object by its name.
    EXPECT_EQ(TakeNotes(), "Window.Show volume 50 mood 5 Singer:7 point Singer");
    panel->probe->react = [](const std::string&) { throw std::runtime_error("broken on purpose"); };
    EXPECT_EQ(CallMember("Panel.probe.Note", "7").Message(), "broken on purpose");
    panel->probe->react = nullptr;
    EXPECT_TRUE(CallMember("Setup.Reset", "20"));
    EXPECT_EQ(Setup::COINS, 20);
    EXPECT_TRUE(CallMember("Panel.object.SetActive", "no"));
    EXPECT_FALSE(panel->GetObject().IsActive());

    EXPECT_EQ(CallMember("Panel.Show").Message(), "there is no Panel now")
        << "a class name stands for its first active object";
    // The panel is inactive by now, yet these messages are not about a missing Panel: the method's
    // name and argument are checked before an object is looked for.
    EXPECT_EQ(CallMember("Panel.Feel").Message(), "\"Panel.Feel\" needs an argument");
    EXPECT_EQ(CallMember("Panel.Feel", "Happy").Message(), "\"Panel.Feel\" takes no such argument");
    EXPECT_EQ(CallMember("Panel.Shwo").Message(), "Panel has no method \"Shwo\", did you mean \"Show\"?");
}
