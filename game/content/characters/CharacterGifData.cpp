/*
 * Stores characters made of GIF files as JSON and keeps track of their downloaded pictures. Two
 * kinds of paths are used: the data lies under the character's id, and a picture under a hash of
 * its address. Save and LoadById share the first through FileOf; the checks and the deletion of
 * poses share the second through PictureFile. Both path functions return "" for unsuitable input,
 * and failures are logged and returned as false or null.
 */
#include "game/content/characters/CharacterGifData.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/Uri.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GifAnimation) { FIELDS(name, url, speed, scale, xOffset, yOffset) }

DESCRIBE(CharacterGifData)
{
    FIELDS(id, animations, footPosition, health_icon_url, health_icon_die_url, is_boyfriend, healthbar_colors,
           miss_colors, camera_position, sing_duration, scale, speed, danceEveryNumBeats)
}

/// Returns "" if the id isn't a plain file name, because ids come from players and from servers.
static std::string FileOf(const std::string& id)
{
    return IsPlainName(id) ? GetFolders().persistent + "/characters/gif/" + id + ".json" : "";
}

Vec3 CharacterGifData::FootPosition() const
{
    // A list of any other length gives the zero vector.
    return footPosition.size() == 2 ? Vec3{footPosition[0], footPosition[1], 0} : Vec3{};
}

bool CharacterGifData::isGFOnly() const
{
    // "Sing0" stands for all singing poses here; the others aren't looked at.
    return std::ranges::find(animations, "Sing0", &GifAnimation::name) == animations.end();
}

std::string CharacterGifData::PictureFile(const std::string& url)
{
    const std::optional<Uri> address = Uri::Parse(url);
    // The hash turns an address of any length and with any characters into a valid file name. The
    // same address always leads to the same file, so characters that use the same picture share
    // it.
    return address && address->IsWeb() ? GetFolders().persistent + "/characters/pictures/" + Sha1Hex(url) : "";
}

bool CharacterGifData::IsAllAnimationsCached() const
{
    const CloudAssetStorage& ages = ApplicationStorageFactory::Instance().CloudAssetStorage;
    return std::ranges::all_of(animations, [&](const GifAnimation& one) {
        // A pose without an address has nothing to download and counts as cached, and so does an
        // empty list. The age alone isn't enough, because the file may have been deleted since.
        return one.url.empty() || (!ages.IsExpired(one.url, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA) &&
                                   FileExists(PictureFile(one.url)));
    });
}

bool CharacterGifData::HasIdlePose() const
{
    const auto idle = std::ranges::find(animations, "Idle", &GifAnimation::name);
    // The age doesn't matter here: an expired picture can still be shown.
    return idle != animations.end() && FileExists(PictureFile(idle->url));
}

/// Deletes the downloaded poses. Uses the paths from PictureFile, because the addresses come from other players and
/// could name any file.
void CharacterGifData::DeleteCachedAnimations() const
{
    // A file that can't be deleted is logged, and the loop goes on with the next. Other characters
    // with the same addresses lose these pictures, too. The health icons stay.
    for (const GifAnimation& animation : animations)
        if (const std::string file = PictureFile(animation.url); !file.empty())
            if (const Outcome deleted = DeleteFile(file); !deleted)
                DebugLog::LogError(deleted.Message());
}

bool CharacterGifData::Save() const
{
    const std::string file = FileOf(id);
    // An invalid id becomes an error like a failed write, so both are logged and reported below in
    // the same way.
    Outcome written =
        file.empty() ? Error{"\"" + id + "\" isn't a valid id for a character"} : WriteFile(file, ToJson(*this, 4));
    if (!written)
        DebugLog::LogError(written.Message());
    return bool(written);
}

std::shared_ptr<CharacterGifData> CharacterGifData::LoadById(const std::string& id)
{
    const std::string file = FileOf(id);
    // An id that is no plain name is treated like a missing file and never reaches the file
    // system.
    Result<std::string> text = file.empty() ? Error{"no plain name"} : ReadTextFile(file);
    if (text)
        return FromJson(*text);
    DebugLog::Log("CharacterGifData not found at {}", file);
    return nullptr;
}

std::shared_ptr<CharacterGifData> CharacterGifData::FromJson(std::string_view text)
{
    // The namespace is needed, because the member of the same name hides the engine's function.
    Result<std::optional<CharacterGifData>> data = engine::FromJson<CharacterGifData>(text);
    if (!data)
        LogWarning("The data of a character made of GIF files can't be read: {}", data.Message());
    // There are two ways to get null: text that can't be read, which was logged above, and a
    // result that holds no record, which isn't logged.
    return data && *data ? std::make_shared<CharacterGifData>(std::move(**data)) : nullptr;
}

} // namespace rvx
