/// What the last play hands to the screens after it. Each mode writes the fields that it knows; the others keep what an
/// earlier play left there. Nothing here is stored.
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
    engine::SpriteRef singerIcon; ///< of whoever sang the player's part
    std::shared_ptr<FinishedGameActivity> matchRecorder;
    int reachedPercent = -1; ///< how far the song got; -1 when nobody knows
    int coinBonus = 0;
    int xCoinTimes = 1;         ///< already in the coins
    int songScore = 0;          ///< as it was added to the run's and the week's
    bool hasNewBest = false;    ///< of the song, or of a story's run
    bool hasCustomSong = false; ///< only a part of the song was played
    std::shared_ptr<FinishedGameContextFilterInput> onBrokeChallengeContext;
    std::shared_ptr<FinishedSongActivity> onFinishedSongActivity; ///< of a challenge
    std::shared_ptr<TwoPlayerMatchResult> twoJivlerGamePlay;
    int totalDisk = 0; ///< dishes eaten in the food mode
    std::vector<std::shared_ptr<GachaItemData>> listGachaItemRewards;
    int playerPP = 0;              ///< for the ranking
    bool lacksNameForRank = false; ///< else there would be some

    // A new best rating that the song list has yet to show; None when it has
    Rating ratingLevelFreePlay = Rating::None;
    Rating ratingLevelFreeplayBefore = Rating::None;
    Difficulty difficultModeFreePlay = Difficulty::easy;
    GameMode gameModeFreePlay = GameMode::FreePlay; ///< in which it was won
    std::string songIdNewRatingFreePlay;

    /// What the loop mode takes along when the screen turns.
    std::vector<std::shared_ptr<LoopGameActionTrackingData>> currentLoopGameState;
    std::string currentLoopGameSong; ///< to which it belongs

    int TotalNote() const { return perfectCount + goodCount + coolCount + badCount + missCount; }
    int ClearPercent() const; ///< notes hit well, cut to whole percent
    bool IsWin() const { return gameResult == PlayResult::WIN; }
    bool IsDefault() const; ///< no play has ended yet

    /// Fills in an invented play, for a result screen that is opened without one.
    void InitDataForTestCase();
    /// Then nothing may be posted, counted or granted.
    bool IsTestCase() const { return testRecord && matchRecorder == testRecord; }

private:
    std::shared_ptr<FinishedGameActivity> testRecord;
};

} // namespace rvx
