/*
 * Builds characters from an id, an icon or GIF data, and decides where the template of a character
 * comes from. GIF data is looked at first, then a cloud bundle, then the local sources.
 * LoadRoutine and IsDownloaded make this choice separately but in the same order, so a change in
 * one must be matched in the other. The id ties the parts together: it names the template inside a
 * bundle or folder and is part of the key under which the voice setting is stored.
 */
#include "game/content/characters/CharacterResource.h"

#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Package.h"
#include "game/content/CachedFilePath.h"
#include "game/content/characters/CharacterGif.h"
#include "game/content/characters/IncreaseCoinSkill.h"
#include "game/content/loading/AssetBundleDownloadResource.h"
#include "game/content/loading/ObjectLoaders.h"
#include "game/core/TextUtil.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/data/PlayerDataPrefs.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterResource)
{
    BASES(ICloudAssetResource, ICharacterResource)
    FIELDS(id, Name, iconRenderer, iconSprite, assetBundleFilePath, cloudAssetUrl, prefabFolder, skills, canUnlockByAds,
           coin, avaiableInEventId, cloudAssetItems, gifCharacterData)
    OPEN_CLASS()
}

DESCRIBE(EmptyCharacterResource) { BASES(CharacterResource) }

// The other two factories start here. No source is set, so prefabFolder keeps its default and a
// local load looks for "chars/" plus the id.
AssetRef<CharacterResource> CharacterResource::CreateWithIcon(std::string id, SpriteRef icon)
{
    auto made = std::make_shared<CharacterResource>();
    made->id = std::move(id);
    made->iconSprite = std::move(icon);
    return made;
}

AssetRef<CharacterResource> CharacterResource::CreateWithIconRenderer(std::string id, Ref<SpriteRenderer> icon)
{
    // The null sprite matters: Icon() turns to the renderer only if iconSprite is null.
    auto made = CreateWithIcon(std::move(id), nullptr);
    made->iconRenderer = icon;
    return made;
}

// Removes the poses from the shared data itself, so other holders of the same data lose them too.
// The data must not be null.
AssetRef<CharacterResource> CharacterResource::CreateFromGifData(std::shared_ptr<CharacterGifData> data,
                                                                 bool removeSingAndMiss)
{
    if (removeSingAndMiss)
        std::erase_if(data->animations, [](const GifAnimation& animation) {
            // In lower case, the words match anywhere in the name: "Sing0" and "SingLongStart0"
            // are removed, "Idle" stays.
            const std::string name = ToLower(animation.name);
            return name.find("sing") != name.npos || name.find("miss") != name.npos;
        });
    // The id is read from the data here and in the next line, before the pointer is moved away.
    auto made = CreateWithIcon(data->id, nullptr);
    made->Name = TextUtil::UppercaseFirstLetter(data->id);
    made->gifCharacterData = std::move(data);
    return made;
}

std::string CharacterResource::GetDisplayName() const
{
    return Name.empty() ? TextUtil::UppercaseFirstLetter(Id()) : Name;
}

// The renderer is asked at each call, so the icon follows later changes of its sprite. Without
// both, the result is null.
SpriteRef CharacterResource::Icon() const { return iconSprite || !iconRenderer ? iconSprite : iconRenderer->sprite; }

const CharacterResource::SkillList& CharacterResource::Skills() const
{
    // Static, because the method returns a reference that must stay valid after the call.
    static const SkillList none;
    return GameConfig::ENABLE_CHARACTER_SKILL > 0 ? skills : none;
}

bool CharacterResource::IsAvaiable() const
{
    // A character that is tied to an event is not offered while there is no current level state.
    return avaiableInEventId.empty() ||
           (ILevelState::current && ILevelState::current->IsEventRunning(avaiableInEventId));
}

int CharacterResource::GetCoinMultiplier() const
{
    // The first matching skill decides: factors of 2 and 3 give 2, not 6. Going through Skills()
    // also gives 1 if skills are disabled.
    for (const AssetRef<BaseSkill>& skill : Skills())
        if (auto coins = std::dynamic_pointer_cast<IncreaseCoinSkill>(skill))
            return coins->XTimes();
    return 1;
}

