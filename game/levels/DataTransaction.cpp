/*
 * Derives values from the results of the last play and can fill them with examples. The note
 * counts are the common base: ClearPercent and IsDefault both work on their total.
 */
#include "game/levels/DataTransaction.h"

#include "engine/base/Dates.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/data/LevelState.h"
#include "game/levels/GameActivity.h"

namespace rvx {

DESCRIBE_ENUM(PlayResult, WIN, LOSE, CHALLENGE_BROKEN)
DESCRIBE_ENUM(Rating, None, Bad, Good, Great, Excellent, Perfect, PerfectGold)

DESCRIBE(DataTransaction)
{
    RUNTIME(gameAccuracy, ratingLevel, topPercent, perfectCount, goodCount, coolCount, badCount, missCount, ratingFC,
            gameResult, coinBonus, xCoinTimes, songScore, hasNewBest, hasCustomSong, totalDisk, playerPP,
            ratingLevelFreePlay, ratingLevelFreeplayBefore, difficultModeFreePlay, gameModeFreePlay,
            songIdNewRatingFreePlay)
}

int DataTransaction::ClearPercent() const
{
    // Bad and missed notes count only in the total. With the example results below, 435 of 677
    // notes are cool or better: 43500 / 677 = 64.25, which gives 64. Without notes the result is
    // 0, which avoids a division by zero.
    int total = TotalNote();
    return total < 1 ? 0 : int(float((perfectCount + goodCount + coolCount) * 100) / float(total));
}

bool DataTransaction::IsDefault() const
{
    // Compares with the initial values in the header, so a changed initial value there must be
    // changed here too.
    return gameAccuracy == 0 && topPercent == 0 && TotalNote() == 0 && ratingFC.empty() &&
           gameResult == PlayResult::LOSE && coinBonus == 0 && xCoinTimes == 1;
}

void DataTransaction::InitDataForTestCase()
{
    gameAccuracy = 100;
    ratingLevel = Rating::Good;
    topPercent = 1;
    perfectCount = 100;
    goodCount = 212;
    coolCount = 123;
    badCount = 121;
    missCount = 121;
    ratingFC = "FC";
    gameResult = PlayResult::WIN;
    singerIcon = engine::Resources::Load<engine::Sprite>("icons/pip-calm");
    coinBonus = 100;
    xCoinTimes = 1;

    // IsTestCase compares these two pointers, so the results count as examples until matchRecorder
    // gets another record. testRecord also keeps the example alive, so no later record can have
    // its address.
    testRecord = matchRecorder = std::make_shared<FinishedGameActivity>();
    matchRecorder->PerfectCount = perfectCount;
    matchRecorder->GoodCount = goodCount;
    matchRecorder->CoolCount = coolCount;
    matchRecorder->MissCount = missCount;
    matchRecorder->Accuracy = 60;
    matchRecorder->Score = 123;
    matchRecorder->Difficulty = Difficulty::normal;
    matchRecorder->Date = engine::LocalNow();
    matchRecorder->WeekId = matchRecorder->SongId = "1";
    matchRecorder->Week = 1;
    matchRecorder->ClearWeek = true;
    matchRecorder->SetGameMode(GameMode::FreePlay);
    if (ILevelState::current)
        ILevelState::current->SetCurrentScore(songScore = matchRecorder->Score);
    onFinishedSongActivity = std::make_shared<FinishedSongActivity>(matchRecorder);
}

} // namespace rvx
