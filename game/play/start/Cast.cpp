// Puts the singers on the stage: those that the player has chosen, else those of the song, else the stage's own. Adds
// them to the listeners of the beat.
#include "engine/object/World.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/play/stage/Doubles.h"
#include "game/play/start/ChosenLook.h"
#include "game/stage/CastPlace.h"

namespace rvx {

using namespace engine;

namespace {

/// The functions and fields that belong to one of the three roles.
struct Role {
    LookSlot look;
    CharacterLoaderRef (SelectedCharacterResource::*resource)();
    CastPlace place;
    bool (PlayerSettingStorage::*isChosen)() const;
};

constexpr auto Settings = [] { return &ApplicationStorageFactory::Instance().PlayerSettingStorage; };

/// Puts a copy of the chosen character on the stage. Characters that must load their pictures first are invisible until
/// then.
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
    if (MakeRoom(*stage, *character, role.place))
        stage->ChangeCharacterInfo((*stage).*role.place.singer, character, role.place.role);
    else
        Destroy(copy);
}

Routine LoadRole(Ref<MapData> stage, Role role, Ref<MapData> songMap)
{
    const Ref<Character> standing = (*stage).*role.place.singer;
    const bool isAllowed = songMap || stage->isAllowChangeCharacter; // a stage may forbid it for its own song
    if ((Settings()->*role.isChosen)() && isAllowed && standing) {
        standing->GetObject().SetActive(false);
        Ref<Object> chosen;
        auto take = [&chosen](Ref<Object> found) { chosen = found; };
        co_await UseLook(role.look, take);
        if (chosen)
            co_await EnterStage(stage, role, chosen);
    }
    if (Ref<Character> singer = (*stage).*role.place.singer)
        singer->GetObject().SetActive(true);
}

Routine LoadPictures(std::vector<Ref<Character>> characters)
{
    for (Ref<Character> character : characters)
        if (character)
            co_await character->LoadCharacterResource();
}

const Role Boyfriend{&CustomObjectCacheManager::boyfriend, &SelectedCharacterResource::Boyfriend, PlayerPlace,
                     &PlayerSettingStorage::HasCustomBoyfriend};
const Role Girlfriend{&CustomObjectCacheManager::girlfriend, &SelectedCharacterResource::Girlfriend, GirlfriendPlace,
                      &PlayerSettingStorage::HasCustomGirlfriend};
const Role Opponent{&CustomObjectCacheManager::opponent, &SelectedCharacterResource::Opponent, OpponentPlace,
                    &PlayerSettingStorage::HasCustomOpponent};

} // namespace

Routine GameController::LoadMyPlayer(MapRef songMap) { co_await LoadRole(mapData, Boyfriend, songMap); }

Routine GameController::LoadGFPlayer(MapRef songMap)
{
    co_await LoadRole(mapData, Girlfriend, songMap);
    co_await LoadPictures(mapData->girlFriendPlayers);
}

Routine GameController::LoadOPPlayer(MapRef songMap)
{
    co_await LoadRole(mapData, Opponent, songMap);
    co_await LoadPictures(mapData->opPlayers);
}

// The beat

/// Returns the objects of a stage that move to the beat. BPMTick ignores null and objects that are listed twice.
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
