/*
 * Turns the stored id of the chosen character into a loader for its role and keeps that loader for
 * later calls. Three constant Role tables hold pointers to members, so Choice, Collection and
 * RandomSelect serve all roles with one body. New lists, a random choice and a reset drop the
 * loaders, so that the next call looks the character up again. Lists from the server come in
 * through routines: Adopt swaps the role collections, and the callback from TakeCustomList
 * replaces the players' characters.
 */
#include "game/content/characters/SelectedCharacterResource.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/content/downloads/CachedFileLoader.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectedCharacterResource) { FIELDS(resourceManager, boyfriends, girlfriends, opponents) }

// Holds everything in which the roles differ. The pointers to members are applied to an object
// with ->*, so one constant table works for any instance.
struct SelectedCharacterResource::Role {
    const char* choice; ///< text for log messages
    // Also the last part of the path from which Collection loads it, and the name that
    // GetCollection compares.
    const char* name;   ///< name of its collection
    const char* key;    ///< key under which the choice is stored
    std::string (PlayerSettingStorage::*inUseId)() const;
    CharacterLoaderRef (*makeLoader)(AssetRef<CharacterResource>);
    CollectionRef SelectedCharacterResource::* collection;
    CharacterLoaderRef SelectedCharacterResource::* loader;
    bool keepsGif; ///< if false, each call of Choice makes a new loader while a GIF character is chosen
};

// The values follow the order of the fields in Role. The first three are all plain texts, so the
// compiler wouldn't notice if two of them were swapped.
const SelectedCharacterResource::Role SelectedCharacterResource::TheBoyfriend{
    "Boyfriend :: inUseCharacter",
    "boyfriends",
    "InUseCharacter",
    &PlayerSettingStorage::GetInUseBoyfriendId,
    &CharacterResourceLoader::ForBoyfriend,
    &SelectedCharacterResource::boyfriends,
    &SelectedCharacterResource::boyfriendLoader,
    true,
};
const SelectedCharacterResource::Role SelectedCharacterResource::TheGirlfriend{
    "Girlfriend :: inUseGFCharacter",
    "girlfriends",
    "GF-InUseCharacter",
    &PlayerSettingStorage::GetInUseGirlfriendId,
    &CharacterResourceLoader::ForGirlfriend,
    &SelectedCharacterResource::girlfriends,
    &SelectedCharacterResource::girlfriendLoader,
    false,
};
const SelectedCharacterResource::Role SelectedCharacterResource::TheOpponent{
    "Opponent :: inUseOPCharacter",
    "opponents",
    "OP-InUseCharacter",
    &PlayerSettingStorage::GetInUseOpponentId,
    &CharacterResourceLoader::ForOpponent,
    &SelectedCharacterResource::opponents,
    &SelectedCharacterResource::opponentLoader,
    false,
};

void SelectedCharacterResource::OnSingletonCreated()
{
    // A manager that is already set is kept.
    if (!resourceManager)
        resourceManager = Resources::Load<ResourceManager>("characters/ResourceManager");
    // The results can be dropped, because Collection stores them in the members. GetCollection and
    // DeleteAllDownloadedAssetFiles read those members without loading anything.
    for (const Role* role : {&TheBoyfriend, &TheGirlfriend, &TheOpponent})
        Collection(*role);
}

SelectedCharacterResource::CollectionRef SelectedCharacterResource::Collection(const Role& role)
{
    // This is a reference, so the loaded collection stays in the member. If loading gives null,
    // the next call tries again, and callers have to test for null.
    CollectionRef& collection = this->*role.collection;
    if (!collection)
        collection = Resources::Load<CharacterResourceCollection>(std::string("characters/collections/") + role.name);
    return collection;
}

CharacterLoaderRef SelectedCharacterResource::Boyfriend() { return Choice(TheBoyfriend); }
CharacterLoaderRef SelectedCharacterResource::Girlfriend() { return Choice(TheGirlfriend); }
CharacterLoaderRef SelectedCharacterResource::Opponent() { return Choice(TheOpponent); }

