/*
 * Checks how an animator turns clips and controllers written as text into the movement of a small
 * figure. The fixture builds a figure with a hip, a head and eyes, gives them a pose at rest and
 * loads a controller for them. The tests then set triggers or play states, let frames pass and
 * read the parts back. Expected positions and angles are therefore the pose at rest plus what the
 * clip says at that time. Events are checked through the shared notes, and mistakes through the
 * log.
 */
#include "engine/motion/Animator.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Numbers.h"
#include "engine/motion/TransformTweens.h"
#include "engine/scene/Resources.h"
#include "engine/view/SpriteRenderer.h"
#include "tests/Allocations.h"
#include "tests/engine/scene/Parts.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace test;

namespace {

/// Records the calls of animation events.
class EventRecorder : public Component {
public:
    void Describe(Describer&);
    void Step() { Notes().push_back("step"); }
    void Hear(int value) { Notes().push_back("int " + std::to_string(value)); }
    void Hear(float value) { Notes().push_back("float " + Text(value)); }
    void Hear(const std::string& value) { Notes().push_back("text " + value); }
    void Meet(Ref<Object> who) { Notes().push_back("object " + who->name); }
    void Learn(AssetRef<Asset> what) { Notes().push_back("asset " + what->name); }

    float loudness = 1;
};

// States without a clip setting play the clip of their own name. The ways below "any" can be taken
// from whichever state is current, and the first that fits wins. The way from Sing0 to Idle has no
// condition, so it is taken when the clip of 0.4 seconds is over.
const std::map<std::string, std::string> Files = {
    {"pip/Idle.asset", "AnimationClip  length=1  loop=yes\n    head.turn  0=0  0.5=10  1=0  ease=Linear\n"},
    {"pip/Sing0.asset", "AnimationClip  length=0.4\n    hip.move  0=[-1 0]\n    head.turn  0=20\n"},
    {"pip/Miss.asset", "AnimationClip\n    hip.move  0=[0 0]  0.5=Linear([0 -2])\n    head/eyes.active  0=no\n"},
    {"pip.asset", R"(AnimatorController  clips=pip
    parameters  Sing0=trigger  Miss=trigger  Idle=trigger  Hungry=trigger  Combo=0  Happy=no  IdleSpeed=1
    Body
        Idle      speedBy=IdleSpeed
            Miss      when=[!Happy Combo>=3]
        any
            Sing0     when=Sing0
            Miss      when=Miss  blend=0.2
            Idle      when=Idle
        Sing0
            Idle      blend=0.1  ease=Linear
        Miss
            Sing0     after=2
)"},
    {"other.asset", "AnimatorController\n    Base\n        Still  clip=none\n"},
};

class AnimatorTest : public WorldTest {
protected:
    // Runs a frame before the animator exists, so that the odd length of a scene's first frame
    // doesn't shift the times in the tests. The pose at rest is set before the animator is added,
    // as the animator measures all movement from it.
    AnimatorTest()
    {
        Frames();
        eyes->transform.SetLocalPosition({1, 2, 5});
        hip->transform.SetLocalPosition({0, 1, 4});
        head->transform.SetLocalRotation({0, 0, 3});
        animator = figure->Add<Animator>();
        animator->controller = package.Load<AnimatorController>("pip");
    }

    void Run(int tenths) { Frames(tenths, 0.1); }
    std::string State() { return std::string(animator->CurrentState().name); }
    float Turn() const { return head->transform.LocalRotation().z; }
    Vec3 Hip() const { return hip->transform.LocalPosition(); }
    /// Replaces the controller with one that has only this clip.
    void UseClip(const std::string& text)
    {
        LogLines log;
        // The state is called Only, so it has to name its clip. The dialogue is there for events
        // that take an asset as their argument.
        Package made = MakePackage({{"clip.asset", text},
                                    {"lesson.asset", "Dialogue"},
                                    {"only.asset", "AnimatorController\n    Base\n        Only  clip=clip\n"}});
        animator->controller = made.Load<AnimatorController>("only");
        EXPECT_EQ(log.Take(), "");
    }

