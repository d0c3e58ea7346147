/// Finds the boyfriend, the opponent and the girlfriend of a stage, even if the player sings as the opponent.
#pragma once

#include "game/data/LevelState.h"
#include "game/stage/CastPlace.h"

namespace rvx {

/// The members of MapData that belong to a role, and the function that gives the role to another character.
struct StageRole : CastPlace {
    explicit StageRole(CharacterRole role) : CastPlace(GirlfriendPlace)
    {
        if (role == CharacterRole::Girlfriend)
            return;
        const bool isSwapped = ILevelState::current && ILevelState::current->IsSwapCharacter();
        const bool isMine = (role == CharacterRole::Boyfriend) != isSwapped;
        static_cast<CastPlace&>(*this) = isMine ? PlayerPlace : OpponentPlace;
        change = role == CharacterRole::Boyfriend ? &MapData::ChangeMyPlayerInMap : &MapData::ChangeOpPlayerInMap;
    }

    void (MapData::*change)(engine::Ref<engine::Object>) = &MapData::ChangeGirlfriendInMap;
};

} // namespace rvx
