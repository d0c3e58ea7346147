/// Gives the parts of an element other positions while the element is narrow, for example as a card in a row. When it
/// is wide again, they return to their usual positions.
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

    float below = 800; ///< units; wider elements have their usual look
    std::vector<OtherPlace> places;
    std::vector<engine::Ref<engine::Object>> without; ///< parts that are hidden in narrow elements

    void OnCreated() override;

private:
    void Arrange();

    bool isNarrow = false;
};

} // namespace rvx
