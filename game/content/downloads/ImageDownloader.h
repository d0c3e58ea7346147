/// Loads small files from the downloads folder, and pictures from servers. Stored files don't expire here. For pictures
/// that expire, see ImageLoader.h.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/net/Http.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"

#include <functional>
#include <string>

namespace rvx::ImageDownloader {

using OnSprite = std::function<void(engine::SpriteRef)>;

// The names may come from outside. A name that leads out of the folder counts as a missing file and can't be written.
std::string loadText(const std::string& name); ///< "" if there is no such file
bool writeText(const std::string& name, std::string_view text);
bool isFileExist(const std::string& name);
engine::SpriteRef loadSprite(const std::string& name); ///< null if the file isn't a picture
bool loadImage(engine::Ref<engine::Image> target, const std::string& name);

enum class FileType { image, json }; ///< an `image` is only stored if the file is a picture
/// Downloads a file. The argument of the callback is true if the file has arrived.
engine::HttpCallRef download(const std::string& url, const std::string& imagePath, FileType type,
                             std::function<void(bool)> callback);
/// Downloads a file if it doesn't exist yet.
void download(const std::string& url, const std::string& imagePath, FileType type);

/// Loads a picture from its file, or else from the server. If a path is given, the downloaded picture is stored there.
/// Calls `success` or `failure`, if they are set.
engine::Routine DownloadImageCor(std::string imageUrl, std::string localFilePath, OnSprite success,
                                 std::function<void()> failure, bool allowCache = true);
/// Calls the callback with the picture, or with null if it can't be loaded.
void LoadImgFromURL(const std::string& url, OnSprite callback);

/// Returns an error if the file isn't a picture. Downloads check this before they replace a file.
engine::Outcome CheckPicture(const std::string& file);

} // namespace rvx::ImageDownloader