CharacterLoaderRef SelectedCharacterResource::Choice(const Role& role)
{
    CharacterLoaderRef& loader = this->*role.loader;
    // With keepsGif, the stored id isn't even read while a loader exists. A new choice therefore
    // takes effect only after the loader has been dropped or set.
    if (loader && role.keepsGif)
        return loader;
    const std::string id = (ApplicationStorageFactory::Instance().PlayerSettingStorage.*role.inUseId)();
    DebugLog::Log("SelectedCharacterResource :: {}: {}", role.choice, id);
    AssetRef<CharacterResource> chosen;
    // This test has to come before the one for an existing loader. Otherwise a GIF character in a
    // role without keepsGif would get its old loader back instead of a new one.
    if (std::shared_ptr<CharacterGifData> data = GetCharacterGifData(id))
        chosen = CharacterResource::CreateFromGifData(std::move(data), false);
    else if (loader)
        return loader;
    else if (const CollectionRef collection = Collection(role))
        chosen = collection->Resources().Find(id);
    if (!chosen) // the server's list may not contain the chosen character any more
        chosen = Resources::Load<CharacterResource>("characters/" + id);
    // A character that can't be found is replaced by the empty one, because
    // GetSelectedCharacterType uses the loader and its resource without testing for null.
    loader = role.makeLoader(chosen ? chosen : EmptyCharacterResource::Default());
    return loader;
}

std::shared_ptr<CharacterGifData> SelectedCharacterResource::GetCharacterGifData(const std::string& id) const
{
    // Without this, an empty id would go on to LoadById.
    if (id.empty())
        return nullptr;
    for (const AssetRef<CharacterResource>& one : customCharacters)
        if (one->Id() == id)
            return one->gifCharacterData;
    return CharacterGifData::LoadById(id);
}

bool SelectedCharacterResource::TakeCustomCharacters(std::string_view json)
{
    Result<Json> list = Json::Parse(json);
    // The text is checked before anything is cleared, so an unreadable list leaves the present
    // characters and loaders as they are.
    if (!list || !(*list)["data"].IsList())
        return false;
    customCharacters.clear();
    boyfriendLoader = girlfriendLoader = opponentLoader = nullptr; // a chosen character that was missing may exist now
    for (const Json& entry : (*list)["data"]) {
        // Data is a text that itself contains JSON, so it needs a second parse. One bad entry is
        // left out and the rest are still read.
        std::shared_ptr<CharacterGifData> data = CharacterGifData::FromJson(entry["Data"].AsText());
        if (!data)
            continue;
        // An ID in the entry replaces the one inside Data. This has to happen before the check
        // below, which must see the final id.
        if (entry.Has("ID"))
            data->id = entry["ID"].AsText();
        if (!IsPlainName(data->id))
            continue;
        // The data is moved away here, so its id must be complete by now. Of the texts in GF Only,
        // just 1 counts as true.
        customCharacters.push_back(
            CharacterResource::CreateFromGifData(std::move(data), entry["GF Only"].AsText() == "1"));
        // The name takes two lines: Name Star and Creator Moon give Star, then by Moon below it.
        customCharacters.back()->Name = entry["Name"].AsText() + "\nby " + entry["Creator"].AsText();
    }
    return true;
}

void SelectedCharacterResource::ResetSelectedCharacter()
{
    // Dropping the loaders isn't enough: the slots of the cache manager hold the loaded objects
    // separately and are cleared as well.
    boyfriendLoader = girlfriendLoader = opponentLoader = nullptr;
    CustomObjectCacheManager& cache = CustomObjectCacheManager::Instance();
    for (CustomObjectCacheManager::Slot* slot : {&cache.boyfriend, &cache.girlfriend, &cache.opponent})
        slot->Clear();
}

bool SelectedCharacterResource::RandomBoyfriendSelect(int index) { return RandomSelect(TheBoyfriend, index); }
bool SelectedCharacterResource::RandomGirlfriendSelect(int index) { return RandomSelect(TheGirlfriend, index); }
bool SelectedCharacterResource::RandomOPSelect(int index) { return RandomSelect(TheOpponent, index); }

bool SelectedCharacterResource::RandomSelect(const Role& role, int index)
{
    const CollectionRef collection = Collection(role);
    const int count = collection ? int(collection->characterResources.size()) : 0;
    (this->*role.loader).reset();
    // The loader is already dropped at this point, even if the collection turns out to be too
    // small and the stored choice stays the same.
    if (count <= 1)
        return false;
    if (index < 0)
        index = SharedRandom().Int(1, count);
    // The index wraps around: in a collection of 5, index 7 gives 7 % 5 = 2, the third character.
    const AssetRef<CharacterResource>& chosen = collection->characterResources[index % count];
    // Only the id is stored, and the loader is made later by Choice. For a null entry nothing is
    // written, so the earlier choice remains and the result is false.
    if (chosen)
        StoredSettings().SetText(role.key, chosen->Id());
    return chosen != nullptr;
}

