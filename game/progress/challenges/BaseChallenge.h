/// Challenges are the steps of a road. Each step offers several tasks: songs that must be played under certain
/// conditions. Passing one task opens the next steps.
///
///     # content/challenges/warm-up.asset
///     GeneralChallenge  id=warm-up  nextChallenges=[challenges/left-turn challenges/right-turn]
///         challengeAchievements=[
///             {id=easy title=~songName~ songFilter={targetSpecificSong=yes songId=lamplight-strut}
///              filters=[{MissFilter totalMiss=10}]}]
#pragma once

#include "game/progress/achievements/BaseAchievement.h"
#include "game/progress/filters/SongFilter.h"

namespace rvx {

/// A task: a song with its difficulty, the modes in which it may be played, and the conditions that must be met.
class ChallengeAchievement final : public BaseAchievement {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<SongFilter> songFilter;
    Difficulty difficultMode = Difficulty::normal;
    std::vector<GameMode> gameModes; ///< the first one is proposed; if empty, only FreePlay

    std::string SongId() const; ///< "" if the song doesn't exist
    bool HasSong() const;       ///< false if a server's list doesn't contain the song, or excludes it from challenges
    std::vector<GameMode> GameModes() const;
    std::string Description() const; ///< its conditions, one in each line

    bool Show() const override { return true; }
    /// Returns whether the play meets the conditions. Stores no progress: the challenge does that. Further calls for
    /// the same play return the same result.
    bool Check(const IGameActivity& activity) override;
    bool IsBroken(const FinishedGameActivity& matchRecorder) const;
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const; ///< the state of the running play
    std::string GetInputResultLine(const FinishedGameFilterInput& context) const;

    // The player's progress, stored separately for each challenge
    bool IsGotOver(std::string_view challengeId) const;
    bool IsGotOverByAds(std::string_view challengeId) const;
    void MarkGotOver(std::string_view challengeId) const;
    void MarkGotOverByAds(std::string_view challengeId) const;

private:
    bool Accepts(const IGameActivity& activity) const override;
    std::string Filled(std::string text) const override;

    std::string judgedActivity; ///< the id of the activity that was checked last
    bool judgement = false;
};

class BaseChallenge;
using ChallengeRef = engine::AssetRef<BaseChallenge>;
using ChallengeAchievementRef = engine::AssetRef<ChallengeAchievement>;

class BaseChallenge : public engine::Asset, public IChallengeCheck {
public:
    void Describe(engine::Describer&);

    std::string id; ///< key of its progress: never rename one
    std::vector<ChallengeAchievementRef> challengeAchievements;
    std::vector<ChallengeRef> nextChallenges;           ///< must not form a circle; may contain null
    std::vector<ChallengeAchievementRef> Tasks() const; ///< those that can be played
    /// Returns the steps that can be played. If all songs of a step are missing, nobody could pass it, so the steps
    /// behind it take its place.
    std::vector<ChallengeRef> NextChallenges() const { return Present(nextChallenges); }
    static std::vector<ChallengeRef> Present(const std::vector<ChallengeRef>& steps);

    bool CanPlay = false; ///< set whenever the road is shown
    bool IsGotOver() const;
    bool Locked() const { return !CanPlay && !IsGotOver(); }
    /// Returns whether the player may watch an advertisement to open the next steps: there are some, and no task of
    /// this step was passed yet.
    bool CanBePassedByAds() const;

    bool IsBroken(const FinishedGameActivity& record) override;
    /// Checks the task that is being played, and stores it as passed if its conditions are met.
    bool Check(IGameActivity& activity) override;

    // The challenge and the task that are played, or that were played last in this run of the program
    static inline ChallengeRef PlayingChallenge;
    static inline ChallengeAchievementRef PlayingChallengeAchievement;
    static inline float VerticalMapScrollValue = 0; ///< the scroll position of the road
};

class GeneralChallenge final : public BaseChallenge {
public:
    void Describe(engine::Describer&);
};

/// A challenge that can't be passed by playing.
class EmptyChallenge final : public BaseChallenge {
public:
    void Describe(engine::Describer&);
    bool Check(IGameActivity&) override { return false; }
};

struct ChallengeRoadMap : engine::Asset {
    void Describe(engine::Describer&);
    ChallengeRef start;
};

} // namespace rvx
