/// Tells the player once that nothing can be saved, and once when it works again; and when what was saved is damaged,
/// with the offer to bring it back from a copy. Never over a song, and not over another question.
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
    bool isTold = false; ///< that it doesn't work
};

} // namespace rvx
