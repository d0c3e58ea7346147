/// The countdown before the music, with its pictures and sounds.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class IntroData : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> firstSprite; ///< optional; if set, the countdown begins with a silent step
    engine::Ref<engine::Object> readySprite, setSprite, goSprite;
    engine::AudioClipRef intro3Clip, intro2Clip, intro1Clip, introGoClip;
    engine::Vec3 originScale{1, 1, 1}; ///< the scale before a stage changes it

    void Preview();

    static constexpr int LastStep = 4;
    int FirstStep() const { return firstSprite ? 0 : 1; }
    /// Shows the picture of a step and plays its sound. Returns the picture, or null if the step has none.
    engine::Ref<engine::Object> ShowStep(int step);
    void HideAll();

    void OnCreated() override;

private:
    engine::Routine PreviewRoutine();
};

} // namespace rvx
