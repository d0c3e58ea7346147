/// Shows a part of a screen only while it is about one mode of play.
#pragma once

#include "engine/object/Component.h"
#include "game/data/GameMode.h"

namespace rvx {

class ShownInMode : public engine::Component {
public:
    void Describe(engine::Describer&);

    GameMode mode = GameMode::FreePlay;
    engine::Ref<engine::Object> part;

    void OnEnabled() override;
};

} // namespace rvx
