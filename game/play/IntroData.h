/// What is seen and heard while a play counts down.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"

namespace rvx {

class IntroData : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> firstSprite; ///< may be missing
    engine::Ref<engine::Object> readySprite, setSprite, goSprite;
    engine::AudioClipRef intro3Clip, intro2Clip, intro1Clip, introGoClip;
};

} // namespace rvx
