// Tests the kitchen: songs are put on plates, sung in part, and eaten as dishes.
#include "engine/base/Random.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/results/FoodGameResult.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/modes/food/FoodGameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/lucky/LuckyItemController.h"
#include "game/play/music/MusicController.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/play/SongPlay.h"

#include <set>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Loads a fresh kitchen for each test, in which songs play themselves, so a test needs just a
// click on a plate and time to pass. The tests read the controller's members directly to follow a
// plate from its song to its dish.
class Kitchen : public SongPlay {
protected:
    Kitchen()
    {
        // These settings are static, so they are set before the scene is loaded and put back by
        // the destructor. An excerpt of about 8 seconds keeps the waits for a dish short.
        GameConfig::TIME_FOOD_SONG = 8;
        GameConfig::AUTO_PLAY = true;
        // A fixed seed makes the draws from the shared generator the same in each run, so that a
        // failure can be repeated.
        SharedRandom().Seed(4);
        ModeChoice::ins->gameMode = GameMode::Food;
        Scores::ins->currentScore = 70; // the score of another mode
        LoadScene("GameFood");
        Frames(3);
        kitchen = FindFirst<FoodGameController>();
        kitchen->SkipAnimation();
        Frames(2);
    }
    ~Kitchen() override
    {
        // Static settings outlive the fixture and would otherwise reach the tests that run after
        // it.
        GameConfig::TIME_FOOD_SONG = 30;
        GameConfig::AUTO_PLAY = false;
    }

    // Returns true once the song on the plate has become a dish. The second wait begins only if
    // the first succeeds, so a song that doesn't start within 10 seconds gives false without the
    // wait of 60. The plate must be empty of food, because the same click would eat a dish.
    bool Sing(Ref<Disk> disk)
    {
        disk->OnClick();
        return Until([this] { return kitchen->isPlaying(); }, 10) && Until([&] { return disk->hasFood(); }, 60);
    }
    // Clicks just as Sing does, but the plate must hold a dish now. The wait for canStartGame lets
    // the next click on a plate start a song.
    void Eat(Ref<Disk> disk)
    {
        disk->OnClick();
        EXPECT_TRUE(Until([this] { return kitchen->canStartGame; }, 10));
    }

    Ref<FoodGameController> kitchen;
};

} // namespace

TEST_F(Kitchen, EverySongIsDealtOnceBeforeAnyComesAgain)
{
    std::set<std::string> dealt;
    for (const Ref<Disk>& disk : kitchen->disks)
        dealt.insert(disk->song->id);
    // The set drops repeated ids, so equal sizes mean that no song lies on two plates.
    EXPECT_EQ(dealt.size(), kitchen->disks.size());
    // Dealt songs leave the pool, so the rest of the pool and the dealt songs must add up to the
    // offline songs of the catalog.
    EXPECT_EQ(kitchen->songPool.size() + dealt.size(), SongCatalog::ins->songData->ListSongOffline().size());
    // The difficulty follows the index of the last plate, modulo 3. Five plates would give 4 % 3 =
    // 1.
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty((kitchen->disks.size() - 1) % 3));
}

