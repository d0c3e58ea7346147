/*
 * Checks the display over a song: its texts, countdown, panels, time bar and pointer. The fixture
 * builds a play and the display once for each test; a test then changes scores, settings, the
 * music's position or the play's state, lets frames pass and looks at texts and active parts. What
 * the display asks of the play comes back through TakeNotes, since the play of HudTest only
 * records such calls. Frames count as sixtieths of a second. Language, settings, modes and time
 * scale are shared statics, so tests that change them mostly put them back themselves.
 */
#include "engine/input/Input.h"
#include "engine/input/MousePointer.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/core/TextUtil.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongRun.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/hud/RestingPointer.h"
#include "tests/Allocations.h"
#include "tests/engine/input/PressKey.h"
#include "tests/game/play/hud/HudTest.h"

#include <SDL2/SDL.h>

using namespace engine;
using namespace rvx;
using namespace test;

class GameUITest : public HudTest {
protected:
    // StartPlay must come first, as ShowHud resets the health bar with the stage that StartPlay
    // made. TakeNotes at the end empties the record, so that a test reads only the calls it
    // caused.
    GameUITest()
    {
        StartPlay();
        ShowHud();
        TakeNotes();
    }
    // Pausing sets the global time scale to 0; without this, a test that ends while paused would
    // stop the time of the next one.
    ~GameUITest() override { Time::SetScale(1); }

    // Refreshes before reading, so the result reflects whatever the test has just changed. In a
    // wide window the result is empty, because the figures go to other texts there.
    std::string Info()
    {
        hud->UpdateScoreInfo();
        return hud->textInfo->Text();
    }
    Ref<Object> Part(std::string_view path) { return hud->GetObject().Find(path); }
    // Clicks the button itself rather than a place on the screen, so it also works on a button
    // that is hidden. The frames afterwards let the display react before the test looks.
    void Press(std::string_view path)
    {
        Part(path)->Get<Button>()->Click();
        Frames();
    }
    // Asks for the state in the whole tree, so a part counts as hidden when a panel above it is
    // hidden.
    bool IsShown(std::string_view path) { return Part(path)->IsActiveInTree(); }
};

TEST_F(GameUITest, InfoFitsInAllLanguages)
{
    // Seven digits and three-digit counts make the line long, which is the hard case for its
    // width.
    play->score = 1234567;
    play->perfectCount = 345;
    play->missCount = 123;
    play->goodCount = 4;
    const int before = SettingController::CurrentLanguage;
    for (int beforeSong : {0, 1000}) {
        Scores::ins->currentScore = beforeSong;
        for (size_t i = 0; i < GameConfig::LANGUAGES_CODE.size(); ++i) {
            SettingController::CurrentLanguage = int(i);
            // With 1000 points from earlier songs the line must show the total, 1234567 + 1000 =
            // 1235567; with 0 it shows the score alone.
            const std::string score = TextUtil::FormatScore(beforeSong ? 1235567 : 1234567);
            EXPECT_NE(Info().find(score), std::string::npos);
            EXPECT_LE(hud->textInfo->PreferredWidth(), hud->textInfo->GetTransform().Size().x) << Info();
        }
    }
    SettingController::CurrentLanguage = before;
}

