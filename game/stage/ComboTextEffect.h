/// Pops up how many notes the player has hit in one turn.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/SpriteRenderer.h"

#include <vector>

namespace rvx {

class ComboTextEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container;                       ///< of the digits: its scale shows and hides them
    std::vector<engine::Ref<engine::SpriteRenderer>> numSprites; ///< from the left; what is shown stands in the middle
    std::vector<engine::SpriteRef> numSpritesSource;             ///< 0 to 9

    void ShowComboText(int number);
    void Preview(int number); ///< stays

private:
    void SetDigits(int number);
    void Center(size_t first);
    void HideContainer();
};

} // namespace rvx
