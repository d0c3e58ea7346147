#include "game/progress/CustomAvatars.h"

#include "engine/app/RemoteValues.h"
#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/net/Http.h"
#include "game/data/DebugLog.h"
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

static SpriteRef ToSprite(const std::string& bytes)
{
    std::shared_ptr<Texture> picture = Texture::FromBytes(std::as_bytes(std::span(bytes)));
    return picture ? MakeSprite(std::move(picture)) : nullptr;
}

/// Only what is a picture gets into the file, which is kept for good.
static SpriteRef Keep(const std::string& path, const std::string& bytes)
{
    SpriteRef sprite = ToSprite(bytes);
    if (sprite)
        if (Outcome written = WriteFile(path, bytes); !written)
            DebugLog::LogWarning("{} isn't kept: {}", path, written.Message());
    return sprite;
}

Routine LoadCustomAvatar(std::string avatarId, std::function<void(SpriteRef)> onSuccess,
                         std::function<void()> onFailure)
{
    const std::string path = PlayerInfoController::MakeCustomAvatarPath(avatarId);
    SpriteRef sprite;
    if (Result<std::string> kept = ReadFile(path))
        sprite = ToSprite(*kept);
    // Where such pictures lie, up to "avatars/".
    const std::string folder = RemoteValues::Get().Value("AVATARU").value_or("");
    if (!sprite && !folder.empty()) {
        const HttpCallRef call = SendHttp({.url = folder + avatarId + ".jpeg", .mostBytes = 8 << 20});
        co_await call;
        if (call->Result() == HttpResult::Success)
            sprite = Keep(path, call->Bytes());
    }
    if (sprite) {
        if (onSuccess)
            onSuccess(sprite);
        co_return;
    }
    DebugLog::Log("Load image failed :: {}{}.jpeg", folder, avatarId);
    if (onFailure)
        onFailure();
}

} // namespace rvx
