/// The boards of whole game modes, as this device has last received them:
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
    /// Sends the score if it is higher than the last one that the server has accepted, and good enough for the board.
    /// Otherwise sends nothing and calls neither callback.
    virtual void PostScore(int score, OnBoard onSuccess = {}, OnFailed onFailed = {}) = 0;
    virtual rvx::GameMode GameMode() const = 0;
    virtual Players Board() const = 0; ///< the best player first; empty until the board was loaded
    /// Calls `onSuccess` at once with the board that was last received. If there is none yet, requests it from the
    /// server.
    virtual void GetLeaderboard(OnBoard onSuccess, OnFailed onFailed) = 0;
};

/// Stands for the boards of modes that have none.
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

    /// A score that is being sent, and all callers who wait for the answer.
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
    /// Never returns null.
    std::shared_ptr<ILeaderboardSource> GetSource(GameMode mode) const;

private:
    GameModeLeaderboardRegistry();
    std::vector<std::shared_ptr<GameModeLeaderboardService>> sources;
};

} // namespace rvx
