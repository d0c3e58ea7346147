/// The board of one song. A best score that the server doesn't have yet goes there first.
#pragma once

#include "game/menus/freeplay/SongServices.h"
#include "game/menus/rankings/BoardScreen.h"
#include "game/menus/rankings/OwnRow.h"
#include "game/online/LeaderboardApiClient.h"

namespace rvx {

class SongLeaderboardController : public BoardScreen, public ISongLeaderboard {
public:
    void Describe(engine::Describer&);

    GameMode gameMode = GameMode::FreePlay; ///< whose best scores it sends
    engine::Ref<engine::Object> container;  ///< what is shown; the rest waits for songs
    engine::Ref<engine::Label> title;
    engine::Ref<LeaderboardItemController> myPlayerItem; ///< stands in for the own row while that is out of sight
    engine::Ref<engine::Object> toMyPlayerBtn;           ///< there while the own row is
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
