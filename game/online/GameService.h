/// The hosted service, whose scripts answer requests with JSON, and the file server that can replace it. Their keys
/// aren't part of the program: they are read from `service.json`, which lies beside the stored settings.
#pragma once

#include "engine/object/Routine.h"

#include <functional>
#include <string>

namespace engine {
class Describer;
}

namespace rvx {

enum class Stage { LIVE, PREVIEW };

struct GameService {
    void Describe(engine::Describer&);

    Stage stage = Stage::LIVE;
    std::string domain; ///< "" if there is no such service
    std::string api_key, credential, credential_secret;
    std::string backupServerUrl; ///< without "/" at the end
    bool isUseBackupServer = false;

    static GameService Installed();

    std::string CallbackUrl() const; ///< contains the secret, so don't log it
    /// Sends a request. If the server answers, calls `success` with its text, even if the answer has an error status.
    /// Otherwise calls `fail`.
    engine::Routine Ask(std::string json, std::function<void(std::string)> success, std::function<void()> fail,
                        std::string backupObject) const;
};

} // namespace rvx