TEST_F(Kitchen, ASongBecomesADishAndTheDishHealth)
{
    const Ref<Disk> disk = kitchen->disks[1], other = kitchen->disks[2];
    EXPECT_FALSE(kitchen->isPlaying());
    disk->OnClick();
    // No frame passes between the two clicks, so the first song is still being prepared when the
    // second plate is clicked.
    other->OnClick();
    EXPECT_TRUE(other->canOpen()) << "only one song must start at a time";
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
    EXPECT_EQ(kitchen->healthBar->currentHealth, 15);
    EXPECT_EQ(kitchen->healthBar->MAX_HEALTH, 100);

    const MusicController& music = *kitchen->musicController;
    const Song& excerpt = *music.currentSong;
    // The excerpt may be longer than the 8 seconds asked for, because both of its ends lie on
    // notes. The loop below compares exactly, so an end that is merely close to a note fails.
    EXPECT_GE(excerpt.endTime - excerpt.startTime, 8);
    for (const float edge : {excerpt.startTime, excerpt.endTime})
        EXPECT_TRUE(std::ranges::any_of(music.levelData->boxes, [&](const BoxRef& note) {
            return note->start_time == edge;
        })) << edge;

    ASSERT_TRUE(Until([&] { return disk->hasFood(); }, 60));
    // The song was played by itself with its hits, yet the health is still the 15 from the start.
    // Health comes from eating.
    EXPECT_EQ(kitchen->healthBar->currentHealth, 15) << "hits must not add health";
    const int score = Scores::ins->currentScore;
    // The shared score was 70 before the scene was loaded. The two values agree only if that old
    // score isn't left over in one of them.
    EXPECT_EQ(score, kitchen->score);

    // The value of a dish must not change when another song is sung.
    const int worth = disk->food->health;
    ASSERT_TRUE(Sing(other));
    EXPECT_GT(Scores::ins->currentScore, score);
    const Ref<Object> figures = &kitchen->gameUI->textInfo->GetObject();
    EXPECT_FALSE(figures->IsActive()) << "must be hidden when the song is over";
    // Applying the settings during a pause is what could switch the figures on again, so they are
    // checked once more after the song is over.
    kitchen->PauseGame();
    kitchen->gameUI->ApplySetting();
    kitchen->ResumeGame();
    EXPECT_FALSE(figures->IsActive());
    Eat(disk);
    EXPECT_TRUE(disk->canOpen());
    // The worth was read before the second song, so this also fails if that song changed the dish.
    EXPECT_EQ(kitchen->healthBar->currentHealth, 15 + worth);
    // One dish was eaten, and with no higher number stored the best rises along with the count.
    EXPECT_EQ(kitchen->dishCount->Text(), "Plates: 1 - <color=#FBEF73>Best: 1</color>");
    EXPECT_TRUE(Sing(disk)) << "the plate must have a new song after the dish was eaten";
}

TEST_F(Kitchen, NoStarHangsOverTheTable)
{
    const Ref<Disk> disk = kitchen->disks[0];
    disk->OnClick();
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
    const MusicController& music = *kitchen->musicController;
    // The star is made in the last half second of the excerpt, so that it is still there when the
    // song ends.
    ASSERT_TRUE(Until([&] { return kitchen->GetSongPosition() > music.currentSong->endTime - 0.5f; }, 60));
    const Ref<LuckyItemController> stars = FindFirst<DuzorAvozItemController>();
    stars->GenerateItem();
    const Object& star = stars->allLuckyItems.front()->GetObject();
    EXPECT_TRUE(star.IsActiveInTree());
    ASSERT_TRUE(Until([&] { return disk->hasFood(); }, 10));
    // IsActiveInTree also covers the case that a parent of the star is hidden instead of the star
    // itself.
    EXPECT_FALSE(star.IsActiveInTree());
}

TEST_F(Kitchen, ADishEatenWhileASongLoadsDoesntStopIt)
{
    const Ref<Disk> dish = kitchen->disks[0], next = kitchen->disks[4];
    ASSERT_TRUE(Sing(dish));
    // Both clicks come in the same frame, so the dish is eaten while the next song is certainly
    // not playing yet. The dish counts at once, and the loading must still come to its end.
    next->OnClick();
    dish->OnClick();
    EXPECT_EQ(DataTransaction::Instance().totalDisk, 1);
    EXPECT_TRUE(Until([this] { return kitchen->isPlaying(); }, 15));
}

TEST_F(Kitchen, HealthThatComesWhileASongLoadsIsKept)
{
    ASSERT_TRUE(Sing(kitchen->disks[0]));
    kitchen->disks[4]->OnClick();
    // Proves that the health below is really added during the loading; otherwise the test would
    // show nothing.
    ASSERT_FALSE(kitchen->isMapReady);
    kitchen->healthBar->currentHealth += 6; // as from a dish that was clicked before
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 15));
    // 15 from the start and the 6 added make 21. A song that set the health anew at its start
    // would give 15.
    EXPECT_EQ(kitchen->healthBar->currentHealth, 21);
}

