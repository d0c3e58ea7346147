/// The three roles in a stage's cast, and moving singers from one stage to another.
#pragma once

#include "game/stage/MapData.h"

namespace rvx {

struct CastPlace {
    engine::Ref<Character> MapData::* singer = nullptr; ///< the main singer
    MapData::Characters MapData::* all = nullptr;       ///< all characters that can sing for this role
    CharacterRole role = CharacterRole::Boyfriend;
};
inline constexpr CastPlace PlayerPlace{&MapData::myPlayer, &MapData::myPlayers, CharacterRole::Boyfriend};
inline constexpr CastPlace OpponentPlace{&MapData::opPlayer, &MapData::opPlayers, CharacterRole::Opponent};
inline constexpr CastPlace GirlfriendPlace{&MapData::girlFriendPlayer, &MapData::girlFriendPlayers,
                                           CharacterRole::Girlfriend};
inline constexpr CastPlace CastPlaces[] = {PlayerPlace, OpponentPlace, GirlfriendPlace};

/// Replaces the singers of a role on `stage` by those of `from`. The new singers keep their names, because events of
/// their song use them.
void BringSingers(MapData& stage, MapData& from, const CastPlace& place);

} // namespace rvx
