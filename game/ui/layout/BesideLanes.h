/// A window over a song, which lies beside the lanes and as high as the screen where there is room for it: what it
/// changes stays in view. In a narrow window it lies over them.
#pragma once

#include "game/ui/layout/LeastSize.h"
#include "game/ui/layout/OtherPlace.h"

#include <vector>

namespace rvx {

class BesideLanes : public LeastSize {
public:
    void Describe(engine::Describer&);

    std::vector<OtherPlace> places; ///< of its parts, beside the lanes

protected:
    engine::Rect Room() override;

private:
    bool isBeside = false;
};

} // namespace rvx
