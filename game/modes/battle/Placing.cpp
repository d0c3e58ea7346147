// The odd loops: both sides place their singers.
#include "engine/base/Random.h"
#include "game/data/DebugLog.h"
#include "game/modes/battle/MusicBattleGameController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void MusicBattleGameController::StartPreparePhase()
{
    gameUI->ShowPhase(false, battleMusicLoopController->TIME_LOOP);
    iconHand->SetActive(true);
    gameState = BattleState::PREPARING;
    DebugLog::Log("Prepare phase");

    const Singers candidates = DrawCandidates(playerData);
    auto next = candidates.begin();
    int left = numPlayerCharacterAvailable;
    for (const CardRef& card : listCharacterDeckUI)
        if (card->isUsed && next != candidates.end() && left-- > 0)
            card->SetCharacter(*next++);
    Start(this, PlaceEnemyCharacters());
    SelectNextSlot();
}

void MusicBattleGameController::SelectNextSlot()
{
    currentSlotSelected = GetEmptySlot(listPlayerCharacterSlots);
    if (currentSlotSelected)
        ShowNextPlace();
    else
        iconHand->SetActive(false); // hidden until the next phase
}

void MusicBattleGameController::ShowNextPlace()
{
    if (currentSlotSelected)
        iconHand->transform.SetPosition(currentSlotSelected->GetTransform().Position());
}

MusicBattleGameController::SlotRef MusicBattleGameController::GetEmptySlot(const Slots& slots)
{
    const auto empty = std::ranges::find_if(slots, [](const SlotRef& slot) { return !slot->HasLiving(); });
    return empty == slots.end() ? SlotRef() : *empty;
}

bool MusicBattleGameController::CanPickCharacter(CardRef card, SlotRef slot) const
{
    return gameState != BattleState::ATTACKING && card->character && slot;
}

void MusicBattleGameController::PickCharacter(CardRef card, SlotRef slot)
{
    slot->SetCharacter(card->character);
    gameUI->UpdateNumPlayerCharacterAvailable(--numPlayerCharacterAvailable);
}

/// Returns singers of this side in random order, at most as many as there are cards. Leaves out singers on the player's
/// unused cards.
MusicBattleGameController::Singers MusicBattleGameController::DrawCandidates(const MusicBattlePlayerData& side) const
{
    Singers candidates = side.listCharacters;
    std::erase_if(candidates, [this](const Ref<LoopCharacter>& singer) {
        return std::ranges::any_of(
            listCharacterDeckUI, [&singer](const CardRef& card) { return !card->isUsed && card->character == singer; });
    });
    Shuffle(candidates);
    candidates.resize(std::min(candidates.size(), listCharacterDeckUI.size()));
    return candidates;
}

Routine MusicBattleGameController::PlaceEnemyCharacters()
{
    co_await Seconds(0.5f);
    const Singers candidates = DrawCandidates(enemyData);
    auto next = candidates.begin();
    for (const SlotRef& slot : listEnemyCharacterSlots)
        if (!slot->character && next != candidates.end() && numEnemyCharacterAvailable > 0) {
            slot->SetCharacter(*next++);
            gameUI->UpdateNumEnemyCharacterAvailable(--numEnemyCharacterAvailable);
        }
}

/// Places the singers of the cards that are left when the time is over, if there are free places. This can exceed the
/// number of singers that are left.
void MusicBattleGameController::AutoPlaceDeckCharacters()
{
    for (const CardRef& card : listCharacterDeckUI) {
        if (card->isUsed || !card->character || !currentSlotSelected)
            continue;
        PickCharacter(card, currentSlotSelected);
        SelectNextSlot();
        card->isUsed = true;
        card->UpdateIconState();
    }
}

} // namespace rvx
