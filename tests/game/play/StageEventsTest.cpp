// Checks the events of a stage during its song. tests/data/songs/click/shown.template has events of each kind.
#include "engine/object/NamedCall.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/events/AnimationTool.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/stage/GameCounter.h"
#include "game/ui/animation/TextAnimation.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/play/SongPlay.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Plays whole songs and compares what the stage has counted, shown and changed at chosen song
// positions. A test calls Start, which sets play, reads the base values it will compare with, and
// then lets the song run with PlayUntil or jumps in it. Counters in the stage rise when its events
// happen, and Counts joins them into one string, so that one comparison shows both missing and
// repeated events. The second fixture doesn't wait for events: it calls such changes by name on an
// AnimationTool and checks the effect at once.
class StageEvents : public SongPlay {
protected:
    Ref<Object> Find(const char* path) { return play->mapData->GetObject().Find(path); }
    int Count(const char* name) { return int(Find(name)->Get<GameCounter>()->currentCount); }
    // Gives one digit for each name, in the order of the list: "13111111" is one zoom, three
    // bounces and one of each other kind. A count of ten or more would take two digits and shift
    // the rest.
    std::string Counts()
    {
        std::string counts;
        for (const char* name : {"Zooms", "Bounces", "Shakes", "Lines", "Changes", "Speeds", "Waves", "Flashes"})
            counts += std::to_string(Count(name));
        return counts;
    }
    // Stops in the first frame whose song position has reached the time, so the position can lie a
    // little beyond it. The limit is five above the target, so a song that stands still fails the
    // test.
    void PlayUntil(float time)
    {
        EXPECT_TRUE(Until([&] { return play->GetSongPosition() >= time; }, time + 5));
    }

    // Exists before the test calls Start, so it also catches what is logged while the stage loads.
    LogLines log;
};

} // namespace

TEST_F(StageEvents, EachHappensInItsTime)
{
    Start("shown");
    const float size = play->mapCameraBaseSize, speed = play->boxSpeed;
    PlayUntil(1.9f);
    EXPECT_EQ(Counts(), "00100000");
    PlayUntil(2.6f);
    // The size is divided by the zoom: 1.25 leaves 0.8 of the base size.
    EXPECT_NEAR(play->mapCameraSize, size / 1.25f, 1e-4f);
    PlayUntil(3.4f);
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "<color=#ffd23f>Wait for me</color>");
    EXPECT_EQ(play->mapData->opPlayer->Name(), "Other");
    EXPECT_FALSE(Find("Op/Bram")->IsActiveInTree());
    PlayUntil(4.1f);
    EXPECT_FLOAT_EQ(play->boxSpeed, speed * 1.5f);
    PlayUntil(5.4f);
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "Wide") << "500 is no colour, so it must be ignored";
    PlayUntil(7);
    EXPECT_EQ(Counts(), "13111111");
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "");
    // Leaving out the first letter finds both "Error" and "error".
    EXPECT_EQ(log.Take().find("rror"), std::string::npos);
}

TEST_F(StageEvents, EachHappensOnceWhateverTheSongGoesThrough)
{
    Start("shown");
    PlayUntil(2.1f);
    play->PauseGame();
    Play(1);
    play->ResumeGame();
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    // One frame of half a second: events that fall inside a long frame must neither get lost nor
    // happen twice.
    Frames(1, 0.5);
    PlayUntil(3.1f);
    play->Revival(true);
    ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    EXPECT_EQ(Counts(), "10111000");
    play->SkipTime(4);
    Play(0.1);
    // Goes back before events that have already happened and plays over them again; the counts at
    // 7 must be those of an undisturbed song.
    play->SeekToTime(1);
    PlayUntil(7);
    EXPECT_EQ(Counts(), "13111111");
}

