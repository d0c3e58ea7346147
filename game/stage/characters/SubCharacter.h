/// A shadow behind a character, which sings its second notes.
#pragma once

#include "game/stage/characters/Character.h"

namespace rvx {

class SubCharacter : public Character {
public:
    void Describe(engine::Describer&);

    /// Place, size and colour of the character, at this moment.
    void CopyProperty(const Character& main);
    void SetSortingOrder(int order) override; ///< of its foremost part
    void OnFrame() override;                  ///< seen only while it sings
};

} // namespace rvx
