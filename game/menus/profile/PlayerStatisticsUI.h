/// What one player is best at. Others are asked of the server; this device knows its own player by itself.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/menus/profile/PlayerStatisticsSummary.h"

namespace rvx {

class PlayerStatisticsUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> playerNameTxt;
    engine::Ref<engine::Image> playerAvatarImg;
    engine::Ref<engine::Label> totalPPTxt, maxPPOfSongTxt, favoriteSongTxt;

    /// Asks only when another player is shown, or the last request has failed. Without a picture the last one stays.
    void Open(const std::string& playerId, const std::string& playerName, engine::SpriteRef avatar);
    void OpenOwn(); ///< as it is now
    void LoadPlayerInfo(const std::string& playerId);

    void OnDisabled() override { EndLoading(); }

private:
    void ShowUnknownStatistics();
    void ShowStatistics(const PlayerStatisticsSummary& summary);
    void EndLoading();

    bool showsLoading = false; ///< else the sign belongs to the list behind, which waits too
    std::string currentPlayerId;
};

} // namespace rvx
