/// Health in whole points that a stage counts in addition to the health bar, with triggers for ranges of it. At 0 the
/// play is lost.
#pragma once

#include "game/core/DoTrigger.h"

#include <vector>

namespace rvx {

struct PlayerHealthChange {
    void Describe(engine::Describer&);

    int minHealth = 0, maxHealth = 0; ///< the range includes both
    engine::Ref<DoTrigger> animationTrigger;
};

class PlayerHealth2 : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<PlayerHealth2> ins; ///< the last one that was started

    int maxHealth = 20, currentHealth = 20;
    std::vector<PlayerHealthChange> listHealthChangeTrigger;

    // These two do nothing unless the song is playing.
    void Change(int delta);
    void SetHP(int value);
    void RecoverFull();

    void OnStarted() override;

private:
    void CheckHealthTriggers();
};

} // namespace rvx
