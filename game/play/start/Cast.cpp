// Puts the singers on the stage: those whom the player has chosen, else those of the song, else the stage's own. They
// join the beat.
#include "engine/object/World.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/play/start/ChosenLook.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

/// What belongs to one of the three roles.
struct Role {
    CharacterRole role;
    LookSlot look;
    CharacterLoaderRef (SelectedCharacterResource::*resource)();
    Ref<Character> MapData::* slot;
    MapData::Characters MapData::* list;
    bool (PlayerSettingStorage::*isChosen)() const;
};

constexpr auto Settings = [] { return &ApplicationStorageFactory::Instance().PlayerSettingStorage; };

/// Figures that load their pictures stay invisible until these are there.
Routine EnterStage(Ref<MapData> stage, Role role, Ref<Object> chosen)
{
    Ref<Object> copy = Instantiate(chosen);
    Ref<Character> character = copy->Get<Character>();
    if (!character) {
        Destroy(copy);
        co_return;
    }
    if (character->GetArt() == Character::Art::Gif) {
        copy->transform.SetLocalScale({});
        co_await character->LoadCharacterResource();
    }
    character->characterResource = (SelectedCharacterResource::Instance().*role.resource)()->Resource();
    stage->ChangeCharacterInfo((*stage).*role.slot, character, role.role);
}

void TakeFromSongMap(MapData& stage, Role role, Ref<Character> arriving)
{
    Ref<Character>& slot = (stage).*role.slot;
    const Ref<Character> standing = slot;
    if (MapData::IsValidCharacterFormat(*arriving) && MapData::IsValidCharacterFormat(*standing))
        return stage.ChangeCharacterInfo(standing, arriving, role.role);
    MapData::Characters& list = (stage).*role.list;
    std::erase(list, standing);
    stage.SwapCharacter(arriving, standing, true);
    DestroyNow(&standing->GetObject());
    slot = arriving;
    if (std::find(list.begin(), list.end(), arriving) == list.end())
        list.push_back(arriving);
}

Routine LoadRole(Ref<MapData> stage, Role role, Ref<MapData> songMap)
{
    Ref<Character> standing = (*stage).*role.slot;
    if ((Settings()->*role.isChosen)() && stage->isAllowChangeCharacter && standing) {
        standing->GetObject().SetActive(false);
        Ref<Object> chosen;
        auto take = [&chosen](Ref<Object> found) { chosen = found; };
        co_await UseLook(role.look, take);
        if (chosen)
            co_await EnterStage(stage, role, chosen);
    } else if (songMap && (*songMap).*role.slot && standing) {
        TakeFromSongMap(*stage, role, (*songMap).*role.slot);
    }
    if (Ref<Character> singer = (*stage).*role.slot)
        singer->GetObject().SetActive(true);
}

Routine LoadPictures(std::vector<Ref<Character>> characters)
{
    for (Ref<Character> character : characters)
        if (character)
            co_await character->LoadCharacterResource();
}

const Role Boyfriend{CharacterRole::Boyfriend,
                     &CustomObjectCacheManager::boyfriend,
                     &SelectedCharacterResource::Boyfriend,
                     &MapData::myPlayer,
                     &MapData::myPlayers,
                     &PlayerSettingStorage::HasCustomBoyfriend};
const Role Girlfriend{
    CharacterRole::Girlfriend,  &CustomObjectCacheManager::girlfriend, &SelectedCharacterResource::Girlfriend,
    &MapData::girlFriendPlayer, &MapData::girlFriendPlayers,           &PlayerSettingStorage::HasCustomGirlfriend};
const Role Opponent{CharacterRole::Opponent,
                    &CustomObjectCacheManager::opponent,
                    &SelectedCharacterResource::Opponent,
                    &MapData::opPlayer,
                    &MapData::opPlayers,
                    &PlayerSettingStorage::HasCustomOpponent};

} // namespace

Routine GameController::LoadMyPlayer(MapRef songMap) { co_await LoadRole(mapData, Boyfriend, songMap); }

Routine GameController::LoadGFPlayer(MapRef songMap)
{
    if (!mapData->girlFriendPlayer)
        co_return;
    co_await LoadRole(mapData, Girlfriend, songMap);
    co_await LoadPictures(mapData->girlFriendPlayers);
}

Routine GameController::LoadOPPlayer(MapRef songMap)
{
    co_await LoadRole(mapData, Opponent, songMap);
    co_await LoadPictures(mapData->opPlayers);
}

Routine LoadChosenSingers(Ref<MapData> stage)
{
    for (const Role* role : {&Boyfriend, &Girlfriend, &Opponent})
        if (stage && (Settings()->*role->isChosen)())
            co_await LoadRole(stage, *role, {});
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
