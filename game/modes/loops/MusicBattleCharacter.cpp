/*
 * Registers the battle values of a singer with the object system and rolls new ones, with hp
 * starting full at maxHp.
 */
#include "game/modes/loops/MusicBattleCharacter.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(MusicBattleCharacter) { FIELDS(maxHp, hp, attack, defense, speed) }

void MusicBattleCharacter::RandomParam()
{
    Random& random = SharedRandom();
    hp = maxHp = random.Int(5, 10);
    attack = random.Int(5, 10);
    defense = random.Int(1, 5);
    speed = random.Int(1, 3);
}

} // namespace rvx
