/*
 * Shows a picture from an address on a RawImage, an Image or both. LoadFromUrl stores the request
 * in `wish`, and Begin starts Load as soon as the component runs. `wish` is kept until the load
 * has ended, so OnEnabled can start an interrupted load again. The coroutine shows an existing
 * copy first, then lets Fetch renew the file, and draws again only if new data came. `shownUrl`
 * records which address is visible and decides whether a failure hides the element.
 */
#include "game/content/downloads/ImageLoader.h"

#include "engine/base/Files.h"
#include "engine/object/Describe.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/content/downloads/ImageDownloader.h"
#include "game/data/GameConfig.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ImageLoader)
{
    FIELDS(rawImage, image, defaultSprite)
    RUNTIME(isLoading)
}

void ImageLoader::LoadFromUrl(std::string url, std::string localFilePath, int hours)
{
    // A stopped routine doesn't reach the line that clears `isLoading`. Without the reset, Begin
    // would refuse the new load.
    Stop(loading);
    isLoading = false;
    if (url != shownUrl)
        Hide(); // rows of lists are reused, so the old picture would be wrong until the new one is loaded
    // Must be stored before the element is activated, because OnEnabled calls Begin, which reads
    // it.
    wish = {std::move(url), std::move(localFilePath), hours};
    GetObject().SetActive(!wish.url.empty());
    Begin();
}

void ImageLoader::Begin()
{
    if (!wish.url.empty() && !isLoading && IsRunning())
        loading = Start(this, Load());
}

Routine ImageLoader::Load()
{
    const Wish begun = wish;
    co_await LoadFromUrlCoroutine(begun.url, begun.file, begun.hours);
    wish = {};
}

static Routine Fetch(std::string url, std::string localFilePath, int hours)
{
    return CachedFileDownloader::Instance().DownloadOrLoadCached(
        {.fileUrl = std::move(url),
         .absoluteLocalFilePath = std::move(localFilePath),
         .cachedHours = hours == -1 ? GameConfig::BANNER_IMAGE_CACHE_IN_HOURS : hours,
         .isFileNeeded = true,
         .isUsable = ImageDownloader::CheckPicture});
}

// Downloads one picture after the other and skips existing copies, however old they are. An entry
// without an address counts as present, so an empty list gives true.
Routine ImageLoader::FetchAhead(std::vector<Picture> pictures, std::shared_ptr<bool> areHere)
{
    for (const auto& [url, copy] : pictures)
        if (!url.empty() && !FileExists(copy))
            co_await Fetch(url, copy, -1);
    *areHere = std::ranges::all_of(pictures,
                                   [](const Picture& one) { return one.url.empty() || FileExists(one.localFilePath); });
}

/// Shows an old copy until a newer one has arrived.
Routine ImageLoader::LoadFromUrlCoroutine(std::string url, std::string localFilePath, int hours)
{
    GetObject().SetActive(!url.empty());
    if (url.empty())
        co_return;
    isLoading = true;
    auto show = [this, url](const SpriteRef& picture) {
        Show(picture);
        shownUrl = url;
    };
    auto hide = [this] {
        // Cleared before the element is switched off. Otherwise the next OnEnabled would find the
        // failed request and start it again.
        wish = {};
        GetObject().SetActive(false);
    };
    if (FileExists(localFilePath))
        co_await ImageDownloader::DownloadImageCor(url, localFilePath, show, {});
    // Without a local path there is no copy to renew, so Fetch is skipped and the picture is
    // loaded directly.
    bool isNew = localFilePath.empty();
    if (!isNew) {
        Routine fetch = Fetch(url, localFilePath, hours);
        // Stepped by hand, because the last item is needed afterwards: it tells whether the file
        // is new.
        while (fetch.Step())
            co_yield fetch.Current();
        const HttpClientResponse* answer = fetch.Current().As<HttpClientResponse>();
        isNew = answer && !answer->FromCache;
    }
    if (isNew)
        co_await ImageDownloader::DownloadImageCor(url, localFilePath, show, hide);
    else if (shownUrl != url)
        hide();
    isLoading = false;
}

// An Image with a default sprite stays visible and shows that sprite. A RawImage has no substitute
// and is disabled.
void ImageLoader::Hide()
{
    if (rawImage)
        rawImage->SetEnabled(false);
    if (image)
        image->SetEnabled(defaultSprite != nullptr);
    ResetSprite();
}

void ImageLoader::Show(const SpriteRef& picture)
{
    GetObject().SetActive(true);
    if (rawImage) {
        rawImage->texture = picture->texture;
        rawImage->SetEnabled(true);
    }
    if (image) {
        image->SetSprite(picture);
        image->SetEnabled(true);
    }
}

void ImageLoader::SetBackgroundColor(const Color& color)
{
    if (rawImage)
        rawImage->SetColor(color);
    if (image)
        image->SetColor(color);
}

void ImageLoader::ResetSprite()
{
    // Forgetting the address makes the next load count as a change, even if it asks for the same
    // picture.
    shownUrl.clear();
    if (image && defaultSprite)
        image->SetSprite(defaultSprite);
}

} // namespace rvx
