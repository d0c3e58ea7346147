/*
 * Runs the countdown as numbered steps, each with a picture and a sound. ShowStep does the work
 * for one step: it activates that step's picture, hides the others and plays the clip.
 * PreviewRoutine calls it from FirstStep to LastStep and adds the fading. Pictures and clips may
 * be missing, and the step still takes its time.
 */
#include "game/stage/IntroData.h"

#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/view/SpriteRenderer.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(IntroData)
{
    FIELDS(firstSprite, readySprite, setSprite, goSprite, intro3Clip, intro2Clip, intro1Clip, introGoClip)
    RUNTIME(originScale)
    CALLABLE(Preview)
    OPEN_CLASS()
}

void IntroData::OnCreated() { originScale = GetTransform().LocalScale(); }

Ref<Object> IntroData::ShowStep(int step)
{
    struct Step {
        Ref<Object> IntroData::* object;
        AudioClipRef IntroData::* clip;
    };
    // Entry i belongs to step i + 1: step 2 shows readySprite and plays intro2Clip.
    static constexpr Step Steps[] = {
        {&IntroData::firstSprite, &IntroData::intro3Clip},
        {&IntroData::readySprite, &IntroData::intro2Clip},
        {&IntroData::setSprite, &IntroData::intro1Clip},
        {&IntroData::goSprite, &IntroData::introGoClip},
    };
    Ref<Object> shown;
    for (int i = 0; i < LastStep; ++i) {
        Ref<Object> object = this->*Steps[i].object;
        bool isNow = i + 1 == step;
        if (object)
            object->SetActive(isNow);
        if (!isNow)
            continue;
        shown = object;
        if (const AudioClipRef& clip = this->*Steps[i].clip)
            AudioManager2::Instance().PlaySFX(clip, "");
    }
    return shown;
}

// Step 0 matches no entry, so all pictures are hidden and no clip plays.
void IntroData::HideAll() { ShowStep(0); }

void IntroData::Preview() { Start(this, PreviewRoutine()); }

Routine IntroData::PreviewRoutine()
{
    constexpr float Time = 0.5f;
    // With firstSprite there are five steps, 2.5 s in all, the first one empty. Without it there
    // are four, 2 s.
    for (int step = FirstStep(); step <= LastStep; ++step) {
        Ref<Object> shown = ShowStep(step);
        if (Ref<SpriteRenderer> picture = shown ? shown->Get<SpriteRenderer>() : nullptr) {
            // An earlier preview may have left the picture faded out.
            picture->SetAlpha(1);
            // The last picture doesn't fade and stays visible after the routine ends.
            if (step < LastStep)
                Fade(picture, 0, Time).Ease(Ease::InOutCubic);
        }
        co_await Seconds(Time);
    }
}

} // namespace rvx
