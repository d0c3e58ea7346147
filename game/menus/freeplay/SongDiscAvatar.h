/// Finds the picture for a song by a part of its name.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace rvx {

class SongDiscAvatar : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<SongDiscAvatar> ins;

    std::vector<std::string> listId;
    std::vector<engine::SpriteRef> listAvatar; ///< one for each id; the first is also the default

    engine::SpriteRef getAvatar(std::string_view text) const;
};

} // namespace rvx
