/// Shows the best players of a game mode. The caller sets the mode in `gameMode` before opening it. On the board of the
/// story, also sends the player's best score.
#pragma once

#include "game/menus/rankings/BoardScreen.h"
#include "game/online/GameModeLeaderboards.h"

namespace rvx {

class LeaderboardController : public BoardScreen {
public:
    void Describe(engine::Describer&);

    static inline GameMode gameMode = GameMode::StoryMode;
    static inline engine::Color backgroundColor;

    int GetNumberOfCells(engine::List&) override { return int(players.size()); }
    void OnBackButtonClicked();

    void OnCreated() override;
    void OnEnabled() override;

protected:
    const LeaderboardPlayer& PlayerAt(int index) const override { return players[size_t(index)]; }

private:
    void Load();
    void AskForBoard(IsAwaited isAwaited);
    void OnLeaderboardLoaded(const ILeaderboardSource::Players& loaded);
    void Show(const ILeaderboardSource::Players& board);

    ILeaderboardSource::Players players;
};

} // namespace rvx