    Package package = MakePackage(Files);
    // The order of the declarations matters, because a parent must exist before its children are
    // created.
    Ref<Object> figure = CreateObject("pip"), hip = CreateObject("hip", figure), head = CreateObject("head", figure),
                eyes = CreateObject("eyes", head);
    Ref<Animator> animator;
};

} // namespace

DESCRIBE(EventRecorder)
{
    FIELDS(loudness)
    CALLABLE(Step, Meet, Learn)
    OVERLOADED(Hear)
}

TEST_F(AnimatorTest, TriggersAreTakenByTheFirstWayThatWaitsForThem)
{
    struct Case {
        const char* name;
        std::function<void()> act;
        std::vector<const char*> states; ///< after each tenth of a second
    };
    auto set = [this](const char* name) { return [this, name] { animator->SetTrigger(name); }; };
    for (const Case& c : {
             // The state is still Sing0 after five tenths, since the blend back to Idle has to end
             // before the name changes.
             Case{"goes and comes back by itself", set("Sing0"), {"Sing0", "Sing0", "Sing0", "Sing0", "Sing0", "Idle"}},
             Case{"taken only once", [&] { set("Sing0")(), set("Idle")(); }, {"Sing0", "Idle", "Idle"}},
             Case{"during a blend still the old one", set("Miss"), {"Idle", "Miss", "Miss"}},
             Case{"reset in time", [&] { set("Sing0")(), animator->ResetTrigger("Sing0"); }, {"Idle"}},
             Case{"nobody waits for it", set("Hungry"), {"Idle"}},
             Case{"unknown names are harmless",
                  [&] {
                      set("Jump")(), animator->SetNumber("Height", 2), animator->Play("Jumping");
                      animator->PlayAt("Idle", 7, 0);
                  },
                  {"Idle"}},
             Case{"all conditions count",
                  [&] { animator->SetNumber("Combo", 3), animator->SetFlag("Happy", true); },
                  {"Idle"}},
             Case{"numbers and flags", [&] { animator->SetNumber("Combo", 3); }, {"Miss"}},
         }) {
        // Puts the parameters back to their first values as well as the state. Without it, the
        // flag Happy from one case would keep the next one from reaching Miss.
        animator->Rebind();
        c.act();
        for (const char* state : c.states) {
            Run(1);
            EXPECT_EQ(State(), state) << c.name;
        }
    }
    EXPECT_TRUE(animator->HasParameter("Sing0"));
    EXPECT_FALSE(animator->HasParameter("sing0"));
    EXPECT_TRUE(animator->controller->FindClip("Miss"));
}

TEST_F(AnimatorTest, PosesBlendAndWhatNobodyMovesGoesBackToRest)
{
    Run(5);
    EXPECT_NEAR(Turn(), 13, 0.01f) << "10 degrees from the rotation at rest";
    MoveX(hip, 9, 0.1f);
    Run(1);
    // The tween sets x to 9 and leaves the other axes, so 1 and 4 are still those of the pose at
    // rest.
    EXPECT_EQ(Hip(), Vec3(9, 1, 4)) << "the state doesn't move the hip, so the tween must";

    animator->SetTrigger("Sing0");
    MoveX(hip, 5, 0.1f);
    Run(1);
    // The clip's offset of -1 counts from the x at rest, which is 0, and not from the 9 where the
    // tween has left the hip.
    EXPECT_EQ(Hip(), Vec3(-1, 1, 4)) << "the state moves the hip, so it must override the tween";
    EXPECT_EQ(Turn(), 23);
    Run(3);
    EXPECT_EQ(Hip(), Vec3(-1, 1, 4));
    Frames(2, 0.05);
    EXPECT_NEAR(Hip().x, -0.5f, 0.01f) << "the hip must be half-way back to its place at rest";
    Run(1);
    EXPECT_EQ(Hip(), Vec3(0, 1, 4));

    animator->Play("Miss");
    // No frame runs in between, so Play must apply the pose itself. Idle says nothing about the
    // eyes, and so they return to their state at rest.
    EXPECT_FALSE(eyes->IsActive());
    animator->Play("Idle");
    EXPECT_TRUE(eyes->IsActive());
}