TEST_F(GameUITest, InfoDependsOnTheMode)
{
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    // The setting holds an index into the list of codes, so the place of "en" is looked up rather
    // than fixed.
    SettingController::CurrentLanguage = int(std::ranges::find(codes, "en") - codes.begin());
    const std::string speed = "Bram | Lamplight Strut | Speed: x" + Format("{0:0.#}", play->GetSpeedRate());
    // Before any note is hit or missed the accuracy reads 100%, not 0% or an error of dividing by
    // zero.
    const std::string figures = "Score: 100 | Misses: 0 | Accuracy: 100%";
    play->score = 100;
    EXPECT_EQ(Info(), speed + "\n" + figures);
    Scores::ins->currentScore = 20; // points of the songs before
    EXPECT_EQ(Info(), speed + "\nTotal: 120 | Misses: 0 | Accuracy: 100%");
    // Back to 0, so that the next lines begin with "Score" again instead of "Total".
    Scores::ins->currentScore = 0;
    AutoPlaySkill::TRIGGERED_AUTO_PLAY = true;
    EXPECT_EQ(Info(), "<color=#00ff00>AUTO PLAY</color>\n" + speed + "\n" + figures);
    const int english = SettingController::CurrentLanguage;
    // The heading is translated too, while its colour tag stays the same; index 0 is the language
    // that has this word.
    SettingController::CurrentLanguage = 0;
    EXPECT_TRUE(Info().starts_with("<color=#00ff00>AUTOMATISCH</color>\n")) << Info();
    SettingController::CurrentLanguage = english;
    AutoPlaySkill::TRIGGERED_AUTO_PLAY = false;
    // Practice drops the second line with the figures and puts a heading above the song instead.
    ModeChoice::ins->gameMode = GameMode::PracticeFreePlay;
    EXPECT_EQ(Info(), "PRACTICE MODE\n" + speed);
    // The mode is still practice here, so this also shows that the heading for bot play wins over
    // the one for practice.
    ComingPlay::ins->isBotPlay = true;
    EXPECT_EQ(Info(), "BOT PLAY\n" + speed);
}

TEST_F(GameUITest, InAWideWindowTheLineStandsBesideTheLanes)
{
    // A portrait screen in a window of 480 x 270 leaves room at both sides. Window and screen thus
    // differ, which the checks of the edges below depend on.
    Screen::SetOrientation(ScreenOrientation::Portrait);
    const auto display = std::move(*Display::Open({.width = 480, .height = 270, .offscreen = true}));
    CreateObject("Camera")->Add<Camera>()->fillsWindow = true;
    Frames(2);
    play->score = 1234567;
    play->missCount = 123;
    const int before = SettingController::CurrentLanguage;
    for (size_t i = 0; i < GameConfig::LANGUAGES_CODE.size(); ++i) {
        SettingController::CurrentLanguage = int(i);
        // The single line stays empty here, as its content is split among textScore, textOthers
        // and textSong.
        EXPECT_EQ(Info(), "");
        EXPECT_EQ(hud->textScore->Text(), TextUtil::FormatScore(1234567));
        EXPECT_EQ(std::ranges::count(hud->textOthers->Text(), '\n'), 1) << "two lines: misses, accuracy";
        EXPECT_EQ(std::ranges::count(hud->textSong->Text(), '\n'), 2) << "three lines: singer, song, speed";
        for (const Ref<TextElement>& text : {hud->textScore, hud->textOthers})
            EXPECT_LE(text->PreferredWidth(), text->GetTransform().Size().x) << text->Text();
    }
    SettingController::CurrentLanguage = before;
    const Object& score = hud->textScore->GetObject();
    // Measures anew at each call, because the same edge is needed again after the display is
    // enlarged. The result is in screen points, where 0 is the left edge of the screen and the
    // window begins at minus Screen::Area().x.
    const auto leftOfScore = [&] { return Canvas::ScreenPoint(score, {score.transform.LocalRect().x, 0}).x; };
    EXPECT_NEAR(leftOfScore(), -Screen::Area().x, 8) << "the text must be at the edge of the window, not of the screen";
    // Heights grow upwards: the y of a rectangle is its lower edge and Top() its upper one. The
    // score stands above the others if its lower edge is not below their upper edge.
    const auto lowerEdge = [](const Object& part) {
        return Canvas::ScreenPoint(part, {0, part.transform.LocalRect().y}).y;
    };
    const Object& others = hud->textOthers->GetObject();
    EXPECT_GE(lowerEdge(score), Canvas::ScreenPoint(others, {0, others.transform.LocalRect().Top()}).y)
        << "a comma of the score must not touch the text below";
    EXPECT_LE(lowerEdge(*FindObject("Danger")->Find("Edges/Left")), 0) << "the glow must reach the window's edge";
    // Scaling by 1.1 would push a text at the edge outwards, so the display has to hold it back.
    hud->hudContainer->transform.SetLocalScale({1.1f, 1.1f, 1});
    Frames(2);
    EXPECT_GT(leftOfScore(), -Screen::Area().x)
        << "the text must stay in the window while the song enlarges the display";
    hud->hudContainer->transform.SetLocalScale({1, 1, 1});

    ModeChoice::ins->gameMode = GameMode::PracticeFreePlay;
    Info();
    // Joining both texts checks in one step that each of them is empty.
    EXPECT_EQ(hud->textScore->Text() + hud->textOthers->Text(), "");
    // Info is not called after the resize: the display has to notice the new shape by itself and
    // move its content back into the single line.
    display->GetWindow().Resize(270, 480);
    Frames(2);
    EXPECT_EQ(hud->textSong->Text(), "");
    EXPECT_NE(hud->textInfo->Text(), "");
    Screen::SetOrientation(ScreenOrientation::AutoRotation);
}

