/// The values of a singer in the music battle.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class MusicBattleCharacter : public engine::Component {
public:
    void Describe(engine::Describer&);

    int maxHp = 0, hp = 0, attack = 0, defense = 0, speed = 0;

    bool IsDead() const { return hp < 1; }
    void RandomParam();
};

} // namespace rvx
