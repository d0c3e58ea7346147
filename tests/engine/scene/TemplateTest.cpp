/*
 * Tests the text notation of templates and assets: how values, paths, calls and overrides in a
 * file become objects, and what is logged when a file is wrong. Most tests build a Package in
 * memory, ask it for a template by name and compare the resulting tree with the text. The log is
 * part of the result: a good file must leave it empty, and a bad one must give exactly the
 * expected message. Calls bound to events are checked by raising the event and reading the shared
 * notes, which therefore have to be taken before a new check begins.
 */
#include "engine/scene/Notation.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

#include <filesystem>

using namespace engine;
using namespace test;

namespace {

class Templates : public WorldTest {
protected:
    LogLines log;
};

/// Loads one template and returns what was logged.
std::string LoadAndTakeLog(const std::string& text, Package::Trust trust = Package::Trust::Ours)
{
    LogLines log;
    // The second template gives faulty lines something to copy: B has a Probe of its own and a
    // child Part with another one.
    Package package =
        MakePackage({{"a.template", text}, {"b.template", "B\n    +Probe\n    Part\n        +Probe\n"}}, trust);
    package.Template("a");
    return log.Take();
}

} // namespace

TEST_F(Templates, FieldsOfEveryKind)
{
    Package package = MakePackage({
        {"panel.template", R"(
# A comment
Panel  active=no  tag=Sheet  layer=Map
    +Panel  flag=yes  small=200  speed=-1.5e2  text="two \"words\"\n"  hint=""  mood=Angry  spot=[1 2]
        place=[1 2 3]  color=#ff8000  frame=[1 2 3 4]  bytes=[0 255]
        line={who=Pip text="hi # there"}  numbers=[1
            -2   # inside a list lines may end anywhere
            3]
        pair=[0.5 1]  object=Head/Eye  row=rows/Row  probe=Head/Eye  probes=[Head/Eye none]
        dialogue=talk/first  rule={MoodRule mood=Sad weight=7}  rules=[{weight=2} {MoodRule} none]  picture=face
        click=[Panel.Show Head/Eye:Probe.Note(seen) Panel.Feel(Sad) Panel.Look(face) Panel.Point(Head/Eye)
            Object.SetActive(yes)]
        changed=[Panel.SetVolume Panel.SetVolume(1) Panel.Show]
    Head  at=[10 20 3]  rotation=90  scale=2
        Eye
            +Probe  number=4
)"},
        {"Prefabs/rows/Row.template", "Row\n    +Probe\n"},
        {"talk/first.asset",
         "Dialogue  next=talk/second\n    lines=[{who=Pip} {text=Hm seconds=1}]  speaker=rows/Row\n"},
        {"talk/second.asset", "Dialogue  next=talk/first"},
        {"face.png", ""},
    });
    Ref<Object> tree = package.Template("panel");
    ASSERT_TRUE(tree);
    EXPECT_EQ(log.Take(), "");
    Ref<Panel> panel = tree->Get<Panel>();
    Ref<Object> eye = tree->Find("Head/Eye");
    EXPECT_FALSE(tree->IsActive());
    EXPECT_EQ(tree->tag + tree->layer, "SheetMap");
    EXPECT_EQ(panel->flag, true);
    EXPECT_EQ(panel->small, 200);
    // -1.5e2 is -1.5 times 100.
    EXPECT_EQ(panel->speed, -150);
    EXPECT_EQ(panel->text, "two \"words\"\n");
    // The optional holds an empty text here; without a value this comparison would fail.
    EXPECT_EQ(panel->hint, "");
    EXPECT_EQ(panel->mood, Mood::Angry);
    EXPECT_EQ(panel->place, Vec3(1, 2, 3));
    EXPECT_EQ(panel->frame, (Rect{1, 2, 3, 4}));
    EXPECT_EQ(panel->bytes, (std::vector<uint8_t>{0, 255}));
    // Inside quotes a # is part of the text and begins no comment.
    EXPECT_EQ(panel->line.text, "hi # there");
    // The file gives this line no seconds, so the default of the record stays.
    EXPECT_EQ(panel->line.seconds, 2);
    EXPECT_EQ(panel->numbers, (std::vector<int>{1, -2, 3}));
    EXPECT_EQ(panel->pair[1], 1);
    EXPECT_EQ(panel->object, eye);
    // No object in the tree has the path rows/Row, so it names a template. The folder Prefabs may
    // be left out of the name, and the reference leads to the package's own tree, not to a copy.
    EXPECT_EQ(panel->row, package.Template("rows/Row"));
    EXPECT_EQ(panel->probe, eye->Get<Probe>());
    // "none" takes a place in the list as an empty reference, so there are two entries and not
    // one.
    EXPECT_EQ(panel->probes.size(), 2u);
    EXPECT_EQ(panel->dialogue->lines[1].seconds, 1);
    // first names second and second names first; the package must hand out the dialogue it has
    // already begun instead of loading it again without end.
    EXPECT_EQ(panel->dialogue->next->next, panel->dialogue);
    EXPECT_EQ(panel->dialogue->name, "first");
    // An asset stands in no tree, so its speaker is the Probe of a template.
    EXPECT_EQ(panel->dialogue->speaker, panel->row->Get<Probe>());
    // The class name in the braces decides the type; in rules, {weight=2} has none and becomes a
    // plain Rule.
    EXPECT_EQ(dynamic_cast<MoodRule&>(*panel->rule).mood, Mood::Sad);
    EXPECT_EQ(panel->rule->weight, 7);
    EXPECT_EQ(panel->rules[0]->weight, 2);
    EXPECT_FALSE(panel->rules[2]);
    EXPECT_EQ(panel->picture->path, "face");
    // Eye has no place of its own, so it sits at the origin of Head, where Head's rotation and
    // scale don't move it.
    EXPECT_EQ(eye->transform.Position(), Vec3(10, 20, 3));
    panel->dialogue->next->next = nullptr; // breaks the cycle of the two dialogues, which would keep each other alive

    // Copies the whole tree around the panel. The calls must then lead to the copy's own Eye and
    // no longer to the one in the template.
    Ref<Panel> copy = Instantiate(panel);
    copy->click.Raise();
    // The tree is inactive, so the hooks of the copy's Probe wait until the last call,
    // Object.SetActive(yes). That is why "Eye:created Eye:enabled" stands at the end.
    EXPECT_EQ(TakeNotes(), "Panel(Clone).Show Eye:seen mood 5 picture face point Eye Eye:created Eye:enabled");
    // A call without an argument gets the event's value, 0.25, and notes 25. SetVolume(1) keeps
    // its own argument and notes 100, and Show takes none.
    copy->changed.Raise(0.25f);
    EXPECT_EQ(TakeNotes(), "volume 25 volume 100 Panel(Clone).Show");
}

