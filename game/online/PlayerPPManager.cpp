#include "game/online/PlayerPPManager.h"

#include "game/data/GameConfig.h"

#include <cmath>

namespace rvx {

namespace {

/// Songs without notes are worth nothing, not infinitely much.
int RoundUp(float value) { return std::isfinite(value) && std::abs(value) < 2e9f ? int(std::ceil(value)) : 0; }

} // namespace

bool PlayerPPManager::IsPPRankingEnabled()
{
    return GameConfig::PP_RANKING_ENABLE >= 1 && GameConfig::IS_CALL_API_REQUEST > 0;
}

bool PlayerPPManager::IsPPGameMode(GameMode mode) { return mode == GameMode::FreePlay || mode == GameMode::StoryMode; }

float PlayerPPManager::GetMaxPPRatio(Difficulty difficulty)
{
    switch (difficulty) {
    case Difficulty::easy:
        return GameConfig::MAX_PP_RATIO_EASY;
    case Difficulty::normal:
        return GameConfig::MAX_PP_RATIO_NORMAL;
    case Difficulty::hard:
        return GameConfig::MAX_PP_RATIO_HARD;
    default:
        return GameConfig::MAX_PP_RATIO_HELL;
    }
}

// Rankings compare these numbers between devices: single precision, in this order.
int PlayerPPManager::CalculateMaxPP(float length, float speed, float base, float averageNoteGap, float bonus)
{
    float value = length / 60;
    value = value + speed;
    value = value + base;
    value = value + 1 / averageNoteGap;
    value = value + bonus;
    return RoundUp(value * 10);
}

int PlayerPPManager::CalculatePlayPP(float accuracy, int difficultyMaxPP) const
{
    float value = float(maxCombo) * accuracy;
    value = value * float(difficultyMaxPP);
    value = value / float(noteCount);
    value = value / 100;
    return RoundUp(value);
}

} // namespace rvx
