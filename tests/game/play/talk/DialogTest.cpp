// Tests the box in which singers talk, and the conversations of the story in all languages.
#include "game/play/talk/Dialog.h"

#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/play/GameStatic.h"
#include "game/play/flow/PlayState.h"
#include "game/play/judging/LaneKeys.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/stage/InWideWindow.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/game/play/hud/HudTest.h"

#include <set>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Reads a conversation. Returns a row for each line, such as "bf/happy/Hello". Lines that will be skipped have "-" as
/// speaker.
std::string Read(const std::string& text)
{
    // A failed read becomes the word "unreadable", so that the table below can list broken texts
    // beside good ones.
    const Result<DialogText> read = DialogText::Read(text);
    if (!read)
        return "unreadable";
    std::string all;
    for (const DialogLine& line : read->lines)
        all += line.speaker.value_or("-") + "/" + line.expression + "/" + line.text + "\n";
    return all;
}

// A missing file gives an empty list, so that the caller's check of the number of lines reports it
// with its path.
std::vector<DialogLine> Lines(const std::string& path)
{
    const std::shared_ptr<TextAsset> asset = Resources::Load<TextAsset>(path);
    return asset ? DialogText::Read(asset->text)->lines : std::vector<DialogLine>();
}

// Leaves the words out, because they differ between languages. Speakers, expressions and their
// order must be equal, and so must the places of empty lines: "bf/happy " doesn't equal "bf/happy
// silent ".
std::string Speakers(const std::vector<DialogLine>& lines)
{
    std::string all;
    for (const DialogLine& line : lines)
        all += line.speaker.value_or("-") + "/" + line.expression + (line.text.empty() ? " silent " : " ");
    return all;
}

} // namespace

TEST(DialogTextTest, BothFormsAndWhatIsMissing)
{
    // Each row has a text and what Read must make of it. Blank lines vanish, and a colon within
    // the spoken text stays. A line without a second colon, such as ":b", has no speaker and keeps
    // its colon as text. In JSON, absent fields become empty, but a "dialogue" that isn't a list
    // makes the whole text unreadable.
    const std::pair<const char*, const char*> rows[] = {
        {":bf:happy:Look: a kite!\n\n  \n:gale:soft:Oh.", "bf/happy/Look: a kite!\ngale/soft/Oh.\n"},
        {":bf:happy:Hello\n:gale:Oh", "bf//happy:Hello\ngale//Oh\n"}, // if one line has no expression, no line has one
        {":bf:Hello\n:b\n:ö\n:gale", "bf//Hello\n-//:b\n-//:ö\ngale//\n"},
        {R"({"dialogue":[{"portrait":"bf","expression":"sad","text":"a:b"},{"text":"?"},{}]})",
         "bf/sad/a:b\n-//?\n-//\n"},
        {R"({"dialogue":"none"})", "unreadable"},
        {"{", "unreadable"},
    };
    for (const auto& [text, lines] : rows)
        EXPECT_EQ(Read(text), lines);
}

class DialogTest : public HudTest {
protected:
    DialogTest()
    {
        // The counter is shared by all tests of this class, so each test must begin at zero.
        ends = 0;
        // Language 1 is English here, as SpeaksThePlayersLanguage shows. Tests that choose another
        // one rely on this line to set it back for the next test.
        SettingController::CurrentLanguage = 1;
        CreateObject("Camera")->Add<Camera>();
    }

    // Opens a box with the given text. Nothing can be loaded from the path, so the box falls back
    // on dialogTextAsset. After the two frames, the first line is being typed, unless the text has
    // no line to say.
    Ref<Dialog> Open(const std::string& text)
    {
        Ref<Dialog> box = Make("play/talk/Bram")->Get<Dialog>();
        box->dialogTextAsset = std::make_shared<TextAsset>("test", text);
        box->Load("maps/there-is-none", [] { ++ends; });
        Frames(2);
        return box;
    }
    /// Returns which singer is visible, and with which face.
    static std::string Seen(const Ref<Dialog>& box)
    {
        // Collects every visible face instead of stopping at the first, so that two singers or two
        // faces shown at once make the comparison fail.
        std::string all;
        for (const Ref<Object>& portrait : box->listCustomPlayer)
            if (portrait->IsActiveInTree())
                for (const char* face : {"Head/Calm", "Head/Happy", "Head/Sad"})
                    if (portrait->Find(face)->IsActive())
                        all += portrait->name + " " + face;
        return all;
    }

    TestFolder folder;
    static inline int ends = 0; ///< static, because boxes may end after their test
};

