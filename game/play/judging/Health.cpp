// Gains and losses of the player's health.
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

bool GameController::IsUnDying() { return musicController->GetCurrentTimePlay() < undyingUntilTime; }

// Protection ends the call early, so a prevented loss generates no lucky item either. Damage from
// the opponent's hits goes straight to the health bar and doesn't pass these checks.
void GameController::DecreaseHP(float amount, int minRemain)
{
    ILuckyItems* items = ILuckyItems::current.Get();
    if (notDie || IsUnDying() || (items && items->IsNotLoseHpWhenMissNote()))
        return;
    healthBar->Decrease(amount, minRemain);
    if (amount > 0 && items)
        items->GenerateLuckyItem(LuckyItemType::DuzorAvoz);
}

namespace {

using Values = const float MapDataConfig::* [4];

/// Returns the value for the difficulty, or `fallback` if that value is -1.
float Configured(const MapDataConfig& config, const Values& values, Difficulty difficulty, int fallback)
{
    // The difficulty is used as an index without a check, so callers must test it with IsKnown
    // first. Only -1 means "not set": with a fallback of 5, -1 gives 5, but 0 stays 0 and costs no
    // health.
    const float value = config.*values[size_t(difficulty)];
    return value == -1 ? float(fallback) : value;
}

bool IsKnown(Difficulty difficulty) { return difficulty >= Difficulty::easy && difficulty <= Difficulty::hell; }

} // namespace

void GameController::ResetHpReduceWhenMissNote(Difficulty difficulty)
{
    // The order must match the values of Difficulty, because Configured picks the entry by number.
    constexpr Values Damage = {
        &MapDataConfig::damageReceivedWhenMissNoteEasy, &MapDataConfig::damageReceivedWhenMissNoteNormal,
        &MapDataConfig::damageReceivedWhenMissNoteHard, &MapDataConfig::damageReceivedWhenMissNoteHell};
    // An unknown difficulty leaves the previous damage in place.
    if (IsKnown(difficulty))
        damageReceivedWhenMissNote =
            Configured(mapData->mapDataConfig, Damage, difficulty, GameConfig::HEALTH_DESCREASE_AMOUNT);
}

void GameController::ResetHPReduceWhenPressWrongNote(Difficulty difficulty)
{
    constexpr Values Damage = {
        &MapDataConfig::damageReceivedWhenPressWrongNoteEasy, &MapDataConfig::damageReceivedWhenPressWrongNoteNormal,
        &MapDataConfig::damageReceivedWhenPressWrongNoteHard, &MapDataConfig::damageReceivedWhenPressWrongNoteHell};
    // The value for the difficulty comes first, then that of the stage, then the general one. With
    // -1 for the difficulty and 7 for the stage, the damage is 7; if both are -1, it is
    // HEALTH_DESCREASE_AMOUNT.
    const int ofStage = mapData->hpReduceWhenPressWrong;
    if (IsKnown(difficulty))
        damageReceivedWhenPressWrongNote = Configured(mapData->mapDataConfig, Damage, difficulty,
                                                      ofStage == -1 ? GameConfig::HEALTH_DESCREASE_AMOUNT : ofStage);
}

// Health below zero counts as empty: 30 of 120 gives 0.25, and -5 gives 0. A missing bar or a
// maximum of 0 also gives 0, which avoids a division by zero.
float GameController::HealthShare() const
{
    return healthBar && healthBar->MAX_HEALTH > 0 ? std::max(0.0f, healthBar->currentHealth) / healthBar->MAX_HEALTH
                                                  : 0;
}

void GameController::OnUpdateHealthBar()
{
    if (!mapData)
        return;
    for (const Ref<GameHealthChangeEventHandler>& handler : mapData->listGameHealthChangeHandlers)
        if (handler && handler->GetObject().IsActiveInTree())
            handler->OnGameValueChange(HealthShare());
}

static void Tint(Ref<Image> part, Ref<Character> singer)
{
    if (part && singer && singer->isCustomHealthBarColor)
        part->color = singer->healthBarColor;
}

void GameController::LoadCustomCharacterHealthBar(CharacterRef player, CharacterRef opponent)
{
    Tint(healthBar->myHealthImage, player);
    Tint(healthBar->opHealthImage, opponent);
    // Compared only after both tints, since these may make the colours equal. The factors darken
    // the opponent's side: white becomes (0.55, 0.5, 0.7).
    const Ref<Image> mine = healthBar->myHealthImage, other = healthBar->opHealthImage;
    if (mine && other && mine->color == other->color) // for example if both sides have the same singer
        other->color = other->color * Color{0.55f, 0.5f, 0.7f};
}

} // namespace rvx
