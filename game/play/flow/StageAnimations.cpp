// Plays what a stage shows before the song, after it and after a lost play: figures, dialogues and videos, one after
// the other. The player may skip them.
#include "engine/motion/Animator.h"
#include "engine/object/Time.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/play/GameController.h"
#include "game/play/flow/InGameAnimationControl.h"
#include "game/play/hud/GameUI.h"
#include "game/play/talk/Dialog.h"
#include "game/stage/IStageVideo.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

constexpr float LongestLoad = 15; ///< seconds until a video is given up

/// For as long as its first clip takes.
static Routine PlayFigure(Ref<Object> item)
{
    item->SetActive(true);
    Ref<Animator> figure = item->Get<Animator>();
    const auto clips = figure->controller ? figure->controller->Clips() : std::vector<AssetRef<AnimationClip>>();
    const float length = clips.empty() ? 0 : clips.front()->length;
    const float speed = figure->CurrentState().speed;
    co_await Seconds(speed > 0 ? length / speed : length);
    item->SetActive(false);
}

static Routine PlayVideo(Ref<Object> item, Ref<IStageVideo> video)
{
    item->SetActive(true);
    video->Prepare();
    const double until = Time::RealNow() + LongestLoad;
    co_await Until(
        [video, until] { return !video || video->IsReady() || video->HasFailed() || Time::RealNow() > until; });
    if (video && video->IsReady()) {
        video->Play();
        co_await Seconds(video->Length() + (video->IsOnline() ? 0.0f : 1.0f));
    }
    if (video)
        video->Stop();
    if (item)
        item->SetActive(false);
}

/// Until the box hides itself. What is said belongs to the song, unless the player chose another stage and its cast.
static Routine PlayDialog(Ref<Dialog> dialog, Ref<GameController> play)
{
    const std::string& map = play->customMapId;
    const bool isOfMap =
        !map.empty() && map != PlayerSettingStorage::DefaultMapId && play->mapData->isAllowChangeCharacter;
    dialog->Load("maps/" + (isOfMap ? map : play->songID) + "Dialogue", {});
    co_await Until([dialog] { return !dialog || !dialog->GetObject().IsActive(); });
}

Routine GameController::PlayAnimationObject(ObjectRef item)
{
    Ref<InGameAnimationControl> control = item->GetOrAdd<InGameAnimationControl>();
    if (control->isPlayed)
        co_return;
    control->isPlayed = true;
    if (item->Get<Animator>())
        co_await PlayFigure(item);
    else if (Ref<Dialog> dialog = item->Get<Dialog>())
        co_await PlayDialog(dialog, this);
    else if (Ref<IStageVideo> video = item->Get<IStageVideo>())
        co_await PlayVideo(item, video);
    else
        DebugLog::LogError("Co animation null hoac khong hop le");
}

// Skipping

static Routine PlayRemaining(Ref<GameController> play)
{
    const GameController::Objects items = play->playingAnimations;
    for (Ref<Object> item : items) {
        if (!item)
            continue;
        Ref<InGameAnimationControl> control = item->Get<InGameAnimationControl>();
        if (control && control->isPlayed)
            item->SetActive(false);
        else
            co_await play->PlayAnimationObject(item);
    }
    play->gameUI->EndAnimation();
    if (play->afterAnimationAction)
        play->afterAnimationAction();
}

/// Goes on with the first one that must be seen.
void GameController::SkipAnimation()
{
    if (!animationRoutine || animationRoutine->IsDone())
        return;
    for (const ObjectRef& item : playingAnimations) {
        Ref<InGameAnimationControl> control = item ? item->GetOrAdd<InGameAnimationControl>() : nullptr;
        if (!control || control->isPlayed)
            continue;
        if (!control->canIgnore)
            break;
        control->isPlayed = true;
    }
    Stop(animationRoutine);
    animationRoutine = Start(this, PlayRemaining(this));
}

void GameController::SkipAnimationOld()
{
    if (afterAnimationAction)
        afterAnimationAction();
    Stop(animationRoutine);
    for (const Objects* items : {&startAnimations, &mapData->listEndAnimation, &mapData->listLoseAnimation})
        for (const ObjectRef& item : *items)
            if (item)
                item->SetActive(false);
    gameUI->EndAnimation();
}

} // namespace rvx
