#include "game/progress/CustomAvatars.h"

#include "engine/app/RemoteValues.h"
#include "engine/base/Files.h"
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
    // Where such pictures lie, up to "avatars/". Without it only those that were loaded before are there.
    const std::string folder = RemoteValues::Get().Value("AVATARU").value_or("");
    return ImageDownloader::DownloadImageCor(folder + avatarId + ".jpeg",
                                             PlayerInfoController::MakeCustomAvatarPath(avatarId), std::move(onSuccess),
                                             std::move(onFailure));
}

} // namespace rvx
