/// The best players of a game mode. Whoever opens it says of which. The player's best story takes part from here.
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
