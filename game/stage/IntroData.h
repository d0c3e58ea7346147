/// A countdown before the music: what is seen and heard at each step.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class IntroData : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> firstSprite; ///< may be missing; with it the countdown begins with a silent step
    engine::Ref<engine::Object> readySprite, setSprite, goSprite;
    engine::AudioClipRef intro3Clip, intro2Clip, intro1Clip, introGoClip;
    engine::Vec3 originScale{1, 1, 1}; ///< as it was made, before any stage stretched it

    void Preview();

    static constexpr int LastStep = 4;
    int FirstStep() const { return firstSprite ? 0 : 1; }
    /// Shows and sounds one step. Returns what is to be seen, if anything.
    engine::Ref<engine::Object> ShowStep(int step);
    void HideAll();

    void OnCreated() override;

private:
    engine::Routine PreviewRoutine();
};

} // namespace rvx
