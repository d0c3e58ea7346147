/*
 * Follows a boost from the choice to its use. The choice is held in flags, TakeChosen copies it
 * into the list of the coming play, and UseUp clears the flags and lowers the stored counts. Works
 * looks at that list and not at the flags, so a boost keeps its effect for the rest of the play
 * after it was used up.
 */
#include "game/progress/BoostEffectState.h"

#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace rvx {

using enum BoostItemType;

// SpeedDown and SpeedUp are left out, so TakeChosen doesn't add them to a play and UseUp doesn't
// charge for them.
constexpr BoostItemType Sold[] = {Health, GhostTap, DuzorAvoz, Speed};

bool& BoostEffectState::IsChosen(BoostItemType type)
{
    switch (type) {
    case Health:
        return isHealthBoost;
    case SpeedDown:
        return isSpeedDownBoost;
    case SpeedUp:
        return isSpeedUpBoost;
    case GhostTap:
        return isGhostTapBoost;
    case DuzorAvoz:
        return isDuzorAvozBoost;
    default:
        return isSpeedBoost;
    }
}

int BoostEffectState::CountLeft(BoostItemType type)
{
    // The flag counts as 0 or 1: of 3 stored boosts, 2 are left while one is chosen. With none
    // stored, the result is 0 and not -1.
    return std::max(PlayerDataPrefs::GetBoostItemCount(type) - IsChosen(type), 0);
}

bool BoostEffectState::HelpsInMode(BoostItemType type)
{
    ModeChoice& modeChoice = *ModeChoice::ins;
    if (modeChoice.Rules().songs == ModeSongs::WebGames || modeChoice.Rules().kind == ModeKind::SingerTest)
        return false;
    switch (type) {
    case Health:
        return !modeChoice.Rules().Has(GameModeRules::NoHearts);
    case GhostTap:
        return modeChoice.HasGhostTappingItem();
    case DuzorAvoz:
        return modeChoice.HasDuzorAvozBoostItem();
    default:
        return true;
    }
}

void BoostEffectState::ResetBoosts()
{
    for (BoostItemType type : {Health, SpeedDown, SpeedUp, GhostTap, DuzorAvoz, Speed})
        IsChosen(type) = false;
}

void BoostEffectState::TakeChosen()
{
    std::ranges::copy_if(Sold, std::back_inserter(ComingPlay::ins->boosts), IsChosen);
}

void BoostEffectState::BeginPlay()
{
    // UseUp has cleared the flags of the boosts it charged for, so these leave the list here.
    // Boosts that had no effect are still chosen and stay in it.
    std::erase_if(ComingPlay::ins->boosts, [](BoostItemType type) { return !IsChosen(type); });
}

/// A speed of 1 has no effect. Boosts other than speed have none in automatic plays.
bool BoostEffectState::Works(BoostItemType type)
{
    if (!ComingPlay::ins || !std::ranges::count(ComingPlay::ins->boosts, type) || !HelpsInMode(type))
        return false;
    if (type == Speed)
        return speedBoostRate != 1;
    return !ComingPlay::ins->isBotPlay;
}

void BoostEffectState::UseUp()
{
    // Works has to be asked before the exchange, or a boost without effect in this play would lose
    // its flag. The exchange lets a second call find false and charge nothing.
    for (BoostItemType type : Sold)
        if (Works(type) && std::exchange(IsChosen(type), false))
            PlayerDataPrefs::SetBoostItemCount(type, std::max(PlayerDataPrefs::GetBoostItemCount(type) - 1, 0));
}

float BoostEffectState::GetHealthRate() { return Works(Health) ? GameConfig::BOOST_HEALTH_RATE : 1; }
float BoostEffectState::GetSpeedRate() { return Works(Speed) ? speedBoostRate : 1; }

} // namespace rvx
