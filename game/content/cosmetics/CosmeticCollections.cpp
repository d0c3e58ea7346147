/*
 * Describes the fields of the collection assets, ties each kind to the setting with its download
 * address, and finds a look by its id. DownloadUrl in the base class asks ConfiguredUrl first and
 * falls back on the address in the asset. Find uses just Count and Item, so one body serves all
 * the collections, whatever their lists are called.
 */
#include "game/content/cosmetics/CosmeticCollections.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"

namespace rvx {

// The fields named here are those of BaseCustomObjectCollection. ListNoteResourceCollection has
// other field names and therefore needs its own description below.
#define DESCRIBE_COLLECTION(Type)                                                                                      \
    DESCRIBE(Type)                                                                                                     \
    {                                                                                                                  \
        BASES(ICloudAssetResource)                                                                                     \
        FIELDS(collection, _cloudAssetUrl, cloudAssetItems)                                                            \
        OPEN_CLASS()                                                                                                   \
    }
DESCRIBE_COLLECTION(HealthBarCollection)
DESCRIBE_COLLECTION(TouchEffectCollection)
DESCRIBE_COLLECTION(ComboTextCollection)
DESCRIBE_COLLECTION(ComboTextEachTurnCollection)
DESCRIBE_COLLECTION(CountDownStartGameCollection)

DESCRIBE(ListNoteResourceCollection)
{
    BASES(ICloudAssetResource)
    FIELDS(listNotesThemeData, cloudAssetUrl, cloudAssetItems)
    OPEN_CLASS()
}

DESCRIBE(CustomObjectCollectionManager)
{
    FIELDS(healthbarsCollection, touchEffectsCollection, comboTextCollection, countdownStartGameCollection)
}

// These functions return references to the settings themselves, so each call sees the present
// value.
const std::string& HealthBarCollection::ConfiguredUrl() const { return GameConfig::HEALTHBAR_CLOUD_URL; }
const std::string& TouchEffectCollection::ConfiguredUrl() const { return GameConfig::TOUCH_EFFECT_CLOUD_URL; }
const std::string& ComboTextCollection::ConfiguredUrl() const { return GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL; }
const std::string& ComboTextEachTurnCollection::ConfiguredUrl() const
{
    return GameConfig::COMBO_TEXT_EACH_TURN_CLOUD_URL;
}
const std::string& CountDownStartGameCollection::ConfiguredUrl() const
{
    return GameConfig::COUNT_DOWN_START_GAME_CLOUD_URL;
}
const std::string& ListNoteResourceCollection::ConfiguredUrl() const { return GameConfig::NOTE_CLOUD_URL; }

engine::AssetRef<CustomObjectResource> IResourceCollection::Find(std::string_view id) const
{
    // The first match in list order wins. Null entries are passed over before their id is read,
    // and the id Stars also finds stars.
    for (size_t i = 0; i < Count(); ++i)
        if (engine::AssetRef<CustomObjectResource> item = Item(i); item && engine::EqualsIgnoreCase(item->Id(), id))
            return item;
    return nullptr;
}

} // namespace rvx
