/*
 * Keeps a whole-number health value and fires the triggers whose ranges contain it, at the start
 * and after each change. Change goes through SetHP, which limits the value and ends the play at 0,
 * while RecoverFull works whether or not the song is playing.
 */
#include "game/play/judging/PlayerHealth2.h"

#include "engine/object/Describe.h"
#include "game/play/GameController.h"

#include <algorithm>

namespace rvx {

DESCRIBE(PlayerHealthChange) { FIELDS(minHealth, maxHealth, animationTrigger) }

DESCRIBE(PlayerHealth2)
{
    FIELDS(maxHealth, currentHealth, listHealthChangeTrigger)
    OPEN(Change, SetHP, RecoverFull)
    OPEN_CLASS()
}

void PlayerHealth2::OnStarted()
{
    ins = this;
    CheckHealthTriggers();
}

void PlayerHealth2::Change(int delta) { SetHP(currentHealth + delta); }

void PlayerHealth2::SetHP(int value)
{
    if (!GameController::THIS || !GameController::THIS->isPlaying())
        return;
    // The inner max keeps the upper limit from falling below 0, for which std::clamp is undefined.
    currentHealth = std::clamp(value, 0, std::max(maxHealth, 0));
    CheckHealthTriggers();
    if (currentHealth < 1)
        GameController::THIS->PreGameOver();
}

void PlayerHealth2::RecoverFull()
{
    currentHealth = maxHealth;
    CheckHealthTriggers();
}

void PlayerHealth2::CheckHealthTriggers()
{
    for (const PlayerHealthChange& range : listHealthChangeTrigger)
        if (range.minHealth <= currentHealth && currentHealth <= range.maxHealth && range.animationTrigger)
            range.animationTrigger->Trigger();
}

} // namespace rvx
