/*
 * Checks how popups, toasts and the notice about saving behave towards the player and towards a
 * scene that goes away. The popup is a shared object whose buttons are clicked directly, and the
 * tests that show it leave it closed. Actions are passed as an OwnedCall, a function tied to an
 * object, and have no effect once that object is gone. Ratios of the banner and the time scale are
 * global, so they are set back after use.
 */
#include "engine/base/Settings.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Time.h"
#include "game/menus/notices/SavingNotice.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/game/stage/Playing.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class DialogsTest : public UiTest {
protected:
    // The call is owned by the ToastManager, which outlives LeaveScene, so a note is still taken
    // after the scene has changed. Only the pointer to the text is kept, so callers have to pass
    // literals.
    static OwnedCall Note(const char* what)
    {
        return {&ToastManager::Instance(), [what] { Notes().push_back(what); }};
    }
    // Finds the toasts that are on show. Hidden ones, which wait to be used again, are left out
    // unless FindAll is called with true.
    static std::vector<Ref<Toast>> Toasts() { return FindAll<Toast>(); }
};

TEST_F(DialogsTest, PopupAsksAndWaitsForTheCaller)
{
    CommonPopup& popup = *CommonPopup::ins();
    // With false as the last argument, neither an answer nor a click beside the popup closes it.
    // The caller has to do that.
    popup.Show("Title", "Sure?", "Yes", Note("yes"), "No", Note("no"), false);
    Frames();
    EXPECT_TRUE(popup.button2->IsRunning());
    EXPECT_FALSE(popup.button3->IsRunning());
    popup.button1->Click();
    popup.buttonClose->Click();
    EXPECT_TRUE(popup.IsShown());
    EXPECT_EQ(TakeNotes(), "yes");

    // A new question replaces the old one. This one can be closed by a click beside it.
    popup.Show("", "Done", "OK", Note("ok"));
    // The second button belonged to the question before and must not remain.
    EXPECT_FALSE(popup.button2->IsRunning());
    popup.button1->Click();
    EXPECT_EQ(TakeNotes(), "ok");
    // Switching off the background holds for this question only. It is active again once the popup
    // is closed.
    popup.SetBGEnable(false);
    popup.buttonClose->Click();
    EXPECT_FALSE(popup.IsShown());
    EXPECT_TRUE(popup.bg->IsActive());
    EXPECT_EQ(TakeNotes(), "");
}

TEST_F(DialogsTest, AMessageHasNoButtonsAndNoPictureOfAnEarlierQuestion)
{
    CommonPopup& popup = *CommonPopup::ins();
    popup.ShowWithIcon("", "Buy?", popup.iconGame, "Yes", Note("yes"), "No", Note("no"));
    EXPECT_TRUE(popup.icon->IsRunning());
    // The popup is reused without being hidden in between, so the message itself has to put away
    // the buttons and the picture.
    popup.Show("", "Bought");
    EXPECT_FALSE(popup.button1->IsRunning() || popup.button2->IsRunning() || popup.icon->IsRunning());
    popup.Hide();
}

TEST_F(DialogsTest, ThatNothingCanBeSavedIsToldOnceAndThatItWorksAgain)
{
    CommonPopup& popup = *CommonPopup::ins();
    // The notice has to exist before the first failure, or nobody would tell the player about it.
    SavingNotice::Instance();
    TestFolder folder;
    // A plain file stands where the settings need a folder, so saving below it fails on every
    // system.
    ASSERT_TRUE(WriteFile(folder / "blocked", ""));
    Settings settings(folder / "blocked/settings");
    settings.SetInt("coins", 5);
    const Ref<Object> song = CreateObject("Song");
    song->Add<Playing>();
    EXPECT_FALSE(settings.Save());
    // The notice reacts in a later frame, not within Save itself.
    Frames(2);
    EXPECT_FALSE(popup.IsShown()) << "must not be shown during a song";
    // With the end of the song the message that was held back appears, without another failed
    // attempt to save.
    DestroyNow(song);
    Frames(2);
    EXPECT_TRUE(popup.IsShown());
    popup.button1->Click();
    // The player knows of the trouble already, so a second failure shows neither a popup nor a
    // toast.
    EXPECT_FALSE(settings.Save());
    Frames(2);
    EXPECT_FALSE(popup.IsShown());
    EXPECT_TRUE(Toasts().empty());

    // Without the file in the way the folder can be made, and the next saving succeeds. That is
    // told by a toast, which needs no answer.
    ASSERT_TRUE(DeleteFile(folder / "blocked"));
    EXPECT_TRUE(settings.Save());
    Frames(2);
    EXPECT_FALSE(popup.IsShown());
    EXPECT_EQ(Toasts().size(), 1u);
    DestroyNow(&SavingNotice::Instance().GetObject());
}

