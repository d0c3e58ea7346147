// Loads the pictures of a singer made of GIF files, and applies the other values of its data.
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/GifPicture.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/content/characters/CharacterGif.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/content/downloads/ImageDownloader.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

// Gives an empty routine if there is nothing to do, so callers can start the result without a
// check.
Routine CharacterGif::LoadCharacterResource() { return isLoaded || !characterData ? Routine() : Load(this); }

// Loads the poses, then applies the data, then loads the icons. The routine is static and holds a
// reference to the character, which can be destroyed during the waits; hence the checks of self
// after the downloads.
Routine CharacterGif::Load(Self self)
{
    co_await NextFrame();
    co_await DownloadAllGif(self);
    if (!self)
        co_return;
    self->ApplyData();
    co_await DownloadIcons(self);
    if (!self)
        co_return;
    // Must come after DownloadIcons, which replaces icon, iconFull and iconDie.
    self->PrepareCharacterIcon();
    self->LoadSpriteRenderer();
    self->SetTrigger("Idle");
}

void CharacterGif::RefreshGif()
{
    // The flag must be cleared before LoadCharacterResource, which would otherwise return an empty
    // routine. Older routines are stopped first, so that two loads don't fill the same players.
    isLoaded = false;
    StopAll(this);
    ClearOldGif();
    Start(this, LoadCharacterResource());
}

void CharacterGif::ClearOldGif()
{
    for (const Ref<GifPlayer>& player : FindAll<GifPlayer>(true))
        player->Clear();
    // Hides the direct children that draw a sprite, but doesn't remove them.
    for (size_t i = 0; i < GetObject().ChildCount(); ++i)
        if (GetObject().Child(i)->Get<SpriteRenderer>())
            GetObject().Child(i)->SetActive(false);
}

void CharacterGif::ClearGifPlayer()
{
    DebugLog::Log("Clear gif player {}", characterData ? characterData->id : "");
    for (const Ref<GifPlayer>& player : GetObject().AllInChildren<GifPlayer>(true))
        player->Clear();
}

/// Copies the poses for short notes to held notes that have no pose of their own.
void CharacterGif::AddHeldPoses()
{
    constexpr int Lanes = 5;
    for (int lane = 0; lane < Lanes; ++lane) {
        // For lane 2, "Sing2" is copied as "SingLongStart2", with the same url, speed and offsets.
        const std::string number = std::to_string(lane), held = "SingLongStart" + number;
        const GifAnimation* sung = FindPose("Sing" + number);
        // A held pose that exists is kept. This also means that a second load with the same data
        // adds no further copies.
        if (!sung || FindPose(held))
            continue;
        // Copied before push_back, because the vector may move its elements then and leave the
        // pointer invalid.
        GifAnimation copy = *sung;
        copy.name = held;
        characterData->animations.push_back(std::move(copy));
    }
}

// Decodes the file completely, so a damaged GIF is found here and not when it is shown. The error
// is that of the step that failed.
static Outcome CheckGif(const std::string& file)
{
    const Result<std::string> bytes = ReadFile(file);
    const Result<std::shared_ptr<const GifPicture>> gif = bytes ? GifPicture::Decode(*bytes) : Error{bytes.Message()};
    return gif ? Outcome(Done{}) : Error{gif.Message()};
}

/// Downloads a picture. The last item of the routine contains its content.
static Routine Download(std::string url, Outcome (*check)(const std::string& file))
{
    const std::string file = CharacterGifData::PictureFile(url);
    // Without a file name there is nothing to fetch. The empty routine has no steps, and callers
    // find no response in it.
    if (file.empty())
        return {};
    return CachedFileDownloader::Instance().DownloadOrLoadCached(
        {.fileUrl = url,
         .absoluteLocalFilePath = file,
         .cachedHours = GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA,
         .isLoadData = true,
         .isAwaited = true,
         .stallSeconds = CharacterGif::patience,
         .isUsable = check});
}