TEST_F(Templates, OverridesChangePartsOfACopy)
{
    // The lines below Play are matched by class and order. The first +Probe meets the button's
    // first one and changes nothing, the second turns 2 into 20, and the third has no counterpart
    // and is added with 30. +Text/Probe reaches into the child and turns 3 into 40, while ./Text
    // changes the child itself and gives it a new child.
    Package package = MakePackage({
        {"ui/Button.template", "Button  size=[200 80]\n    +Probe  number=1\n    +Probe  number=2\n    Text  at=[0 5]\n"
                               "        +Probe  number=3\n"},
        {"ui/Menu.template", R"(
Menu  size=[500 900]
    Play  from=ui/Button  at=[0 100]
        +Probe
        +Probe  number=20
        +Probe  number=30
        +Text/Probe  number=40
        ./Text  at=[0 7]
            Star
    Quit  from=ui/Button
)"},
    });
    Ref<Object> menu = package.Template("ui/Menu"), play = menu->Find("Play"), quit = menu->Find("Quit");
    EXPECT_EQ(log.Take(), "");
    std::vector<int> numbers;
    // Visits the components of Play before those of its child Text, which gives the order 1, 20,
    // 30, 40.
    for (Ref<Probe> probe : play->AllInChildren<Probe>(true))
        numbers.push_back(probe->number);
    EXPECT_EQ(numbers, (std::vector<int>{1, 20, 30, 40}));
    EXPECT_EQ(play->transform.Size(), (Vec2{200, 80}));
    EXPECT_EQ(play->Find("Text")->transform.Shape()->anchoredPosition, (Vec2{0, 7}));
    EXPECT_TRUE(play->Find("Text/Star")->transform.Shape()) << "what lies below a rectangle must be a rectangle too";
    EXPECT_EQ(quit->Find("Text")->Get<Probe>()->number, 3) << "a change of one copy must not change the template";
}

