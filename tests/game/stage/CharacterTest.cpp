/*
 * Runs a character made from a template and checks the animation, material, position and sorting
 * order that its calls lead to. Each test starts with its own Pip. Sing and Tick change curAnim at
 * once, so it is read directly after them, while the animator's own state is read through State
 * after Blend or Frames has let time pass. InAPlayItFollowsTheClock alone adds a play, whose beats
 * then govern the dance and the length of a pose. Within a test the order of calls matters,
 * because each call meets the pose that the last one left.
 */
#include "game/stage/characters/Character.h"

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/music/MusicController.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

/// Makes Pip, without a stage.
class CharacterTest : public WorldTest {
protected:
    CharacterTest() { Resources::SetFolder(ContentFolder()); }

    static Ref<Character> Make(const char* name)
    {
        Ref<Character> made = Instantiate(Resources::Template(name))->Get<Character>();
        Frames();
        return made;
    }
    std::string State() { return std::string(pip->animator->CurrentState().name); }
    /// Waits until a blend between animations has ended. This is much shorter than a pose.
    static void Blend() { Frames(7); }

    Ref<Character> pip = Make("cast/pip");
};

} // namespace

TEST_F(CharacterTest, LanesBecomePosesMirroredOnTheOtherSide)
{
    struct Case {
        CharacterRole side;
        int lane;
        const char* pose;
    };
    // Lanes repeat after four: the boyfriend's 5 is sung as 1 and the opponent's 4 as 0. For the
    // opponent 0 turns into 3 but 2 stays 2, so the mirroring is not a plain 3 - lane.
    for (Case c : {Case{CharacterRole::Boyfriend, 0, "Sing0"},
                   {CharacterRole::Boyfriend, 5, "Sing1"},
                   {CharacterRole::Opponent, 0, "Sing3"},
                   {CharacterRole::Opponent, 2, "Sing2"},
                   {CharacterRole::Opponent, 4, "Sing3"},
                   {CharacterRole::Girlfriend, 3, "Sing3"}}) {
        pip->SetSwapDirection(c.side);
        pip->Sing(c.lane);
        EXPECT_EQ(pip->curAnim, c.pose);
        Blend();
        EXPECT_EQ(State(), c.pose);
    }
}

TEST_F(CharacterTest, AHeldNoteIsSungAnewUntilItEnds)
{
    pip->SingLongStart(1);
    Blend();
    EXPECT_EQ(State(), "Hold1");
    Frames(240); // without a play it starts again every 0.66 s
    EXPECT_EQ(State(), "Hold1");
    EXPECT_FLOAT_EQ(pip->SingTime(), 0.66f);
    pip->SingLongEnd(1);
    Frames(12);
    EXPECT_EQ(State(), "idle_stop");
}

TEST_F(CharacterTest, AMissShowsInTheColourUntilTheNextNote)
{
    pip->MissNote(6); // has no pose of its own
    EXPECT_EQ(pip->curAnim, "");
    // The colour has to come even without a pose, and has to reach the last renderer too.
    EXPECT_EQ(pip->spriteRenderers.back()->material, pip->materialMiss);
    pip->MissNote(0);
    Blend();
    EXPECT_EQ(State(), "Miss");
    pip->Sing(0);
    EXPECT_EQ(pip->spriteRenderers.back()->material, pip->normalMaterial);
}

TEST_F(CharacterTest, AMaterialThatOthersSetBecomesTheNormalOne)
{
    auto grey = Resources::Load<Material>("Grey");
    for (const auto& part : pip->spriteRenderers)
        part->material = grey;
    // The old normal material is passed, yet grey has to stay: what the renderers carry at this
    // moment becomes the normal one, or a material set from outside would be lost here.
    pip->SetMaterial(pip->normalMaterial);
    EXPECT_EQ(pip->normalMaterial, grey);
    EXPECT_EQ(pip->spriteRenderer->material, grey);
}

TEST_F(CharacterTest, DancesFromSideToSideButNotWhileItSings)
{
    pip->Tick(120);
    EXPECT_EQ(pip->curAnim, "danceRight");
    Blend();
    pip->Tick(120);
    EXPECT_EQ(pip->curAnim, "danceLeft");
    // At 120 a beat lasts 60 / 120 = 0.5 s. The speed is about 2.35, at which one second of
    // animation takes 0.425 s, or 0.85 of the beat.
    EXPECT_FLOAT_EQ(pip->idleSpeed, 1 / 0.5f / 0.85f); // ends shortly before the next beat

    pip->Sing(2); // in the same frame
    Frames(2);
    pip->Tick(120); // while the pose is still blended in
    Blend();
    pip->Tick(120);
    EXPECT_EQ(State(), "Sing2");
    // After these frames the pose is over. The last dance step went left, so the next one goes
    // right.
    Frames(21);
    pip->Tick(120);
    EXPECT_EQ(pip->curAnim, "danceRight");
}

