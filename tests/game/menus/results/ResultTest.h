/// Opens the result screen for a play that a test makes up.
#pragma once

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/FinishedGameActivity.h"
#include "game/levels/Scores.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/menus/results/RVXGameResult.h"
#include "game/sound/AudioManager2.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/levels/TestLevels.h"

namespace test {

// The play and its results live in objects reached through static accessors rather than in the
// fixture, so they would outlast a test. Construction and destruction both drop the stored play,
// which lets tests run in any order.
class ResultTest : public LevelTest {
protected:
    ResultTest()
    {
        engine::Resources::SetFolder(engine::ContentFolder());
        engine::Screen::Fit(1080, 1920);
        engine::World::Get().SetStepped(true);
        rvx::AudioManager2::Instance(); // its first use stores the volume levels
        Forget();
    }
    // The order matters: the stored play goes first, then an empty scene replaces the result
    // screen. Frames() has to run while the world is still stepped, so stepping is turned off
    // last.
    ~ResultTest() override
    {
        Forget();
        EndAds();
        engine::World::Get().SwitchScene("Next", [] {});
        Frames();
        engine::World::Get().SetStepped(false);
    }

    static rvx::DataTransaction& Play() { return rvx::DataTransaction::Instance(); }
    // Dereferences the search result unchecked, so call it only once Open() has loaded the scene.
    static rvx::RVXGameResult& Screen() { return *engine::FindFirst<rvx::RVXGameResult>(true); }
    static rvx::GameResultSceneController& Scene() { return *rvx::GameResultSceneController::ins; }

    /// Stores the results of a play of the first song.
    void Finish(bool isWin, int score = 1234)
    {
        rvx::DataTransaction& play = Play();
        play.matchRecorder = std::make_shared<rvx::FinishedGameActivity>();
        // The recorder and the transaction each hold an accuracy, and the chained assignment keeps
        // them equal.
        play.matchRecorder->Accuracy = play.gameAccuracy = isWin ? 94.25f : 41.5f;
        play.gameResult = isWin ? rvx::PlayResult::WIN : rvx::PlayResult::LOSE;
        play.singerIcon = engine::Resources::Load<engine::Sprite>("icons/pip-calm");
        play.ratingLevel = isWin ? rvx::Rating::Excellent : rvx::Rating::Bad;
        play.perfectCount = 180;
        play.goodCount = 20;
        play.missCount = isWin ? 7 : 90;
        play.ratingFC = isWin ? "SDCB" : "Clear";
        play.topPercent = isWin ? 12 : 95;
        play.coinBonus = isWin ? 5 : 0;
        rvx::Scores::ins->currentScore = play.songScore = score;
    }
    static void Open()
    {
        engine::LoadScene("GameResult");
        Frames(3);
    }
    // Converts to frames at 60 per second. Adding 0.5 before the cut to int rounds to the nearest
    // frame: 0.6 gives 36.5, hence 36 frames.
    static void Seconds(double seconds) { Frames(int(seconds * 60 + 0.5)); }

private:
    static void Forget() { engine::DestroyNow(&Play().GetObject()); }
};

} // namespace test