TEST_F(StageEvents, WhatAJumpPassesIsDoneInItsOrder)
{
    Start("shown");
    const float speed = play->boxSpeed;
    play->SkipTime(12);
    // No frame passes between the jump and this check, so SkipTime itself must have made the
    // events happen.
    EXPECT_EQ(Counts(), "13111111") << "passed events must happen with the jump, because a countdown may follow";
    // Both events set the speed, to 1.5 and 2 times the base, so the result tells which came last.
    EXPECT_FLOAT_EQ(play->boxSpeed, speed * 2) << "the event of beat 20 comes after the one of second 4";
    EXPECT_FLOAT_EQ(play->mapCameraSize, play->mapCameraBaseSize / 1.25f);
    EXPECT_EQ(play->mapData->opPlayer->Name(), "Other");
    Play(0.5);
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "") << "these lyrics are long over";
    EXPECT_EQ(Counts(), "13111111");
    EXPECT_EQ(Find("Knocks")->transform.LocalPosition().x, 3) << "the object must be where its clip ends";
    EXPECT_EQ(Count("Knocks"), 0) << "events inside a clip that the jump has passed must not happen";
}

TEST_F(StageEvents, NothingOfThemIsLeftInTheNextSong)
{
    Start("shown");
    const float size = play->mapCameraBaseSize, speed = play->boxSpeed;
    play->SkipTime(12);
    play->cameraWork.StartSlowMotion();
    PlayUntil(14);
    // Shows that the zoom is in force when the first song ends; otherwise the checks after the
    // next Start would prove nothing. They also rely on both songs having the same base size and
    // speed.
    EXPECT_FLOAT_EQ(play->mapCamera->size, size / 1.25f);
    Start("click");
    Play(2);
    EXPECT_FLOAT_EQ(play->mapCamera->size, size);
    EXPECT_FLOAT_EQ(play->boxSpeed, speed);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(play->mapData->opPlayer->Name(), "Bram");
}

TEST_F(StageEvents, FlashesAreForThoseWhoWantThem)
{
    SettingController::isFlashLightEnable = false;
    Start("shown");
    play->SkipTime(12);
    PlayUntil(12.5f);
    EXPECT_EQ(Counts(), "13111110");
}

TEST_F(StageEvents, NotesAreLeftOutOrHurt)
{
    Start("shown");
    std::string tags;
    play->onTouchBox.Add(play, [&](Ref<BoxBase> note) { tags += note->noteTag + ";"; });
    play->AutoPlay();
    // Touches only a note with the tag, since && stops at the others. Until repeats this until
    // such a note is there and accepts the touch.
    auto touch = [](BoxBase& note) { return note.noteTag == "hurt" && note.touchedBox(); };
    EXPECT_TRUE(Until([&] { return AnyNote(*play, touch); }, 10));
    EXPECT_EQ(Count("Hurts"), 1);
    PlayUntil(4);
    EXPECT_THAT(tags, testing::AnyOf("hurt;;", ";hurt;"));
    EXPECT_EQ(play->missCount, 0);
    // One perfect for the plain note; the one that hurts raises neither this nor missCount.
    EXPECT_EQ(play->perfectCount, 1);
}

TEST_F(StageEvents, WhoeverPlaysByItselfLeavesNotesThatHurtAlone)
{
    Start("shown");
    play->AutoPlay();
    PlayUntil(4);
    EXPECT_EQ(Count("Hurts"), 0);
    EXPECT_EQ(play->missCount, 0);
    EXPECT_EQ(play->playerPPSystem->noteCount, play->perfectCount)
        << "leaving those notes alone must count as a flawless play";
}

TEST_F(StageEvents, TheOtherSingerLeavesThemAloneToo)
{
    ComingPlay::ins->isSwapCharacter = true; // the notes that hurt are on the player's side of the chart
    Start("shown");
    std::string tags;
    play->onTouchBox.Add(play, [&](Ref<BoxBase> note) { tags += note->noteTag + ";"; });
    PlayUntil(4);
    // Nobody plays the player's side here, so the single ";" comes from the other singer, who hits
    // the plain note and passes over the tagged one.
    EXPECT_EQ(tags, ";");
}

