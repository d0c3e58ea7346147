/// The board of one song. If the server doesn't have the player's best score yet, sends it before loading the board.
#pragma once

#include "game/menus/freeplay/SongServices.h"
#include "game/menus/rankings/BoardScreen.h"
#include "game/menus/rankings/OwnRow.h"
#include "game/online/LeaderboardApiClient.h"

namespace rvx {

class SongLeaderboardController : public BoardScreen, public ISongLeaderboard {
public:
    void Describe(engine::Describer&);

    GameMode gameMode = GameMode::FreePlay; ///< the mode whose scores are sent and shown
    /// The visible part. The object of this component stays active, so that Show can be called at any time.
    engine::Ref<engine::Object> container;
    engine::Ref<engine::Label> title;
    engine::Ref<LeaderboardItemController> myPlayerItem; ///< shown while the player's own row isn't visible
    engine::Ref<engine::Object> toMyPlayerBtn;           ///< shown if the list has a row of the player
    OwnRow ownRow;

    void Show(SongRef song) override;
    void Hide() { container->SetActive(false); }
    void OnScrollToMyPlayerIndex() { ownRow.JumpTo(*scroller, myPlayerItem); }

    int GetNumberOfCells(engine::List&) override { return int(players.size()); }

    void OnCreated() override;

protected:
    const LeaderboardPlayer& PlayerAt(int index) const override { return players[size_t(index)]; }

private:
    void SetPlayers(std::vector<SongLeaderboardPlayer> board);
    void FetchLeaderboard();
    void PostBest(int best, IsAwaited isAwaited);
    void AskForBoard(IsAwaited isAwaited);

    SongRef song;
    std::vector<SongLeaderboardPlayer> players;
};

} // namespace rvx
