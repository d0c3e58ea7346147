/// Tells the player once when nothing can be saved, and once when saving works again. If stored progress is damaged,
/// also offers to restore it from a copy. Waits while a song is played or another question is open.
#pragma once

#include "game/core/Singleton.h"

namespace rvx {

class SavingNotice : public NewestSingleton<SavingNotice> {
public:
    void Describe(engine::Describer&);
    void OnFrame() override;

private:
    void TellOfDamage();

    bool isDamageTold = false;
    bool isTold = false; ///< the player knows that saving doesn't work
};

} // namespace rvx
