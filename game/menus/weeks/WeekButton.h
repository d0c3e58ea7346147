/// Belongs to the button that starts a week. If the week was left half way, shows the song with which it continues.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"

namespace rvx {

class WeekButton : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> atStart, halfWay; ///< the button's texts for a new week, for an unfinished one
    engine::Ref<engine::Label> song;              ///< the song with which an unfinished week continues

    void ShowWeek(int week);
};

} // namespace rvx
