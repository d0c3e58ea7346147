#include "game/menus/home/MenuBeat.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/sound/AudioManager2.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(MenuBeat) { BASES(BPMTick) }

void MenuBeat::OnFrame()
{
    const AudioManager2& audio = AudioManager2::Instance();
    if (audio.IsPlayingBGM()) {
        const double time = audio.bgmSource->Time();
        if (std::abs(time - elapsedTime) > 0.5) // the music was already playing on another screen, or starts again
            beatIndex = int(time * bpm / 60) + 1;
        elapsedTime = time - Time::Delta();
    }
    BPMTick::OnFrame();
}

} // namespace rvx
