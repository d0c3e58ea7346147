/*
 * Opens the real menus with prepared progress and takes a picture of each, once for every look.
 * Only the edges of the home picture are checked by code. The steps build on each other: progress
 * is set before the panel that shows it is opened, and each panel is hidden before the next one.
 * Shared settings that are changed on the way are put back at the end.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/levels/Weeks.h"
#include "game/menus/achievements/AchievementListController.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/weeks/WeekSelect.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"
#include "tests/game/ui/PictureBook.h"

using namespace engine;
using namespace rvx;
using namespace test;

// Each Look is a run of its own, with its own pictures and player progress.
class MenuPictures : public WorldTest, public testing::WithParamInterface<Look> {};

/// Writes a picture of each menu to the build folder, to be checked by eye.
TEST_P(MenuPictures, NothingIsMissing)
{
    TestFolder folder; // for the player's progress
    Resources::SetFolder(ContentFolder());
    World::Get().SetStepped(true);
    PictureBook book("menu", GetParam());
    auto takePicture = [&](const std::string& name) {
        // Lets 60 frames pass first, so that a picture doesn't catch a menu while it is still
        // opening.
        Frames(60);
        return book.Take(name);
    };

    LoadScene("Home");
    Frames(2);
    SongDataLoaderController::ins->isSkipDownload = true; // there is no configuration to wait for
    const Bitmap home = takePicture("home");
    for (const int edge : {0, home.Width() - 1}) {
        // The row lies near the bottom, at 980 of a height of 1000. Each edge is compared with a
        // pixel 6 further in: 0 with 6, and in a width of 1280, 1279 with 1273.
        const int row = home.Height() * 49 / 50, inside = edge ? edge - 6 : 6;
        EXPECT_NEAR(home.At(edge, row).r, home.At(inside, row).r, 3) << "the sky must reach the window's edges";
    }
    LoadScene(SceneController::SCENE_MODE_SELECT());
    takePicture("modes");

    AchievementProgressStore& reached = ApplicationStorageFactory::Instance().AchievementStorage;
    for (const char* id : {"kite", "clean", "sevens"})
        reached.MarkCollected(id);
    // This one is only counted, not collected, so the picture also has an achievement in progress.
    reached.IncreaseCounter("three-lamps");
    FindFirst<AchievementCenterController>(true)->ShowAchievementList();
    takePicture("achievements");
    FindFirst<AchievementCenterController>()->GetObject().SetActive(false);

    // Weeks: cleared, open and locked
    Weeks::ins->UnlockToWeek(1);
    // Week 0 is now the cleared one and week 1 is merely open, which leaves 2 and 3 as the locked
    // ones.
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, 0, 1);
    ModeSelectController::ins->OnClickStoryMode();
    takePicture("week");
    for (int week : {2, 3}) {
        WeekSelect::ins->SelectWeek(week);
        takePicture("week-locked-" + std::to_string(week));
    }
    ModeSelectController::ins->weekSelect->SetActive(false);

    // Songs in all their states
    const std::vector<SongRef>& songs = SongCatalog::ins->songData->listSong;
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, songs[1]->id, 128450);
    PlayerDataPrefs::TrySetRating(songs[1]->id, ModeChoice::ins->gameDifficultMode, 5, GameMode::FreePlay);
    PlayerDataPrefs::SetFavoriteSong(songs[1]->id, 1);
    // These settings are shared by the whole program, so the old values are kept and put back
    // below.
    const int ads = std::exchange(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 3);
    const int earned = std::exchange(GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE, 1);
    // The first three songs are unlocked in both modes, because the practice list is pictured too.
    // The fourth stays locked and shows how it can be unlocked, so the catalog needs at least four
    // songs.
    for (size_t i = 0; i < 3; ++i)
        for (GameMode mode : {GameMode::FreePlay, GameMode::PracticeFreePlay})
            PlayerDataPrefs::SetSongUnlocked(mode, songs[i]->id, 1);
    songs[3]->unlockType = SongUnlockType::ALL;
    ModeSelectController::ins->OnClickFreePlay();
    takePicture("songs");
    FindFirst<FreePlayTabHeaderControllerNew>()->OpenSearchContainer();
    FindFirst<FreePlayTabHeaderControllerNew>()->searchInputField->SetText("zz");
    takePicture("search");
    ModeSelectController::ins->freePlayController->GetObject().SetActive(false);
    ModeSelectController::ins->OnClickPracticeFreePlay();
    takePicture("practice");
    songs[3]->unlockType = SongUnlockType::BY_ADS;
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = ads;
    GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = earned;

    // Leaves the menus while the test's folder still exists, as it goes away with the end of this
    // scope.
    World::Get().SetStepped(false);
    World::Get().SwitchScene("Next", [] {});
    Frames();
}

// The language becomes the end of the test's name. Names must be unique and may hold only letters,
// digits and underscores, so two looks can't share a language.
INSTANTIATE_TEST_SUITE_P(Screens, MenuPictures, testing::ValuesIn(Looks),
                         [](const auto& info) { return std::string(info.param.language); });
