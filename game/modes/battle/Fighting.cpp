// The even loops: each singer attacks once.
#include "engine/motion/TransformTweens.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/data/DebugLog.h"
#include "game/modes/battle/MusicBattleGameController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// The order matters. ATTACKING comes first, because it makes CanPickCharacter refuse clicks on
// cards. AutoPlaceDeckCharacters calls PickCharacter directly, so it still works, and it runs
// before PlanAttacks so that the singers it places take part in this phase.
void MusicBattleGameController::StartAttackPhase()
{
    gameState = BattleState::ATTACKING;
    gameUI->ShowPhase(true, battleMusicLoopController->TIME_LOOP);
    DebugLog::Log("Attack phase");
    iconHand->SetActive(false);
    AutoPlaceDeckCharacters();
    Start(this, PlayAttacks(PlanAttacks()));
}

MusicBattleGameController::Attacks MusicBattleGameController::PlanAttacks()
{
    Slots attackers;
    EachSlot([&attackers](BattleCharacterSlot& slot) {
        if (slot.character)
            attackers.push_back(&slot);
    });
    // Fastest first. The sort is stable, so singers of equal speed keep the order of EachSlot: the
    // player's places before the enemy's, and each side by its index in the list.
    std::ranges::stable_sort(attackers, std::greater(),
                             [](const SlotRef& slot) { return slot->character->musicBattleCharacter->speed; });
    Attacks attacks;
    for (const SlotRef& attacker : attackers) {
        // Checked again for each attacker, because the attacks planned before it have already
        // changed the health of singers.
        if (!attacker->HasLiving())
            continue;
        const SlotRef target =
            FindTarget(attacker->slotIndex, attacker->isMyPlayer ? listEnemyCharacterSlots : listPlayerCharacterSlots);
        if (!target || !target->HasLiving())
            continue;
        MusicBattleCharacter& struck = *target->character->musicBattleCharacter;
        const int damage = CalculateDamage(*attacker->character->musicBattleCharacter, struck);
        // Health drops while planning, so later attackers choose their targets by the new value.
        // Each attack also stores the health it leaves: two attacks of 4 on a singer with 10 store
        // 6 and 2, and the slider can show both steps although hp is already 2.
        struck.hp -= damage;
        attacks.push_back({attacker, target, attacker->character, target->character, damage, struck.hp});
    }
    return attacks;
}

int MusicBattleGameController::CalculateDamage(const MusicBattleCharacter& attacker, const MusicBattleCharacter& target)
{
    return attacker.attack - target.defense;
}

/// Returns the opposite place if its singer is alive, else the first place with a living singer. Returns null if there
/// is none.
MusicBattleGameController::SlotRef MusicBattleGameController::FindTarget(int slotIndex, const Slots& opposing)
{
    // A negative index becomes a huge number in the cast, so it fails the comparison like an index
    // past the end, and the search below decides.
    if (size_t(slotIndex) < opposing.size() && opposing[size_t(slotIndex)]->HasLiving())
        return opposing[size_t(slotIndex)];
    const auto living = std::ranges::find_if(opposing, [](const SlotRef& slot) { return slot->HasLiving(); });
    return living == opposing.end() ? SlotRef() : *living;
}

// Shows the attacks one after another. Each takes 0.4 seconds, so ten attacks end 4.5 seconds
// after the start, including the first pause. The list is passed by value because the routine goes
// on after its caller has returned.
Routine MusicBattleGameController::PlayAttacks(Attacks attacks)
{
    co_await Seconds(0.5f);
    for (BattleSlotPairing attack : attacks) {
        // Skips attacks whose singers were replaced in the next loop.
        if (attack.attacker->character != attack.attackingSinger || attack.target->character != attack.targetSinger)
            continue;
        auto word = [](bool value) { return value ? "True" : "False"; };
        DebugLog::Log("attacker :: {} isMyPlayer :: {} target :: {} isMyPlayer :: {} damage :: {}",
                      attack.attackingSinger->GetObject().name, word(attack.attacker->isMyPlayer),
                      attack.targetSinger->GetObject().name, word(attack.target->isMyPlayer), attack.damage);
        co_await PlayAttack(attack);
    }
    // Only now, so that the result does not appear before the last attack was shown.
    CheckBattleOver();
}

Routine MusicBattleGameController::PlayAttack(BattleSlotPairing attack)
{
    constexpr float Way = 0.2f;
    const SlotRef attacker = attack.attacker, target = attack.target;
    const Vec3 home = attacker->GetTransform().LocalPosition(), there = target->GetTransform().Position();
    MoveWorld(attacker, there, Way);
    co_await Seconds(Way);
    attacker->PlayAttackEffect(there);
    target->PlayDamageReceived(attack.damage);
    // The place may have got another singer during the approach. The stored health belongs to the
    // planned target, so it must not remove the new singer or move its slider.
    if (target->character == attack.targetSinger) {
        if (attack.targetHp < 1)
            target->DestroyCharacter();
        else if (target->healthSlider)
            SlideTo(target->healthSlider,
                    float(attack.targetHp) / float(attack.targetSinger->musicBattleCharacter->maxHp), Way);
    }
    Move(attacker, home, Way); // relative to the parent, which may have moved with the window
    co_await Seconds(Way);
}

// A side is beaten when it has no living singer on its places and none left to place. The test is
// for less than 1, because AutoPlaceDeckCharacters can take the player's number below 0. The
// player's side is tested first, so if both are beaten, the player loses.
void MusicBattleGameController::CheckBattleOver()
{
    auto living = [](const Slots& slots) {
        return std::ranges::any_of(slots, [](const SlotRef& slot) { return slot->HasLiving(); });
    };
    if (!living(listPlayerCharacterSlots) && numPlayerCharacterAvailable < 1)
        EndBattle(false);
    else if (!living(listEnemyCharacterSlots) && numEnemyCharacterAvailable < 1)
        EndBattle(true);
}

void MusicBattleGameController::EndBattle(bool playerWon)
{
    // From here on, OnLoop starts no more phases, and IsUnderWay returns false.
    gameState = BattleState::GAME_OVER;
    battleMusicLoopController->StopAllMusic();
    gameUI->ShowGameOverPopup(playerWon);
}

} // namespace rvx
