// Checks what changes the whole picture during a song: another stage, and full-screen effects of a camera.
#include "engine/object/Time.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Camera.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/SettingController.h"
#include "game/data/StoredValue.h"
#include "game/levels/ComingPlay.h"
#include "game/play/GameStatic.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/camera/SetFullScreenEffect.h"
#include "game/play/flow/Pausing.h"
#include "game/play/stage/AllModLoader.h"
#include "game/ui/loading/AlphaLoading.h"
#include "tests/game/play/NoteField.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace test;

// Plays songs whose stage changes on the way, and checks what must stay or change with it:
// singers, film, chosen characters and swapped sides. These tests wait until AllModLoader has
// reached an index and is no longer switching, because only then the new stage can be examined.
// References to singers show whether an old stage is gone, since they become empty with it. The
// tests of FullScreen need no song: they build on NoteField and look at a camera's effect and at
// the properties of its material.
TEST_F(SongPlay, ASongGoesFromStageToStage)
{
    Start("changing");
    const Ref<AllModLoader> stages = FindFirst<AllModLoader>();
    const Ref<Character> bram = play->mapData->opPlayer;
    ASSERT_TRUE(bram);
    EXPECT_EQ(bram->Name(), "Bram");
    EXPECT_EQ(bram->GetObject().layer, "Map");
    // The index moves on to 1 although that stage is missing, so the index alone doesn't tell
    // which stage is seen.
    ASSERT_TRUE(Until([&] { return stages->currentIndex == 1 && !stages->isSwitching; }, 5));
    EXPECT_EQ(play->mapData->opPlayer, bram) << "the second stage is missing, so the first one must stay";
    ASSERT_TRUE(Until([&] { return stages->currentIndex == 2 && !stages->isSwitching; }, 5));
    EXPECT_FALSE(bram);
    EXPECT_EQ(play->mapData->opPlayer->Name(), "Odette");
    Play(1);
    EXPECT_NE(play->mapData->opPlayer->curAnim, "") << "the new singer must move to the beat";
    // The singer stands below the stage's root, which is what a shake moves. Its position is
    // copied before the shake begins.
    const Ref<Object> stage = play->mapData->opPlayer->GetObject().Parent();
    const Vec3 place = stage->transform.Position();
    play->cameraWork.ScreenShakePosition("1,0.5", "");
    Frames(3);
    EXPECT_NE(stage->transform.Position(), place);
}

TEST_F(SongPlay, AStageChangesBehindTheLanesAlsoInAPause)
{
    Start("changing");
    const Ref<AllModLoader> stages = FindFirst<AllModLoader>();
    // Waits for the beginning of the change, so that the pause falls into the middle of it.
    ASSERT_TRUE(Until([&] { return stages->isSwitching; }, 5));
    play->PauseGame();
    // Frames still run, but scaled time stands still.
    Time::SetScale(0);
    Frames(60);
    EXPECT_FALSE(FindFirst<AlphaLoading>()) << "the loading cover would hide the notes and block the pause menu";
    Time::SetScale(1);
    play->pausing.ShowStage(false);
    Frames(60);
    // While the stage is hidden, the change must not be completed, even though 60 frames have run.
    EXPECT_EQ(stages->currentIndex, 0);
    play->pausing.ShowStage(true);
    play->ResumeGame();
    // The change that was held up must still happen, and the song must get past the missing stage
    // to the last one.
    EXPECT_TRUE(Until([&] { return stages->currentIndex == 2 && !stages->isSwitching; }, 10));
}

TEST_F(SongPlay, TheFilmOfAStageRunsWithTheSong)
{
    Start("copper-carnival");
    const Ref<AllModLoader> stages = FindFirst<AllModLoader>();
    play->SkipTime(74); // when the first stage comes back
    ASSERT_TRUE(Until([&] { return stages->currentIndex == 2 && !stages->isSwitching; }, 10));
    // Fetched only after the change is complete, because it belongs to the map that is current at
    // that moment.
    const Ref<VideoPlayer> film = stages->GetCurrentMap()->map->Get<MapData>()->videoPlayer;
    auto expectInTime = [&] {
        Play(0.5);
        EXPECT_TRUE(film->IsPlaying());
        // The film has to follow the position of the song, not merely run: at 80 seconds it may be
        // between 79.85 and 80.15.
        EXPECT_NEAR(film->Time(), play->GetSongPosition(), 0.15);
    };
    expectInTime();
    play->PauseGame();
    Frames(30);
    EXPECT_FALSE(film->IsPlaying());
    play->ResumeGame();
    // After a pause there is a wait before the music sets in again. Film and song can be compared
    // only when it is over.
    ASSERT_TRUE(Until([this] { return play->isPlaying() && play->timeUntilMusicStart <= 0; }, 10));
    expectInTime();
}