TEST_F(DialogTest, ATapShowsTheLineAndTheNextOneGoesOn)
{
    // The text says "Bram" but the portrait is named "bram": speakers are found regardless of
    // case.
    Ref<Dialog> box = Open(":bf:happy:Do you hear that?\n:Bram:sad:My soup is boiling over.");
    EXPECT_EQ(Seen(box), "bf Head/Happy");
    // Running tweens mean that the line is still being typed. The first tap completes it, and the
    // second one goes on.
    EXPECT_TRUE(HasTweens(box->dialogText));
    box->OnSkip();
    EXPECT_FALSE(HasTweens(box->dialogText));
    EXPECT_EQ(box->dialogText->Text(), "Do you hear that?");
    box->OnSkip();
    Frames(2);
    EXPECT_EQ(Seen(box), "bram Head/Sad");
    EXPECT_LT(box->animBoxState->GetTransform().LocalScale().x, 0) << "the box must point to the speaker on the left";
    // Two seconds at 60 frames each are enough to finish typing. Without autoRun, the box must
    // then wait for a tap.
    Frames(120);
    EXPECT_EQ(Seen(box), "bram Head/Sad") << "the face must stay after the line is complete";
    EXPECT_TRUE(box->GetObject().IsActive());
    box->OnSkip();
    EXPECT_FALSE(box->GetObject().IsActive());
    EXPECT_EQ(ends, 1);
    // Ending a box that has already ended must not call the callback a second time, or whoever
    // waits would go on twice.
    box->End();
    EXPECT_EQ(ends, 1);
}

TEST_F(DialogTest, SpeaksOfKeysToWhoUsesThem)
{
    // There are five keys, but {keys} must name just the first four.
    CreateObject("Keys")->Add<LaneKeys>()->keys = {"D", "F", "J", "K", "Left"};
    // The word before the first colon says for whom a line is meant. A line without it comes for
    // everybody, and its {keys} stays as written.
    const char* text = "keys:bf:calm:Press {keys}!\nfingers:bf:calm:Tap!\n:bf:calm:Sing {keys}!";
    // Touches once with the given source, so that the box opened next takes it for the player's
    // way of playing. Returns the first two lines that this player gets. Text() has the whole line
    // even while it is being typed, so no waiting is needed.
    auto said = [&](int64_t source) {
        Input::Get().InjectTouch(source, TouchPhase::Began, {}, 0);
        Input::Get().InjectTouch(source, TouchPhase::Ended, {}, 0);
        const Ref<Dialog> box = Open(text);
        std::string all = box->dialogText->Text();
        box->OnSkip();
        box->OnSkip();
        return all + " " + box->dialogText->Text();
    };
    EXPECT_EQ(said(7), "Tap! Sing {keys}!");
    EXPECT_EQ(said(Input::Mouse), "Press D F J K! Sing {keys}!");
}

TEST_F(DialogTest, LaneKeysLeadOnOnceTheyAreNoLongerMeantForASong)
{
    CreateObject("Keys")->Add<LaneKeys>();
    const Ref<Dialog> box = Open(":bf:calm:One\n:bf:calm:Two\n:bf:calm:Three");
    // Waits first, then presses and releases the key in separate frames. The wait is thus the
    // quiet time before the press.
    auto press = [](int key, int framesBefore) {
        Frames(framesBefore);
        for (const bool isDown : {true, false}) {
            Input::Get().InjectKey(key, isDown);
            Input::Get().Update(960, 1);
            Frames();
        }
    };
    // Presses that follow each other this closely look like playing. None of them may lead on,
    // although the line is complete long before the last one.
    for (int i = 0; i < 10; ++i)
        press('d', 15);
    EXPECT_EQ(box->dialogText->Text(), "One");
    EXPECT_TRUE(box->more->IsActiveInTree()) << "the line is complete";
    // After a second without a press, a lane key counts as a wish to go on.
    press('j', 60);
    EXPECT_EQ(box->dialogText->Text(), "Two");
    EXPECT_FALSE(box->more->IsActive());
    press(Key::Left, 60);
    EXPECT_EQ(box->dialogText->Text(), "Two") << "arrow keys must not lead on, because they choose buttons";
    // One frame is enough here, because the arrow key before it doesn't make the lane keys wait
    // again.
    press('f', 1);
    EXPECT_EQ(box->dialogText->Text(), "Three");
}