TEST_F(GameUITest, BelowTheScoreOfALandscapePlayIsRoomForOneLine)
{
    const auto display = std::move(*Display::Open({.width = 480, .height = 270, .offscreen = true}));
    Frames(2);
    // Auto play would add a heading, which makes this the case most likely to need a second line.
    // The flag has to be on only while Info builds the text.
    AutoPlaySkill::TRIGGERED_AUTO_PLAY = true;
    Info();
    AutoPlaySkill::TRIGGERED_AUTO_PLAY = false;
    EXPECT_NE(hud->textSong->Text().find("Lamplight Strut"), std::string::npos);
    EXPECT_EQ(std::ranges::count(hud->textSong->Text(), '\n'), 0) << hud->textSong->Text();
}

TEST_F(GameUITest, ChangingFiguresAllocateNothing)
{
    while (World::Get().HeldAfterDestruction()) // waits until the objects of earlier tests are freed
        Frames();
    auto display = std::move(*Display::Open({.width = 270, .height = 480, .offscreen = true}));
    CreateObject("Camera")->Add<Camera>();
    // Keeps the stage out of the measurement, so that the count concerns the display.
    play->mapData->GetObject().SetActive(false);
    play->state.Begin();
    // Every run starts from the same figures and shows the same sequence: the score climbs by 33
    // to 3960 and the position from 0 to 119/60 s. Health goes up by 1 on even frames and down by
    // 1 on odd ones, so it ends where it began. Only because the runs are alike can the earlier
    // ones prepare all that the measured one needs.
    auto playTwoSeconds = [&] {
        play->score = play->perfectCount = 0;
        for (int i = 0; i < 120; ++i) {
            play->score += 33;
            ++play->perfectCount;
            music->position = float(i) / 60;
            hud->UpdateScoreInfo();
            play->healthBar->Decrease(i % 2 ? 1.0f : -1.0f, 0);
            Frames();
        }
    };
    playTwoSeconds(); // draws each letter once in each position between two pixels
    playTwoSeconds();
    size_t before = AllocationCount();
    playTwoSeconds();
    EXPECT_EQ(AllocationCount() - before, 0u);
}

TEST_F(GameUITest, CountsABeatAStep)
{
    // Joins the names of all steps that are visible, so two steps shown at once give "ThreeTwo"
    // and fail the comparison.
    auto shown = [&] {
        std::string names;
        for (const char* name : {"Three", "Two", "One", "Go"})
            names += IsShown("Countdown/Set/" + std::string(name)) ? name : "";
        return names;
    };
    hud->StartGameCount();
    // At 120 beats a minute a beat lasts 30 frames. Looking 15 frames into each beat keeps clear
    // of the changes: nothing at frame 15, "Three" at 45, "Two" at 75.
    for (const char* step : {"", "Three", "Two"}) {
        Frames(15);
        EXPECT_EQ(shown(), step);
        Frames(15);
    }
    Frames(15);
    EXPECT_EQ(shown(), "One");
    // Half a beat after it appeared, the step must already be fading.
    EXPECT_LT(Part("Countdown/Set/One")->Get<Image>()->Alpha(), 0.9f);
    Time::SetScale(0);
    // Sixty frames would be two beats; with the time scale at 0 the countdown must not move on.
    Frames(60);
    EXPECT_EQ(shown(), "One");
    Time::SetScale(1);

    hud->StartGameCount(); // after a pause, the countdown begins again
    // The first look expects nothing, so starting again must also remove the "One" that was still
    // visible.
    for (const char* step : {"", "Three", "Two", "One", "Go"}) {
        Frames(15);
        EXPECT_EQ(shown(), step);
        Frames(15);
    }
    Frames(3);
    EXPECT_EQ(shown(), "");
    EXPECT_TRUE(hud->countDownRoutine->IsDone());

    hud->StartGameCount();
    // Frame 45 lies in the middle of "Three", so stopping has a visible step to remove. The 45
    // frames after it would otherwise lead on to the next steps.
    Frames(45);
    hud->StopGameCount(); // as for a pause, in which players may measure the audio delay
    Frames(45);
    EXPECT_EQ(shown(), "");
}

