/*
 * Reads and writes small files by name, and turns files or server answers into sprites. The
 * functions that take a name convert it with CachedFilePath, while DownloadImageCor uses the path
 * it is given as it stands. Downloads of pictures are checked by decoding them before the file is
 * stored. Results arrive through callbacks, from routines that RoutineRunner runs or that the
 * caller runs itself.
 */
#include "game/content/downloads/ImageDownloader.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/net/Decoders.h"
#include "game/content/CachedFilePath.h"
#include "game/core/RoutineHosts.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

std::string ImageDownloader::loadText(const std::string& name)
{
    const Result<std::string> text = ReadTextFile(CachedFilePath(name));
    // A missing file is expected here and is logged as information only. The caller can't tell it
    // from an empty file, since both give an empty text.
    if (text)
        return *text;
    LogInfo("{}", text.Message());
    return "";
}

bool ImageDownloader::writeText(const std::string& name, std::string_view text)
{
    const std::string path = CachedFilePath(name);
    // A refused name has an empty path. It is caught before writing, so that the error shows the
    // name.
    const Outcome written =
        path.empty() ? Error{"\"" + name + "\" isn't a valid name for a downloaded file"} : WriteFile(path, text);
    if (!written)
        LogError("{}", written.Message());
    return bool(written);
}

bool ImageDownloader::isFileExist(const std::string& name) { return FileExists(CachedFilePath(name)); }

// Returns null if the bytes can't be decoded as a picture.
static SpriteRef ToSprite(std::string_view bytes)
{
    std::shared_ptr<Texture> picture = Texture::FromBytes(std::as_bytes(std::span(bytes)));
    return picture ? MakeSprite(std::move(picture)) : nullptr;
}

SpriteRef ImageDownloader::loadSprite(const std::string& name)
{
    const Result<std::string> bytes = ReadFile(CachedFilePath(name));
    if (bytes)
        return ToSprite(*bytes);
    LogInfo("{}", bytes.Message());
    return nullptr;
}

bool ImageDownloader::loadImage(Ref<Image> target, const std::string& name)
{
    // If there is no sprite, the target keeps the picture it has.
    const SpriteRef sprite = loadSprite(name);
    if (sprite)
        target->SetSprite(sprite);
    return sprite != nullptr;
}

Outcome ImageDownloader::CheckPicture(const std::string& file)
{
    // Decodes the whole picture and drops the result, as only the success counts.
    const Result<std::string> bytes = ReadFile(file);
    const Result<std::shared_ptr<void>> picture = bytes ? AsTexture(*bytes) : Error{bytes.Message()};
    return picture ? Outcome(Done{}) : Error{picture.Message()};
}

// Waits for the call apart from `download`, which can thus return the call at once. The callback
// may be empty.
static Routine Tell(HttpCallRef call, std::string path, std::function<void(bool)> callback)
{
    co_await call;
    const bool isThere = call->Result() == HttpResult::Success;
    if (isThere)
        LogInfo("Downloaded finish{}", path);
    else
        LogWarning("{}: {}", path, call->Problem());
    if (callback)
        callback(isThere);
}

HttpCallRef ImageDownloader::download(const std::string& url, const std::string& imagePath, FileType type,
                                      std::function<void(bool)> callback)
{
    // For a refused name, both the address and the target are empty, so the server isn't asked for
    // a file that has no place.
    HttpRequest request{.url = CachedFilePath(imagePath).empty() ? "" : url, .file = CachedFilePath(imagePath)};
    // Files of type json are stored without a look at their content.
    if (type == FileType::image)
        request.checkFile = CheckPicture;
    const HttpCallRef call = SendHttp(std::move(request));
    RoutineRunner::Run(Tell(call, CachedFilePath(imagePath), std::move(callback)));
    return call;
}

void ImageDownloader::download(const std::string& url, const std::string& imagePath, FileType type)
{
    // An existing file is kept whatever its age, and the address isn't asked.
    if (isFileExist(imagePath))
        LogInfo("File exists :: {}", CachedFilePath(imagePath));
    else
        download(url, imagePath, type, {});
}

/// Loads a picture from a server or from a file, and decodes it on another thread.
static Routine Show(HttpRequest request, std::shared_ptr<SpriteRef> shown)
{
    request.decode = AsTexture;
    const HttpCallRef call = SendHttp(std::move(request));
    co_await call;
    if (call->Result() == HttpResult::Success)
        *shown = MakeSprite(call->Get<Texture>());
    else
        DebugLog::Log("{}", call->Problem());
}

Routine ImageDownloader::DownloadImageCor(std::string imageUrl, std::string localFilePath, OnSprite success,
                                          std::function<void()> failure, bool allowCache)
{
    auto sprite = std::make_shared<SpriteRef>();
    const bool isKept = !localFilePath.empty();
    // Three cases: without a path, this is skipped and the picture comes straight from the server.
    // With a path, an existing file and allowCache, it is skipped too and the file is shown.
    // Otherwise the file is downloaded first.
    if (isKept && (!allowCache || !FileExists(localFilePath))) {
        const HttpCallRef call = SendHttp({.url = imageUrl, .file = localFilePath, .checkFile = CheckPicture});
        co_await call;
        // Ends here even if an older file exists, because allowCache was false in that case.
        if (call->Result() != HttpResult::Success) {
            DebugLog::Log("{}: {}", imageUrl, call->Problem());
            if (failure)
                failure();
            co_return;
        }
    }
    // A stored picture is read back through a file address, so one routine decodes both kinds.
    co_await Show({.url = isKept ? "file://" + localFilePath : imageUrl}, sprite);
    // At most one of the two callbacks is called, and a null sprite never reaches `success`.
    if (*sprite && success)
        success(*sprite);
    else if (!*sprite && failure)
        failure();
}

void ImageDownloader::LoadImgFromURL(const std::string& url, OnSprite callback)
{
    // The empty path means that nothing is stored, so each call loads from the address again. The
    // callback must be set, because the failure function calls it without a check.
    RoutineRunner::Run(DownloadImageCor(url, "", callback, [callback] { callback(nullptr); }));
}

} // namespace rvx
