/// Keeps what screens show of the player up to date, wherever it changes:
///
///     PlayerInfoController::Instance().UpdatePlayerCoin();
///
/// Counts the plays of each song: PlayCounts.cpp.
#pragma once

#include "engine/base/Result.h"
#include "engine/graphics/Sprite.h"
#include "game/core/Singleton.h"
#include "game/data/PlayerPPData.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace rvx {

/// Shows the player's coins or name. Registers itself when it starts.
class IPlayerInfoDisplay {
public:
    virtual ~IPlayerInfoDisplay() = default;
    virtual void UpdateCoinInfo() = 0;
    virtual void UpdateInfo() = 0;
};

class PlayerInfoController : public NewestSingleton<PlayerInfoController> {
public:
    using Display = engine::Ref<IPlayerInfoDisplay>;

    void Describe(engine::Describer&);

    void Register(Display display);
    void Unregister(Display display);
    void UpdatePlayerCoin(); ///< after each change of the balance
    void UpdatePlayerInfo();

    /// A singer's icon: the first one when none has this id. Pictures of players' own ("custom...") are fetched once,
    /// and may fail.
    void GetAvatarIcon(const std::string& avatarId, std::function<void(engine::SpriteRef)> onSuccess,
                       std::function<void()> onFailure = {});
    static std::string MakeCustomAvatarPath(const std::string& avatarId);

    static bool IsPlayerInfoCloudEnable();

    // Plays, in the order in which the songs were first played. Here `pp` is how many.
    static std::string NumTimePlaySongTableKey();
    static void CountTimePlaySong(const std::string& songId);
    static ListPlayerPPData GetNumTimePlaySongData();
    static engine::Outcome SetListTimePlaySongData(const ListPlayerPPData& counts);
    static std::optional<PlayerPPData> GetSongPlayMost(); ///< of several the one that was counted first

private:
    void TellAll(void (IPlayerInfoDisplay::*update)());

    std::vector<Display> listeners;
};

} // namespace rvx
