// The countdown before the music: a step for each beat of the song, or quicker, so that the last one comes with it.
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
    if (!stage->introAsset->GetObject().Parent()) // a template; from now on the stage has one of its own
        stage->introAsset = Instantiate(stage->introAsset, Ref<Object>(&stage->GetObject()));

    // As large as it was made, whatever the stage's size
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

/// Pictures of stages stand among sprites, ours on a canvas.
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
    double next = Time::Now(); // a wait ends with a frame, and five of them would come late
    int step = introData->FirstStep();
    if (untilMusic > 0) { // a silent step is as long as the others leave it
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