TEST_F(Kitchen, TheWindowMayChangeItsShapeAtAnyTime)
{
    // The tap areas are missing while these notes are being loaded.
    StoredSettings().SetText("NOTE-InUseCharacter", "glass");
    // Odd frames get a height of 0.9 and even ones 1, so the view changes in each frame of the
    // loading loop. The loop ends after 600 frames at the latest.
    auto reshape = [this](int frame) { kitchen->mainCamera->viewport.height = frame % 2 ? 0.9f : 1; };
    kitchen->disks[1]->OnClick();
    for (int frame = 0; frame < 600 && !kitchen->isPlaying(); ++frame) {
        reshape(frame);
        Frames();
    }
    ASSERT_TRUE(Until([this] { return kitchen->score > 0; }, 10));
    const int score = kitchen->score;
    // The view gets its full height back while the song plays. A song that began anew because of
    // it would lose its score.
    reshape(1);
    Frames(2);
    EXPECT_GE(kitchen->score, score) << "the song must go on";
}

TEST_F(Kitchen, InAWideWindowNobodySingsBehindTheNotes)
{
    // Remembered from the narrow window, to be compared at the end when the window has its old
    // shape again.
    const float upright = kitchen->disks[0]->GetTransform().Position().x;
    Screen::SetOrientation(ScreenOrientation::Portrait);
    Screen::Fit(1707, 960);
    for (const size_t plate : {size_t(0), size_t(3)}) { // the left plate and the middle one
        kitchen->disks[plate]->OnClick();
        ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
        const Ref<Character> singers[] = {kitchen->defaultPlayer, kitchen->mapData->opPlayer};
        float sides = 1;
        for (const Ref<Character>& singer : singers) {
            // Counts x from 360, so that its sign tells the side. With -300 and 280 both singers
            // are more than 270 away, and the product of the two is negative, which means one on
            // the left and one on the right.
            const float x = kitchen->mapCamera->WorldToScreen(singer->GetTransform().Position()).x - 360;
            EXPECT_GT(std::abs(x), 270) << singer->GetObject().name << " at plate " << plate;
            sides *= x;
        }
        EXPECT_LT(sides, 0) << "the singers must be on different sides of the notes";
        ASSERT_TRUE(Until([&] { return kitchen->disks[plate]->hasFood(); }, 60));
        // Gives the player's singer a second to walk back to the middle before the next plate is
        // clicked.
        Play(1);
        EXPECT_NEAR(kitchen->defaultPlayer->GetTransform().Position().x, 0, 0.01f);
    }
    Screen::Fit(540, 960);
    Frames(2);
    EXPECT_EQ(kitchen->disks[0]->GetTransform().Position().x, upright);
    // The orientation is shared with other tests and has to be given free again.
    Screen::SetOrientation(ScreenOrientation::AutoRotation);
}

TEST_F(Kitchen, WhereverASongBeginsItsStageDirectsNothing)
{
    GameConfig::TIME_FOOD_SONG = 999; // so that the song starts at its beginning
    const Ref<Disk> disk = kitchen->disks[0];
    // Puts a copy on the plate, so that changes to the plate's song don't reach the one in the
    // catalog.
    disk->song = std::make_shared<Song>(*SongCatalog::ins->GetSong("storm-kite"));
    disk->OnClick();
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
    // Taken after the start, as the value that must stay. SkipTime gets a distance, so the
    // position is subtracted: at second 3 it skips 75 and arrives at 78.
    const float zoom = kitchen->mapCameraSize;
    // Where the song's stage makes the sky grey and moves the camera closer.
    kitchen->SkipTime(78 - kitchen->GetSongPosition());
    EXPECT_EQ(kitchen->mapCameraSize, zoom);
    EXPECT_FALSE(kitchen->mapCamera->effect);
}

TEST_F(Kitchen, TheSettingsSizeNoStageThatNobodySees)
{
    kitchen->disks[0]->OnClick();
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
    kitchen->PauseGame();
    const Ref<SettingScreen> settings = FindAll<SettingScreen>(true).front();
    settings->Open();
    Frames(2);
    ASSERT_TRUE(settings->IsRunning());
    // The parents are checked because a text can be active itself while the row around it is
    // hidden.
    EXPECT_TRUE(settings->txtCommonMapZoomSetting->GetObject().Parent()->IsActive());
    EXPECT_FALSE(settings->txtCurrentMapZoomSetting->GetObject().Parent()->IsActive());
}

