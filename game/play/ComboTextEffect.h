/// Shows how many notes were hit in a row.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/SpriteRenderer.h"

#include <vector>

namespace rvx {

class ComboTextEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container;                       ///< of the digits: its scale shows and hides them
    std::vector<engine::Ref<engine::SpriteRenderer>> numSprites; ///< from the left
    std::vector<engine::SpriteRef> numSpritesSource;             ///< 0 to 9
};

} // namespace rvx
