/// Short buzzes that fingers feel: on this side of the glass those of a game pad, if there is one.
#pragma once

namespace engine {

struct Haptics {
    static void LightImpact();
};

} // namespace engine