TEST_F(Kitchen, AMissingStageLeavesTheTableUsable)
{
    const Ref<Disk> disk = kitchen->disks[0];
    // An id that the catalog doesn't know makes the loading fail after the click was already
    // accepted.
    disk->song->id = "nobody-knows-it";
    disk->OnClick();
    Frames(5);
    // The failed start must be undone completely: the plate can be opened again and no plate is
    // left as the current one.
    EXPECT_TRUE(disk->canOpen());
    EXPECT_FALSE(kitchen->currentDisk);
    if (CommonPopup::ins())
        CommonPopup::ins()->Hide();
    EXPECT_TRUE(Sing(kitchen->disks[1]));
}

TEST_F(Kitchen, TheResultShowsBothBestsAndKeepsThem)
{
    // Four dishes are stored and three are eaten here, so the old best must stay. The score of
    // 1,200 becomes the high score in the same result.
    PlayerDataPrefs::TrySetHighScore(GameMode::Food, FoodGameController::MostDishes, 4);
    kitchen->disks[0]->OnClick();
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
    kitchen->AddScore(1200);
    DataTransaction::Instance().totalDisk = 3;
    // Takes far more than the health there is, so the game is over at once.
    kitchen->healthBar->Decrease(999);
    EXPECT_EQ(kitchen->State(), GameState::GAME_OVER);
    kitchen->gameOver();
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "GameResultFood"; }, 10));
    Play(4);
    EXPECT_EQ(FindFirst<RVXGameResultFood>()->txtResult->Text(),
              "\nPlates: 3 - <color=#FBEF73>Best: 4</color>"
              "\nScore: 1,200 - <color=#FBEF73>High score: 1,200</color>");
}

TEST_F(Kitchen, APlateIsNoPlayOfItsSongAndItsDishCountsAtOnce)
{
    // A choice for the next song, which must not be used for plates.
    StoredSettings().SetText("SONG-InUseCharacter", "storm-kite");
    DataTransaction::Instance().songIdNewRatingFreePlay.clear();
    const Ref<Disk> disk = kitchen->disks[0];
    disk->OnClick();
    ASSERT_TRUE(Until([this] { return kitchen->isPlaying(); }, 10));
    // If the plate happened to hold the chosen song, the next check couldn't tell which of the two
    // was used.
    ASSERT_NE(disk->song->id, "storm-kite");
    EXPECT_EQ(kitchen->musicController->currentSong->id, disk->song->id);
    ASSERT_TRUE(Until([&] { return disk->hasFood(); }, 60));
    Eat(disk);
    // The best is stored when the dish is eaten, before the game is over.
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::Food, FoodGameController::MostDishes), 1);
    EXPECT_TRUE(PlayerInfoController::GetNumTimePlaySongData().listPlayerPP.empty());

    kitchen->healthBar->Decrease(999);
    kitchen->gameOver();
    ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "GameResultFood"; }, 10));
    EXPECT_EQ(DataTransaction::Instance().songIdNewRatingFreePlay, "");
}

TEST(KitchenFood, TheDishGoesWithTheOpponentsColour)
{
    const auto food = [](Color color) {
        auto made = std::make_shared<Food>();
        made->color = color;
        return made;
    };
    // Red, blue, and a red that differs from the first in its alpha alone.
    const FoodGameController::Foods foods = {food({1, 0, 0, 1}), food({0, 0, 1, 1}), food({1, 0, 0, 0})};
    Ref<MapData> map = CreateObject("Map")->Add<MapData>();
    // Without an opponent there is no colour to go by, so there is no food either.
    EXPECT_EQ(FoodGameController::GetFood(foods, *map), nullptr);
    map->opPlayer = CreateObject("Singer")->Add<Character>();
    map->opPlayer->isCustomHealthBarColor = true;
    // The first colour is nearest to blue. The second is nearest to red and has the alpha of the
    // third food, yet the first food must be taken: alpha doesn't count, and of two equal foods
    // the earlier one wins.
    for (auto [color, index] : {std::pair{Color{0.2f, 0.1f, 0.9f, 1}, 1}, {Color{0.9f, 0, 0.2f, 0}, 0}}) {
        map->opPlayer->healthBarColor = color;
        EXPECT_EQ(FoodGameController::GetFood(foods, *map), foods[size_t(index)]);
    }
}
