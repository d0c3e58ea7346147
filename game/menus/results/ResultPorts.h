/// What other parts of the game do after a song. Each of them enters itself; the result screen goes on without those
/// that are missing.
#pragma once

#include "engine/object/Managed.h"
#include "game/chart/Song.h"

#include <functional>
#include <string>

namespace rvx {

/// Tells players of another program in which the song's week goes on.
class INewVersionNotice {
public:
    virtual ~INewVersionNotice() = default;
    /// Asks first when there is such a program, and goes on when the player stays here.
    virtual void CheckAndShowNewGameVersionPopup(SongRef song, const std::string& url, std::function<void()> goOn) = 0;

    static inline engine::Ref<INewVersionNotice> current;
};

/// A place for pictures that lead to other games and songs.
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
