/// A song can be played on another song's stage, and with another song's music. These parts are exchanged as a whole:
///
///     music   sound, notes, their difficulty, and events at times of the song: words, zooms, turns
///     talk    dialogs before and after the song; they belong to the chosen song, whatever its music
///     cast    the singers, and who replaces them during the song: BringSingers in game/stage/CastPlace.h
///     stage   everything else: the place, its moving parts, lights and films, and how it changes during a song
#pragma once

namespace rvx {

class MapData;

void BringMusic(MapData& stage, const MapData& from);
/// Moves the dialogs from the other stage to this one.
void MoveDialogs(MapData& stage, MapData& from);

} // namespace rvx