TEST_F(GameUITest, CountsInTheSongsTimeAndGoComesWithTheMusic)
{
    struct Case {
        int bpm, silent, beat; ///< the last two in frames
    };
    // "Go" is due after 2 s, or 120 frames, and three beats lie before it. At 120 a minute a beat
    // is 30 frames, which leaves 120 - 90 = 30 silent; at 100 it is 36, leaving 12. At 75 three
    // beats of 48 would need 144 frames, so they are shortened to 40 each and no silence is left.
    for (Case c : {Case{120, 30, 30}, Case{100, 12, 36}, Case{75, 0, 40}}) {
        play->musicController->bpm = c.bpm;
        hud->StartGameCount(2);
        int frame = 0;
        for (const char* step : {"Three", "Two", "One", "Go"}) {
            // Turns the name into the number of beats after "Three": "Go" 3, "One" 2, "Two" 1 by
            // its second letter, "Three" 0.
            const int due = c.silent + c.beat * (step[0] == 'G' ? 3 : step[0] == 'O' ? 2 : step[1] == 'w');
            // The frame number runs on from step to step, so it counts from the start of the
            // countdown. The limit of 200 ends the loop if a step does not appear, and the
            // comparison below then fails.
            for (; !IsShown("Countdown/Set/" + std::string(step)) && frame < 200; ++frame)
                Frames(1);
            EXPECT_NEAR(frame, due, 2) << step << " at " << c.bpm;
        }
    }
}

TEST_F(GameUITest, AStagesOwnCountdownKeepsItsSize)
{
    Ref<Object> made = CreateObject("Numbers");
    made->transform.SetLocalScale({0.8f, 0.8f, 1});
    Ref<IntroData> set = made->Add<IntroData>();
    // Goes through the addresses of the three fields, so that each one receives its own child with
    // a renderer.
    for (Ref<Object>* step : {&set->readySprite, &set->setSprite, &set->goSprite}) {
        *step = CreateObject("Step", made);
        (*step)->Add<SpriteRenderer>();
    }
    // Placed below a stage of scale 2, a set of scale 0.8 would appear at 1.6; the check of 0.8
    // demands that this is evened out.
    play->mapData->GetTransform().SetLocalScale({2, 2, 1});
    play->mapData->introAsset = set; // without a parent, like a template

    hud->StartGameCount();
    Ref<IntroData> used = hud->introData;
    // The stage's set serves as a template: the display has to use a copy of it that hangs below
    // the stage.
    EXPECT_NE(used, set);
    EXPECT_TRUE(used->GetObject().IsBelow(play->mapData->GetObject()));
    EXPECT_FLOAT_EQ(used->GetTransform().WorldScale().x, 0.8f);
    Frames(40);
    EXPECT_TRUE(used->readySprite->IsActive());
    Frames(100);
    // The used copy is hidden at the end but stays alive, because the next countdown takes it
    // again.
    EXPECT_FALSE(used->GetObject().IsActive());
    hud->StartGameCount();
    EXPECT_EQ(hud->introData, used) << "a pause must not create another countdown";
}

