// Checks the texts of screens in all languages and in several shapes of windows. To check a new screen, add a line to
// the table.
#include "tests/game/ui/ScreenTexts.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/object/FieldPath.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/progress/achievements/AchievementNotificationController.h"
#include "game/ui/SceneNames.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"
#include "tests/game/ui/PictureBook.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// A screen and the way to it. Open loads the scene and takes the steps in order: "!Corner/Options"
// clicks a button, "ExitGamePopup.Show" calls a method, and "ScrollView.SetVerticalPosition 0.8"
// calls one with the argument 0.8.
struct ReadScreen {
    // Appears in the messages about faults, so it should tell the rows apart.
    const char* name;
    const char* scene;
    std::vector<const char*> steps = {}; ///< method calls, or "!" and the end of a button's path
};

// Each row starts from its scene again, so rows don't depend on each other and can be added
// anywhere. The settings have a row for each of several scroll positions, because one window
// doesn't show them all.
const ReadScreen Screens[] = {
    {"home", "Home"},
    {"flags", "Home", {"LanguageSettingPopupSmall.ShowListLanguages"}},
    {"settings", "Home", {"!Corner/Options"}},
    {"settings-sound", "Home", {"!Corner/Options", "ScrollView.SetVerticalPosition 0.8"}},
    {"settings-notes", "Home", {"!Corner/Options", "ScrollView.SetVerticalPosition 0.5"}},
    {"settings-stage", "Home", {"!Corner/Options", "ScrollView.SetVerticalPosition 0.25"}},
    {"settings-game", "Home", {"!Corner/Options", "ScrollView.SetVerticalPosition 0"}},
    {"languages", "Home", {"!Corner/Options", "!Choose"}},
    {"click-test", "Home", {"!Corner/Options", "!Click/Button"}},
    {"song-test", "Home", {"!Corner/Options", "!Along/Button"}},
    {"tap-area", "Home", {"!Corner/Options", "SettingScreen.OnShowCustomTapAreaPositionScreen"}},
    {"backup", "Home", {"!Corner/Options", "!Progress/Backup/Button"}},
    {"restore", "Home", {"!Corner/Options", "!Progress/Restore/Button"}},
    {"exit", "Home", {"!Corner/Options", "ExitGamePopup.Show"}},
    {"player-name", "Home", {"PlayerNameButtonController.OnPlayerNameEdittingButtonClicked"}},
    {"player-best", "Home", {"PlayerNameButtonController.OnPlayerNameEdittingButtonClicked", "!Window/Best"}},
    {"player-picture", "Home", {"PlayerNameButtonController.OpenSelectPlayerAvatarPopup"}},
    {"support", "Home", {"!Help/Write"}},
    {"feedback", "Home", {"!Help/Write", "!Window/Tell"}},
    {"news", "Home", {"!Help/Write", "!Window/Subscribe"}},
    {"modes", "ModeSelect5"},
    {"modes-below", "ModeSelect5", {"ScrollView.SetVerticalPosition 0"}},
    {"mode-locked", "ModeSelect5", {"!Content/Shooting"}},
    {"weeks", "ModeSelect5", {"ModeSelectController.OnClickStoryMode"}},
    {"achievements", "ModeSelect5", {"!Places/Achievements"}},
    {"challenges", "ModeSelect5", {"ModeSelectController.OnChallengeMenuClicked"}},
    {"dressing-room", "ModeSelect5", {"ModeSelectController.OpenSubScreen character"}},
    {"lanterns", "ModeSelect5", {"GachaController.OnClickGachaButton"}},
    {"best-players",
     "ModeSelect5",
     {"ModeSelectController.OnClickPlayerPPRankingButton", "!Ranking(Clone)/PlayerName/Window/Close"}},
    {"best-stories", "ModeSelect5", {"ModeSelectController.OnClickLeaderBoard"}},
    {"event", "EventRegular"},
    {"story-end", "End-week3"},
    {"songs", "ModeSelect5", {"ModeSelectController.OnClickFreePlay"}},
    {"music-player", "ModeSelect5", {"ModeSelectController.OnClickFreePlay", "!Row(Clone)/Preview"}},
    {"song-options", "ModeSelect5", {"ModeSelectController.OnClickFreePlay", "!Row(Clone)/Options"}},
    {"eight-lanes",
     "ModeSelect5",
     {"ModeSelectController.OnClickFreePlayLandscape", "SelectGameNoteDirection.SelectGameNoteDown"}},
    {"eight-lanes-rising",
     "ModeSelect5",
     {"ModeSelectController.OnClickFreePlayLandscape", "SelectGameNoteDirection.SelectGameNoteUp",
      "!Landscape(Clone)/UnlockGroup/Play"}},
    {"two-players",
     "ModeSelect5",
     {"ModeSelectController.OnClickFreePlayTwoJivler", "!TwoPlayers(Clone)/UnlockGroup/Play"}},
    {"guns", "ModeSelect5", {"ModeSelectController.OnClickFreePlayShottingGame", "!Boosts/Guns"}},
    {"practice", "ModeSelect5", {"ModeSelectController.OnClickPracticeFreePlay"}},
    {"singers", "SelectCharacter"},
    {"workshop", "CharacterMaker"},
    {"workshop-parts", "CharacterMaker", {"CharacterMakerGameController.OnClickMakeOneMoreCharacter"}},
    {"pause", "Game", {"!Corner/Pause"}},
    {"pause-settings", "Game", {"!Corner/Pause", "!Window/Options"}},
};

