/// Interfaces through which the result screen uses other parts of the game. It also works without those that don't
/// exist.
#pragma once

#include "engine/object/Managed.h"
#include "game/chart/Song.h"

#include <functional>
#include <string>

namespace rvx {

/// Tells players about another program that has a new version of the song's week.
class INewVersionNotice {
public:
    virtual ~INewVersionNotice() = default;
    /// If there is such a program, asks the player whether to open its page. Calls `goOn` if there is none or the
    /// player declines.
    virtual void CheckAndShowNewGameVersionPopup(SongRef song, const std::string& url, std::function<void()> goOn) = 0;

    static inline engine::Ref<INewVersionNotice> current;
};

/// A banner for other games and songs.
class IPromotionBanner {
public:
    virtual ~IPromotionBanner() = default;
    virtual void SetBannerId(std::string id) = 0;
};

/// The ranking by performance points, a panel that opens when its object is activated.
class IPointsRanking {
public:
    virtual ~IPointsRanking() = default;
};

} // namespace rvx
