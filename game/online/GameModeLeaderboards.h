/// The boards of whole game modes, as far as this device has seen them:
///
///     GameModeLeaderboardRegistry::Instance().GetSource(mode)->PostScore(score);
#pragma once

#include "game/data/GameMode.h"
#include "game/online/LeaderboardApiClient.h"

#include <memory>

namespace rvx {

class ILeaderboardSource {
public:
    using Players = std::vector<LeaderboardPlayer>;
    using OnBoard = std::function<void(const Players&)>;
    using OnFailed = std::function<void()>;

    virtual ~ILeaderboardSource() = default;
    /// Only a score that is new for the server and good enough for the board is sent; else no call comes.
    virtual void PostScore(int score, OnBoard onSuccess = {}, OnFailed onFailed = {}) = 0;
    virtual rvx::GameMode GameMode() const = 0;
    virtual Players Board() const = 0; ///< the best first; empty until it has been fetched
    /// From memory, or from the server when there is nothing yet.
    virtual void GetLeaderboard(OnBoard onSuccess, OnFailed onFailed) = 0;
};

/// For modes without a board.
class NullLeaderboardSource : public ILeaderboardSource {
public:
    void PostScore(int, OnBoard, OnFailed) override {}
    rvx::GameMode GameMode() const override { return rvx::GameMode::FreePlay; }
    Players Board() const override { return {}; }
    void GetLeaderboard(OnBoard onSuccess, OnFailed) override { onSuccess({}); }
};

class GameModeLeaderboardService : public ILeaderboardSource {
public:
    explicit GameModeLeaderboardService(rvx::GameMode mode) : mode(mode) {}

    void PostScore(int score, OnBoard onSuccess, OnFailed onFailed) override;
    rvx::GameMode GameMode() const override { return mode; }
    Players Board() const override { return entries; }
    void GetLeaderboard(OnBoard onSuccess, OnFailed onFailed) override;

private:
    void Take(Players players);
    bool CanEnterBoard(int score) const;
    std::string GetPostedScoreKey() const { return "Leaderboard" + std::string(NameOf(mode)); }
    bool IsScorePosted(int score) const;

    /// Lives as long as its request, with all who wait for the answer.
    struct Post {
        int score;
        std::vector<std::pair<OnBoard, OnFailed>> waiting;
    };

    const rvx::GameMode mode;
    Players entries;
    std::weak_ptr<Post> lastPost;
};

class GameModeLeaderboardRegistry {
public:
    static GameModeLeaderboardRegistry& Instance();
    /// Never none.
    std::shared_ptr<ILeaderboardSource> GetSource(GameMode mode) const;

private:
    GameModeLeaderboardRegistry();
    std::vector<std::shared_ptr<GameModeLeaderboardService>> sources;
};

} // namespace rvx