TEST_F(DialogTest, TheLineFollowsALanguageThatIsChosenMeanwhile)
{
    Ref<Dialog> box = Make("play/talk/Bram")->Get<Dialog>();
    // The place in the list is the number of the language: 0 has "Eins", 1 has "One".
    for (const char* text : {":bf:calm:Eins\n:bram:sad:Zwei", ":bf:calm:One\n:bram:sad:Two"})
        box->listDialogTextAsset.push_back(std::make_shared<TextAsset>("test", text));
    box->Load("", [] { ++ends; });
    // The three taps complete "One", go on to "Two" and complete that.
    for (int tap = 0; tap < 3; ++tap)
        box->OnSkip();
    EXPECT_EQ(box->dialogText->Text(), "Two");
    SettingController::CurrentLanguage = 0;
    // The box notices the new language by itself while frames pass. It must stay at the second
    // line instead of starting the conversation again.
    Frames(2);
    EXPECT_EQ(box->dialogText->Text(), "Zwei");
    EXPECT_EQ(Seen(box), "bram Head/Sad");
    box->OnSkip();
    EXPECT_EQ(ends, 0) << "the line is typed again, so a tap must only complete it";
    box->OnSkip();
    EXPECT_EQ(ends, 1);
}

TEST_F(DialogTest, ATapWhileTheLastLineIsTypedDoesntEndIt)
{
    // The only line is the last one too, so the first tap must complete it and just the second may
    // end the box.
    Ref<Dialog> box = Open(":bf:calm:Good night.");
    box->OnSkip();
    EXPECT_TRUE(box->GetObject().IsActive());
    box->OnSkip();
    EXPECT_EQ(ends, 1);
}

TEST_F(DialogTest, JunoSpeaksFromWhereSheStands)
{
    Screen::Fit(1280, 720);
    const Ref<Dialog> box = Open(":juno:calm:Four.");
    const Transform& frame = box->animBoxState->GetTransform();
    const Ref<InWideWindow> portrait = box->GetCurrentPlayer()->Get<InWideWindow>();
    // Going back to false at the end shows that the box turns both ways while it stays open, not
    // just when a line begins.
    for (const bool isWide : {false, true, false}) {
        portrait->Use(isWide);
        Frames(2);
        EXPECT_EQ(frame.LocalScale().x, isWide ? 1 : -1) << "the box must point to the singer";
    }
    // The size of the screen outlives this test, so it is set back for the tests that follow.
    Screen::Fit(540, 960);
}

TEST_F(DialogTest, WhoeverWaitsGoesOnWithoutTextAndWithoutBox)
{
    // An empty text, an unreadable one, and one whose lines all lack a speaker: in each case the
    // box must close at once and still call back, or the play would wait forever.
    for (const char* text : {"", "{\"dialogue\":3}", ":\n:a"}) {
        ends = 0;
        EXPECT_FALSE(Open(text)->GetObject().IsActive()) << text;
        EXPECT_EQ(ends, 1) << text;
    }
    ends = 0;
    // A box that is destroyed in the middle of a line must call back as well.
    Destroy(&Open(":bf:calm:Wait!")->GetObject());
    Frames(2);
    EXPECT_EQ(ends, 1);
}

TEST_F(DialogTest, RunsByItselfAndStandsStillInAPause)
{
    Ref<Dialog> box = Open(":bf:calm:One\n:bf:calm:Two, and some more");
    // "One" must still be there after 60 frames and be gone after 80, typing included.
    box->autoRun = true;
    Frames(60);
    EXPECT_EQ(box->dialogText->Text(), "One");
    Frames(20);
    EXPECT_EQ(box->dialogText->Text(), "Two, and some more");

    box = Open(":bf:calm:One\n:bf:calm:Two\n:bf:calm:Three");
    box->autoRun = true;
    box->NextLine(); // shows the whole line at once
    Frames(30);
    box->NextLine(); // shows the next line earlier than it would have come
    box->NextLine();
    // By now 75 frames have passed since "One" was completed, but just 45 since "Two" was. A wait
    // that was left over from "One" could already have led on to "Three".
    Frames(45);
    EXPECT_EQ(box->dialogText->Text(), "Two") << "each line must stay for its own time";
    // Begins "Three". The checks below need a line that is still being typed, because they tell
    // from its tweens whether a tap arrived.
    box->NextLine();

    StartPlay();
    play->GetObject().Add<GameStatic>()->gameController = play;
    play->state.Pause();
    box->OnSkip();
    EXPECT_TRUE(HasTweens(box->dialogText)) << "a tap during a pause must not reach the conversation";
    play->state.EndPause();
    box->OnSkip();
    EXPECT_FALSE(HasTweens(box->dialogText));
}

