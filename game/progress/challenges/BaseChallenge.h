/// Challenges: steps of a road. Each offers a few tasks, songs under conditions; one of them done opens the next steps.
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

/// A song, how hard it is played, in which ways it may be played, and what must hold.
class ChallengeAchievement final : public BaseAchievement {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<SongFilter> songFilter;
    Difficulty difficultMode = Difficulty::normal;
    std::vector<GameMode> gameModes; ///< the first is proposed; none: only as usual

    std::string SongId() const; ///< "" when there is no such song
    bool HasSong() const;       ///< a server's list may have dropped it, or keep it out of challenges
    std::vector<GameMode> GameModes() const;
    std::string Description() const; ///< its conditions, a line for each

    bool Show() const override { return true; }
    /// Keeps nothing: that is up to the challenge. The same play gets the same answer, however often it is asked.
    bool Check(const IGameActivity& activity) override;
    bool IsBroken(const FinishedGameActivity& matchRecorder) const;
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const; ///< how things stand
    std::string GetInputResultLine(const FinishedGameFilterInput& context) const;

    // What the player has reached, for each challenge apart
    bool IsGotOver(std::string_view challengeId) const;
    bool IsGotOverByAds(std::string_view challengeId) const;
    void MarkGotOver(std::string_view challengeId) const;
    void MarkGotOverByAds(std::string_view challengeId) const;

private:
    bool Accepts(const IGameActivity& activity) const override;
    std::string Filled(std::string text) const override;

    std::string judgedActivity; ///< its id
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
    std::vector<ChallengeRef> nextChallenges;           ///< without a circle; some may be missing
    std::vector<ChallengeAchievementRef> Tasks() const; ///< those that can be played
    /// Those that are there. The road leads past steps whose songs are all gone: nobody could pass them.
    std::vector<ChallengeRef> NextChallenges() const { return Present(nextChallenges); }
    static std::vector<ChallengeRef> Present(const std::vector<ChallengeRef>& steps);

    bool CanPlay = false; ///< set whenever the road is shown
    bool IsGotOver() const;
    bool Locked() const { return !CanPlay && !IsGotOver(); }
    /// An advertisement may open the next steps: there are some, and nothing else has opened them yet.
    bool CanBePassedByAds() const;

    bool IsBroken(const FinishedGameActivity& record) override;
    /// Of the task that is played. What it has passed is kept.
    bool Check(IGameActivity& activity) override;

    // What is played, or was played last in this run
    static inline ChallengeRef PlayingChallenge;
    static inline ChallengeAchievementRef PlayingChallengeAchievement;
    static inline float VerticalMapScrollValue = 0; ///< of the road
};

class GeneralChallenge final : public BaseChallenge {
public:
    void Describe(engine::Describer&);
};

/// Can't be passed by playing.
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