TEST_F(CharacterTest, InAPlayItFollowsTheClock)
{
    Ref<GameController> play = CreateObject("Play")->Add<GameController>();
    play->musicController = CreateObject("Clock")->Add<MusicController>();
    CreateObject("Static")->Add<GameStatic>()->gameController = play;
    play->musicController->timePerBeat = 0.5f;
    // Pip was made before the play, so it must find the play later than at its own creation. 0.165
    // s is 0.33 of the 0.5 s beat.
    EXPECT_FLOAT_EQ(pip->SingTime(), 0.165f);

    play->musicController->beatIndex = 1;
    pip->Tick(120);
    EXPECT_EQ(pip->curAnim, ""); // dances begin on even beats
    play->musicController->beatIndex = 2;
    pip->Tick(120);
    EXPECT_EQ(pip->curAnim, "danceRight");
    Blend();
    play->musicController->beatIndex = 3; // later steps come on each beat
    pip->Tick(120);
    EXPECT_EQ(pip->curAnim, "danceLeft");
}

TEST_F(CharacterTest, ANamedAnimationIsNotDisturbed)
{
    pip->PlayAnimationByName("Hey");
    Frames(20);
    pip->Sing(0);
    pip->MissNote(0);
    pip->Tick(120);
    EXPECT_EQ(State(), "Hey");
    EXPECT_EQ(pip->curAnim, "Hey");
    Frames(35);
    pip->Sing(0);
    EXPECT_EQ(pip->curAnim, "Sing0");

    pip->PlayAnimationByName("Hey");
    // Switching the object off must clear the flag, because notes are ignored while a named
    // animation plays.
    pip->GetObject().SetActive(false);
    pip->GetObject().SetActive(true);
    EXPECT_FALSE(pip->isPlayingNamedAnimation);
    for (const char* unknown : {"Somersault", "Rest"}) { // there is a clip "Rest", but no state
        pip->PlayAnimationByName(unknown);
        EXPECT_FALSE(pip->isPlayingNamedAnimation);
    }
    pip->PlayAnimationByName("dance");
    Frames(5);
    EXPECT_EQ(State(), "danceLeft");
}

TEST_F(CharacterTest, StandsOnItsFootAndMovesInFrontAsOne)
{
    Ref<Character> bram = Make("cast/bram");
    bram->GetTransform().SetLocalPosition({-2, 1, 0});
    // A raised foot makes the foot differ from the origin, so the check fails if SetPosition
    // aligns origins.
    bram->footTranform->transform.SetLocalPosition({0, 0.5f, 0});
    pip->SetPosition(*bram);
    EXPECT_EQ(pip->GetFootPosition(), bram->GetFootPosition());

    int before = pip->spriteRenderers.back()->sortingOrder - pip->GetSortingOrder();
    pip->SetSortingOrder(40);
    EXPECT_EQ(pip->GetSortingOrder(), 40);
    EXPECT_EQ(pip->spriteRenderers.back()->sortingOrder, 40 + before);
    // Orders above 1000 are cut to 1000.
    pip->SetSortingOrder(1500);
    EXPECT_EQ(pip->GetSortingOrder(), 1000);
}

TEST_F(CharacterTest, RolesByName)
{
    EXPECT_EQ(Character::GetCharacterType(" GF "), 2);
    EXPECT_EQ(Character::GetCharacterType("dad"), 1);
    EXPECT_EQ(Character::GetCharacterType("7"), 7);
    EXPECT_EQ(Character::GetCharacterType("bf"), 0);
}

TEST_F(CharacterTest, APartThatIsHiddenStaysHidden)
{
    Package package = MakePackage({{"a.template", "Singer\n    +Character\n    +SpriteRenderer\n"
                                                  "    Tear\n        +SpriteRenderer  visible=no\n"}});
    const Ref<Object> singer = Instantiate(package.Template("a"));
    EXPECT_TRUE(singer->Get<SpriteRenderer>()->visible);
    EXPECT_FALSE(singer->Find("Tear")->Get<SpriteRenderer>()->visible);
}
