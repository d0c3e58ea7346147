/*
 * Fills a panel with one player's name, picture and statistics. currentPlayerId tells which player
 * the panel stands for: Open loads only if it differs, and an answer for another id is dropped.
 * Clearing it makes the next Open load again. The loading sign is shared with other screens, so
 * the panel hides it only if showsLoading says that the panel opened it.
 */
#include "game/menus/profile/PlayerStatisticsUI.h"

#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/menus/profile/ShownName.h"
#include "game/online/PlayerInfoClient.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SmallLoadingUI.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlayerStatisticsUI)
{
    FIELDS(playerNameTxt, playerAvatarImg, totalPPTxt, maxPPOfSongTxt, favoriteSongTxt)
    CALLABLE(OpenOwn)
}

void PlayerStatisticsUI::Open(const std::string& playerId, const std::string& playerName, SpriteRef avatar)
{
    if (playerId != currentPlayerId) {
        currentPlayerId = playerId;
        playerNameTxt->SetText(ShownName(playerName));
        if (avatar)
            playerAvatarImg->SetSprite(avatar);
        // Otherwise the values of the previous player would stand under the new name until an
        // answer comes.
        ShowUnknownStatistics();
        LoadPlayerInfo(playerId);
    }
    GetObject().SetActive(true);
}

void PlayerStatisticsUI::OpenOwn()
{
    // Makes Open load the values again even if this player was the last one shown.
    currentPlayerId.clear();
    const std::shared_ptr<GamePlayer> player = GamePlayer::CurrentPlayer();
    const std::string avatarId = ApplicationStorageFactory::Instance().PlayerSettingStorage.GetAvatarId();
    PlayerInfoController::Instance().GetAvatarIcon(avatarId, [image = playerAvatarImg](SpriteRef icon) {
        if (image)
            image->SetSprite(icon);
    });
    // The null picture makes Open leave the image alone, which the icon request above takes care
    // of.
    Open(player->PlayerId(), player->Name(), nullptr);
}

void PlayerStatisticsUI::LoadPlayerInfo(const std::string& playerId)
{
    if (playerId == GamePlayer::CurrentPlayer()->PlayerId())
        return ShowStatistics(PlayerStatisticsSummary::OfThisDevice());
    if (!IPlayerInfoClient::CanAsk())
        return;
    // Must be read before ShowLoading, after which the sign would seem to belong to someone else.
    // The |= keeps an earlier true: if a second player is opened during the first request, the
    // sign is already running, and a plain assignment would forget that this panel has to hide it.
    showsLoading |= !SmallLoadingUI::Instance()->IsRunning();
    SmallLoadingUI::Instance()->ShowLoading();
    // The reference is tested before the id, because the panel may be destroyed before the answer
    // comes. The callbacks must call this before they touch any member.
    const auto isAwaited = [self = Ref<PlayerStatisticsUI>(this), playerId] {
        return self && self->currentPlayerId == playerId; // no other player was opened in the meantime
    };
    IPlayerInfoClient::current->GetPlayerInfo(
        playerId,
        [this, isAwaited](const IPlayerInfoClient::Rows& rows) {
            if (!isAwaited())
                return;
            EndLoading();
            // A player without rows keeps the unknown values that Open has set.
            if (!rows.empty())
                ShowStatistics(PlayerStatisticsSummary(rows));
        },
        [this, isAwaited] {
            if (!isAwaited())
                return;
            currentPlayerId.clear(); // the next visit asks again
            EndLoading();
            // A player who has already closed the panel isn't told about the failure.
            if (GetObject().IsActiveInTree())
                TellPlayer("Could not load the leaderboard, please try again later!");
        });
}

void PlayerStatisticsUI::EndLoading()
{
    // Resets the flag as well, so a second call, such as from OnDisabled after an answer, doesn't
    // hide a sign that others have opened since.
    if (std::exchange(showsLoading, false))
        SmallLoadingUI::Instance()->HideLoading();
}

void PlayerStatisticsUI::ShowUnknownStatistics()
{
    for (const Ref<Label>& label : {totalPPTxt, maxPPOfSongTxt, favoriteSongTxt})
        label->SetText(UnknownName);
}

void PlayerStatisticsUI::ShowStatistics(const PlayerStatisticsSummary& summary)
{
    totalPPTxt->SetText(summary.totalPP != 0 ? std::to_string(summary.totalPP) : UnknownName);
    // Both -1, for no record, and 0 are shown as unknown. A song "Dawn" with 320 gives "Dawn -
    // 320".
    maxPPOfSongTxt->SetText(summary.maxPP > 0 ? summary.maxPPSongName + " - " + std::to_string(summary.maxPP)
                                              : UnknownName);
    // Needs no test, because the name itself starts as UnknownName.
    favoriteSongTxt->SetText(summary.favoriteSongName);
}

} // namespace rvx