int SelectedCharacterResource::GetSelectedCharacterType(std::string_view id)
{
    // Counts along with the loop, so the order of the roles there defines the returned numbers. A
    // character chosen as both boyfriend and opponent gives 0, the first match. Choice may create
    // loaders on the way, which is why this method isn't const.
    int type = 0;
    for (const Role* role : {&TheBoyfriend, &TheGirlfriend, &TheOpponent}) {
        if (Choice(*role)->Resource()->Id() == id)
            return type;
        ++type;
    }
    return -1;
}

SelectedCharacterResource::CollectionRef SelectedCharacterResource::GetCollection(std::string_view name) const
{
    // The match is exact, and any other name gives null. A collection that hasn't been loaded is
    // returned as null too, since nothing is loaded here.
    for (const Role* role : {&TheBoyfriend, &TheGirlfriend, &TheOpponent})
        if (role->name == name)
            return this->*role->collection; // the collection's own name may differ, if it comes from a server
    return nullptr;
}

/// Replaces the collection of a role. If the server's list has no characters for the role, keeps the old collection.
static void Renew(ResourceManager::CollectionRef& ours, ResourceManager::CollectionRef& theirs, const char* name)
{
    if (theirs && !theirs->characterResources.empty()) {
        ours = theirs;
        return;
    }
    LogWarning("The server's list of singers has no {}: the previous ones are kept", name);
    // The new manager gets the old collection as well, so that it and this object agree once Adopt
    // has stored it.
    theirs = ours;
}

// Steps through the given routine and passes its items on, taking over the new lists on the way.
// It is static and holds a Ref because the object may go away between two steps. For that reason
// self is tested again for each item; without it the items are still passed on.
Routine SelectedCharacterResource::Adopt(Ref<SelectedCharacterResource> self, Routine load)
{
    while (load.Step()) {
        const Item item = load.Current();
        const LoadedAssetResult* result = item.As<LoadedAssetResult>();
        if (AssetRef<ResourceManager> newer = result && self ? result->Get<ResourceManager>() : nullptr) {
            // Each role is decided on its own: if the server lists girlfriends and opponents but
            // no boyfriends, the first two are replaced and the boyfriends stay.
            Renew(self->boyfriends, newer->boyfriends, TheBoyfriend.name);
            Renew(self->girlfriends, newer->girlfriends, TheGirlfriend.name);
            Renew(self->opponents, newer->opponents, TheOpponent.name);
            self->resourceManager = newer;
            // the loaders refer to the old characters
            self->boyfriendLoader = self->girlfriendLoader = self->opponentLoader = nullptr;
        }
        // The item is passed on after the swap, so whoever receives the result already finds the
        // new characters here.
        co_yield item;
    }
}

Routine SelectedCharacterResource::DownloadResourceManagerCor()
{
    DebugLog::Log("SelectedCharacterResource :: DownloadResourceManagerCor");
    return Adopt(this, ResourceManager::DownloadCor());
}

Routine SelectedCharacterResource::LoadResourceManagerCor()
{
    DebugLog::Log("SelectedCharacterResource :: LoadResourceManagerCor");
    return Adopt(this, ResourceManager::LoadCor());
}

std::function<void(std::string)> SelectedCharacterResource::TakeCustomList()
{
    // The text may arrive after this object is gone. The callback then does nothing and logs no
    // error.
    return [self = Ref<SelectedCharacterResource>(this)](const std::string& json) {
        if (self && !self->TakeCustomCharacters(json))
            DebugLog::LogError("The list of players' characters can't be read");
    };
}

Routine SelectedCharacterResource::LoadCustomCharacterCor()
{
    return CachedFileLoader::LoadCachedText(GameConfig::CUSTOM_CHARACTER_CLOUD_URL, TakeCustomList());
}

Routine SelectedCharacterResource::DownloadCustomCharacterCor()
{
    const std::string& url = GameConfig::CUSTOM_CHARACTER_CLOUD_URL;
    // Without an address the routine is empty and the callback isn't called, so the present list
    // stays.
    return url.empty() ? Routine() : CachedFileLoader::DownloadText(url, TakeCustomList());
}

void SelectedCharacterResource::DeleteAllDownloadedAssetFiles()
{
    // Goes through the collections in use now and leaves out customCharacters. The members and
    // loaders aren't cleared here, so characters in memory remain in use.
    for (const CollectionRef& collection : {boyfriends, girlfriends, opponents})
        if (collection)
            for (const AssetRef<CharacterResource>& one : collection->characterResources)
                if (one)
                    one->DeleteDownloadedAssetFile();
    ResourceManager::DeleteDownloadedAssetFile();
}

} // namespace rvx
