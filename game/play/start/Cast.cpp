// Puts the singers on the stage: those whom the player has chosen, else those of the song, else the stage's own. They
// join the beat.
#include "engine/object/World.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/play/GameController.h"
#include "game/play/start/ChosenLook.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// What belongs to one of the three roles.
struct GameController::Role {
    CharacterRole role;
    LookSlot look;
    CharacterLoaderRef (SelectedCharacterResource::*resource)();
    CharacterRef MapData::* slot;
    MapData::Characters MapData::* list;
    bool (PlayerSettingStorage::*isChosen)() const;
};

static constexpr auto Settings = [] { return &ApplicationStorageFactory::Instance().PlayerSettingStorage; };

Routine GameController::LoadMyPlayer(MapRef songMap)
{
    const Role role{CharacterRole::Boyfriend,
                    &CustomObjectCacheManager::boyfriend,
                    &SelectedCharacterResource::Boyfriend,
                    &MapData::myPlayer,
                    &MapData::myPlayers,
                    &PlayerSettingStorage::HasCustomBoyfriend};
    co_await LoadRole(role, songMap);
}

Routine GameController::LoadGFPlayer(MapRef songMap)
{
    const Role role{
        CharacterRole::Girlfriend,  &CustomObjectCacheManager::girlfriend, &SelectedCharacterResource::Girlfriend,
        &MapData::girlFriendPlayer, &MapData::girlFriendPlayers,           &PlayerSettingStorage::HasCustomGirlfriend};
    if (!mapData->girlFriendPlayer)
        co_return;
    co_await LoadRole(role, songMap);
    co_await LoadPictures(mapData->girlFriendPlayers);
}

Routine GameController::LoadOPPlayer(MapRef songMap)
{
    const Role role{CharacterRole::Opponent,
                    &CustomObjectCacheManager::opponent,
                    &SelectedCharacterResource::Opponent,
                    &MapData::opPlayer,
                    &MapData::opPlayers,
                    &PlayerSettingStorage::HasCustomOpponent};
    co_await LoadRole(role, songMap);
    co_await LoadPictures(mapData->opPlayers);
}

Routine GameController::LoadPictures(std::vector<CharacterRef> characters)
{
    for (CharacterRef character : characters)
        if (character)
            co_await character->LoadCharacterResource();
}

Routine GameController::LoadRole(Role role, MapRef songMap)
{
    CharacterRef standing = (*mapData).*role.slot;
    if ((Settings()->*role.isChosen)() && mapData->isAllowChangeCharacter && standing) {
        standing->GetObject().SetActive(false);
        ObjectRef chosen;
        auto take = [&chosen](ObjectRef found) { chosen = found; };
        co_await UseLook(role.look, take);
        if (chosen)
            co_await EnterStage(role, chosen);
    } else if (songMap && (*songMap).*role.slot && standing) {
        TakeFromSongMap(role, (*songMap).*role.slot);
    }
    if (CharacterRef singer = (*mapData).*role.slot)
        singer->GetObject().SetActive(true);
}

/// Figures that load their pictures stay invisible until these are there.
Routine GameController::EnterStage(Role role, ObjectRef chosen)
{
    ObjectRef copy = Instantiate(chosen);
    CharacterRef character = copy->Get<Character>();
    if (!character) {
        Destroy(copy);
        co_return;
    }
    if (character->GetArt() == Character::Art::Gif) {
        copy->transform.SetLocalScale({});
        co_await character->LoadCharacterResource();
    }
    character->characterResource = (SelectedCharacterResource::Instance().*role.resource)()->Resource();
    mapData->ChangeCharacterInfo((*mapData).*role.slot, character, role.role);
}

void GameController::TakeFromSongMap(Role role, CharacterRef arriving)
{
    CharacterRef& slot = (*mapData).*role.slot;
    const CharacterRef standing = slot;
    if (MapData::IsValidCharacterFormat(*arriving) && MapData::IsValidCharacterFormat(*standing))
        return mapData->ChangeCharacterInfo(standing, arriving, role.role);
    MapData::Characters& list = (*mapData).*role.list;
    std::erase(list, standing);
    mapData->SwapCharacter(arriving, standing, true);
    DestroyNow(&standing->GetObject());
    slot = arriving;
    if (std::find(list.begin(), list.end(), arriving) == list.end())
        list.push_back(arriving);
}

// The beat

/// Each once: the ticker passes over who is there already, and over what isn't there.
static std::vector<Ref<Object>> Dancers(const MapData& map)
{
    std::vector<Ref<Object>> found;
    auto add = [&found](const Ref<Character>& character) {
        if (character)
            found.push_back(&character->GetObject());
    };
    add(map.myPlayer);
    add(map.opPlayer);
    for (const MapData::Characters* list : {&map.myPlayers, &map.opPlayers})
        for (const Ref<Character>& character : *list)
            add(character);
    found.push_back(&map.GetObject());
    found.insert(found.end(), map.listTick.begin(), map.listTick.end());
    add(map.girlFriendPlayer);
    for (const Ref<Character>& character : map.girlFriendPlayers)
        add(character);
    return found;
}

void GameController::AddTick(MapRef map) { musicController->AddRange(Dancers(*map)); }

void GameController::RemoveTick(MapRef map)
{
    for (const ObjectRef& dancer : Dancers(*map))
        musicController->Remove(dancer);
}

} // namespace rvx
