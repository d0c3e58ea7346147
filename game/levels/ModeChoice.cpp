/*
 * Keeps the difficulty in two layers and answers questions about the chosen mode from its rules.
 * gameDifficultMode is the current value, and ownDifficulty saves the player's value while a
 * temporary one replaces it. RestoreDifficulty ends that state by putting the saved value back,
 * whereas choosing or resetting a difficulty discards it.
 */
#include "game/levels/ModeChoice.h"

#include "engine/object/Describe.h"
#include "game/core/Features.h"
#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"
#include "game/data/StoredValue.h"

#include <algorithm>
#include <utility>

namespace rvx {

DESCRIBE(ModeChoice)
{
    RUNTIME(gameMode, gameModeChallenge, gameDifficultMode, eventId)
    CALLABLE(ResetDifficulty)
}

// Difficulty

static constexpr StoredValue<int> ChosenDifficulty("chosen_difficulty",
                                                   [] { return GameConfig::DEFAULT_GAME_DIFFICULT_MODE; });

void ModeChoice::ChooseDifficulty(Difficulty difficulty)
{
    ownDifficulty.reset();
    gameDifficultMode = difficulty;
    ChosenDifficulty = int(difficulty);
}

void ModeChoice::ResetDifficulty()
{
    ownDifficulty.reset();
    // A stored or configured number outside 0 to 3 is moved to the nearest end: 7 becomes 3.
    gameDifficultMode = defaultDifficulty = Difficulty(std::clamp(ChosenDifficulty.Read(), 0, 3));
}

void ModeChoice::FollowConfiguredDifficulty()
{
    // A current value that differs from the last default counts as a choice and stays.
    if (!ownDifficulty && gameDifficultMode == defaultDifficulty)
        ResetDifficulty();
}

void ModeChoice::SetDifficultyForNextPlay(Difficulty difficulty)
{
    // Only the first call saves. After normal, a change to hard and then another change, normal is
    // still the one that returns.
    if (!ownDifficulty)
        ownDifficulty = gameDifficultMode;
    gameDifficultMode = difficulty;
}

void ModeChoice::RestoreDifficulty()
{
    // The exchange empties ownDifficulty, so a second call does nothing.
    if (ownDifficulty)
        gameDifficultMode = *std::exchange(ownDifficulty, {});
}

Difficulty ModeChoice::DifficultyOfNextSong() const
{
    const bool isChosenBySong = Rules().kind == ModeKind::Songs || Rules().kind == ModeKind::Practice;
    return isChosenBySong ? ownDifficulty.value_or(gameDifficultMode) : gameDifficultMode;
}

// Rules of the mode

GameMode ModeChoice::SongMode() const { return ListedMode(gameMode); }

GameMode ModeChoice::PlayedMode() const { return gameMode == GameMode::Challenge ? gameModeChallenge : gameMode; }

bool ModeChoice::GameModeHasSongOption(GameMode mode)
{
    const GameModeRules& rules = RulesOf(mode);
    return rules.kind == ModeKind::Songs && !rules.Has(GameModeRules::NoSongOptions);
}

bool ModeChoice::CanShowListSongRecommend() const
{
    return Rules().kind == ModeKind::Songs && !Rules().Has(GameModeRules::NoRecommendations);
}

bool ModeChoice::IsIgnoreHealthChangeFromTool() const
{
    // CharacterTestV2 has OwnHealth, but as a challenge it still lets the stage change the health.
    const bool isTestInChallenge = gameMode == GameMode::Challenge && gameModeChallenge == GameMode::CharacterTestV2;
    return RulesOf(PlayedMode()).Has(GameModeRules::OwnHealth) && !isTestInChallenge;
}

bool ModeChoice::HasGhostTappingItem() const { return !RulesOf(PlayedMode()).Has(GameModeRules::NoGhostTapping); }

bool ModeChoice::HasDuzorAvozBoostItem() const
{
    return !Rules().Has(GameModeRules::NoLuckyStar) && IsOffered(RemoteFeatureKey::LUCKY_STAR_BOOST_ITEM);
}

} // namespace rvx
