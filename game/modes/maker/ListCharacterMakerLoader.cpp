/*
 * Fills the stage with the stored lights. A routine spread over several frames removes earlier
 * objects if asked to, makes an icon and a hidden character for each light, adds free places up to
 * the minimum and then calls back. The three lists of loaded objects record what was created, so
 * that a later call can destroy it. The workshop screen must exist, because it supplies the
 * lights.
 */
#include "game/modes/maker/ListCharacterMakerLoader.h"

#include "engine/base/Files.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/ChildFinder.h"
#include "game/modes/maker/AvatarSnapshotCapture.h"
#include "game/modes/maker/CharacterMakerGameController.h"

#include <filesystem>

namespace rvx {

using namespace engine;

DESCRIBE(ListCharacterMakerLoader)
{
    FIELDS(container, loopCharacterIconTemplate, characterMakerControllerTemplate, freePlace, places)
    RUNTIME(loadedCharacters, loadedIcons)
}

void ListCharacterMakerLoader::LoadListCharacterMaker(bool isDestroyOld, std::function<void()> onComplete)
{
    Start(this, LoadRoutine(isDestroyOld, std::move(onComplete)));
}

Routine ListCharacterMakerLoader::LoadRoutine(bool isDestroyOld, std::function<void()> onComplete)
{
    co_await NextFrame();
    if (isDestroyOld)
        DestroyLoaded();
    co_await NextFrame();
    for (const CharacterMakerData& made : CharacterMakerGameController::instance->GetListCharacterMakerData())
        AddCharacter(made);
    // Starts from the number of icons: with 3 lights and 8 places, 5 free places are added, and
    // with 9 lights none.
    for (size_t i = loadedIcons.size(); freePlace && i < size_t(places); ++i)
        loadedPlaces.push_back(Instantiate(freePlace, container));
    co_await NextFrame();
    if (onComplete)
        onComplete();
}

void ListCharacterMakerLoader::DestroyLoaded()
{
    for (auto* list : {&loadedIcons, &loadedCharacters, &loadedPlaces}) {
        for (const Ref<Object>& loaded : *list)
            if (loaded)
                DestroyNow(loaded);
        list->clear();
    }
}

/// Looks in the current folder for pictures if the stored path doesn't exist, because the player's folder may have
/// moved.
static SpriteRef LoadAvatar(const std::string& path)
{
    const std::string name = std::filesystem::path(path).filename();
    return AvatarSnapshotCapture::LoadSprite(FileExists(path) ? path : GetFolders().persistent + "/avatars/" + name);
}

void ListCharacterMakerLoader::AddCharacter(const CharacterMakerData& made)
{
    constexpr float Size = 1.2f;
    const Ref<LoopCharacterIcon> icon = Instantiate(loopCharacterIconTemplate, container);
    const Ref<CharacterMakerController> character = Instantiate(characterMakerControllerTemplate, &GetObject());
    icon->character = character;
    character->MakeCharacter(made);
    // Comes after MakeCharacter, so that the parts it has added get the layer too.
    ChildFinder::SetLayerRecursively(&character->GetObject(), "Map");
    character->iconDie = LoadAvatar(made.avatarPath);
    character->icon = LoadAvatar(made.avatarSelectedPath);
    character->GetTransform().SetLocalScale({Size, Size, Size});
    // The character stays hidden after loading; its icon holds the reference to it.
    character->GetObject().SetActive(false);
    loadedCharacters.push_back(&character->GetObject());
    loadedIcons.push_back(&icon->GetObject());
}

} // namespace rvx