TEST_F(AnimatorTest, ATouchBreaksIntoABlendWithoutAJump)
{
    animator->SetTrigger("Miss");
    Run(1);
    // The first blend takes 0.2 seconds and is half done here. The second one must start from the
    // pose that is on the screen now, because a start from the pose of either state would show as
    // a jump in the next millisecond.
    animator->SetTrigger("Miss");
    float before = Hip().y;
    Frames(1, 0.001);
    EXPECT_NEAR(Hip().y, before, 0.05f);
    Run(2);
    EXPECT_EQ(State(), "Miss");
}

TEST_F(AnimatorTest, PlayingAtATimeIsSeenAtOnceAndGoesToAndFro)
{
    animator->PlayAt("Miss", 0, 0);
    animator->SetEnabled(false);
    EXPECT_FALSE(eyes->IsActive());
    Run(2);
    EXPECT_EQ(Hip().y, 1);
    animator->SetEnabled(true);
    for (float time : {0.75f, 0.25f, 0.5f}) {
        // The time is a share of the clip's length. The clip takes 0.5 seconds to move the hip by
        // -2, so 0.75 means 0.375 seconds and an offset of -1.5, which puts y at -0.5. The times
        // go back as well as forth, so no step may rely on the one before.
        animator->PlayAt("Miss", 0, time);
        EXPECT_NEAR(Hip().y, 1 - 2 * time, 0.01f);
    }
    animator->Play("Miss");
    EXPECT_EQ(animator->CurrentState().time, 0.5f) << "playing the current state must not restart it";
    animator->speed = 0;
    Run(5);
    EXPECT_EQ(animator->CurrentState().time, 0.5f);
    animator->speed = 1;
    Run(5);
    // Half a second is one whole length of this clip, so the time goes from 0.5 to 1.5. The clip
    // doesn't loop, and the hip stays where the last key puts it, at 1 - 2 = -1.
    EXPECT_NEAR(animator->CurrentState().time, 1.5f, 0.01f);
    EXPECT_EQ(Hip().y, -1);
}

TEST_F(AnimatorTest, AnySpeedIsHarmless)
{
    // The ordinary speed comes last, to show that the animator still works after infinity and NaN
    // have gone through it.
    for (float speed : {0.0f, -2.0f, 1e30f, INFINITY, NAN, 2.0f}) {
        animator->SetNumber("IdleSpeed", speed);
        Run(1);
        EXPECT_TRUE(std::isfinite(Turn())) << speed;
    }
    EXPECT_EQ(animator->CurrentState().speed, 2);

    figure->Add<EventRecorder>();
    UseClip("AnimationClip  length=0.001  loop=yes\n    events  0=Step\n");
    // At this speed a frame spans far more turns of the clip than could be run one by one. Three
    // frames with at most two steps each give the limit of 6.
    animator->speed = 1e30f;
    TakeNotes();
    Run(3);
    EXPECT_LE(Notes().size(), 6u) << "a frame must run at most one loop, and the end of the loop before";
}

TEST_F(AnimatorTest, PartsAreFoundAnewByTheirNames)
{
    Run(1);
    // The angle is 3 + 2 = 5 degrees after the first tenth. It must stay there while no part is
    // called head, although the clip runs on.
    head->name = "hat";
    Run(4);
    EXPECT_NEAR(Turn(), 5, 0.01f) << "a part with a new name must not move any more";
    Ref<Object> added = CreateObject("head", figure);
    Run(1);
    // The clip is at 0.6 seconds, on its way back from 10 to 0, which makes 8 degrees. The new
    // head has no rotation at rest, so nothing is added.
    EXPECT_NEAR(added->transform.LocalRotation().z, 8, 0.01f);

    animator->Play("Sing0");
    animator->controller = package.Load<AnimatorController>("other");
    Run(1);
    EXPECT_EQ(State(), "Still");
    EXPECT_EQ(Hip(), Vec3(0, 1, 4)) << "the pose of the old controller must be reset";
    animator->controller = nullptr;
    Run(1);
    EXPECT_EQ(State(), "");
}

