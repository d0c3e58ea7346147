/// The one mixer that scenes play through. With its first use it joins the world's frames.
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
