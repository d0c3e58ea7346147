/// A song can be sung on another song's stage, and to another song's music. What belongs to whom:
///
///     music   sound, notes, how hard they are, and what happens at times of the song: words, zooms, turns
///     talk    before and after the song; it goes with the song that was chosen, whatever its music
///     cast    who sings, and who takes over in the song: BringSingers of game/stage/CastPlace.h
///     stage   all else: the place, what moves and shines there, its films, and how it changes during a song
#pragma once

namespace rvx {

class MapData;

void BringMusic(MapData& stage, const MapData& from);
/// The other stage loses it.
void BringTalk(MapData& stage, MapData& from);

} // namespace rvx
