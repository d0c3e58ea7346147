/// Shows for a moment how many notes the player has hit in one turn.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/SpriteRenderer.h"

#include <vector>

namespace rvx {

class ComboTextEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container; ///< parent of the digits; its scale shows and hides them
    std::vector<engine::Ref<engine::SpriteRenderer>> numSprites; ///< from the left; visible digits are centred
    std::vector<engine::SpriteRef> numSpritesSource;             ///< 0 to 9

    void ShowComboText(int number);
    void Preview(int number); ///< doesn't hide the number again

private:
    void SetDigits(int number);
    void Center(size_t first);
    void HideContainer();
};

} // namespace rvx
