/// Where its parts lie while an element is narrow, as a card among others in a row. Broad again, they lie as before.
///
///     +NarrowLook  below=800  without=[Arrow]  places=[{part=Name  margin=[180 96 24 10]}]
#pragma once

#include "engine/object/Component.h"
#include "game/ui/layout/OtherPlace.h"

#include <vector>

namespace rvx {

class NarrowLook : public engine::Component {
public:
    void Describe(engine::Describer&);

    float below = 800; ///< units: broader ones have their usual look
    std::vector<OtherPlace> places;
    std::vector<engine::Ref<engine::Object>> without; ///< parts for which there is no room

    void OnCreated() override;

private:
    void Arrange();

    bool isNarrow = false;
};

} // namespace rvx
