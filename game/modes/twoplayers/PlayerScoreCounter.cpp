/*
 * Keeps the tally of one side: each hit or miss changes the counters at once, and scores and
 * percentages are worked out from them when asked. AddHit raises the combo before it takes the
 * points, so the bonus depends on the order of calls. The sum of points stays a whole number
 * without the ratio, which comes in only when Score is read.
 */
#include "game/modes/twoplayers/PlayerScoreCounter.h"

#include "engine/base/Hash.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace rvx {

PlayerScoreCounter::PlayerScoreCounter(std::string playerName, std::string playerTag, int totalNotes, int noteCount,
                                       engine::SpriteRef avatar, double scoreRatio)
    : id(engine::NewUuid()), playerName(std::move(playerName)), playerTag(std::move(playerTag)),
      avatar(std::move(avatar)), totalNotes(totalNotes), noteCount(noteCount), scoreRatio(scoreRatio)
{}

float PlayerScoreCounter::NoteScore() const { return float(GameConfig::TWO_JIVLER_MAX_HEALTH) / float(totalNotes); }

float PlayerScoreCounter::NoteQuarterScore() const
{
    return float(GameConfig::TWO_JIVLER_MAX_HEALTH) / float(noteCount) * 0.25f;
}

static float Percent(int part, int whole)
{
    // 3 of 4 give 75. The clamp is needed because misses lower the hit count, which can fall below
    // zero.
    return whole > 0 ? std::clamp(float(part) / float(whole), 0.0f, 1.0f) * 100 : 0;
}

float PlayerScoreCounter::GetHitPercent() const { return Percent(hitCount, totalNotes); }
float PlayerScoreCounter::GetPerfectPercent() const { return Percent(PerfectCount(), noteCount); }

int PlayerScoreCounter::GetBaseScore() const
{
    using Play = GameController;
    return PerfectCount() * Play::SCORE_TOUCHED_PERFECT + GoodCount() * Play::SCORE_TOUCHED_GOOD +
           CoolCount() * Play::SCORE_TOUCHED_COOL;
}

static int PointsFor(TouchedState state, int combo)
{
    switch (state) {
    case TouchedState::PERFECT:
        return GameController::SCORE_TOUCHED_PERFECT + std::clamp(combo, 0, GameConfig::MAX_COMBO_SCORE_BONUS);
    case TouchedState::GOOD:
        return GameController::SCORE_TOUCHED_GOOD;
    case TouchedState::COOL:
    case TouchedState::BAD: // the same points, because the note was hit
        return GameController::SCORE_TOUCHED_COOL;
    }
    return 0;
}

int PlayerScoreCounter::BestPoints(int notes)
{
    int points = 0;
    // Begins at 1 because AddHit has already counted the hit in the combo: three notes earn
    // bonuses of 1, 2 and 3 if the cap is no lower.
    for (int combo = 1; combo <= notes; ++combo)
        points += PointsFor(TouchedState::PERFECT, combo);
    return points;
}

/// Rounds the sum instead of each hit, so that the same play is worth the same on both sides.
int PlayerScoreCounter::Score() const { return int(std::nearbyint(scoreRatio * points)); }

void PlayerScoreCounter::AddHit(int pieces, TouchedState state)
{
    hitCount += pieces;
    ++combo;
    // Another state has no counter here, but the hit still lengthens the combo and earns 0 points.
    if (size_t(state) < std::size(counts))
        ++counts[state];
    points += PointsFor(state, combo);
}

void PlayerScoreCounter::AddMiss()
{
    ++missCount;
    --hitCount;
    combo = 0;
}

// Undoes the counts of one AddMiss. The combo stays broken, and the hit itself isn't counted here.
void PlayerScoreCounter::TakeMissBack()
{
    --missCount;
    ++hitCount;
}

std::string PlayerScoreCounter::Text() const
{
    return fmt::format("miss: {}, hit: {}, perfect: {}, total notes: {}, note score: {}", missCount, hitCount,
                       PerfectCount(), totalNotes, NoteScore());
}

} // namespace rvx
