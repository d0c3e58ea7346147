/// Shows on a button to the lanterns how many rounds the player can pay. Hidden if there are none.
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
    void OnFrame() override; ///< checked in each frame, because rewards can bring items at any time

private:
    engine::Ref<GachaController> machines; ///< of the scene
    int shown = 0;
};

} // namespace rvx
