/// Opens the song list for landscape. Also sets the game mode, because the button that opens this panel doesn't.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class LandscapeSongs : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> songs;

    void OnEnabled() override;
};

} // namespace rvx