TEST_F(DialogTest, ADownloadedSongBringsItsText)
{
    ASSERT_TRUE(WriteFile(folder / "maps/talk/far/before.txt", ":bf:calm:From far away"));
    const auto bundle = std::make_shared<Package>("far", FilesBelow(folder.path), Package::Trust::Foreign);
    AssetDeliveryDownload::Instance().TakeMapBundle(std::make_shared<Song>(), bundle);
    Ref<Dialog> box = Make("play/talk/Bram")->Get<Dialog>();
    // The id is looked up below "maps/", so it must match the path of the file in the bundle,
    // without its ending.
    box->dialogTextId = "talk/far/before";
    box->Load();
    EXPECT_EQ(box->dialogText->Text(), "From far away");
}

TEST_F(DialogTest, SpeaksThePlayersLanguage)
{
    // Gives the box all three sources of text at once. A list of its own wins over the file that
    // the id names, and that file wins over dialogTextAsset. If the list has an empty entry for
    // the language, dialogTextAsset is used and not the file.
    auto first = [](int language, std::vector<Dialog::Text> own) {
        SettingController::CurrentLanguage = language;
        Ref<Dialog> box = Make("play/talk/Bram")->Get<Dialog>();
        box->dialogTextId = "talk/lamplight-strut/before";
        box->listDialogTextAsset = std::move(own);
        box->dialogTextAsset = std::make_shared<TextAsset>("usual", ":bf:calm:usual");
        box->Load();
        return box->dialogText->Text();
    };
    const Dialog::Text own = std::make_shared<TextAsset>("own", ":bf:calm:own");
    EXPECT_TRUE(first(0, {}).starts_with("Guten Abend!"));
    EXPECT_TRUE(first(1, {}).starts_with("Good evening!"));
    EXPECT_EQ(first(0, {own}), "own");
    EXPECT_EQ(first(0, {nullptr}), "usual");
    SettingController::CurrentLanguage = 1;
}

/// While the play is paused, notes lie over the whole stage. Hints and the end screen must lie in front of them.
TEST_F(DialogTest, HintsAndTheEndStandInFrontOfTheNotes)
{
    // Taken from the template instead of written as a number, so that the check still holds if the
    // notes move to another layer.
    const int notes = Resources::Template("play/LongNote")->Get<BoxBase>()->icon->sortingOrder;
    for (const char* read : {"tutorial-long-note", "tutorial-opponent-note", "tutorial-wrong-tap", "play/hud/GameOver"})
        EXPECT_GT(Resources::Template(read)->Get<Canvas>()->sortingOrder, notes) << read;
}

/// Each song must have a conversation before and after it. In each language, the same speakers must say its lines, with
/// expressions that the box has.
TEST_F(DialogTest, TheStoryIsToldInAllLanguages)
{
    // The names of the clips are the expressions that the box can show. A text with a new
    // expression therefore needs a clip of that name.
    std::set<std::string> expressions;
    for (const AssetRef<AnimationClip>& clip : Resources::Load<AnimatorController>("play/talk/face")->Clips())
        expressions.insert(clip->name);
    for (const SongRef& song : Resources::Load<SongData>("SongData")->listSong) {
        if (song->gameType != SongGameType::RVX)
            continue;
        const Ref<MapData> stage = Resources::Template("maps/" + song->id)->Get<MapData>();
        EXPECT_TRUE(stage->backgroundMusicStart && stage->backgroundMusicEnd)
            << "a conversation without music: " << song->id;
        for (const auto* items : {&stage->listStartAnimation, &stage->listEndAnimation}) {
            const auto talk =
                std::ranges::find_if(*items, [](const auto& item) { return bool(item->template Get<Dialog>()); });
            // Must be an assertion, because the iterator is dereferenced next.
            ASSERT_NE(talk, items->end()) << song->id;
            const Ref<Dialog> box = (*talk)->Get<Dialog>();
            std::set<std::string> speakers;
            for (const Ref<Object>& portrait : box->listCustomPlayer)
                speakers.insert(portrait->name);

            const std::string path = "maps/" + box->dialogTextId;
            const std::vector<DialogLine> lines = Lines(path);
            EXPECT_GE(lines.size(), 2u) << path;
            // A line without a speaker is looked up as "", which isn't the name of a portrait, so
            // it fails here too.
            for (const DialogLine& line : lines)
                EXPECT_TRUE(speakers.contains(line.speaker.value_or("")) && expressions.contains(line.expression))
                    << path << ": " << line.text;
            // The English text has the plain path, and others have their code behind it. A missing
            // translation gives an empty list, which can't equal the two or more lines of the
            // English one.
            for (const std::string& code : GameConfig::LANGUAGES_CODE)
                if (code != "en")
                    EXPECT_EQ(Speakers(Lines(path + "-" + code)), Speakers(lines)) << path << " in " << code;
        }
    }
}