TEST_F(GameUITest, SettingsHideTheirParts)
{
    const std::string bars = "Screen/SafeArea/Zoom/Bars/";
    struct Case {
        bool hud, length, forTwo;
        // One digit for each part in the order of the loop below: health bar, time bar, info,
        // pause button. "0001" means that without the display only the pause button stays, even if
        // the song's length is switched on.
        const char* shown;
    };
    for (Case c : {Case{true, true, false, "1111"},
                   {true, false, false, "1011"},
                   {false, true, false, "0001"},
                   {true, true, true, "1101"}}) {
        SettingController::IsShowHUD = c.hud;
        SettingController::IsShowSongLength = c.length;
        play->isTwoJivlerMode = c.forTwo;
        hud->ApplySetting();
        std::string shown;
        for (const char* name : {"HealthBar", "TimeBar", "Info", "Corner/Pause"})
            shown += IsShown(bars + name) ? '1' : '0';
        EXPECT_EQ(shown, c.shown);
    }
    SettingController::IsShowHUD = true;
    SettingController::IsShowSongLength = true;
}

TEST_F(GameUITest, TheLineChangesItsLanguageWithTheSettings)
{
    const std::string before = Info();
    const int usual = SettingController::CurrentLanguage;
    SettingController::CurrentLanguage = 0;
    // ApplySetting has to rebuild the text itself, as Info is not called again. The check works
    // only if the usual language is not the one with index 0.
    hud->ApplySetting();
    SettingController::CurrentLanguage = usual;
    EXPECT_NE(hud->textInfo->Text(), before);
}

TEST_F(GameUITest, TheStagesAnimationHasTheScreenForItself)
{
    // StartPlay creates no tap area, so the test supplies one for the display to hide and bring
    // back.
    play->tTapArea = CreateObject("Taps");
    hud->StartAnimation();
    EXPECT_TRUE(IsShown("Screen/SafeArea/Skips/Skip"));
    EXPECT_FALSE(IsShown("Screen/SafeArea/Zoom/Bars/Corner/Pause"));
    EXPECT_FALSE(play->tTapArea->IsActive());
    hud->EndAnimation();
    EXPECT_FALSE(IsShown("Screen/SafeArea/Skips/Skip"));
    EXPECT_TRUE(IsShown("Screen/SafeArea/Zoom/Bars/Corner/Pause"));
    EXPECT_TRUE(play->tTapArea->IsActive());
    // The play of this test only records UpdateTapAreaPosition and moves nothing, so this height
    // is set apart from that call.
    EXPECT_EQ(play->tTapArea->transform.LocalPosition().y, -10);
    EXPECT_EQ(TakeNotes(), "taps");
}

