/// Shows a part of a screen only in one game mode, or only in all others.
#pragma once

#include "engine/object/Component.h"
#include "game/data/GameMode.h"

namespace rvx {

class ShownInMode : public engine::Component {
public:
    void Describe(engine::Describer&);

    GameMode mode = GameMode::FreePlay;
    bool isHidden = false;  ///< hidden in this mode, shown in all others
    bool isForKeys = false; ///< hidden while the player uses touch
    engine::Ref<engine::Object> part;

    void OnEnabled() override;
};

} // namespace rvx
