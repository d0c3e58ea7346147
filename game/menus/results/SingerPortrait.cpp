#include "game/menus/results/SingerPortrait.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/LevelController.h"

namespace rvx {

using namespace engine;

DESCRIBE(SingerPortrait) { FIELDS(mood) }

static SpriteRef IconOf(const CharacterLoaderRef& chosen)
{
    return chosen && chosen->Resource() ? chosen->Resource()->Icon() : nullptr;
}

/// When the chosen character is gone, the usual one has sung.
static SpriteRef IconOfSinger()
{
    SelectedCharacterResource& singers = SelectedCharacterResource::Instance();
    const Ref<LevelController> level = LevelController::ins;
    if (const SongRef song = level && level->isSwapCharacter ? level->GetCurrentSong() : nullptr) {
        const bool isChosen = ApplicationStorageFactory::Instance().PlayerSettingStorage.HasCustomOpponent();
        const SpriteRef icon = isChosen ? IconOf(singers.Opponent()) : nullptr;
        return icon ? icon : song->opCharacterIcon;
    }
    if (SpriteRef icon = IconOf(singers.Boyfriend()))
        return icon;
    AssetRef<CharacterResource> usual =
        singers.boyfriends ? singers.boyfriends->Resources().Find(PlayerSettingStorage::DefaultBoyfriendId) : nullptr;
    return usual ? usual->Icon() : nullptr;
}

void SingerPortrait::OnCreated()
{
    SpriteRef icon = IconOfSinger();
    if (!icon)
        return;
    // Characters from elsewhere only have their icon: "icons/pip-calm" leads to "portraits/pip-win".
    std::string_view name = icon->name;
    name = name.substr(name.rfind('/') + 1);
    const std::string path = "portraits/" + std::string(name.substr(0, name.rfind('-'))) + mood;
    SpriteRef portrait = Resources::Load<Sprite>(path);
    Get<Image>()->SetSprite(portrait ? portrait : icon);
}

} // namespace rvx