/// Clicks the button whose path ends with this name, even if it is hidden.
void Press(std::string_view name)
{
    // The first button that matches is clicked. If several paths end alike, the step needs a
    // longer ending, as "!Window/Options" and "!Corner/Options" show. The comparison is by
    // letters, so the ending may also begin in the middle of a name.
    for (const Ref<Button>& button : FindAll<Button>(true))
        if (button->GetObject().Path().ends_with(name))
            return button->Click();
    // This doesn't stop the test: the remaining steps are still taken, and the texts of whatever
    // is open are checked.
    ADD_FAILURE() << "there is no button " << name;
}

void Open(const ReadScreen& screen)
{
    StoredSettings().Erase(SceneNames::SCENE_MODE_SELECT() + "subScene"); // forgets the panel that was open last
    // The last panel is also remembered in this static variable, so erasing the setting alone
    // wouldn't be enough.
    ModeSelectController::preSubscene.clear();
    LoadScene(screen.scene);
    Frames(12);
    for (const std::string_view step : screen.steps) {
        if (step.starts_with('!')) {
            Press(step.substr(1));
        } else {
            // Splits at the first blank, so the method gets everything after it as one argument,
            // even if that contains more blanks.
            const size_t blank = step.find(' ');
            const Outcome called =
                blank == step.npos ? CallMember(step) : CallMember(step.substr(0, blank), step.substr(blank + 1));
            EXPECT_TRUE(called) << called.Message();
        }
        Frames(12); // waits until its animation has ended
    }
}

