/// The shadow of a character. When several notes come at once, it sings those that the character itself leaves out.
#pragma once

#include "game/stage/characters/Character.h"

namespace rvx {

class SubCharacter : public Character {
public:
    void Describe(engine::Describer&);

    /// Copies the character's current place, size and colour.
    void CopyProperty(const Character& main);
    void SetSortingOrder(int order) override; ///< sets the order of its foremost part
    void OnFrame() override;                  ///< hides it while it isn't singing
};

} // namespace rvx
