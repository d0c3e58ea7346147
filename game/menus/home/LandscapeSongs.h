/// Opens the screen of single songs for a lying screen. Its button leaves the mode as it is.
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
