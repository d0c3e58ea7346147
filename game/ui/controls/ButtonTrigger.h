/// A key of the keyboard that does what the scene says: `+ButtonTrigger  key=Return  listTrigger=[.]`.
#pragma once

#include "game/core/DoTrigger.h"

#include <string>

namespace rvx {

class ButtonTrigger : public engine::Component {
public:
    void Describe(engine::Describer&);

    TriggerList listTrigger;
    std::string key = "A"; ///< its name, as in drive scripts

    void OnFrame() override;
};

} // namespace rvx