TEST_F(Templates, AComponentBecomesAClassDerivedFromItsOwn)
{
    // Loud copies Quiet and turns the first Probe of Bell into a LoudProbe. That one still counts
    // as the first Probe, so the next +Bell/Probe line changes the second.
    Package package = MakePackage({
        {"Quiet.template", "Quiet\n    Bell\n        +Probe  number=1\n        +Probe  number=2  friendly=Bell\n"
                           "    Hand\n        +Panel  probe=Bell  click=[Bell:Probe.Note(rings)]\n"},
        {"Loud.template", "Loud  from=Quiet\n    +Bell/Probe  as=LoudProbe  volume=9\n    +Bell/Probe  number=3\n"},
    });
    const Ref<Object> tree = package.Template("Loud");
    EXPECT_EQ(log.Take(), "");
    const Ref<LoudProbe> bell = tree->Find("Bell")->Get<LoudProbe>();
    ASSERT_TRUE(bell);
    // The value from Quiet must survive the change of class.
    EXPECT_EQ(bell->number, 1);
    EXPECT_EQ(bell->volume, 9);
    const auto probes = tree->AllInChildren<Probe>(true);
    ASSERT_EQ(probes.size(), 2u) << "no component may be added";
    EXPECT_EQ(probes[1]->number, 3);
    // friendly=Bell meant the first Probe when Quiet was read, and must now lead to the component
    // that took its place.
    EXPECT_EQ(probes[1]->friendly, bell);

    // References and calls to the old component must lead to the new one, in further copies too.
    const Ref<Panel> hand = Instantiate(tree)->Find("Hand")->Get<Panel>();
    // Drops what the hooks of the new copy noted, so that only the call remains.
    TakeNotes();
    EXPECT_TRUE(hand->probe.As<LoudProbe>());
    hand->click.Raise();
    EXPECT_EQ(TakeNotes(), "Bell:rings");
    // The change belongs to Loud; the template it copies keeps its plain Probe.
    EXPECT_FALSE(package.Template("Quiet")->Find("Bell")->Get<LoudProbe>());
}

TEST_F(Templates, RectanglesInShort)
{
    struct Case {
        const char* properties;
        Rect inParent; // in a parent of 100 x 200 units
    };
    // The results follow from the parent of 100 x 200. A box of 10 x 20 in the middle starts at
    // (100 - 10) / 2 = 45 and (200 - 20) / 2 = 90. At the top left, moved by 1 and -2, its lower
    // edge is 200 - 2 - 20 = 178. Margins of 1 2 3 4 leave 100 - 1 - 3 = 96 by 200 - 2 - 4 = 194,
    // wherever the pivot is.
    for (Case c : {Case{"size=[10 20]", {45, 90, 10, 20}}, Case{"anchors=fill", {0, 0, 100, 200}},
                   Case{"anchors=top-left pivot=top-left size=[10 20] at=[1 -2]", {1, 178, 10, 20}},
                   Case{"size=[0 20] anchors=top-wide pivot=top", {0, 180, 100, 20}},
                   Case{"anchors=fill margin=[1 2 3 4] pivot=[0.3 1]", {1, 2, 96, 194}},
                   Case{"anchors=[0 0 0.5 1]", {0, 0, 50, 200}}}) {
        // With its pivot at the bottom left, the parent has its origin in that corner, so
        // positions inside it compare directly with inParent.
        Package package = MakePackage(
            {{"a.template", std::string("A  size=[100 200] pivot=bottom-left\n    B  ") + c.properties + "\n"}});
        const Transform& inner = package.Template("a")->Find("B")->transform;
        Rect local = inner.LocalRect();
        // The position is that of the pivot and the local rectangle is measured from there, so
        // their sum is the lower left corner: 50 - 5 = 45 for the first case.
        Rect found{inner.LocalPosition().x + local.x, inner.LocalPosition().y + local.y, local.width, local.height};
        EXPECT_NEAR(found.x, c.inParent.x, 1e-4) << c.properties;
        EXPECT_NEAR(found.y, c.inParent.y, 1e-4) << c.properties;
        EXPECT_NEAR(found.width, c.inParent.width, 1e-4) << c.properties;
        EXPECT_NEAR(found.height, c.inParent.height, 1e-4) << c.properties;
    }
    EXPECT_EQ(log.Take(), "");
}

