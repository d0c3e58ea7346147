/// The chosen mode with its rules, the difficulty, and the event. It is kept when the scene changes.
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

    /// Menus set it with `SongCatalog::SetGameMode`, which also lists the songs of the mode.
    GameMode gameMode = GameMode::FreePlay;
    GameMode gameModeChallenge = GameMode::FreePlay; ///< the mode in which the chosen challenge is played

    // Difficulty
    Difficulty gameDifficultMode = Difficulty::normal;
    /// Stores the player's choice. It holds for all later plays, also after a restart.
    void ChooseDifficulty(Difficulty difficulty);
    void ResetDifficulty(); ///< returns to the player's choice, or to the configured default
    /// Applies a changed default from the configuration, unless the player has chosen a difficulty.
    void FollowConfiguredDifficulty();
    /// Sets the difficulty for the next play only. The player's own difficulty returns with the next menu.
    void SetDifficultyForNextPlay(Difficulty difficulty);
    void RestoreDifficulty();
    /// Returns the difficulty for the next song. This is the player's usual one in modes where each song is chosen with
    /// its own difficulty, else the current one.
    Difficulty DifficultyOfNextSong() const;
    static std::string_view GetDifficultyText(Difficulty difficulty) { return ChartSuffix(difficulty); }

    // Rules of the mode: GameModes.cpp
    const GameModeRules& Rules() const { return RulesOf(gameMode); }
    GameMode SongMode() const; ///< the mode under which the best scores of songs are stored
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
    GameMode PlayedMode() const; ///< the chosen mode, or the one in which a challenge is played

    Difficulty defaultDifficulty = Difficulty::normal;
    std::optional<Difficulty> ownDifficulty; ///< the player's difficulty while another one is set for a play
};

} // namespace rvx
