/// The boyfriend, the opponent and the girlfriend of a stage, whichever side the player sings.
#pragma once

#include "game/data/LevelState.h"
#include "game/stage/MapData.h"

namespace rvx {

/// Where a stage keeps a part of its cast, and how somebody else takes it over.
struct StageRole {
    explicit StageRole(CharacterRole role)
    {
        if (role == CharacterRole::Girlfriend)
            return;
        const bool isSwapped = ILevelState::current && ILevelState::current->IsSwapCharacter();
        const bool isMine = (role == CharacterRole::Boyfriend) != isSwapped;
        singer = isMine ? &MapData::myPlayer : &MapData::opPlayer;
        all = isMine ? &MapData::myPlayers : &MapData::opPlayers;
        change = role == CharacterRole::Boyfriend ? &MapData::ChangeMyPlayerInMap : &MapData::ChangeOpPlayerInMap;
    }

    engine::Ref<Character> MapData::* singer = &MapData::girlFriendPlayer;
    MapData::Characters MapData::* all = &MapData::girlFriendPlayers;
    void (MapData::*change)(engine::Ref<engine::Object>) = &MapData::ChangeGirlfriendInMap;
};

} // namespace rvx
