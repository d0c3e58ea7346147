// A command for drive scripts. `tapalong 80` taps along with the song of the calibration, 80 ms after each note is
// heard.
#include "engine/app/Drive.h"
#include "engine/base/Numbers.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/menus/settings/SettingMusicDelayController.h"

namespace rvx {

using namespace engine;

static float late = 0; ///< seconds
static size_t nextNote = 0;

/// Runs before the input of a frame is read. Each tap has its own time, which can lie between two frames.
static void TapAlong()
{
    const Ref<SettingMusicDelayController> screen = FindFirst<SettingMusicDelayController>();
    if (!screen || screen->checkState != SettingMusicDelayController::Checking) {
        nextNote = 0;
        return;
    }
    for (; nextNote < screen->Notes().size(); ++nextNote) {
        const float start = screen->Notes()[nextNote]->startTime, left = start + late - screen->HeardTime();
        if (left > 0)
            return;
        if (nextNote > 0 && screen->Notes()[nextNote - 1]->startTime == start)
            continue; // one tap for a chord
        Input::Get().InjectKey(Key::Space, true, Time::RealNow() + left);
        Input::Get().InjectKey(Key::Space, false, Time::RealNow() + left);
    }
}

static const bool hasDriveCommand = Drive::AddCommand("tapalong", [](const Drive::Words& words) -> Outcome {
    static const InFrame inFrame(Phase::Input, TapAlong, -1);
    late = words.empty() ? 0 : ParseFloat(words[0]).value_or(0) / 1000;
    return Done{};
});

} // namespace rvx