TEST_F(Templates, EveryMistakeIsToldWithItsPlaceAndTheNearestRightName)
{
    struct Case {
        const char* line;
        const char* message;
    };
    const Case cases[] = {
        {"+Panel sped=1", "a.template:2:12: unknown field \"sped\" of Panel, did you mean \"speed\"?"},
        {"+Panel secret=1", "a.template:2:12: \"secret\" of Panel can't be set in files"},
        {"+Pannel", "a.template:2:5: unknown class \"Pannel\", did you mean \"Panel\"?"},
        {"+MoodRule", "a.template:2:5: wrong kind of class \"MoodRule\""},
        {"+Panel rule={MoodRul}", "a.template:2:12: unknown class \"MoodRul\", did you mean \"MoodRule\"?"},
        {"+Panel flag=1", "a.template:2:12: expected yes or no"},
        {"+Panel small=300", "a.template:2:12: 300 doesn't fit, the field has 8 bits"},
        {"+Panel speed=fast", "a.template:2:12: expected a number"},
        {"+Panel mood=Angri", "a.template:2:12: Mood has no \"Angri\", did you mean \"Angry\"?"},
        {"+Panel mood=4", "a.template:2:12: Mood has no \"4\""},
        {"+Panel click=[Panel.Feel(60)]", "a.template:2:30: Mood has no \"60\""},
        {"+Panel speed=1e39", "a.template:2:12: 1e39 is too large"},
        {"+Panel pair=[1]", "a.template:2:12: expected 2 values, not 1"},
        {"+Panel object=Windo", "a.template:2:12: no object or template \"Windo\", did you mean \"Window\"?"},
        {"+Panel probe=Window", "a.template:2:12: \"Window\" has no Probe"},
        {"+Panel dialogue=talk", "a.template:2:12: no data asset \"talk\""},
        {"+Panel picture=face", "a.template:2:12: no picture \"face\""},
        {"+Panel click=[Panel.Shwo]",
         "a.template:2:19: Panel has no method \"Shwo\" that files may call, did you mean \"Show\"?"},
        {"+Panel click=[Panel.SetVolume]", "a.template:2:19: Panel.SetVolume needs an argument"},
        {"+Panel click=[Panel.SetVolume(loud)]", "a.template:2:19: Panel.SetVolume takes no such argument"},
        {"+Panel click=[Probe.Note(x)]", "a.template:2:19: 2 objects have a Probe: write path:Probe.Note"},
        {"+Panel speed=1 speed=2", "a.template:2:20: \"speed\" is there twice"},
        {"+Panel text=\"open", "a.template:2:22: the text isn't closed in its line; write \\n for a line break"},
        {"X from=bb", "a.template:2:7: no template \"bb\", did you mean \"b\"?"},
        {"X from=a", "a.template:2:7: the template \"a\" would contain itself"},
        {"X from=b\n        +Probe as=Panel", "a.template:3:16: wrong kind of class \"Panel\""},
        {"X from=b\n        ./Part\n            +Probe as=LoudProbe",
         "a.template:4:20: as= only works for components of the template that the element itself copies"},
        {"X from=b\n        ./Prat", "a.template:3:9: no part \"Prat\" in X, did you mean \"Part\"?"},
        {"X activ=no", "a.template:2:7: elements have no \"activ\", did you mean \"active\"?"},
    };
    for (const Case& c : cases) {
        // Window has no Probe itself, but One and Two below it have one each. This is what the
        // cases about "Windo", a missing Probe and an ambiguous Probe.Note rely on.
        std::string text = std::string("A\n    ") + c.line + "\n    Window\n        One\n            +Probe\n" +
                           "        Two\n            +Probe\n        Known  from=b  active=yes\n            ./Part\n";
        // Known stays only in the case of the unknown template "bb", where a correct use of b
        // beside the mistake must add no message. In the other cases the text is cut off before
        // it.
        if (std::string_view(c.line).find("bb") == std::string_view::npos)
            text = text.substr(0, text.find("        Known"));
        std::string lines = LoadAndTakeLog(text);
        // Compares the whole log, so a mistake that causes a second message fails too.
        EXPECT_EQ(lines, std::string(c.message) + "\n") << c.line;
    }
}

TEST_F(Templates, DownloadedContentNamesOnlyWhatIsOpen)
{
    EXPECT_EQ(LoadAndTakeLog("A\n    +Guest  hello=[Guest.Wave]\n", Package::Trust::Foreign), "");
    EXPECT_EQ(LoadAndTakeLog("A\n    +Guest  hello=[Guest.Steal]\n    +Panel\n", Package::Trust::Foreign),
              "a.template:3:5: class not open to downloaded content: \"Panel\", did you mean \"Label\"?\n"
              "a.template:2:20: Guest has no method \"Steal\" that files may call\n");
}

TEST_F(Templates, DownloadedContentTurnsComponentsOnlyIntoWhatIsOpen)
{
    Package package = MakePackage(
        {{"Guest.template", "Guest\n    +Guest\n"}, {"Thief.template", "Thief  from=Guest\n    +Guest  as=Burglar\n"}},
        Package::Trust::Foreign);
    // The refused line must leave the copy without a Burglar.
    EXPECT_FALSE(package.Template("Thief")->Get<Burglar>());
    EXPECT_EQ(log.Take(), "Thief.template:2:13: class not open to downloaded content: \"Burglar\"\n");
}

