/// Covers the screen with a link to the next version. The player can't close this cover. The mode selection creates
/// this object, but nothing calls SetData yet.
#pragma once

#include "engine/base/Json.h"
#include "engine/object/Component.h"
#include "game/ads/BannerData.h"
#include "game/online/GameService.h"

namespace rvx {

class FrcUpdt : public engine::Component {
public:
    void Describe(engine::Describer&);

    GameService service = GameService::Installed();
    bool isOverlayShown = false;

    void SetData(const BannerData& banner);
    void GetRequest(std::string json, std::function<void(std::string)> success, std::function<void()> fail,
                    std::string backupObject);
    static engine::Json GetRequestBaseData() { return engine::Json::Object(); }
};

} // namespace rvx