TEST_F(DialogsTest, WhoHasLostProgressByDamageIsOfferedTheCopy)
{
    const TestFolder folder;
    const std::string file = GetFolders().settings + "/settings.txt";
    Settings& settings = StoredSettings();
    // Acts like a start of the game. It reads the settings from the disk, fills in first values
    // where a key is missing, saves, and lets the notice look at the result. Destroying the notice
    // at the end makes the following call begin afresh.
    const auto start = [&] {
        ReopenStoredSettings();
        // These values are written only for missing keys. After damage the player therefore has
        // 100 coins instead of 3402, and the notice must find the loss although the settings look
        // complete.
        for (const auto& [key, atFirst] : {std::pair("PlayerCoin", 100), {"CurrentLanguage", 1}, {"login-day-week", 1}})
            if (!settings.Has(key))
                settings.SetInt(key, atFirst);
        settings.SetText("last-time-login", "03/02/2030");
        settings.Save();
        SavingNotice::Instance();
        Frames(3);
        DestroyNow(&SavingNotice::Instance().GetObject());
    };
    CommonPopup& popup = *CommonPopup::ins();
    settings.SetInt("PlayerCoin", 3402);
    settings.SetInt("CurrentLanguage", 0);
    settings.SetInt("login-day-week", 5);
    settings.Save();
    // The first start finds the settings undamaged, so there is nothing to ask.
    start();
    EXPECT_FALSE(popup.IsShown());
    ASSERT_TRUE(WriteFile(file, "rubbish"));
    start();
    ASSERT_TRUE(popup.IsShown());
    // Going back closes the question without choosing, so the offer has to stay open for the next
    // start.
    popup.GoBack();
    EXPECT_FALSE(popup.IsShown());
    // The player goes on with the new settings and earns something before the question is asked
    // again.
    settings.SetInt("unlock_song_new", 1);
    settings.SetInt("PlayerCoin", 120);
    settings.Save();
    start();
    ASSERT_TRUE(popup.IsShown()) << "must ask again, because Escape is no answer";
    popup.button1->Click();
    EXPECT_FALSE(popup.IsShown());
    // The copy wins for keys that both have: 3402 coins replace 120, language 0 replaces 1 and day
    // 5 replaces 1. A key that exists only in the new settings is kept.
    EXPECT_EQ(settings.GetInt("PlayerCoin"), 3402);
    EXPECT_EQ(settings.GetInt("CurrentLanguage"), 0);
    EXPECT_EQ(settings.GetInt("login-day-week"), 5);
    EXPECT_EQ(settings.GetInt("unlock_song_new"), 1) << "progress that was made since then must be kept";

    // Now the copy beside the settings is gone as well.
    ASSERT_TRUE(WriteFile(file, "rubbish") && DeleteFile(file + ".copy"));
    start();
    EXPECT_TRUE(popup.IsShown());
    EXPECT_FALSE(popup.button2->IsRunning()) << "must only inform the player, because there is no copy to restore";
    popup.Hide();
}

TEST_F(DialogsTest, QuestionsAboutAWaitAreSeen)
{
    Ref<Canvas> wait = SceneLoading::Instance()->Get<Canvas>();
    // The popup must be drawn above the loading overlay, or a question asked during a wait would
    // be covered.
    EXPECT_GT(CommonPopup::ins()->canvas->sortingOrder, wait->sortingOrder);
}

TEST_F(DialogsTest, PopupStandsOnTheBanner)
{
    CommonPopup& popup = *CommonPopup::ins();
    Frames();
    // Without a banner 10 units stay free below the popup. With the ratio 0.15625, a banner on a
    // width of 1080 takes 168 whole units, and 168 + 10 = 178. The case with 0 comes last and so
    // also resets the ratio.
    for (auto [ratio, height] : {std::pair{0.15625f, 178.0f}, {0.0f, 10.0f}}) {
        BannerArea::heightDevideWidth = ratio;
        popup.Show("", "Paused");
        EXPECT_EQ(popup.container->transform.Shape()->OffsetMin().y, height);
    }
    popup.Hide();
}

