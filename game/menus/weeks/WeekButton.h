/// Stands on the button that starts a week, and tells with which song one goes on that was left half way.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"

namespace rvx {

class WeekButton : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> atStart, halfWay; ///< the button's words
    engine::Ref<engine::Label> song;              ///< beside those for half way

    void ShowWeek(int week);
};

} // namespace rvx
