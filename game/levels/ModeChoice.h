/// The chosen mode with all that sets it apart, the difficulty, and the event. It lives through all scenes.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/Song.h"
#include "game/data/GameMode.h"
#include "game/levels/ActiveEventFinder.h"
#include "game/levels/GameModes.h"

#include <optional>
#include <string>
#include <string_view>

namespace rvx {

class ModeChoice : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<ModeChoice> ins;

    /// Menus choose it by `SongCatalog::SetGameMode`, which lists its songs.
    GameMode gameMode = GameMode::FreePlay;
    GameMode gameModeChallenge = GameMode::FreePlay; ///< in which a challenge is played

    // Difficulty
    Difficulty gameDifficultMode = Difficulty::normal;
    void ChooseDifficulty(Difficulty difficulty); ///< by the player, for all that comes, also at the next start
    void ResetDifficulty();                       ///< to the chosen one, else to the configured one
    /// After the configuration has changed: what the player has chosen stays.
    void FollowConfiguredDifficulty();
    /// For the coming play, whose mode chooses it. The player's own comes back with the next menu.
    void LendDifficulty(Difficulty difficulty);
    void GiveBackDifficulty();
    /// As it was chosen for all songs. What was lent for one ends with it, what a mode lends goes on.
    Difficulty DifficultyOfNextSong() const;
    static std::string_view GetDifficultyText(Difficulty difficulty) { return ChartSuffix(difficulty); }

    // What sets the mode apart: GameModes.cpp
    const GameModeRules& Rules() const { return RulesOf(gameMode); }
    GameMode SongMode() const; ///< in which the best scores of songs are kept
    bool IsStoryMode() const { return Rules().kind == ModeKind::Weeks; }
    bool IsPracticeMode() const { return Rules().kind == ModeKind::Practice; }
    bool IsPCMode() const { return Rules().Has(GameModeRules::Lying); }
    bool IsIgnnoreSubCharacterInMap() const { return Rules().Has(GameModeRules::NoOtherSingers); }
    bool HasRunOfWeek() const { return IsStoryMode() || gameMode == GameMode::EventMode; }
    static bool GameModeHasSongOption(GameMode mode);
    bool CanCustomMusicSong() const { return !Rules().Has(GameModeRules::NoOwnMusic); }
    bool CanShowListSongRecommend() const;
    bool CanShowRecommendAdjustLatencyAudioDialog() const { return !Rules().Has(GameModeRules::NoLatencyAdvice); }
    bool IsIgnoreHealthChangeFromTool() const;
    bool HasGhostTappingItem() const;
    bool HasDuzorAvozBoostItem() const;

    // Events
    std::string eventId; ///< "" outside events
    ActiveEventFinder eventService;

private:
    GameMode PlayedMode() const; ///< in a challenge the one it is played in

    Difficulty defaultDifficulty = Difficulty::normal;
    std::optional<Difficulty> ownDifficulty; ///< the player's, while a mode's is lent
};

} // namespace rvx
