#include "game/online/GameModeLeaderboards.h"

#include "engine/base/Settings.h"

#include <algorithm>

namespace rvx {

using namespace engine;

static constexpr size_t FullBoard = 100; ///< a board with this many players only accepts scores above its last one

void GameModeLeaderboardService::Take(Players players)
{
    entries = std::move(players);
    std::ranges::stable_sort(entries, std::greater(), &LeaderboardPlayer::Score);
}

bool GameModeLeaderboardService::CanEnterBoard(int score) const
{
    return float(score) > (entries.size() < FullBoard ? 0 : entries.back().Score());
}

bool GameModeLeaderboardService::IsScorePosted(int score) const
{
    return StoredSettings().GetInt(GetPostedScoreKey(), 0) >= score;
}

void GameModeLeaderboardService::GetLeaderboard(OnBoard onSuccess, OnFailed onFailed)
{
    if (!entries.empty())
        return onSuccess(entries);
    if (!ILeaderboardClient::current)
        return onFailed();
    // `this` stays valid, because these objects live as long as the program.
    auto take = [this, onSuccess](const GetGameModeLeaderboardResponse& answer) {
        Take(answer.topPlayers);
        onSuccess(entries);
    };
    ILeaderboardClient::current->GetGameModeLeaderboard(GetGameModeLeaderboardRequest(mode), take, std::move(onFailed));
}

/// Both the result of a story and the board send the same score. It is sent only once, and both get the answer.
void GameModeLeaderboardService::PostScore(int score, OnBoard onSuccess, OnFailed onFailed)
{
    if (IsScorePosted(score) || !CanEnterBoard(score) || !ILeaderboardClient::current)
        return;
    if (const auto onItsWay = lastPost.lock(); onItsWay && onItsWay->score >= score)
        return onItsWay->waiting.push_back({std::move(onSuccess), std::move(onFailed)});
    const auto post = std::make_shared<Post>(Post{score, {{std::move(onSuccess), std::move(onFailed)}}});
    lastPost = post;
    auto end = [this, post] {
        if (lastPost.lock() == post) // a higher score may have been sent since
            lastPost.reset();
    };
    auto fail = [post, end] {
        end();
        for (const auto& [onSuccess, onFailed] : post->waiting)
            if (onFailed)
                onFailed();
    };
    auto take = [this, post, end, fail](const PostGameModeScoreResponse& answer) {
        if (answer.topPlayers.empty()) // a board with this score can't be empty
            return fail();
        end();
        if (!IsScorePosted(post->score)) { // otherwise a higher score was answered first, and its board is newer
            Take(answer.topPlayers);
            StoredSettings().SetInt(GetPostedScoreKey(), post->score);
        }
        for (const auto& [onSuccess, onFailed] : post->waiting)
            if (onSuccess)
                onSuccess(entries);
    };
    ILeaderboardClient::current->PostGameModeScore({mode, score}, take, fail);
}

GameModeLeaderboardRegistry::GameModeLeaderboardRegistry()
{
    for (const GameMode mode :
         {GameMode::StoryMode, GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::BrindleFreePlay})
        sources.push_back(std::make_shared<GameModeLeaderboardService>(mode));
}

GameModeLeaderboardRegistry& GameModeLeaderboardRegistry::Instance()
{
    static GameModeLeaderboardRegistry registry;
    return registry;
}

std::shared_ptr<ILeaderboardSource> GameModeLeaderboardRegistry::GetSource(GameMode mode) const
{
    const auto source = std::ranges::find(sources, mode, &GameModeLeaderboardService::GameMode);
    if (source == sources.end())
        return std::make_shared<NullLeaderboardSource>();
    return *source;
}

} // namespace rvx
