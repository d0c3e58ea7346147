/// Triggers actions when a key of the keyboard is pressed: `+ButtonTrigger  key=Return  listTrigger=[.]`.
#pragma once

#include "game/core/DoTrigger.h"

#include <string>

namespace rvx {

class ButtonTrigger : public engine::Component {
public:
    void Describe(engine::Describer&);

    TriggerList listTrigger;
    std::string key = "A"; ///< the name of the key, as in drive scripts

    void OnFrame() override;
};

} // namespace rvx