/// Tests the check itself: each label except Good and Above has one fault.
TEST(ScreenTexts, TellWhatPlayersCannotRead)
{
    TestFolder folder;
    Resources::SetFolder(ContentFolder());
    // Cut is too small for its word. Above is moved by just 10 from Below and covers it, so Below
    // is reported and Above isn't. The text of English has no translation, and Outside reaches
    // over the edge of the screen.
    ASSERT_TRUE(WriteFile(folder.path + "/scenes/Faulty.scene", R"(
Screen
    +Canvas
    Good  at=[0 400]  size=[400 60]
        +Label  text=SPIELEN
    Cut  at=[0 200]  size=[60 40]
        +Label  text=SPIELEN
    Below  size=[400 60]
        +Label  text=SPIELEN
    Above  at=[0 10]  size=[400 60]
        +Label  text=SPIELEN
    English  at=[0 -200]  size=[400 60]
        +Label  text="Nobody has translated this"
    Outside  at=[500 -300]  size=[400 60]
        +Label  text=SPIELEN
)"));
    Resources::SetFolder(folder.path);
    engine::Screen::Fit(1080, 1920);
    // The language is static, and FitAndAreTranslated leaves the last one set, so each test here
    // must choose its own.
    SettingController::CurrentLanguage = 0;
    World::Get().SetStepped(true); // frames wait until the scene is loaded
    LoadScene("Faulty");
    Frames(4);
    std::string found;
    // Keeps what follows the last slash, which is the name of the element and the closing bracket
    // after its path: ".../Cut)" becomes "Cut)". The faults must also come in the order of the
    // scene.
    for (const std::string& fault : FaultyTexts())
        found += fault.substr(fault.rfind('/') + 1) + " ";
    EXPECT_EQ(found, "Cut) Below) English) Outside) ");
    // The folder is a global setting, and `folder` ends with this test.
    Resources::SetFolder(ContentFolder());
}

// Runs each test once for every Look, a width and a height of the window. The window gets its
// shape before the first scene is loaded.
class ScreenTextsTest : public WorldTest, public testing::WithParamInterface<Look> {
protected:
    ScreenTextsTest()
    {
        Resources::SetFolder(ContentFolder());
        World::Get().SetStepped(true);
        engine::Screen::Fit(GetParam().width, GetParam().height);
        SettingController::CurrentLanguage = 0;
        // SongDataLoaderController is reached through its `ins` pointer, so a scene with it must
        // be loaded and running before downloads can be turned off.
        LoadScene("Home");
        Frames(2);
        SongDataLoaderController::ins->isSkipDownload = true;
    }
    ~ScreenTextsTest() override
    {
        GameConfig::IS_LOGIN_BONUS_ENABLED = calendar;
        GameConfig::WEB_GAME_ONLY = webGameOnly;
        World::Get().SetStepped(false);
        // Replaces the last screen by an empty scene, so that its objects don't go on in the next
        // test.
        World::Get().SwitchScene("Next", [] {});
        Frames();
    }

private:
    TestFolder folder;
    // Members are initialized before the body of the constructor, so both values are already 0
    // when it loads Home. The destructor puts the old ones back.
    const int calendar = std::exchange(GameConfig::IS_LOGIN_BONUS_ENABLED, 0); // it would cover the first screen
    // As in the configuration that is delivered.
    const int webGameOnly = std::exchange(GameConfig::WEB_GAME_ONLY, 0);
};

TEST_P(ScreenTextsTest, FitAndAreTranslated)
{
    // Faults are collected and compared once at the end, so that one run reports them for all
    // languages and screens.
    std::string faults;
    for (int language = 0; language < int(GameConfig::LANGUAGES_CODE.size()); ++language) {
        SettingController::CurrentLanguage = language;
        for (const ReadScreen& screen : Screens) {
            Open(screen);
            for (const std::string& fault : FaultyTexts())
                faults += fmt::format("{} {}: {}\n", GameConfig::LANGUAGES_CODE[size_t(language)], screen.name, fault);
        }
    }
    EXPECT_EQ(faults, "");
}

/// Returns the lower and the upper edge of an element on the screen.
std::pair<float, float> HeightsOf(const Object& element)
{
    // The screen's y grows upwards, so the first value is the lower edge. The x of both points
    // doesn't matter while the element isn't rotated.
    const Rect rect = element.transform.LocalRect();
    return {Canvas::ScreenPoint(element, {0, rect.y}).y, Canvas::ScreenPoint(element, {0, rect.Top()}).y};
}

/// Returns whether a banner may not cover the button. Buttons in lists can be scrolled away from it. A button that is
/// higher than half the screen is the area around a dialog, which closes it.
bool MustLieAboveBanner(const Button& button, float height)
{
    return height < float(engine::Screen::Height()) / 2 && !button.GetObject().GetInParents<ScrollView>();
}

TEST_P(ScreenTextsTest, LieAboveABanner)
{
    const bool lies = GetParam().width > GetParam().height;
    // The height of the banner is a share of the width: a window 1080 wide and 1920 high gets
    // 0.155 * 1080 = 167.4 pixels. It is set before the screens open, so that they can make room
    // for it.
    BannerArea::heightDevideWidth = lies ? 0.0875f : 0.155f;
    const float banner = BannerArea::heightDevideWidth * float(engine::Screen::Width());
    std::string covered;
    for (const ReadScreen& screen : Screens) {
        Open(screen);
        for (const Ref<Button>& button : FindAll<Button>()) {
            const auto [low, high] = HeightsOf(button->GetObject());
            if (low < banner && MustLieAboveBanner(*button, high - low))
                covered += fmt::format("{}: {}\n", screen.name, button->GetObject().Path());
        }
    }
    // The value is static, so later tests would otherwise keep room for a banner.
    BannerArea::heightDevideWidth = 0;
    EXPECT_EQ(covered, "");
}

TEST_P(ScreenTextsTest, NoticesOfAchievementsCoverNoMode)
{
    Open({"home", "Home"}); // its start-up must be over
    Open({"modes", "ModeSelect5"});
    ASSERT_EQ(World::Get().ActiveScene(), "ModeSelect5");
    const Ref<AchievementNotificationController> notices = FindFirst<AchievementNotificationController>(true);
    // The notice is hidden until there is something to tell, so the test shows it and gives the
    // layout two frames to settle.
    notices->GetObject().SetActive(true);
    Frames(2);
    const float notice = HeightsOf(*notices->collectedAchievementContainer).first;
    // The buttons of the modes are those in a scroll view; others pass without a check. The upper
    // edge of a mode must not be higher than the lower edge of the notice.
    for (const Ref<Button>& button : FindAll<Button>())
        EXPECT_TRUE(!button->GetObject().GetInParents<ScrollView>() || HeightsOf(button->GetObject()).second <= notice)
            << button->GetObject().Path();
}

// The size becomes part of the test's name, such as "1080x1920". These names must differ, so two
// Looks can't have the same size.
INSTANTIATE_TEST_SUITE_P(Looks, ScreenTextsTest, testing::ValuesIn(Looks),
                         [](const auto& info) { return fmt::format("{}x{}", info.param.width, info.param.height); });

} // namespace
