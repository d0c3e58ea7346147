/// The return key presses what the arrow keys have marked, else the bright button of a screen or window, like a finger,
/// also while a line is typed there. It must be the only one outside of lists, and a finger could reach it: what lies
/// behind a window isn't meant. Nobody pays by habit: a button with the picture of a price has to be marked. One for
/// the whole program says which look is the bright one, and which pictures stand for a price.
///
///     Keys
///         +ReturnKey  look=ui/button/primary  prices=[ui/item/coin]
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

class Button;
class Control;

class ReturnKey : public Component {
public:
    void Describe(Describer&);

    SpriteRef look;                              ///< of bright buttons
    std::vector<SpriteRef> prices;               ///< on buttons that cost something
    static inline bool isTypedElsewhere = false; ///< in something that has fields of its own

    /// What it presses while nothing is marked.
    Ref<Button> BrightButton() const;
    bool HasPrice(const Control& control) const;

    void OnCreated() override;

private:
    void Press() const;
};

} // namespace engine
