/// Keeps what screens show of the player up to date, wherever it changes:
///
///     PlayerInfoController::Instance().UpdatePlayerCoin();
#pragma once

#include "engine/graphics/Sprite.h"
#include "game/core/Singleton.h"

#include <functional>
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

class PlayerInfoController : public Singleton<PlayerInfoController> {
public:
    using Display = engine::Ref<IPlayerInfoDisplay>;

    void Describe(engine::Describer&);

    void Register(Display display);
    void Unregister(Display display);
    void UpdatePlayerCoin(); ///< after each change of the balance
    void UpdatePlayerInfo();

    /// The first icon of the catalogue when none has this id.
    void GetAvatarIcon(const std::string& avatarId, std::function<void(engine::SpriteRef)> onSuccess) const;

    static bool IsPlayerInfoCloudEnable();

private:
    void TellAll(void (IPlayerInfoDisplay::*update)());

    std::vector<Display> listeners;
};

} // namespace rvx
