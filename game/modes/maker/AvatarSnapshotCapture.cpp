/*
 * Renders a character into a texture, reads the pixels back, writes them as PNG and loads such
 * files again as sprites. CaptureAndSave prepares the folder, lets CaptureToTexture take the
 * picture and hands it to SavePng; the first step that fails ends the chain with its error. The
 * camera is only borrowed: it is aimed at the area from GetSpriteBounds and gets its old values
 * back from CameraRestorer.
 */
#include "game/modes/maker/AvatarSnapshotCapture.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/view/Display.h"
#include "engine/view/SpriteRenderer.h"

#include <algorithm>
#include <filesystem>

namespace rvx {

using namespace engine;

Rect AvatarSnapshotCapture::GetSpriteBounds(const Object& character)
{
    const Vec2 place = character.transform.Position().XY();
    // Starting from the position gives a valid area even without parts. At (0, 0), a part from (1,
    // 1) to (3, 2) gives an area 3 wide and 2 high, not 2 by 1.
    Vec2 least = place, most = place;
    for (const Ref<SpriteRenderer>& part : character.AllInChildren<SpriteRenderer>()) {
        const Rect shown = part->WorldBounds();
        least = {std::min(least.x, shown.x), std::min(least.y, shown.y)};
        most = {std::max(most.x, shown.Right()), std::max(most.y, shown.Top())};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

namespace {

/// Restores the values of the camera in its destructor.
class CameraRestorer {
public:
    // Keeps a reference to the camera and copies of its values, so the camera must outlive this
    // object.
    explicit CameraRestorer(Camera& camera)
        : camera(camera), target(camera.target), size(camera.size), clearMode(camera.clearMode),
          clearColor(camera.clearColor), position(camera.GetTransform().Position())
    {}
    ~CameraRestorer()
    {
        camera.target = target;
        camera.size = size;
        camera.clearMode = clearMode;
        camera.clearColor = clearColor;
        camera.GetTransform().SetPosition(position);
    }
    // A copy would restore the camera a second time, possibly over newer values.
    CameraRestorer(const CameraRestorer&) = delete;
    CameraRestorer& operator=(const CameraRestorer&) = delete;

private:
    Camera& camera;
    std::shared_ptr<Texture> target;
    float size;
    ClearMode clearMode;
    Color clearColor;
    Vec3 position;
};

} // namespace

Result<Bitmap> AvatarSnapshotCapture::CaptureToTexture(const Object& character, Camera& camera,
                                                       std::shared_ptr<Texture> target)
{
    constexpr float Least = 0.01f, Distance = 10; // a character without parts has no size
    Display* display = Display::Current();
    if (!display)
        return Error{"can't take a picture without a display"};
    // Must come before the first change, because it stores the values it finds. It restores them
    // on leaving the function, after the pixels have been read.
    const CameraRestorer lent(camera);
    const Rect bounds = GetSpriteBounds(character);
    camera.target = target;
    camera.clearMode = ClearMode::Color;
    camera.clearColor = {0, 0, 0, 0};
    // The longer side decides: a character 4 wide and 6 high gives 3.
    camera.size = std::max({bounds.width / 2, bounds.height / 2, Least});
    // Aims at the middle of the area, not at the character's own position, and stands back along z
    // by Distance.
    camera.GetTransform().SetPosition(
        {bounds.Center().x, bounds.Center().y, character.transform.Position().z - Distance});
    camera.Render();
    // The target is dereferenced, so it must not be null.
    return display->GetRenderer().Read(*target);
}

Result<Bitmap> AvatarSnapshotCapture::CaptureAndSave(const Object& character, Camera& camera,
                                                     std::shared_ptr<Texture> target, const std::string& path)
{
    // Done before rendering, so a folder that can't be created costs no picture, and because
    // SavePng refuses a missing one.
    if (Outcome made = CreateFolder(std::filesystem::path(path).parent_path()); !made)
        return Error{made.Message()};
    Result<Bitmap> image = CaptureToTexture(character, camera, std::move(target));
    if (!image)
        return image;
    if (Outcome saved = SavePng(*image, path); !saved)
        return Error{saved.Message()};
    LogInfo("Avatar saved at: {}", path);
    return image;
}

Outcome AvatarSnapshotCapture::SavePng(const Bitmap& image, const std::string& path)
{
    if (!FolderExists(std::filesystem::path(path).parent_path()))
        return Error{"the folder doesn't exist: " + path};
    return image.WritePng(path);
}

SpriteRef AvatarSnapshotCapture::LoadSprite(const std::string& path)
{
    const Result<std::string> bytes = ReadFile(path);
    if (!bytes)
        LogWarning("{}", bytes.Message());
    // An empty file gives null without a warning, unlike one that can't be read or decoded.
    if (!bytes || bytes->empty())
        return nullptr;
    Result<Bitmap> image = Bitmap::Decode(std::as_bytes(std::span(*bytes)));
    if (!image) {
        LogWarning("{}: {}", path, image.Message());
        return nullptr;
    }
    return MakeSprite(std::make_shared<Texture>(std::move(*image), path));
}

} // namespace rvx
