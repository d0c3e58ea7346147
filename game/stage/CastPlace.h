/// The three parts of a stage's cast, and how singers go from one stage to another.
#pragma once

#include "game/stage/MapData.h"

namespace rvx {

struct CastPlace {
    engine::Ref<Character> MapData::* singer = nullptr; ///< who sings
    MapData::Characters MapData::* all = nullptr;       ///< who may take over, too
    CharacterRole role = CharacterRole::Boyfriend;
};
inline constexpr CastPlace PlayerPlace{&MapData::myPlayer, &MapData::myPlayers, CharacterRole::Boyfriend};
inline constexpr CastPlace OpponentPlace{&MapData::opPlayer, &MapData::opPlayers, CharacterRole::Opponent};
inline constexpr CastPlace GirlfriendPlace{&MapData::girlFriendPlayer, &MapData::girlFriendPlayers,
                                           CharacterRole::Girlfriend};
inline constexpr CastPlace CastPlaces[] = {PlayerPlace, OpponentPlace, GirlfriendPlace};

/// Whoever stands there on the stage leaves. Those who come keep their names, by which a song calls them.
void BringSingers(MapData& stage, MapData& from, const CastPlace& place);

} // namespace rvx
