/// Small files below the downloads folder, and pictures from servers. What is there once is never asked for again;
/// ImageLoader.h is for pictures that get old.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/net/Http.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"

#include <functional>
#include <string>

namespace rvx::ImageDownloader {

using OnSprite = std::function<void(engine::SpriteRef)>;

// By names that may have come from outside: what leads out of the folder is not there, and can't be written.
std::string loadText(const std::string& name); ///< "" when there is none
bool writeText(const std::string& name, std::string_view text);
bool isFileExist(const std::string& name);
engine::SpriteRef loadSprite(const std::string& name); ///< none when it is no picture
bool loadImage(engine::Ref<engine::Image> target, const std::string& name);

enum class FileType { image, json }; ///< only a picture gets into the file of one
/// Fetches a file; the callback tells whether it is there.
engine::HttpCallRef download(const std::string& url, const std::string& imagePath, FileType type,
                             std::function<void(bool)> callback);
/// Only when there is no such file yet.
void download(const std::string& url, const std::string& imagePath, FileType type);

/// From its file, else from the server, which fills the file if a path is given. One of the calls comes, if it is
/// given.
engine::Routine DownloadImageCor(std::string imageUrl, std::string localFilePath, OnSprite success,
                                 std::function<void()> failure, bool allowCache = true);
/// The callback comes with none when there is no picture.
void LoadImgFromURL(const std::string& url, OnSprite callback);

/// For downloads: only pictures get into their files.
engine::Outcome CheckPicture(const std::string& file);

} // namespace rvx::ImageDownloader
