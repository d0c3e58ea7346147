#include "game/content/characters/SingerIcons.h"

#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

static const PlayerSettingStorage& Settings() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

static engine::SpriteRef IconOf(const CharacterLoaderRef& chosen, engine::SpriteRef ofSong)
{
    const engine::AssetRef<CharacterResource> singer = chosen ? chosen->Resource() : nullptr;
    const engine::SpriteRef icon = singer ? singer->Icon() : nullptr;
    return icon ? icon : ofSong;
}

engine::SpriteRef OwnSingerIcon(const Song& song)
{
    return Settings().HasCustomBoyfriend()
               ? IconOf(SelectedCharacterResource::Instance().Boyfriend(), song.myCharacterIcon)
               : song.myCharacterIcon;
}

engine::SpriteRef OpponentIcon(const Song& song)
{
    return Settings().HasCustomOpponent()
               ? IconOf(SelectedCharacterResource::Instance().Opponent(), song.opCharacterIcon)
               : song.opCharacterIcon;
}

} // namespace rvx
