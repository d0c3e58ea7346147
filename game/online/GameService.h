/// The hosted service whose scripts answer requests in JSON, and the plain file host that stands in for it. Its keys
/// come with the installation, in `service.json` beside the stored settings, never with the program.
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
    std::string domain; ///< "" while there is no such service
    std::string api_key, credential, credential_secret;
    std::string backupServerUrl; ///< without "/" at the end
    bool isUseBackupServer = false;

    static GameService Installed();

    std::string CallbackUrl() const; ///< holds the secret: not for the log
    /// Exactly one of the calls comes: `success` with whatever the server has written, also with an error status.
    engine::Routine Ask(std::string json, std::function<void(std::string)> success, std::function<void()> fail,
                        std::string backupObject) const;
};

} // namespace rvx
