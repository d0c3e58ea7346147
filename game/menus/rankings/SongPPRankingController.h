/// The songs that one player has his points from.
#pragma once

#include "game/menus/profile/PlayerStatisticsUI.h"
#include "game/menus/rankings/SongPPRankingItemUI.h"
#include "game/online/records/BoardRecords.h"

namespace rvx {

class PlayerPPRankingController;

class SongPPRankingController : public engine::Component, public engine::ListSource {
public:
    void Describe(engine::Describer&);

    engine::Ref<SongPPRankingItemUI> songPPRankingItemPrefab;
    engine::Ref<engine::List> scroller;
    engine::Ref<engine::Label> playerNameTxt;
    engine::Ref<PlayerPPRankingController> playerPPRankingController;
    engine::Ref<PlayerStatisticsUI> playerStatisticsUI;
    engine::Ref<engine::Object> playerStatisticsBtn;

    /// Asks only when another player is shown, or the last request has failed.
    void Open(const std::string& userKey, const std::string& playerName, engine::SpriteRef avatar);
    void LoadSongPPRankingData(const std::string& userKey);
    void OpenPlayerStatisticsScreen();
    void GoToSong(const std::string& songId); ///< in the list of songs

    int GetNumberOfCells(engine::List&) override { return int(songPPList.size()); }
    float GetCellViewSize(engine::List&, int) override { return 200; }
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnCreated() override;
    void OnDisabled() override;

private:
    void LoadCachedSongPPRanking(const std::string& userKey);
    void ShowSongs(std::vector<LeaderboardSongPP> songs);
    void OnLoadFailed();

    std::vector<LeaderboardSongPP> songPPList;
    std::string currentUserKey;
    bool hasFailed = false; ///< the next visit asks again
    engine::SpriteRef avatarSprite;
};

} // namespace rvx
