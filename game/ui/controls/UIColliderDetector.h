/// Notices when a box comes over another one that it knows by name, and triggers what the scene says, once for each
/// meeting. Also among elements of the interface.
#pragma once

#include "game/core/DoTrigger.h"
#include "game/core/Singleton.h"

#include <string>
#include <vector>

namespace rvx {

class UIColliderDetector : public engine::Component {
public:
    void Describe(engine::Describer&);

    TriggerList triggers;
    std::string myID;
    std::vector<std::string> otherIDs; ///< whom it notices

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class UIColliderDetectorManager;
    void Meet(engine::Ref<UIColliderDetector> other);

    std::vector<engine::Ref<UIColliderDetector>> otherColliders; ///< told already, and not left since
};

class UIColliderDetectorManager : public NewestSingleton<UIColliderDetectorManager> {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<UIColliderDetector>> detectors;

    static bool IsOverlapping(const UIColliderDetector& a, const UIColliderDetector& b);

    void OnFixedFrame() override;
};

} // namespace rvx