TEST_F(DialogsTest, AQuestionGoesWithItsScreen)
{
    CommonPopup& popup = *CommonPopup::ins();
    // The first action belongs to an object of the scene, the second to the ToastManager. Losing
    // one owner is enough to close the question.
    popup.Show("", "Buy?", "Yes", {CreateObject("Shop"), [] { Notes().push_back("bought"); }}, "No", Note("no"), false);
    Frames();
    EXPECT_TRUE(popup.IsShown());
    LeaveScene();
    // This click comes before the popup has had a frame to close, so the lost owner alone has to
    // keep the action from running.
    popup.button1->Click();
    EXPECT_EQ(TakeNotes(), "");
    Frames();
    EXPECT_FALSE(popup.IsShown()) << "must close with its screen, because its buttons no longer work";
    popup.Show("", "Saved", "OK", Note("ok"));
    Frames();
    EXPECT_TRUE(popup.IsShown()) << "must stay open, although the question before it belonged to a closed screen";
    popup.Hide();
}

TEST_F(DialogsTest, ToastsRiseDisappearAndServeAgain)
{
    ToastManager& toasts = ToastManager::Instance();
    toasts.showToast("first", 0, Note("done"));
    Seconds(1);
    toasts.showToast("a much longer second");
    Seconds(0.1);
    // The first toast is now 1.1 s old and the second 0.1 s.
    std::vector<Ref<Toast>> shown = Toasts();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_GT(shown[1]->GetTransform().Size().x, shown[0]->GetTransform().Size().x + 100);
    EXPECT_GT(shown[0]->GetTransform().Shape()->anchoredPosition.y, -380);
    EXPECT_GT(shown[1]->GetTransform().Shape()->anchoredPosition.y, -300) << "must be above the first toast";

    LeaveScene();
    // Toasts don't belong to the scene, so leaving it must not cut them short.
    EXPECT_EQ(Toasts().size(), 2u);
    Seconds(1.5);
    // At 2.6 s the first toast is gone and has made its call, while the second is only 1.6 s old.
    EXPECT_EQ(Toasts().size(), 1u);
    EXPECT_EQ(TakeNotes(), "done");
    Seconds(1.1);
    EXPECT_EQ(Toasts().size(), 0u);
    toasts.showToast("third");
    // The third toast uses an object of the earlier ones again, so there are still two, counting
    // the hidden one.
    EXPECT_EQ(FindAll<Toast>(true).size(), 2u);

    Time::SetScale(0);
    Seconds(2.6);
    EXPECT_EQ(Toasts().size(), 0u) << "must disappear during a pause too";
    Time::SetScale(1);
}

TEST_F(DialogsTest, ToastsNeverLieOverEachOther)
{
    ToastManager& toasts = ToastManager::Instance();
    // The texts include a long one with several lines, since toasts of different heights must be
    // stacked too, and "one" a second time.
    for (const char* text : {"one", "two", "a much longer third one that needs more than a single line for its words",
                             "one", "four", "five", "six", "seven"}) {
        toasts.showToast(text);
        // Each text is watched for 0.6 s in five steps, so overlaps during the movement are found
        // as well. The next toast comes while earlier ones are still on show.
        for (int i = 0; i < 5; ++i) {
            Seconds(0.12);
            std::vector<Rect> places;
            for (const Ref<Toast>& toast : Toasts())
                places.push_back(Bounds(toast->GetTransform().ToWorld(), toast->GetTransform().LocalRect()));
            // Sorted from the lowest upwards, it is enough to compare neighbours: the lower edge
            // of each toast has to be above the upper edge of the one below.
            std::ranges::sort(places, {}, &Rect::y);
            for (size_t next = 1; next < places.size(); ++next)
                EXPECT_GT(places[next].y, places[next - 1].y + places[next - 1].height) << text;
        }
    }
    EXPECT_LE(Toasts().size(), 5u) << "the same text must not be shown twice";
}
