/// Shows a part of a screen only while it is about one mode of play, or in all others.
#pragma once

#include "engine/object/Component.h"
#include "game/data/GameMode.h"

namespace rvx {

class ShownInMode : public engine::Component {
public:
    void Describe(engine::Describer&);

    GameMode mode = GameMode::FreePlay;
    bool isHidden = false;  ///< in this mode, and shown in the others
    bool isForKeys = false; ///< not for who uses fingers
    engine::Ref<engine::Object> part;

    void OnEnabled() override;
};

} // namespace rvx
