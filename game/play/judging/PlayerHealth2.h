/// Health in whole points that a stage counts for itself, with triggers for its ranges. Without any the play is lost.
#pragma once

#include "game/core/DoTrigger.h"

#include <vector>

namespace rvx {

struct PlayerHealthChange {
    void Describe(engine::Describer&);

    int minHealth = 0, maxHealth = 0; ///< both belong to it
    engine::Ref<DoTrigger> animationTrigger;
};

class PlayerHealth2 : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<PlayerHealth2> ins; ///< the newest

    int maxHealth = 20, currentHealth = 20;
    std::vector<PlayerHealthChange> listHealthChangeTrigger;

    // These two count only while the song is played.
    void Change(int delta);
    void SetHP(int value);
    void RecoverFull();

    void OnStarted() override;

private:
    void CheckHealthTriggers();
};

} // namespace rvx
