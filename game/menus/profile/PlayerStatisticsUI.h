/// Shows the points, the best song and the favourite song of one player. Requests them from the server, except for this
/// device's own player.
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

    /// Requests the values only if another player is shown than before, or if the last request has failed. If `avatar`
    /// is null, keeps the last picture.
    void Open(const std::string& playerId, const std::string& playerName, engine::SpriteRef avatar);
    void OpenOwn(); ///< with the current values
    void LoadPlayerInfo(const std::string& playerId);

    void OnDisabled() override { EndLoading(); }

private:
    void ShowUnknownStatistics();
    void ShowStatistics(const PlayerStatisticsSummary& summary);
    void EndLoading();

    /// True if this panel has opened the loading sign. Otherwise the sign belongs to the list behind it, which is also
    /// loading.
    bool showsLoading = false;
    std::string currentPlayerId;
};

} // namespace rvx
