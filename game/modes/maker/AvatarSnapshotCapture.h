/// Takes pictures of characters and stores them as files.
#pragma once

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/object/Object.h"
#include "engine/view/Camera.h"

namespace rvx::AvatarSnapshotCapture {

/// Returns the area that contains all visible parts of the character, and its position.
engine::Rect GetSpriteBounds(const engine::Object& character);
/// Takes a picture of the character on a transparent background. The camera is changed for this and then restored.
engine::Result<engine::Bitmap> CaptureToTexture(const engine::Object& character, engine::Camera& camera,
                                                std::shared_ptr<engine::Texture> target);
/// Also stores the picture in a file. Creates missing folders.
engine::Result<engine::Bitmap> CaptureAndSave(const engine::Object& character, engine::Camera& camera,
                                              std::shared_ptr<engine::Texture> target, const std::string& path);
/// Returns an error if the folder doesn't exist.
engine::Outcome SavePng(const engine::Bitmap& image, const std::string& path);
/// Returns null if the file is missing or contains no picture.
engine::SpriteRef LoadSprite(const std::string& path);

} // namespace rvx::AvatarSnapshotCapture