TEST_F(AnimatorTest, ACopyInMidMovementKnowsTheFigureAtRest)
{
    animator->Play("Sing0");
    // The hip stands at -1 when it is copied. If the copy took that for its place at rest, playing
    // Sing0 there would move its hip to -2.
    Ref<Animator> copy = Instantiate(animator);
    Run(1);
    EXPECT_EQ(copy->CurrentState().name, "Idle");
    copy->Play("Sing0");
    EXPECT_EQ(copy->GetObject().Find("hip")->transform.LocalPosition(), Vec3(-1, 1, 4));
}

TEST_F(AnimatorTest, AFigureThatIsShownAgainStartsAnewButHearsWhatItWasToldMeanwhile)
{
    animator->Play("Miss");
    figure->SetActive(false);
    // Hiding the figure resets the state at once, without a frame. The trigger set after that must
    // survive until the figure is shown again, when the first frame takes it.
    EXPECT_EQ(State(), "Idle");
    animator->SetTrigger("Sing0");
    figure->SetActive(true);
    Run(1);
    EXPECT_EQ(State(), "Sing0");
    EXPECT_TRUE(eyes->IsActive());
}

TEST_F(AnimatorTest, EventsComeOnceATurnWithTheirKindOfArgument)
{
    figure->Add<EventRecorder>();
    UseClip(R"(AnimationClip  length=0.4  loop=yes
    events  0=Step  0.1=Hear(2)  0.2=Hear(2.5)  0.3=Hear(loud)
    events  0.35=Hear("2")  0.36=Meet(object:head/eyes)  0.37=Learn(asset:lesson)
)");
    // This frame ends at 0.05 seconds, and the next checks look at 0.25, 0.35 and 0.45. The last
    // of these lies 0.05 seconds into the second turn, so the step at 0 comes again behind the
    // events at 0.36 and 0.37.
    Frames(1, 0.05);
    EXPECT_EQ(TakeNotes(), "step");
    Run(2);
    EXPECT_EQ(TakeNotes(), "int 2 float 2.5");
    Run(1);
    // A bare word and a number in quotes both reach the overload for text, so the way an argument
    // is written decides which overload is called.
    EXPECT_EQ(TakeNotes(), "text loud text 2");
    Run(1);
    EXPECT_EQ(TakeNotes(), "object eyes asset lesson step");
    Run(40);
    // Four seconds hold ten turns of 0.4 seconds, and each turn must give one step, neither lost
    // nor doubled where the clip starts again.
    EXPECT_EQ(std::count(Notes().begin(), Notes().end(), "step"), 10);
    TakeNotes();

    UseClip("AnimationClip\n    events  0=Dance\n");
    LogLines log;
    Run(2);
    EXPECT_EQ(log.Take(), "pip: no component has a method Dance for no argument\n");
}

