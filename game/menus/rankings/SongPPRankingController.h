/// The songs that a player's points come from.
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

    /// Requests the songs only if another player is shown than before, or if the last request has failed.
    void Open(const std::string& userKey, const std::string& playerName, engine::SpriteRef avatar);
    void LoadSongPPRankingData(const std::string& userKey);
    void OpenPlayerStatisticsScreen();
    void GoToSong(const std::string& songId); ///< opens the song in the list of songs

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
    bool hasFailed = false; ///< true if the next Open must request the songs again
    engine::SpriteRef avatarSprite;
};

} // namespace rvx