TEST_F(StageEvents, ModesMayDoWithoutNotesThatHurt)
{
    Start("shown");
    play->DisableTouchAndMissNoteEvents();
    play->AutoPlay();
    PlayUntil(4);
    EXPECT_EQ(Count("Hurts"), 0);
    EXPECT_EQ(play->perfectCount, 1) << "notes that hurt must not appear as harmless ones either";
    Start("shown");
    play->AutoPlay();
    EXPECT_TRUE(Until([this] { return AnyNote(*play, [](BoxBase& note) { return note.Hurts(); }); }, 4))
        << "the stage must keep them for other modes";
}

TEST_F(StageEvents, FilesAndScriptsDirectAnyStage)
{
    Start("scripted");
    const float size = play->mapCameraBaseSize, speed = play->boxSpeed;
    PlayUntil(0.5f);
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "First");
    PlayUntil(1.1f);
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "Second");
    PlayUntil(2.1f);
    EXPECT_EQ(Find("Words/Line/Text")->Get<Label>()->Text(), "Third");
    PlayUntil(3.1f);
    EXPECT_NEAR(play->mapCameraSize, size / 1.25f, 1e-4f);
    EXPECT_EQ(play->mapData->opPlayer->Name(), "Other");
    PlayUntil(4.1f);
    EXPECT_FLOAT_EQ(play->boxSpeed, speed * 1.5f);

    const std::string lines = log.Take();
    EXPECT_THAT(lines,
                testing::HasSubstr("Events of script: line 8: 3 arguments were expected: cameraShake('game', 0.1)"));
    EXPECT_THAT(lines, testing::HasSubstr("Events of script: line 11: a whole number was expected: if curBeat == 18"));
    EXPECT_THAT(lines, testing::HasSubstr("Events of eventfile: group 1, event 2: expected a list"));
}

TEST_F(StageEvents, ATesterGoesToTheNextOne)
{
    Start("few-events");
    PlayUntil(2.1f);
    play->DebugSkipToNextEvent();
    // The second event is at 10, and the Play of 1.5 below goes past it to about 10.5.
    EXPECT_NEAR(play->GetSongPosition(), 9, 0.05f) << "a second before the second event";
    Play(1.5);
    const float now = play->GetSongPosition();
    play->DebugSkipToNextEvent();
    EXPECT_EQ(play->GetSongPosition(), now) << "there is no next event";
}

TEST_F(StageEvents, ATesterExchangesTheSingers)
{
    Start("click");
    play->DebugSwapCharacter();
    EXPECT_EQ(play->mapData->myPlayer->Name(), "Bram");
    play->DebugSwapCharacter();
    const Ref<GameController> before = play;
    play->DebugChangeCharacter();
    EXPECT_TRUE(Until([&] { return !before && FindFirst<GameController>(); }, 5)) << "a new play must begin";
}

// The same changes, called by animation clips

class StageHooks : public StageEvents {
protected:
    // Fails if the hook can't be called; what it changes is for the caller to check. It passes the
    // same last argument as the call of UnlockWeekStoryMode below, which must be refused.
    void Call(std::string_view hook, const Argument& argument = {})
    {
        EXPECT_TRUE(CallByName(*tool, hook, argument, true)) << hook;
    }
    float Health() { return play->healthBar->currentHealth; }

    Ref<Object> tool;
};

