/// Shows a portrait of the character that sang the player's part, for example happy or sad.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class SingerPortrait : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string mood; ///< the end of the picture's name: "-win", "-lose" or ""

    void OnCreated() override;
};

} // namespace rvx
