/// Tells the player once that nothing can be saved, and once when it works again. Never over a song, and not over
/// another question.
#pragma once

#include "game/core/Singleton.h"

namespace rvx {

class SavingNotice : public Singleton<SavingNotice> {
public:
    void Describe(engine::Describer&);
    void OnFrame() override;

private:
    bool isTold = false; ///< that it doesn't work
};

} // namespace rvx
