/// What other subjects do for a play. Each of them enters itself; the play goes on without those that are missing.
#pragma once

#include "engine/object/Managed.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Object;
}

namespace rvx {

class MusicPlayer;
struct GachaItemData;

/// The items that a won song brings.
class ISongItems {
public:
    virtual ~ISongItems() = default;
    /// Draws some and gives them to the player.
    virtual std::vector<std::shared_ptr<GachaItemData>> Grant() = 0;

    static inline engine::Ref<ISongItems> current;
};

/// Songs whose sound comes from a video.
class IMusicVideos {
public:
    virtual ~IMusicVideos() = default;
    virtual engine::Ref<MusicPlayer> AddPlayer(engine::Object& musicController) = 0;

    static inline engine::Ref<IMusicVideos> current;
};

} // namespace rvx