TEST_F(AnimatorTest, ClipsChangeSpritesColoursAndAnyDescribedField)
{
    Ref<SpriteRenderer> renderer = eyes->Add<SpriteRenderer>();
    Ref<EventRecorder> ears = head->Add<EventRecorder>();
    // A name behind a colon picks a component of the part, and the field behind the dot must be
    // one that its class describes. At half the time, blue is at 0.5 and the loudness at 2.
    UseClip("AnimationClip\n    head/eyes.color  0=#ff0000  1=Linear(#0000ff)\n    head:EventRecorder.loudness  0=0  "
            "1=Linear(4)\n");
    Run(5);
    EXPECT_NEAR(renderer->color.b, 0.5f, 0.01f);
    EXPECT_NEAR(ears->loudness, 2, 0.01f);

    auto clip = std::make_shared<AnimationClip>();
    auto open = std::make_shared<Sprite>(), shut = std::make_shared<Sprite>();
    renderer->sprite = open;
    clip->length = 0.4f;
    clip->tracks = {{AnimatedTarget::Parse("head/eyes.sprite"), {{0.2f, {{}, shut, ""}}}},
                    {AnimatedTarget::Parse("head/eyes.alpha"), {{0, {{0.5f}, nullptr, ""}}}}};
    // The keys must be in the order of their times, so the key at 0 goes in front of the one at
    // 0.2.
    clip->tracks[0].keys.insert(clip->tracks[0].keys.begin(), {0, {{}, open, ""}});
    Ref<ClipPlayer> player = figure->Add<ClipPlayer>();
    // The animator's clip changes the colour of the same renderer, so it must be off while the
    // player is tested.
    animator->SetEnabled(false);
    player->clip = clip;
    player->Play();
    Run(1);
    EXPECT_EQ(renderer->sprite, open);
    EXPECT_EQ(renderer->color.a, 0.5f);
    Run(1);
    // A sprite can't be blended, so it changes when its key at 0.2 seconds is reached and not
    // gradually before.
    EXPECT_EQ(renderer->sprite, shut);
    Run(4);
    EXPECT_FALSE(player->IsPlaying());
    player->Play();
    Run(1);
    EXPECT_EQ(renderer->sprite, open);
}

TEST_F(AnimatorTest, AMovedElementStaysAtTheEdgeOfAParentThatChangesItsSize)
{
    figure->transform.MakeRect();
    figure->transform.SetSize({100, 100});
    RectShape right;
    right.anchorMin = right.anchorMax = {1, 0.5f};
    hip->transform.MakeRect();
    hip->transform.SetShape(right);
    UseClip("AnimationClip  loop=yes\n    hip.move  0=[-5 0]  1=[-5 0]\n");
    Run(1);
    // The right edge is 50 from the middle of a parent 100 wide, and the clip moves the hip 5 back
    // from there. At a width of 300 this is 150 - 5 = 145, so the place at rest must follow the
    // parent rather than be remembered as a number.
    EXPECT_EQ(Hip().x, 45);
    figure->transform.SetSize({300, 100});
    Run(1);
    EXPECT_EQ(Hip().x, 145);
}

TEST_F(AnimatorTest, MistakesInFilesAreToldWithTheirPlace)
{
    struct Case {
        std::string line;
        const char* message;
    };
    const std::string clip = "AnimationClip\n    ",
                      controller =
                          "AnimatorController\n    parameters  Jump=trigger\n    Base\n        Idle\n            ";
    for (const Case& c : {
             Case{clip + "arm.trun  0=1", "can't change \"trun\", did you mean \"turn\"?"},
             Case{clip + "arm.turn  0=1  0=2", "\"0\" is there twice"},
             Case{clip + "arm.turn  0.5=1  0.2=2", "a.asset:2:22: times must increase"},
             Case{clip + "arm.turn  0=OutBak(2)", "Ease has no \"OutBak\", did you mean \"OutBack\"?"},
             Case{clip + "arm.turn  0=much", "expected a number"},
             Case{clip + "arm:EventRecorder.length  0=1", "no class has a field \"EventRecorder.length\""},
             Case{clip + "arm.turn", "keys are missing"},
             Case{"AnimationClip  length=1e-20  loop=yes\n    events  0=Step", "at least 0.001 seconds"},
             Case{controller + "Idel  when=Jump", "a.asset:5:13: no state \"Idel\", did you mean \"Idle\"?"},
             Case{controller + "Idle  when=Jmp", "no parameter \"Jmp\", did you mean \"Jump\"?"},
             Case{controller + "Idle  when=Jump>high", "expected a number behind the sign"},
             Case{"AnimatorController\n    Base", "a layer needs states below it"},
         }) {
        LogLines log;
        MakePackage({{"a.asset", c.line + "\n"}}).Load<Asset>("a");
        EXPECT_THAT(log.Take(), testing::HasSubstr(c.message));
    }
}

