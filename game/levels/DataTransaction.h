/// The results of the last play, for the screens that follow it. Each mode sets only the fields that it uses; the
/// others keep the values of an earlier play. Nothing here is stored on disk.
#pragma once

#include "engine/graphics/Sprite.h"
#include "game/core/Singleton.h"
#include "game/data/GameMode.h"
#include "game/data/PlayResult.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

class FinishedGameActivity;
class FinishedGameContextFilterInput;
class FinishedSongActivity;
class TwoPlayerMatchResult;
struct GachaItemData;
struct LoopGameActionTrackingData;

class DataTransaction : public NewestSingleton<DataTransaction> {
public:
    void Describe(engine::Describer&);

    float gameAccuracy = 0; ///< percent
    Rating ratingLevel = Rating::None;
    int topPercent = 0; ///< the estimated rank among all players, 1 to 99
    int perfectCount = 0, goodCount = 0, coolCount = 0, badCount = 0, missCount = 0;
    std::string ratingFC; ///< "SFC", "GFC", "FC", "SDCB", "Clear" or "?"
    PlayResult gameResult = PlayResult::LOSE;
    engine::SpriteRef singerIcon; ///< the character that sang the player's part
    std::shared_ptr<FinishedGameActivity> matchRecorder;
    int reachedPercent = -1; ///< percent of the song that was played, or -1 if unknown
    int coinBonus = 0;
    int xCoinTimes = 1;         ///< the factor with which coinBonus was multiplied
    int songScore = 0;          ///< points that were added to the scores of the run and the week
    bool hasNewBest = false;    ///< the song, or the run of a story, has a new best score
    bool hasCustomSong = false; ///< only a part of the song was played, or other music or notes
    std::shared_ptr<FinishedGameContextFilterInput> onBrokeChallengeContext;
    std::shared_ptr<FinishedSongActivity> onFinishedSongActivity; ///< the finished play of a challenge
    std::shared_ptr<TwoPlayerMatchResult> twoJivlerGamePlay;
    int totalDisk = 0; ///< dishes eaten in the food mode
    std::vector<std::shared_ptr<GachaItemData>> listGachaItemRewards;
    int playerPP = 0; ///< performance points for the ranking

    // A new best rating that the song list hasn't shown yet, or None
    Rating ratingLevelFreePlay = Rating::None;
    Rating ratingLevelFreeplayBefore = Rating::None;
    Difficulty difficultModeFreePlay = Difficulty::easy;
    GameMode gameModeFreePlay = GameMode::FreePlay; ///< the mode in which the rating was reached
    std::string songIdNewRatingFreePlay;

    /// The line-up of the loop mode, handed over to the next scene when the player turns the screen.
    std::vector<std::shared_ptr<LoopGameActionTrackingData>> currentLoopGameState;
    std::string currentLoopGameSong; ///< the id of the song of this line-up

    int TotalNote() const { return perfectCount + goodCount + coolCount + badCount + missCount; }
    int ClearPercent() const; ///< percent of the notes that were hit cool or better, rounded down
    bool IsWin() const { return gameResult == PlayResult::WIN; }
    bool IsDefault() const; ///< no play has ended yet

    /// Fills in example results, for a result screen that is opened without a play.
    void InitDataForTestCase();
    /// Returns true for these example results. They must not be posted, counted or rewarded.
    bool IsTestCase() const { return testRecord && matchRecorder == testRecord; }

private:
    std::shared_ptr<FinishedGameActivity> testRecord;
};

} // namespace rvx
