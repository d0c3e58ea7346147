/// The picture of whoever sang the player's part, glad or sad.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class SingerPortrait : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string mood; ///< "-win", "-lose" or nothing: ends the name of the picture

    void OnCreated() override;
};

} // namespace rvx
