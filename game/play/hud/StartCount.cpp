// The countdown before the music. Each step takes one beat of the song, or less, so that the last step comes when the
// music starts.
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/music/MusicController.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void GameUI::StartGameCount(float untilMusic)
{
    Stop(countDownRoutine);
    countDownRoutine = Start(this, CountDown(untilMusic));
}

void GameUI::StopGameCount()
{
    Stop(countDownRoutine);
    if (introData)
        introData->HideAll();
}

Ref<IntroData> GameUI::TakeCountdown()
{
    Ref<MapData> stage = GameController::THIS->mapData;
    if (!stage || !stage->introAsset)
        return DefaultCountdown();
    if (!stage->introAsset->GetObject().Parent()) // a template, of which the stage gets its own copy
        stage->introAsset = Instantiate(stage->introAsset, Ref<Object>(&stage->GetObject()));

    // Keep the original size, whatever size the stage has.
    Ref<IntroData> count = stage->introAsset;
    count->GetObject().SetActive(true);
    const float size = stage->GetTransform().LocalScale().x;
    count->GetTransform().SetPosition({});
    count->GetTransform().SetLocalScale(size != 0 ? count->originScale * (1 / size) : count->originScale);
    return count;
}

Ref<IntroData> GameUI::DefaultCountdown()
{
    if (!gStartGameCountDown || listCountDown.size() < 3)
        return {};
    Ref<IntroData> count = gStartGameCountDown->GetOrAdd<IntroData>();
    count->goSprite = listCountDown[0];
    count->setSprite = listCountDown[1];
    count->readySprite = listCountDown[2];
    count->intro1Clip = Resources::Load<AudioClip>("Audio/intro1");
    count->intro2Clip = Resources::Load<AudioClip>("Audio/intro2");
    count->intro3Clip = Resources::Load<AudioClip>("Audio/intro3");
    count->introGoClip = Resources::Load<AudioClip>("Audio/intro4");
    gStartGameCountDown->SetActive(true);
    return count;
}

/// The pictures are sprites in countdowns of stages, and images on a canvas in the default one.
static void FadeAway(const Ref<Object>& picture, float seconds)
{
    if (Ref<SpriteRenderer> sprite = picture->Get<SpriteRenderer>()) {
        KillTweens(sprite);
        sprite->SetAlpha(1);
        Fade(sprite, 0, seconds);
    } else if (Ref<Graphic> graphic = picture->Get<Graphic>()) {
        KillTweens(graphic);
        graphic->SetAlpha(1);
        Fade(graphic, 0, seconds).Ease(Ease::InOutCubic).OnComplete([picture] { picture->SetActive(false); });
    }
}

Routine GameUI::CountDown(float untilMusic)
{
    const int bpm = GameController::THIS->musicController->bpm;
    introData = TakeCountdown();
    if (bpm <= 0 || !introData)
        co_return;
    float beat = 60.000004f / float(bpm);
    double next = Time::Now(); // each wait ends with a frame, so the delays of several waits would add up
    int step = introData->FirstStep();
    if (untilMusic > 0) { // the first step is silent, and takes the time that the others leave
        constexpr float HeardBeforeGo = 3;
        beat = std::min(beat, untilMusic / HeardBeforeGo);
        const float early = untilMusic - HeardBeforeGo * beat;
        introData->HideAll();
        next += early;
        co_await Seconds(early);
        step = 1;
    }
    for (; step <= IntroData::LastStep; ++step) {
        if (Ref<Object> picture = introData->ShowStep(step))
            FadeAway(picture, beat);
        next += beat;
        co_await Seconds(float(next - Time::Now()));
    }
    introData->HideAll();
    introData->GetObject().SetActive(false);
}

} // namespace rvx
