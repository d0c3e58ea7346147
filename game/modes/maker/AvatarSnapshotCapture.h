/// Takes pictures of figures, and keeps them as files.
#pragma once

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/object/Object.h"
#include "engine/view/Camera.h"

namespace rvx::AvatarSnapshotCapture {

/// Around all that is shown of the figure, and the place on which it stands.
engine::Rect GetSpriteBounds(const engine::Object& character);
/// What the camera sees of the figure, on nothing. The camera is lent, and comes back as it was.
engine::Result<engine::Bitmap> CaptureToTexture(const engine::Object& character, engine::Camera& camera,
                                                std::shared_ptr<engine::Texture> target);
/// Makes missing folders too.
engine::Result<engine::Bitmap> CaptureAndSave(const engine::Object& character, engine::Camera& camera,
                                              std::shared_ptr<engine::Texture> target, const std::string& path);
/// Into a folder that is there.
engine::Outcome SavePng(const engine::Bitmap& image, const std::string& path);
/// None when there is no picture in the file.
engine::SpriteRef LoadSprite(const std::string& path);

} // namespace rvx::AvatarSnapshotCapture
