/// Lies on a way to the machine, and says how many rounds the player can pay there. Not seen while there is none.
#pragma once

#include "engine/object/Object.h"
#include "engine/ui/Label.h"

namespace rvx {

class GachaController;

class GachaMark : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> badge;
    engine::Ref<engine::Label> rounds;

    void OnStarted() override;
    void OnFrame() override; ///< rewards bring items at any moment

private:
    engine::Ref<GachaController> machines; ///< of the scene
    int shown = 0;
};

} // namespace rvx
