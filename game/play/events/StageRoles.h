/// The boyfriend, the opponent and the girlfriend of a stage, whichever side the player sings.
#pragma once

#include "game/data/LevelState.h"
#include "game/stage/CastPlace.h"

namespace rvx {

/// Where a stage keeps a part of its cast, and how somebody else takes it over.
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
