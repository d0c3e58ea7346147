/// If the configuration demands it, shows players who have finished enough weeks a notice that leads to the next
/// version.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class NoticeForceUpdateController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container; ///< the notice, hidden by default

    static bool ShouldShowForceUpdate();
    static void OnUpdateNow();

    void OnStarted() override;

private:
    static bool AreRequiredWeeksCleared();
};

} // namespace rvx
