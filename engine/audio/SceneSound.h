/// The mixer that plays the sounds of scenes. From its first use on, it is updated in each frame.
#pragma once

#include "engine/audio/Mixer.h"
#include "engine/object/Event.h"

namespace engine {

struct SceneSound {
    static SceneSound& Get();

    Mixer mixer; ///< has no device until the program opens one
    Event<OutputChange> onOutputChange;

private:
    SceneSound();
};

} // namespace engine
