/// Updates the player's coins and name on all screens that show them. Call it after each change:
///
///     PlayerInfoController::Instance().UpdatePlayerCoin();
///
/// Also counts the plays of each song, in PlayCounts.cpp.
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
    void UpdatePlayerCoin(); ///< call it after each change of the balance
    void UpdatePlayerInfo();

    /// Passes the icon with this id to onSuccess: a singer's icon, or the first singer's if none has this id. Players'
    /// own pictures ("custom...") are downloaded if they have no file yet, which may fail.
    void GetAvatarIcon(const std::string& avatarId, std::function<void(engine::SpriteRef)> onSuccess,
                       std::function<void()> onFailure = {});
    static std::string MakeCustomAvatarPath(const std::string& avatarId);

    static bool IsPlayerInfoCloudEnable();

    // Numbers of plays, in the order in which the songs were first played. Here the field `pp` holds this number.
    static std::string NumTimePlaySongTableKey();
    static void CountTimePlaySong(const std::string& songId);
    static ListPlayerPPData GetNumTimePlaySongData();
    static engine::Outcome SetListTimePlaySongData(const ListPlayerPPData& counts);
    /// The song that was played most often. If several have the same number, the one that was played first.
    static std::optional<PlayerPPData> GetSongPlayMost();

private:
    void TellAll(void (IPlayerInfoDisplay::*update)());

    std::vector<Display> listeners;
};

} // namespace rvx
