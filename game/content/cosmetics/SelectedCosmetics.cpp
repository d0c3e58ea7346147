/*
 * Defines the table entry of each kind of look, and the steps from the player's choice to a loaded
 * object. A service passes its collection to LoadInUse, which asks the player's settings through
 * the member pointers of the entry, finds the look by its id and returns the look's own
 * LoadRoutine. The choice is read again on each call and isn't stored here, so a changed choice
 * counts from the next load.
 */
#include "game/content/cosmetics/SelectedCosmetics.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectedHealthBarResource) { FIELDS(collection) }
DESCRIBE(SelectedTouchEffectResource) { FIELDS(collection) }
DESCRIBE(SelectedComboTextResource) { FIELDS(collection) }
DESCRIBE(SelectedComboTextEachTurnResource) { FIELDS(collection) }
DESCRIBE(SelectedCountDownStartGameResource) { FIELDS(collection) }
DESCRIBE(SelectedNoteResource) { FIELDS(collection) }

using Player = PlayerSettingStorage;

constexpr CosmeticKind SelectedHealthBarResource::Kind{
    "healthbar",
    "healthbars/HealthBarResourceCollection",
    "healthbars/items/",
    "healthbarresourcecollection",
    &Player::GetInUseHealthBarId,
    &Player::HasCustomHealthBar,
};
constexpr CosmeticKind SelectedTouchEffectResource::Kind{
    "touch effect",
    "toucheffects/TouchEffectResourceCollection",
    "toucheffects/items/",
    "toucheffectresourcecollection",
    &Player::GetInUseTouchEffectId,
    &Player::HasCustomTouchEffect,
};
constexpr CosmeticKind SelectedComboTextResource::Kind{
    "combo text",
    "combotexts/ComboTextResourceCollection",
    "combotexts/items/",
    "combotextresourcecollection",
    &Player::GetInUseComboTextId,
    &Player::HasCustomComboText,
};
constexpr CosmeticKind SelectedComboTextEachTurnResource::Kind{
    "combo text each turn",
    "ComboTextEachTurns/ComboTextEachTurnResourceCollection",
    "ComboTextEachTurns/items/",
    "combotextresourcecollection", // its bundles are published under this name
    &Player::GetInUseComboTextEachTurnId,
    &Player::HasCustomComboTextEachTurn,
};
constexpr CosmeticKind SelectedCountDownStartGameResource::Kind{
    "countdown",
    "countdownstartgame/CountDownStartGameResourceCollection",
    "countdownstartgame/items/",
    "countdownstartgameresourcecollection",
    &Player::GetInUseCountDownId,
    &Player::HasCustomCountDown,
};
// The null items path matters: it makes FindInUse build a look for an id that the collection
// doesn't contain, instead of loading an asset.
constexpr CosmeticKind SelectedNoteResource::Kind{
    "note",
    "notes/ListNoteResourceCollection",
    nullptr,
    "ListNoteResourceCollection",
    &Player::GetInUseNoteId,
    &Player::HasCustomNote,
};

static const PlayerSettingStorage& Choices() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

std::string CosmeticKind::InUseId() const { return (Choices().*inUseId)(); }

bool CosmeticKind::IsCustom() const { return (Choices().*isCustom)(); }

// The collection comes first, because it may be a newer copy from the server. A touch effect
// "stars" that isn't listed, or has no collection, is loaded from "toucheffects/items/stars". A
// note with that id gets a new look without an icon, whose prefab folder is "notes".
AssetRef<CustomObjectResource> CosmeticKind::FindInUse(const IResourceCollection* collection) const
{
    const std::string id = InUseId();
    if (AssetRef<CustomObjectResource> listed = collection ? collection->Find(id) : nullptr)
        return listed;
    return itemsPath ? Resources::Load<CustomObjectResource>(itemsPath + id)
                     : CreateLook<CustomObjectResource>(id, nullptr, "notes");
}

Routine CosmeticKind::LoadInUse(const IResourceCollection* collection, Ref<Component> host) const
{
    if (!IsCustom())
        return {};
    DebugLog::Log("Use {}: {}", label, InUseId());
    AssetRef<CustomObjectResource> chosen = FindInUse(collection);
    return chosen ? chosen->LoadRoutine(host) : Routine();
}

// Searches only the collection, unlike FindInUse, so it doesn't create a look for an unlisted id.
AssetRef<CustomObjectResource> SelectedNoteResource::GetCustomNote() const
{
    // Item(0) below needs at least one entry.
    if (!collection || collection->Count() == 0)
        return nullptr;
    AssetRef<CustomObjectResource> chosen = collection->Find(Kind.InUseId());
    return chosen ? chosen : collection->Item(0);
}

} // namespace rvx