TEST_F(StageHooks, ZoomAndTurnTheCamera)
{
    Start("click");
    tool = &CreateObject("Tool")->Add<AnimationTool>()->GetObject();
    PlayUntil(1);
    const float size = play->mapCameraBaseSize, speed = play->boxSpeed;
    // A size of 6 would become 3, then 6 again for the empty text, then 4. No frame passes before
    // the check, so each change must be immediate.
    for (auto [text, zoom] : {std::pair("2", 2.0f), {"", 1}, {"1.5:0:OutQuad", 1.5f}}) {
        Call("SetCameraZoom", std::string(text));
        EXPECT_FLOAT_EQ(play->mapCamera->size, size / zoom) << text;
    }
    Call("AddCameraZoom55", std::string("0.1:0"));
    EXPECT_FLOAT_EQ(play->mapCamera->size, size / 1.5f) << "a text without all its numbers must be ignored";
    Call("SetMainCamZoom46", std::string("4:0"));
    EXPECT_EQ(play->mainCamera->size, 4);
    Ref<Object> marker = CreateObject("Marker");
    marker->transform.SetLocalPosition({1, 2, 0});
    marker->transform.SetLocalScale({1, 3, 0});
    Call("SetMainCamZoom46", Ref<Managed>(marker));
    // With a marker, the size comes from the y scale and the place from the position. The x and y
    // scales differ so that a mix-up shows.
    EXPECT_EQ(play->mainCamera->size, 3);
    EXPECT_EQ(play->mainCamera->GetTransform().LocalPosition(), (Vec3{1, 2, 0}));
    Call("ChangeScrollSpeed", std::string("2:0"));
    EXPECT_FLOAT_EQ(play->boxSpeed, speed * 2);
    Call("FocusCharacter", 2);
    EXPECT_EQ(play->focusedCharacter, play->mapData->opPlayer);

    // The corner with the larger x may come first. Both have the same y, so it must be exactly 5,
    // while x may be anything from -1 to 1.
    Call("RandomPosition", std::string("1,5,0:-1,5,0"));
    EXPECT_EQ(tool->transform.Position().y, 5);
    EXPECT_LE(std::abs(tool->transform.Position().x), 1);
}

TEST_F(StageHooks, ChangeHealthAndPoints)
{
    Start("click");
    tool = &CreateObject("Tool")->Add<AnimationTool>()->GetObject();
    play->undyingUntilTime = -1;
    play->healthBar->SetMaxHealth(100);
    play->bfDamageReceivedRatio = 1.5f;
    // Each case starts at 40. A loss of 10 costs 15 with the ratio of 1.5, while a gain is not
    // multiplied. ChangeBfHealth turns the sign round for a swapped player: 10 gives 25, -10 gives
    // 50. Its percentage is of the current health and leaves the ratio out: 40 + 0.25 * 40 is 50.
    // An int loses the fraction, so -3 takes 4, but -3.0f takes the full 4.5.
    struct {
        const char* hook;
        Argument argument;
        bool isSwapped;
        float health;
    } const cases[] = {
        {"ChangeBfHealth", -10.0f, false, 25},
        {"ChangeBfHealth", 10.0f, true, 25},
        {"ChangeBfHealth", -10.0f, true, 50},
        {"ChangeBfHealthPercent", 0.25f, false, 50},
        {"ChangeBfHealthPercent", 0.5f, true, 20},
        {"ChangeMainPlayerHealth", -3, true, 36},
        {"ChangeMainPlayerHealth", -3.0f, true, 35.5f},
        {"ChangeMainPlayerHealthPercent", 0.5f, false, 20},
        {"SetPlayerHealth", 12, false, 12},
    };
    for (const auto& [hook, argument, isSwapped, health] : cases) {
        ComingPlay::ins->isSwapCharacter = isSwapped;
        play->healthBar->SetPlayerHealth(40);
        Call(hook, argument);
        EXPECT_EQ(Health(), health) << hook;
    }
    ComingPlay::ins->isSwapCharacter = false;

    // A float multiplies and an int adds. 1001 * 1.5 is 1501.5, whose fraction is dropped, and the
    // sum may go below zero: 1501 - 2000 is -499.
    play->score = 1001;
    Call("AddGameScore", 1.5f);
    EXPECT_EQ(play->score, 1501);
    Call("AddGameScore", -2000);
    EXPECT_EQ(play->score, -499);
    EXPECT_FALSE(CallByName(*tool, "UnlockWeekStoryMode", std::string("week"), true))
        << "downloaded stages must not call this";
}