TEST_F(Templates, CallsInACircleEnd)
{
    Ref<Object> top = CreateObject("top");
    std::vector<Ref<Probe>> probes{top->Add<Probe>(), CreateObject("other", top)->Add<Probe>()};
    const Method* note = ClassOf<Probe>().FindMethod("Note", ArgumentKind::Text);
    for (const Ref<Probe>& probe : probes) {
        // Note passes its text on to react, which raises the event of the called probe again, so
        // every call leads to two more.
        for (const Ref<Probe>& called : probes) // each probe calls both, so that the calls would never end
            probe->event.calls.push_back({called, note, std::string("called")});
        probe->react = [probe](const std::string& what) {
            if (what == "called")
                probe->event.Raise();
        };
    }
    // The second round shows that the guard is ready again once the first event has returned.
    for (int again = 0; again < 2; ++again) {
        LogLines log;
        probes[0]->event.Raise();
        EXPECT_EQ(log.Take(), "calls that data has bound lead back to themselves\n");
        // With two calls for each call the notes would double at every step, so the guard must end
        // the whole chain and not just one branch of it.
        EXPECT_LT(Notes().size(), 200u);
    }
}

TEST_F(Templates, CallsThatMultiplyEndWithTheFrame)
{
    // Seven of the eight probes call the next one 100 times. That would be 100 to the power of 7
    // calls in the last step alone, though nothing leads in a circle, so only a limit on the
    // number of calls can end it.
    constexpr int Levels = 8, Each = 100;
    std::vector<Ref<Probe>> probes;
    for (int i = 0; i < Levels; ++i)
        probes.push_back(CreateObject("level")->Add<Probe>());
    Frames(); // runs their OnStarted hooks
    const Method* note = ClassOf<Probe>().FindMethod("Note", ArgumentKind::Text);
    for (size_t i = 0; i + 1 < Levels; ++i) {
        probes[i]->event.calls.resize(Each, {probes[i + 1], note, std::string("called")});
        // Answers any text, even that of a hook, so it must be set after the frame above or the
        // hooks would raise the events too early.
        probes[i + 1]->react = [probe = probes[i + 1]](const std::string&) { probe->event.Raise(); };
    }
    LogLines log;
    for (int frame = 0; frame < 2; ++frame) {
        // A new frame gives a new allowance of 10000 calls. The notes are taken after it, so that
        // the count below covers this event alone.
        Frames();
        TakeNotes();
        probes[0]->event.Raise();
        EXPECT_EQ(Notes().size(), 10'000u);
        EXPECT_EQ(log.Take(), "data has bound more than 10000 calls for one frame: the rest is left out\n");
    }
}

TEST_F(Templates, LinksLeadNowhere)
{
    TestFolder folder;
    ASSERT_TRUE(WriteFile(folder / "a.template", "A\n"));
    // One link leads to the whole disk and the other back into its own folder, where a search that
    // followed it would go round and round.
    std::filesystem::create_directory_symlink("/", folder / "disk");
    std::filesystem::create_directory_symlink(".", folder / "again");
    EXPECT_EQ(FilesBelow(folder.path)->List(), std::vector<std::string>{"a.template"});
}

TEST_F(Templates, WhatIsMissingIsNoneWithoutAWord)
{
    Package package =
        MakePackage({{"a.template", "A"}, {"b.asset", "Dialogue"}, {"c.json", "{}\r\n"}, {"d.lua", "end"}});
    EXPECT_FALSE(package.Template("none"));
    // The name exists, but as a template. A file of another kind counts as missing, just as a
    // Dialogue does when a Picture is asked for.
    EXPECT_FALSE(package.Load<Dialogue>("a"));
    EXPECT_FALSE(package.Load<Picture>("b"));
    EXPECT_EQ(package.Load<TextAsset>("c")->text, "{}\r\n");
    EXPECT_EQ(package.Load<TextAsset>("d")->text, "end");
    // Asking by the base class must give the same shared asset, not a second one.
    EXPECT_EQ(package.Load<Dialogue>("b"), package.Load<Asset>("b"));
    // Prefabs/ may also stand in front of a name whose file isn't in that folder.
    EXPECT_EQ(package.Template("Prefabs/a"), package.Template("a"));
    EXPECT_EQ(log.Take(), "");
}
