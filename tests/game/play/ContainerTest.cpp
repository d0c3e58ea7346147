// Plays songs whose stage contains a game of its own, like content/maps/lamps.
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/play/container/GameContainerController.h"
#include "game/play/stage/GameCounter.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/play/SongPlay.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Opens a song of the type TUVO in a scene of its own and watches the active scene, once for each
// mode listed at the end. Open adds the song and starts it, and the name it gets decides whether a
// stage is found. The tests then wait for the stage or for a log line, touch it through Tap, and
// read the counter, the scene or the popup.
class Container : public SongPlay, public testing::WithParamInterface<GameMode> {
protected:
    void Open(const char* song)
    {
        AddSong(song, SongGameType::TUVO);
        SongCatalog::ins->GetSong(song)->isIncludeInBuild = true;
        SongRun::ins->StartGame(GetParam(), song, false);
        ModeChoice::ins->gameMode = GetParam();
        LoadScene(SongRun::ins->GetSceneGameName());
        Frames(3);
    }
    static void Tap(Vec3 place)
    {
        // Press and release each get an input update and a frame of their own, so that the game
        // sees them one after the other.
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::Get().InjectTouch(1, phase, Camera::Main()->WorldToScreen(place).XY(), Time::RealNow());
            Input::Get().Update(960, 1);
            Frames();
        }
    }
};

} // namespace

TEST_P(Container, AStageRunsByItselfAndLeadsHome)
{
    Open("lamps");
    const std::string scene = World::Get().ActiveScene();
    EXPECT_THAT(scene, testing::StartsWith("GameContainer"));
    ASSERT_TRUE(Until([] { return FindFirst<GameContainerController>()->isMapReady; }, 5));
    for (Vec3 lamp : {Vec3{-1.9f, 2.2f, 0}, Vec3{-0.95f, 1.6f, 0}, Vec3{0, 2.2f, 0}, Vec3{0.95f, 1.6f, 0}}) {
        Tap(lamp);
        Tap(lamp); // a second tap must not count, because the lamp is already lit
    }
    // Eight taps on four lamps must give 4, not 8.
    EXPECT_EQ(FindFirst<GameCounter>()->currentCount, 4);
    Play(3);
    // Lighting all lamps must not end the stage. Only the tap at x 1.9 leads home.
    EXPECT_EQ(World::Get().ActiveScene(), scene);
    Tap({1.9f, 2.2f, 0});
    EXPECT_TRUE(Until([] { return World::Get().ActiveScene() == SceneController::SCENE_MODE_SELECT(); }, 5));
}

TEST_P(Container, AMissingStageIsToldAndLeftForHome)
{
    // Exists before the song is opened, so that a message written while loading is caught too.
    LogLines log;
    Open("nowhere");
    EXPECT_TRUE(Until([&] { return log.Take().find("Map is not found") != std::string::npos; }, 5));
    Frames(30);
    const Ref<CommonPopup> popup = CommonPopup::ins();
    ASSERT_TRUE(popup && popup->GetObject().IsActiveInTree());
}

INSTANTIATE_TEST_SUITE_P(Modes, Container, testing::Values(GameMode::FreePlay, GameMode::FreePlayLandscape),
                         [](const auto& info) { return std::string(NameOf(info.param)); });
