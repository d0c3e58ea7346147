/// What stored data needs to know of the player's present choices. The level controller, which stands far above, tells.
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/Managed.h"
#include "game/data/GameMode.h"

#include <string_view>
#include <vector>

namespace rvx {

class ILevelState {
public:
    struct SongIds {
        std::string_view song, week;
    };

    virtual ~ILevelState() = default;
    virtual std::string_view EventId() const = 0; ///< "" outside events
    virtual Difficulty GetDifficulty() const = 0;
    virtual GameMode GetGameMode() const { return GameMode::FreePlay; }
    virtual bool IsSwapCharacter() const { return false; }             ///< the player sings the opponent's part
    virtual engine::DateTime NewSongCreatedDate() const { return {}; } ///< songs from then on count as new
    virtual std::vector<SongIds> ListedSongs() const = 0;
    virtual void SetCurrentScore(int score) = 0;

    /// The controller enters itself when it is created.
    static inline engine::Ref<ILevelState> current;
};

} // namespace rvx
