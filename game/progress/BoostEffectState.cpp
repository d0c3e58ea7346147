#include "game/progress/BoostEffectState.h"

#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>
#include <utility>

namespace rvx {

using enum BoostItemType;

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
    return std::max(PlayerDataPrefs::GetBoostItemCount(type) - (IsChosen(type) && !areUsedUp), 0);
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

/// Returns whether the boost has an effect in this play. A speed of 1 has none. Boosts other than speed have none in
/// automatic plays and in the story's lesson.
static bool Helps(BoostItemType type)
{
    if (!BoostEffectState::HelpsInMode(type))
        return false;
    if (type == Speed)
        return BoostEffectState::speedBoostRate != 1;
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    return !ComingPlay::ins->isBotPlay && !(song && IsLessonOfStory(song->id));
}

void BoostEffectState::UseUp()
{
    if (std::exchange(areUsedUp, true))
        return;
    for (BoostItemType type : Sold) {
        if (IsChosen(type) && Helps(type))
            PlayerDataPrefs::SetBoostItemCount(type, std::max(PlayerDataPrefs::GetBoostItemCount(type) - 1, 0));
        else
            IsChosen(type) = false; // this boost stays stored for another play
    }
}

float BoostEffectState::GetHealthRate() { return isHealthBoost && Helps(Health) ? GameConfig::BOOST_HEALTH_RATE : 1; }
float BoostEffectState::GetSpeedRate() { return isSpeedBoost && HelpsInMode(Speed) ? speedBoostRate : 1; }

void BoostEffectState::ResetBoosts()
{
    for (BoostItemType type : {Health, SpeedDown, SpeedUp, GhostTap, DuzorAvoz, Speed})
        IsChosen(type) = false;
    speedBoostRate = 1;
    areUsedUp = false;
}

} // namespace rvx