TEST_F(SongPlay, WhoeverSingsForTheOtherSideDoesSoOnEachStage)
{
    ComingPlay::ins->isSwapCharacter = true;
    Start("changing");
    const Ref<AllModLoader> stages = FindFirst<AllModLoader>();
    // Without the swap Bram and Odette are the opponents, so here they must be on the player's
    // side. Stage 1 is missing, which is why Bram is expected twice.
    for (const auto& [stage, mine, other] : {std::tuple(0, "Bram", "Pip"), {1, "Bram", "Pip"}, {2, "Odette", "Pip"}}) {
        ASSERT_TRUE(Until([&] { return stages->currentIndex == stage && !stages->isSwitching; }, 5));
        EXPECT_EQ(play->mapData->myPlayer->Name(), mine) << stage;
        EXPECT_EQ(play->mapData->opPlayer->Name(), other) << stage;
    }
}

TEST_F(SongPlay, AChosenSingerStaysOnEachStage)
{
    auto choose = [](const char* id) {
        StoredSettings().SetText("InUseCharacter", id);
        // Called after the new id is stored, so that the next selection finds it.
        SelectedCharacterResource::Instance().ResetSelectedCharacter();
    };
    choose("odette");
    Start("changing");
    const Ref<AllModLoader> stages = FindFirst<AllModLoader>();
    // The last stage has Odette as its own opponent, so the choice collides with it there, and Pip
    // must take the other side.
    ASSERT_TRUE(Until([&] { return stages->currentIndex == 2 && !stages->isSwitching; }, 10));
    EXPECT_EQ(play->mapData->myPlayer->icon, Resources::Load<Sprite>("icons/odette-calm"));
    EXPECT_EQ(play->mapData->opPlayer->icon, Resources::Load<Sprite>("icons/pip-calm"))
        << "no singer may stand on the stage twice";
    // The selection is held by an object that outlives this test.
    choose(PlayerSettingStorage::DefaultBoyfriendId);
}

// Adds what a camera effect needs to the play without a song: a GameStatic that leads to the play,
// and a second camera for the map. The effect is meant for that one, so the main camera shows
// whether it goes to the wrong place.
class FullScreen : public NoteField {
protected:
    FullScreen()
    {
        CreateObject("Static")->Add<GameStatic>()->gameController = play;
        play->mapCamera = CreateObject("MapCamera")->Add<Camera>();
        effect->cameraType = CameraType::MapCamera;
        effect->material = std::make_shared<Material>(Shader::Find("Screen"));
    }
    float Flash() const { return effect->material->GetFloat("_Flash"); }

    const Ref<SetFullScreenEffect> effect = CreateObject("Effect")->Add<SetFullScreenEffect>();
};

TEST_F(FullScreen, ACameraIsRedrawnWhereItIsWorthIt)
{
    // The same call is made at two quality levels. At the low one it must leave the effect off.
    SettingController::Quality = int(QualityLevel::Low);
    effect->AddEffect();
    EXPECT_FALSE(effect->activeEffect);
    SettingController::Quality = int(QualityLevel::Normal);
    effect->AddEffect();
    EXPECT_EQ(play->mapCamera->effect, effect->material);
    EXPECT_EQ(play->mainCamera->effect, nullptr);
    effect->RemoveEffect();
    Frames();
    EXPECT_EQ(play->mapCamera->effect, nullptr);
    effect->SetShaderProperty("_Flash:0:1");
    // The effect has been removed, so the text above must no longer reach the material.
    EXPECT_EQ(Flash(), 0);
}

TEST_F(FullScreen, ItsPropertiesChangeOverTimeAndFallBack)
{
    // With an empty list the effect doesn't depend on the quality that another test may have set.
    effect->qualityLevels.clear();
    effect->AddEffect();
    effect->SetShaderProperty("_Flash:1");
    // A text with too few parts must be ignored and leave no entry behind.
    EXPECT_TRUE(effect->entries.empty());
    effect->SetShaderProperty("_Flash::0.25");
    EXPECT_EQ(Flash(), 0.25f);
    effect->AddShaderPropertyValue("_Flash:1:0.5");
    Frames(2, 0.25);
    EXPECT_GT(Flash(), 0.4f);
    // Read instead of calculated, because the next change has to start from exactly this value.
    const float half = Flash();
    effect->AddShaderPropertyValue("_Flash:0.5:0.5"); // starts from the value that the first change has reached
    Frames(8, 0.25);
    // The 8 frames last 2 seconds, enough for the change to finish. Only its own 0.5 may be added:
    // if the first change still ran, the sum would be higher.
    EXPECT_NEAR(Flash(), half + 0.5f, 0.001f);
    effect->SetShaderPropertyAutoResetValueToDefaultData("_Flash:0:2:");
    Frames(1, 0.25);
    // One frame of 0.25 seconds must take away half of the value, for example from 1 to 0.5.
    EXPECT_NEAR(Flash(), (half + 0.5f) / 2, 0.001f);
    effect->SetShaderPropertyAutoResetValueToDefaultData("_Flash:0:2:-3");
    const float left = Flash();
    Frames(1, 0.25);
    // With -3 as the last part, the same text must leave the value where it is.
    EXPECT_EQ(Flash(), left);
    // All the calls name the same property, so they must share one entry instead of piling up.
    EXPECT_EQ(effect->entries.size(), 1u);
}
