/*
 * Keeps a badge up to date with the number of rounds that the scene's GachaController reports as
 * payable.
 */
#include "game/progress/gacha/GachaMark.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/progress/gacha/GachaController.h"

namespace rvx {

using namespace engine;

DESCRIBE(GachaMark) { FIELDS(badge, rounds) }

void GachaMark::OnStarted()
{
    machines = FindFirst<GachaController>();
    // The badge must start hidden to match shown, which starts at 0: OnFrame does nothing while
    // the number stays the same.
    badge->SetActive(false);
}

void GachaMark::OnFrame()
{
    const int payable = machines ? machines->PayableRounds() : 0;
    if (std::exchange(shown, payable) == payable)
        return;
    rounds->SetText(std::to_string(payable));
    badge->SetActive(payable > 0);
}

} // namespace rvx
