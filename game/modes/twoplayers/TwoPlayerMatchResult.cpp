/*
 * Works out the figures of a match: the winner from the scores, the first player's share of a
 * common health from hits and note values, and a score factor for each side from the notes of the
 * song. The match methods read the two counters, which must not be null.
 */
#include "game/modes/twoplayers/TwoPlayerMatchResult.h"

#include "game/data/GameConfig.h"
#include "game/play/GameController.h"

#include <algorithm>
#include <cmath>

namespace rvx {

static float ToHundredths(float value) { return std::nearbyint(value * 100) / 100; }

TwoPlayerMatchOutcome TwoPlayerMatchResult::DecideResult()
{
    const int difference = first->Score() - second->Score();
    result = difference == 0  ? TwoPlayerMatchOutcome::Draw
             : difference < 0 ? TwoPlayerMatchOutcome::SecondPlayerWin
                              : TwoPlayerMatchOutcome::FirstPlayerWin;
    return result;
}

float TwoPlayerMatchResult::GetHealthRatio() const
{
    // If one side has no notes at all, there is nothing to compare, so the share stays in the
    // middle.
    if (first->TotalNotes() == 0 || second->TotalNotes() == 0)
        return 0.5f;
    auto taken = [](const IPlayerScoreCounter& player) { return player.NoteScore() * float(player.HitCount()); };
    auto bonus = [](const IPlayerScoreCounter& player) {
        return player.NoteQuarterScore() * float(player.GetBaseScore());
    };
    const float start = float(GameConfig::TWO_JIVLER_START_HEALTH);
    // What one player takes, the other loses, so both healths together are twice the start value
    // and only the bonuses change the divisor. A single health can fall below zero, hence the
    // clamp at the end.
    const float firstHealth = taken(*first) + start - taken(*second);
    const float secondHealth = taken(*second) + start - taken(*first);
    const float share = (firstHealth + bonus(*first)) / (firstHealth + secondHealth + bonus(*first) + bonus(*second));
    return ToHundredths(std::clamp(share, 0.0f, 1.0f));
}

static int PiecesOf(const BoxBaseData& note)
{
    if (!note.IsLongNote())
        return 1;
    const float speed = GameController::THIS ? GameController::THIS->boxSpeed : GameConfig::DEFAULT_BOX_SPEED;
    // A long note has at least one piece, and a started piece counts in full: a length of 2.5
    // boxes gives 3.
    return int(std::ceil(std::max(note.length * speed, GameConfig::DEFAULT_BOX_SIZE) / GameConfig::DEFAULT_BOX_SIZE));
}

LevelNoteCountStats::LevelNoteCountStats(const std::vector<BoxRef>& notes)
{
    for (const BoxRef& note : notes) {
        const int pieces = PiecesOf(*note);
        totalPieces += pieces;
        ++totalNotes;
        (note->mustHitSection ? playerPieces : opponentPieces) += pieces;
        ++(note->mustHitSection ? playerNotes : opponentNotes);
    }
    if (totalNotes == 0)
        return;
    // If the best points are 100 and 300, flawless is 2 * 100 * 300 / 400 = 150. The factors
    // become 1.5 and 0.5, and a perfect play gives 150 on both sides.
    const double player = PlayerScoreCounter::BestPoints(playerNotes);
    const double opponent = PlayerScoreCounter::BestPoints(opponentNotes);
    // A whole number, so that both scores are rounded to the same value although the division isn't exact.
    const double flawless = std::nearbyint(2 * player * opponent / (player + opponent));
    playerScoreRatio = player > 0 ? flawless / player : 2;
    opponentScoreRatio = opponent > 0 ? flawless / opponent : 2;
}

} // namespace rvx