Routine CharacterGif::DownloadPictures(std::shared_ptr<CharacterGifData> data)
{
    // The urls are copied first, so changes to the poses during the waits don't disturb the loop.
    std::vector<std::pair<std::string, Outcome (*)(const std::string&)>> pictures;
    for (const GifAnimation& pose : data->animations)
        pictures.emplace_back(pose.url, CheckGif);
    for (const std::string& icon : {data->health_icon_url, data->health_icon_die_url})
        pictures.emplace_back(icon, ImageDownloader::CheckPicture);
    for (const auto& [url, check] : pictures) {
        const double asked = Time::RealNow();
        Routine download = Download(url, check);
        while (download.Step())
            co_yield download.Current();
        // Only an error that took at least the time of patience ends the whole routine. After a
        // quick error, the next picture is still tried.
        if (download.Current().As<DownloadErrorMessage>() && Time::RealNow() - asked >= patience)
            co_return;
    }
}

/// Returns false for a picture that would have to be downloaded, if the server didn't answer before. Otherwise the
/// player would wait again for each picture.
bool CharacterGif::MayAskFor(const std::string& url) const
{
    // A silent server doesn't matter for files that are already on the device.
    return !isServerSilent || FileExists(CharacterGifData::PictureFile(url));
}

Routine CharacterGif::DownloadAllGif(Self self)
{
    // Each load asks the server anew, even if it was silent in the one before.
    self->isServerSilent = false;
    self->spriteRenderer->GetObject().SetActive(false);
    // Must come before the loop, so that the copied poses get their players too.
    self->AddHeldPoses();
    // Uses an index and reads the size each time, because the list may change while a pose loads.
    // The character is checked first, as it may be gone by then.
    for (size_t i = 0; self && i < self->characterData->animations.size(); ++i)
        if (!self->characterData->animations[i].url.empty())
            co_await DownloadPose(self, self->characterData->animations[i]);
    // Set even if some poses failed. Another attempt needs RefreshGif, which clears the flag.
    if (self)
        self->isLoaded = true;
}

// Takes the pose by value, because the entry in the list may move or vanish during the waits.
Routine CharacterGif::DownloadPose(Self self, GifAnimation pose)
{
    const double asked = Time::RealNow();
    // If the server is silent and the file is missing, the empty routine skips the wait and the
    // pose goes on without a response.
    Routine download = self->MayAskFor(pose.url) ? Download(pose.url, CheckGif) : Routine();
    while (download.Step())
        co_yield download.Current();
    if (!self)
        co_return;
    const HttpClientResponse* response = download.Current().As<HttpClientResponse>();
    // Once set, the flag stays for the rest of this load. A quick failure doesn't set it, because
    // the server did answer or the request ended early.
    self->isServerSilent |= !response && Time::RealNow() - asked >= patience;
    self->spriteRenderer = self->GetOrCreateAnimationRenderer(self->GetPlayerKey(pose.name));
    const Ref<GifPlayer> player = self->spriteRenderer->Get<GifPlayer>();
    // The player is loaded even without a response, then with empty text.
    player->Load(response ? response->Data : "");
    self->spriteRenderer->GetObject().SetActive(false);
    // A destroyed player counts as ready; otherwise this wait would never end.
    auto isReady = [player] { return !player || !player->IsLoading(); };
    co_await Until(isReady);
    if (!self || !player)
        co_return;
    // Without a response the player had no picture to decode, so its problem isn't logged.
    if (const std::string problem = player->Problem(); response && !problem.empty())
        LogError("Error when decode gif {} error {} url {}", pose.name, problem, pose.url);
    // The two speeds multiply: a pose with 1.5 in a character with 2 plays at 3.
    player->speed = pose.speed * self->characterData->speed;
    player->GetTransform().SetLocalScale({pose.scale, pose.scale, 1});
    player->GetTransform().SetLocalPosition({pose.xOffset, pose.yOffset, 0});
}

/// Returns the color of three values, of which only the lowest eight bits are used.
static Color ColorOf(const std::vector<int>& parts)
{
    // The caller must make sure that there are three values. A value of 300 becomes 44, and -1
    // becomes 255.
    return Pixel(uint8_t(parts[0]), uint8_t(parts[1]), uint8_t(parts[2]));
}