TEST_F(AnimatorTest, DownloadedClipsCallOnlyWhatIsOpen)
{
    figure->Add<Guest>();
    // Both events are at 0, so a single frame tries both. In a clip from a foreign package, the
    // call that isn't open is refused with a message, and the other one still runs.
    Package foreign =
        MakePackage({{"c.asset", "AnimationClip\n    events  0=Wave\n    events  0=Steal\n"}}, Package::Trust::Foreign);
    Ref<ClipPlayer> player = figure->Add<ClipPlayer>();
    player->clip = foreign.Load<AnimationClip>("c");
    player->Play();
    LogLines log;
    Run(1);
    EXPECT_EQ(TakeNotes(), "wave");
    EXPECT_THAT(log.Take(), testing::HasSubstr("Steal"));
}

/// Returns the files that a page of the docs contains, each in a code block that starts with `# path`.
static std::map<std::string, std::string> FilesInPage(const std::string& path)
{
    std::map<std::string, std::string> files;
    std::string page = *ReadTextFile(path);
    for (size_t at = 0; (at = page.find("```\n# ", at)) != std::string::npos;) {
        // The marks that were found are 6 characters long, and the path fills the rest of that
        // line. The search goes on behind the closing marks, or these could be taken for the start
        // of another block.
        size_t name = at + 6, text = page.find('\n', name), end = page.find("```", text);
        files[page.substr(name, text - name)] = page.substr(text, end - text);
        at = end + 3;
    }
    return files;
}

TEST_F(AnimatorTest, TheExampleInTheManualWorks)
{
    // Loads empty sprites with the right names instead of the real pictures.
    const ResourceKind* known = FindResourceKind(typeid(Sprite));
    // Copies the entry before Register replaces it, so that later tests can have the real loader
    // back.
    ResourceKind before = known ? *known : ResourceKind{};
    Resources::Register<Sprite>("sprite", [](const Package&, const std::string& path) -> Finish<Sprite> {
        return [path] { return std::make_shared<Sprite>(Sprite{path}); };
    });
    LogLines log;
    Package manual = MakePackage(FilesInPage(SourceFolder() + "/docs/animation.md"));
    Ref<Object> torso = CreateObject("torso", hip);
    // Puts the torso between hip and head, since the manual's clips expect a figure with this
    // part.
    head->SetParent(torso);
    Ref<SpriteRenderer> mouth = CreateObject("mouth", head)->Add<SpriteRenderer>();
    animator->controller = manual.Load<AnimatorController>("pip");
    ASSERT_TRUE(animator->controller);
    EXPECT_EQ(log.Take(), "");
    Run(2);
    EXPECT_EQ(State(), "Idle");
    EXPECT_NE(torso->transform.LocalScale(), Vec3(1, 1, 1));
    int blinks = 0;
    for (int i = 0; i < 60; ++i) {
        Run(1);
        // Counts the frames with nearly closed eyes in six seconds, not the blinks, so one blink
        // may add more than one.
        blinks += eyes->transform.LocalScale().y < 0.5f;
    }
    EXPECT_THAT(blinks, testing::AllOf(testing::Gt(1), testing::Lt(8)));
    animator->SetTrigger("Sing0");
    Run(1);
    EXPECT_EQ(mouth->sprite->name, "cast/pip/mouth-e");
    EXPECT_GT(torso->transform.LocalRotation().z, 7);
    if (known)
        RegisterResourceKind(typeid(Sprite), before);
}

TEST_F(AnimatorTest, MovingFiguresTakeNoMemory)
{
    auto sing = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            if (i % 30 == 0)
                animator->SetTrigger(i % 60 ? "Sing0" : "Miss");
            Frames();
        }
    };
    Frames(11, 1); // frees the objects that earlier tests destroyed
    // Lets all buffers grow to their full size first. The longer run then repeats the same change
    // between Miss and Sing0 every 30 frames and must manage with what is there.
    sing(200);
    size_t before = AllocationCount();
    sing(600);
    EXPECT_EQ(AllocationCount() - before, 0u);
}
