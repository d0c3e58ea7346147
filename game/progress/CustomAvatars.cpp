#include "game/progress/CustomAvatars.h"

#include "engine/app/RemoteValues.h"
#include "engine/base/Files.h"
#include "engine/base/Workers.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/graphics/Texture.h"
#include "game/content/downloads/ImageDownloader.h"
#include "game/progress/PlayerInfoController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

bool IsCustomAvatar(const std::string& avatarId)
{
    const auto isPlain = [](unsigned char letter) {
        return letter < 0x80 && (std::isalnum(letter) || letter == '-' || letter == '_');
    };
    return avatarId.starts_with("custom") && avatarId.size() <= 100 && std::ranges::all_of(avatarId, isPlain);
}

std::string PlayerInfoController::MakeCustomAvatarPath(const std::string& avatarId)
{
    return GetFolders().persistent + "/custom_avatars/" + avatarId + ".jpeg";
}

Routine LoadCustomAvatar(std::string avatarId, std::function<void(SpriteRef)> onSuccess,
                         std::function<void()> onFailure)
{
    // The address of the folder with these pictures, up to "avatars/". If it isn't configured, only pictures that were
    // downloaded before can be shown.
    const std::string folder = RemoteValues::Get().Value("AVATARU").value_or("");
    SpriteRef picture;
    auto take = [&picture](SpriteRef loaded) { picture = std::move(loaded); };
    co_await ImageDownloader::DownloadImageCor(folder + avatarId + ".jpeg",
                                               PlayerInfoController::MakeCustomAvatarPath(avatarId), take, {});
    if (!picture) {
        if (onFailure)
            onFailure();
        co_return;
    }
    // Rankings show many of these pictures, each in a small size.
    constexpr int LongestSide = 256;
    const auto shrunk = RunInBackground(
        [texture = picture->texture]() -> Result<Bitmap> { return Shrunk(texture->Pixels(), LongestSide); });
    picture = nullptr;
    co_await Until([shrunk] { return shrunk.Done(); });
    if (onSuccess && shrunk.Get())
        onSuccess(MakeSprite(std::make_shared<Texture>(*shrunk.Get())));
}

} // namespace rvx
