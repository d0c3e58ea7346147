/// The hosted service, as one object that is kept when the scene changes.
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

    /// If `backupObject` is the name of a file and `service.isUseBackupServer` is set, requests this file from the file
    /// server instead.
    void GetRequest(std::string json, std::function<void(std::string)> successCallback,
                    std::function<void()> failCallback, std::string backupObject = "");
};

} // namespace rvx
