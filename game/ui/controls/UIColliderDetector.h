/// Triggers actions when its box begins to overlap that of another detector, once for each contact. Also works for
/// elements of the interface.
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
    std::vector<std::string> otherIDs; ///< the ids of the detectors to which it reacts

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class UIColliderDetectorManager;
    void Meet(engine::Ref<UIColliderDetector> other);

    std::vector<engine::Ref<UIColliderDetector>> otherColliders; ///< those that it overlaps and has already reacted to
};

class UIColliderDetectorManager : public NewestSingleton<UIColliderDetectorManager> {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<UIColliderDetector>> detectors;

    static bool IsOverlapping(const UIColliderDetector& a, const UIColliderDetector& b);

    void OnFixedFrame() override;
};

} // namespace rvx
