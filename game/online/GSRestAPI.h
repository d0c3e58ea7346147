/// The hosted service, for whoever asks it: one for the whole run.
///
///     GSRestAPI::Instance->GetRequest(json, onSuccess, onFailed);
#pragma once

#include "engine/object/Component.h"
#include "game/online/GameService.h"

namespace rvx {

class GSRestAPI : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override;

    static inline engine::Ref<GSRestAPI> Instance;

    GameService service = GameService::Installed();

    /// With a file's name the file host is asked for it, if `service.isUseBackupServer` is set at this moment.
    void GetRequest(std::string json, std::function<void(std::string)> successCallback,
                    std::function<void()> failCallback, std::string backupObject = "");
};

} // namespace rvx