TEST_F(GameUITest, PausesAndGoesOn)
{
    Press("Screen/SafeArea/Zoom/Bars/Corner/Pause");
    EXPECT_EQ(TakeNotes(), "pause");
    // PauseGame only records here, so it is the display that stops the time and starts it again.
    EXPECT_EQ(Time::Scale(), 0);
    EXPECT_TRUE(IsShown("Screen/PausePanel"));
    Press("Screen/PausePanel/Window/Play");
    EXPECT_EQ(TakeNotes(), "resume");
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(IsShown("Screen/PausePanel"));

    Press("Screen/SafeArea/Zoom/Bars/Corner/Pause");
    Press("Screen/PausePanel/Window/Exit");
    EXPECT_EQ(TakeNotes(), "pause home");
    // Leaving from the pause brings no "resume", yet time must run again, or the next screen would
    // stand still.
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(GameUITest, OffersRevivalForFreeOnce)
{
    const std::string window = "Screen/Revival/Window/";
    music->position = 60;
    hud->ShowReplayScreen();
    EXPECT_TRUE(IsShown(window + "Free"));
    Press(window + "Free");
    // The clicks reach the buttons even though the first answer has closed the window, which is
    // just what this checks.
    Press(window + "Free");
    Press(window + "Skip");
    EXPECT_EQ(TakeNotes(), "alive") << "only the first answer may count";

    // The free revival is used up now, so the same window offers the one for an advertisement.
    hud->ShowReplayScreen();
    EXPECT_FALSE(IsShown(window + "Free"));
    EXPECT_TRUE(IsShown(window + "Revive/Ad"));
    EXPECT_FALSE(IsShown(window + "Revive/Practice"));
    Press(window + "Skip");
    EXPECT_EQ(TakeNotes(), "over");

    // So early in the song revival is free again, although the free one was spent, but it is the
    // "half" kind.
    music->position = 4.5f;
    hud->ShowReplayScreen();
    Press(window + "Free");
    EXPECT_EQ(TakeNotes(), "half alive");

    music->position = 60;
    ModeChoice::ins->gameMode = GameMode::PracticeFreePlay;
    hud->ShowReplayScreen();
    EXPECT_TRUE(IsShown(window + "Revive/Practice"));
    Press(window + "Revive/Practice");
    EXPECT_EQ(TakeNotes(), "alive");
    EXPECT_FALSE(IsShown("Screen/Revival"));
}

TEST_F(GameUITest, WithoutAnAnswerTheAdvertisementBegins)
{
    Part("Screen/RevivalCountdown")->SetActive(true);
    // After 150 frames, 2.5 s, the question must still be open; 100 more bring it to about 4.2 s,
    // when it must have closed by itself.
    Frames(150);
    EXPECT_TRUE(IsShown("Screen/RevivalCountdown"));
    EXPECT_EQ(TakeNotes(), "");
    Frames(100);
    EXPECT_FALSE(IsShown("Screen/RevivalCountdown"));
    EXPECT_TRUE(IsShown("Screen/Revival"))
        << "if no advertisement is available, the player must be asked again instead of losing the song";
    EXPECT_EQ(TakeNotes(), "");
    Part("Screen/RevivalCountdown")->SetActive(true);
    Press("Screen/RevivalCountdown/Window/Skip");
    // Waits longer than the whole countdown, so that a countdown still running after the answer
    // would show itself in the notes.
    Frames(300);
    EXPECT_EQ(TakeNotes(), "over");
}

TEST_F(GameUITest, GameOverTellsHowFarTheSongGot)
{
    // The music of HudTest lasts 100 s, so 37.9 s are 37.9 %, shown rounded down as 37%.
    music->position = 37.9f;
    hud->ShowGameOverScreen({});
    EXPECT_EQ(Part("GameOver/Body/Way/Share")->Get<Label>()->Text(), "37%");
    EXPECT_TRUE(IsShown("Screen/SafeArea/Zoom/Bars/Info"));
    EXPECT_FALSE(IsShown("Screen/SafeArea/Zoom/Bars/HealthBar"));
    Frames(100);
    EXPECT_NEAR(Part("GameOver/Body/Singer")->transform.LocalPosition().x, 0, 0.001f);
    EXPECT_FLOAT_EQ(Part("GameOver/Body/Choices")->transform.LocalScale().x, 1);
    // Clicked directly instead of through Press, so that no frame passes between the two clicks.
    Part("GameOver/Body/Choices/Home")->Get<Button>()->Click();
    Part("GameOver/Body/Choices/Replay")->Get<Button>()->Click();
    Frames(10);
    EXPECT_EQ(TakeNotes(), "home") << "only the first press may count";
}

TEST_F(GameUITest, APressBringsTheChoicesOfGameOver)
{
    hud->ShowGameOverScreen({});
    // Five frames are too few for the opening to end, so the key has something to cut short.
    Frames(5);
    PressKey('d');
    EXPECT_NEAR(Part("GameOver/Body/Singer")->transform.LocalPosition().x, 0, 0.001f);
    Frames(31);
    EXPECT_FLOAT_EQ(Part("GameOver/Body/Choices")->transform.LocalScale().x, 1);
}

TEST_F(GameUITest, GameOverAsksOnce)
{
    const std::string choices = "GameOver/Body/Choices/";
    struct Case {
        float position;
        GameMode mode;
        int revivals;
        // The label of the main button, and the notes that pressing it leaves.
        const char *next, *brings;
        bool costsAd;
    };
    const int all = GameConfig::NUMBER_REVIVAL_TIME;
    // With the free revival still open, the last case would cost no advertisement.
    PlayerDataPrefs::isFreeRevivalOffered = true;
    for (const Case& c : {Case{4.5f, GameMode::FreePlay, 0, "CONTINUE", "half alive", false},
                          Case{60, GameMode::PracticeFreePlay, all, "CONTINUE", "alive", false},
                          Case{60, GameMode::FreePlay, all, "RESULT", "over", false},
                          Case{60, GameMode::FreePlay, 0, "CONTINUE", "", true}}) {
        SCOPED_TRACE(c.brings);
        music->position = c.position;
        ModeChoice::ins->gameMode = c.mode;
        SongRun::ins->numRevival = c.revivals;
        hud->ShowGameOverScreen({});
        const std::string next = choices + (c.costsAd ? "ByAd" : "Next");
        EXPECT_EQ(Part(next + "/Text")->Get<Label>()->Text(), c.next);
        // The second half demands that "Next" is visible exactly when no advertisement is due, so
        // the two buttons do not appear together.
        EXPECT_TRUE(IsShown(next) && IsShown(choices + "Next") != c.costsAd)
            << "a button that costs an advertisement must not be the bright one";
        // "Done" is the way out beside "CONTINUE"; with "RESULT" the main button already ends the
        // song. The string_view makes this a comparison of letters, not of pointers.
        EXPECT_EQ(IsShown(choices + "Done"), std::string_view(c.next) == "CONTINUE");
        Press(next);
        EXPECT_EQ(TakeNotes(), c.brings);
        EXPECT_EQ(IsShown("Screen/Revival"), c.costsAd)
            << "if no advertisement is available, the player must be able to try again";
    }
    // Mode, position and revivals are still those of the last case, in which "Done" is offered.
    hud->ShowGameOverScreen({});
    Press(choices + "Done");
    EXPECT_EQ(TakeNotes(), "over");
}

TEST_F(GameUITest, TimeBarFollowsTheSong)
{
    Ref<MusicTimeBar> bar = hud->GetObject().GetInChildren<MusicTimeBar>();
    auto at = [&](float position) {
        music->position = position;
        Frames();
        return bar->txtTimeLeft->Text() + " " + bar->txtTime->Text();
    };
    EXPECT_EQ(at(20), "00:00 ");
    play->state.Begin();
    song->startTime = 10;
    // 22.37 s less the start at 10 s are 12.37 s played, cut to 12.3. Of the 100 s of music 90
    // count, so 77.63 s are left, rounded up to 01:18.
    EXPECT_EQ(at(22.37f), "01:18 12.3");
    EXPECT_NEAR(bar->sliderTime->Value(), 12.37f / 90, 0.0001f);
    song->endTime = 40;
    // The end at 40 s makes the song 30 s long: 12 are played and 18 left.
    EXPECT_EQ(at(22), "18 12");
    bar->OnBtnSkipTimeClick();
    // The skip goes 10 s ahead, from 22 to 32.
    EXPECT_EQ(music->position, 32);
    // Start and end now coincide, so the length is 0 and the bar must stay at 0 instead of
    // dividing by it.
    song->endTime = 10;
    at(22);
    EXPECT_EQ(bar->sliderTime->Value(), 0);
}

TEST_F(GameUITest, APointerThatRestsLiesOverNoNotes)
{
    const auto display = std::move(*Display::Open({.width = 270, .height = 480, .offscreen = true}));
    // Updates the input first, so that a movement pushed just before is seen, and then lets the
    // given time pass.
    const auto isShownAfter = [](float seconds) {
        Input::Get().Update(480, 1);
        Frames(int(seconds * 60));
        return IsMousePointerShown();
    };
    const Ref<Object> hands = CreateObject("Hands");
    hands->Add<RestingPointer>();
    EXPECT_TRUE(isShownAfter(2)) << "the pointer must stay until the song begins";
    play->state.StartAnew();
    play->state.Begin();
    EXPECT_TRUE(isShownAfter(1));
    // The two calls add up: after 1 s the pointer is still there, after 2 s it is gone.
    EXPECT_FALSE(isShownAfter(1));
    SDL_Event moved{.motion = {.type = SDL_MOUSEMOTION, .x = 9, .y = 9}};
    SDL_PushEvent(&moved);
    EXPECT_TRUE(isShownAfter(0.1f));
    EXPECT_FALSE(isShownAfter(2));
    play->state.Pause();
    EXPECT_TRUE(isShownAfter(2));
    play->state.StartAnew();
    play->state.Begin();
    EXPECT_FALSE(isShownAfter(2));
    // The pointer is hidden at this moment, so destroying the object has to bring it back.
    DestroyNow(hands);
    EXPECT_TRUE(IsMousePointerShown()) << "the next screen needs the pointer";
}