// The voice is on until the player turns it off, because a missing key reads as 1. The key for the
// id "bram" is "CharacterVoicebram".
bool CharacterResource::IsVoiceEnabled() const { return StoredSettings().GetInt("CharacterVoice" + Id(), 1) > 0; }

void CharacterResource::SetVoiceEnabled(bool value) { StoredSettings().SetInt("CharacterVoice" + Id(), value); }

// Loading and the cache check both use this, so they ask about the same url, id and expiry time.
static AssetBundleDownloadResource Bundle(const std::string& url, const std::string& id)
{
    return {url, id, false, true, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA};
}

ResourceLoadQueue CharacterResource::LocalSources(Ref<Component> host) const
{
    ResourceLoadQueue sources = ResourceLoadQueue::Create(host);
    // Debug mode puts one more source in front; IsDownloaded has a matching case.
    if (PlayerDataPrefs::isDebugMode)
        sources.Add(std::make_shared<StreamingAssetBundleLoader>(
            StreamingAssetBundleLoader::CreateFromStreamingAssets(assetBundleFilePath, Id())));
    return sources.Add(std::make_shared<ResourceLoadItem>(assetBundleFilePath, Id()))
        .Add(std::make_shared<ResourceObjectLoader>(prefabFolder + "/" + Id()));
}

ResourceLoadQueue CharacterResource::Sources(Ref<Component> host) const
{
    if (cloudAssetUrl.empty())
        return LocalSources(host);
    return ResourceLoadQueue::Create(host).Add(
        std::make_shared<AssetBundleDownloadResource>(Bundle(cloudAssetUrl, Id())));
}

/// Gives each GIF character a template of its own, because the player's singer and the opponent may both be GIF
/// characters.
static Routine LoadGif(std::shared_ptr<CharacterGifData> data)
{
    static std::map<std::string, Ref<Object>> templates;
    DebugLog::Log("Load gif character: {}", data->id);
    // A new id inserts a null entry. The reference lets the copy below go straight into the map,
    // where later loads find it.
    Ref<Object>& figure = templates[data->id];
    if (const Ref<Object> common = figure ? nullptr : Package::BuiltIn().Template("Prefabs/bf-gif-prefab"))
        figure = World::Get().CopyDetached(common, data->id);
    if (!figure)
        co_return;
    // Set on a reused figure too, so that a later load with the same id brings its own data.
    figure->Get<CharacterGif>()->characterData = data;
    co_yield LoadedAssetResult{figure, nullptr};
}

Routine CharacterResource::LoadRoutine(Ref<Component> host)
{
    // This is a plain function, not a coroutine, so the fields are read during the call and not at
    // a later step.
    return IsGifCharacter() ? LoadGif(gifCharacterData) : Sources(host).Load<Character>();
}

bool CharacterResource::IsDownloaded() const
{
    if (IsGifCharacter())
        return gifCharacterData->IsAllAnimationsCached();
    if (!cloudAssetUrl.empty())
        return Bundle(cloudAssetUrl, Id()).IsCached();
    // Debug mode counts each local character as present without a look at the files. Otherwise a
    // bundle or a template such as "cast/bram.template" is enough.
    return PlayerDataPrefs::isDebugMode || ResourceLoadItem::IsDelivered(assetBundleFilePath, Id()) ||
           Package::BuiltIn().Files().Has(prefabFolder + "/" + Id() + ".template");
}

void CharacterResource::DeleteDownloadedAssetFile()
{
    if (IsGifCharacter())
        gifCharacterData->DeleteCachedAnimations();
    else
        DeleteDownloadedFile(cloudAssetUrl);
}

// CharacterResourceLoader::Load takes this marker as a failure and ends without a result.
Routine EmptyCharacterResource::LoadRoutine(Ref<Component>) { co_yield LoadYieldMarker(); }

} // namespace rvx