// Most values are applied only if the data has them in the expected form, so the others keep what
// the template has. The scale and is_boyfriend are taken in any case.
void CharacterGif::ApplyData()
{
    const CharacterGifData& data = *characterData;
    characterSelectionScale = data.scale;
    isBoyfriendPrefab = data.is_boyfriend;
    if (data.footPosition.size() == 2 && footTranform)
        footTranform->transform.SetLocalPosition(data.FootPosition());
    // A zero on either axis counts as not set, so {0, 150} leaves the camera where it is.
    if (data.camera_position.size() == 2 && data.camera_position[0] != 0 && data.camera_position[1] != 0) {
        // The child is looked up by name only if no focus is set yet.
        if (!focusCameraTranform)
            focusCameraTranform = GetObject().Find("focus");
        if (focusCameraTranform)
            focusCameraTranform->transform.SetLocalPosition({data.camera_position[0], data.camera_position[1], 0});
    }
    if (data.healthbar_colors.size() == 3) {
        isCustomHealthBarColor = true;
        healthBarColor = ColorOf(data.healthbar_colors);
    }
    if (data.miss_colors.size() == 3) {
        colorChangeWhenMiss = ColorOf(data.miss_colors);
        for (const char* property : {"_Color", "_EmisColor"})
            if (materialMiss)
                materialMiss->SetColor(property, colorChangeWhenMiss);
    }
    if (data.sing_duration > 0)
        singDuration = data.sing_duration;
    // Both fields take the same number of beats, so they must be changed together.
    if (data.danceEveryNumBeats > 0)
        idleBeatDivisor = danceEveryNumBeats = data.danceEveryNumBeats;
}

// Calls take at most once, and only with a picture that could be decoded. After a failure the old
// icon stays.
Routine CharacterGif::LoadPicture(std::string url, std::function<void(TextureRef)> take)
{
    Routine download = Download(url, ImageDownloader::CheckPicture);
    while (download.Step())
        co_yield download.Current();
    const HttpClientResponse* response = download.Current().As<HttpClientResponse>();
    if (!response)
        co_return;
    if (Result<Bitmap> picture = Bitmap::Decode(std::as_bytes(std::span(response->Data))))
        take(std::make_shared<Texture>(std::move(*picture), url));
    else
        LogError("The icon {} can't be shown: {}", url, picture.Message());
}

Routine CharacterGif::DownloadIcons(Self self)
{
    // Both urls are copied now, because the character may be gone after the first wait.
    const std::string usual = self->characterData->health_icon_url, losing = self->characterData->health_icon_die_url;
    if (self->MayAskFor(usual))
        co_await LoadPicture(usual, [self](TextureRef picture) {
            if (self)
                self->TakeIcons(picture);
        });
    // Comes second on purpose: TakeIcons may set iconDie from the first picture, and a separate
    // losing picture has to win over that.
    if (self && self->MayAskFor(losing))
        co_await LoadPicture(losing, [self](TextureRef picture) {
            if (self)
                self->iconDie = MakeSprite(picture);
        });
}

/// Returns the number of icons in the picture. They are side by side: the normal one, losing, winning.
static int CountIcons(const Texture& picture) { return std::clamp(picture.Width() / picture.Height(), 1, 3); }

SpriteRef CharacterGif::CutIcon(const TextureRef& picture, int index)
{
    // A picture of 450 by 150 has three icons of width 150, and index 2 starts at 300. The index
    // must be less than the count.
    const int width = picture->Width() / CountIcons(*picture);
    return MakeSprite(picture, Rect{float(index * width), 0, float(width), float(picture->Height())});
}

void CharacterGif::TakeIcons(const TextureRef& picture)
{
    const int count = CountIcons(*picture);
    icon = CutIcon(picture);
    // With a single icon, iconDie keeps its former value, while iconFull below falls back to the
    // normal icon.
    if (count > 1)
        iconDie = CutIcon(picture, 1);
    iconFull = count > 2 ? CutIcon(picture, 2) : icon;
    // All three lists are emptied, even if the picture brought no losing or winning icon.
    for (SpriteList* list : {&iconAnimated, &iconFullAnimated, &iconDieAnimated})
        list->clear();
}

} // namespace rvx
