/// Sends players who have finished enough weeks to the page of the next version, when the configuration says so.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class NoticeForceUpdateController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container; ///< the notice, hidden until then

    static bool ShouldShowForceUpdate();
    static void OnUpdateNow();

    void OnStarted() override;

private:
    static bool AreRequiredWeeksCleared();
};

} // namespace rvx
